#pragma once

#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"

// A sum of two numbers: the card with the right answer goes onto its silhouette, six rounds.

namespace lumo::DragPlace {

class ItemProduct_Numbers_KW2 : public ItemDrag {
  FIELDS(ItemDrag, Text)
  Ref<Label> Text;

  void Init() override;
  void SetPlant(const Ref<Sprite>& sprite, Color color, const std::string& text);
  void Grow();
  void Hide();
  void TouchDown() override;
  void CheckConditions() override;
  void SetState(int newState) override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 protected:
  void ArrivedHome() override { SetState(kReady); }
  Color RestColor() const override { return _c; }

 private:
  using ItemDrag::Hide;
  Color _c;
};

class ItemShape_Numbers_KW2 : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, Text, SC_ParticleSmoke, SR_Main)
  Ref<Transform> TR_Content;
  Ref<Label> Text;
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<SpriteRenderer> SR_Main;
  bool canTake = false;

  void SetData(const Ref<Sprite>& sprite, Color color, const std::string& text);
  void Show(bool isFirst) override;
  void Hide(bool anim) override;
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
  void Win();
};

class MiniGame_Numbers_KW2 : public MiniGameBase {
  FIELDS(MiniGameBase, arrayColors, arraySprites, arrayItemProducts, arrayPlaces, SC_ProgressIndicator, SC_ParticleDone)
  std::vector<Color> arrayColors;
  std::vector<Ref<Sprite>> arraySprites;  // both lists hold at least two more than there are cards
  std::vector<Ref<ItemProduct_Numbers_KW2>> arrayItemProducts;
  std::vector<Ref<ItemShape_Numbers_KW2>> arrayPlaces;  // first number, plus, second number, equals, answer
  Ref<ProgressIndicator> SC_ProgressIndicator;
  Ref<ItemParticleSystem> SC_ParticleDone;

  void OnWake() override { Init(); }
  void OnFirstFrame() override;

 private:
  void CreateLevel();
  Routine DelayGrow(float delay);
  Routine DelayTryNext();
  void PlaceFinished(std::string message, Ref<ItemPlaceBase> place);
  void ShowHint();

  int _levelIndex = 0;
  bool _isFirst = true;
};

}  // namespace lumo::DragPlace
