#pragma once

#include "toolkit/interaction/interaction_controllers.h"
#include "toolkit/sequencing/lumo_animator.h"

// Shows how rounds of dragging and tapping are put together from controllers, items and clips: scene
// "InteractionShowcase". Copy from it when you write a game of that kind.
namespace lumo {

// The clips that its stages and things have.
inline constexpr const char *ANIM_RESET = "Reset", *ANIM_SHOW = "Show", *ANIM_HIDE = "Hide", *ANIM_FINISH = "Finish";
inline constexpr const char *ANIM_CORRECT = "Correct", *ANIM_WRONG = "Wrong", *ANIM_DRAGBEGIN = "DragBegin";
inline constexpr const char *ANIM_HIGHTLIGHT = "HighLight", *ANIM_HIGHTLIGHT_OFF = "Highlight_Off";

// What the child sees of an item or a target. Its clips play the reactions.
class VisualObject_Showcase : public Component {
  FIELDS(Component, _interactableItem, _lumoAnimator, _containerTR)
  virtual void SetData(const std::string& itemID);
  virtual void Show(Callback<> callback, bool anim) { PlayTowardsPoint(ANIM_SHOW, std::move(callback), anim); }
  virtual void DragBegin() { _lumoAnimator->Play(ANIM_DRAGBEGIN); }
  virtual void Highlight() { _lumoAnimator->Play(ANIM_HIGHTLIGHT); }
  virtual void Highlight_Off() { _lumoAnimator->Play(ANIM_HIGHTLIGHT_OFF); }
  virtual void Correct(Callback<> callback, bool anim) { PlayTowardsPoint(ANIM_CORRECT, std::move(callback), anim); }
  virtual void Wrong(Callback<> callback, bool anim) { _lumoAnimator->Play(ANIM_WRONG, anim, std::move(callback)); }
  virtual void Hide(Callback<> callback, bool anim) { _lumoAnimator->Play(ANIM_HIDE, anim, std::move(callback)); }
  virtual void Reset() { _lumoAnimator->Play(ANIM_SHOW); }
  void SetExtraData(Vec3 toPoint, bool usePoint);  // where the next clip that moves it leads

 private:
  void PlayTowardsPoint(const std::string& clip, Callback<> callback, bool anim);

  Ref<LumoInteractions::InteractableItemBase> _interactableItem;
  Ref<LumoAnimator> _lumoAnimator;
  Ref<Transform> _containerTR;
  Vec3 _toPoint;
  bool _usePoint = false;
};

class GameStageBase_Showcase : public Component {
  FIELDS(Component, StageName, _interactionController, _lumoAnimator)
  using Message = LumoInteractions::InteractionMessage;
  using Item = Ref<LumoInteractions::InteractableItemBase>;

  std::string StageName;
  Event<> OnCompleteEvent;

  virtual void Init();
  virtual void SetData(const std::vector<std::string>& dataArray, int correctCount);
  virtual void Show(Callback<> callbackDone);
  virtual void Finish(Callback<> callbackDone) { _lumoAnimator->Play(ANIM_FINISH, true, std::move(callbackDone)); }
  virtual void Hide(Callback<> callbackDone) { _lumoAnimator->Play(ANIM_HIDE, true, std::move(callbackDone)); }
  virtual void Reset() { _lumoAnimator->Play(ANIM_RESET, false); }

 protected:
  virtual void OnAction(Message message, Item item, Item target);
  static Ref<VisualObject_Showcase> VisualOf(const Item& item) {
    return item ? item->Get<VisualObject_Showcase>() : nullptr;
  }

  Ref<LumoInteractions::InteractionControllerBase> _interactionController;
  Ref<LumoAnimator> _lumoAnimator;
};

class DragGameStage_Showcase : public GameStageBase_Showcase {
  FIELDS(GameStageBase_Showcase)
  void SetData(const std::vector<std::string>& dataArray, int correctCount) override;

 protected:
  void OnAction(Message message, Item item, Item target) override;
};

class TapGameStage_Showcase : public GameStageBase_Showcase {
  FIELDS(GameStageBase_Showcase)
  void SetData(const std::vector<std::string>& dataArray, int correctCount) override;
};

class GameInteractions_Showcase : public Component {
  FIELDS(Component, _stageList)
  void OnFirstFrame() override;

 private:
  void StartRound();
  std::vector<Ref<GameStageBase_Showcase>> _stageList;
  Ref<GameStageBase_Showcase> _currentStage;
};

}  // namespace lumo
