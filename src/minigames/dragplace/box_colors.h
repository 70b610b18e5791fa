#pragma once

#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/text_title_animator.h"

// Colour boxes: every toy goes into the box of its colour, five rounds. Other games of dragging things to their places
// are built like this one.

namespace lumo::DragPlace {

struct DataColorCustom {
  std::string colorID;  // a toy's objectID and its box's placeID
  Color color;
  std::vector<Ref<Sprite>> arraySprites;  // toys of this colour
  RECORD(colorID, color, arraySprites)
};

class ItemProduct_BoxColors : public ItemDrag {
  FIELDS(ItemDrag)
  void Init() override;
  void SetPlant(const DataColorCustom& data);
  void SetData(Vec2 point);
  void Grow();
  void Hide() { SetActive(false); }
  void CheckConditions() override;
  void TouchDown() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 protected:
  void ArrivedHome() override;
  Ref<Transform> _mainParent;

 private:
  using ItemDrag::Hide;
};

class ItemBox_BoxColors : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, SC_ParticleSmoke, SC_ParticleWin, SR_Boxes)
  Ref<Transform> TR_Content;  // appears and vanishes
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemParticleSystem> SC_ParticleWin;
  std::vector<Ref<SpriteRenderer>> SR_Boxes;  // painted in the box's colour
  bool canTake = false;                       // shown and still empty

  void SetData(const DataColorCustom& data);
  void SetData(Vec3 point);
  void Show();
  void Hide(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
  void Win();

 private:
  using ItemPlaceBase::Show;
};

class MiniGame_BoxColors : public MiniGameBase {
  FIELDS(MiniGameBase, arrayItemProducts, arrayBoxes, arrayDataColor, SC_ParticleDone, SC_ProgressIndicator,
         SC_TextTitle, backMusic, audioGameTitle)
  std::vector<Ref<ItemProduct_BoxColors>> arrayItemProducts;
  std::vector<Ref<ItemBox_BoxColors>> arrayBoxes;  // as many as toys
  std::vector<DataColorCustom> arrayDataColor;     // at least as many as boxes
  Ref<ItemParticleSystem> SC_ParticleDone;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  Ref<TextTitleAnimator> SC_TextTitle;
  std::string backMusic, audioGameTitle;

  void OnWake() override { Init(); }
  void OnFirstFrame() override;
  void RunStartUp();

 private:
  void CreateLevel();
  Routine DelayGrow(float delay);
  Routine DelayTryNext();
  Routine ShowTitle();
  void BoxFinished(std::string message, Ref<ItemPlaceBase> place);
  void PraiseRound();
  void ShowHint();
  Vec3 PointForHelpHend(const Ref<ItemPlaceBase>& place) const;

  int _levelIndex = 0, _boxesCount = 0;
  std::vector<DataColorCustom> _dataColorArray;
  bool _blFirst = true;
};

}  // namespace lumo::DragPlace
