#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/maths/classic/classic_drag_game.h"
#include "toolkit/effects/effects.h"

namespace lumo::Educational::Maths {

struct DragAndFillTD {
  std::string GSBoardAnimationSound = "fx_page15";
  float GSBoardAnimationDuration = 0.5f, GSDelayAfterBoardAnimation = 0.6f, GSSpawnAnimationDelay = 0.15f;
  float FGStartDelay = 1, FGDelayAfterWellDone = 1.8f;
  RECORD(GSBoardAnimationSound, GSBoardAnimationDuration, GSDelayAfterBoardAnimation, GSSpawnAnimationDelay,
         FGStartDelay, FGDelayAfterWellDone)
};

// A number, and as many empty spots.
class ItemRow : public Component {
  FIELDS(Component, target, fill, arrayItemRenderers, Text_RowID, _normalColor, _wrongColor, _correctRowTextColor,
         _correctRowParticles, _hop, _sway, _call)
  Ref<Sprite> target, fill;  // an empty spot's picture, if it has its own, and a thing's
  std::vector<Ref<SpriteRenderer>> arrayItemRenderers;
  Ref<Label> Text_RowID;
  Color _normalColor, _wrongColor, _correctRowTextColor;
  Ref<ItemParticleSystem> _correctRowParticles;

  void SetData(int number);
  int RowID() const { return static_cast<int>(_totalCount); }
  bool IsFullyFilled() const { return _nextFillIndex >= _totalCount; }
  int FilledCount() const { return static_cast<int>(_nextFillIndex); }
  Vec3 GetNextFillSpotPosition() const { return arrayItemRenderers.at(_nextFillIndex)->Position(); }
  void SetRowHighlighted(bool on);
  void FillSpot(const DragItem& item, Callback<> onArrival);
  void PlayWrongAnimation();
  float Play(float delay);  // its things move one after the other; until when

 private:
  Vec2 _hop{0, 0.6f};  // how its things play, and with which sound
  float _sway = 0;
  std::string _call;
  std::vector<Ref<Transform>> _things;
  size_t _nextFillIndex = 0, _totalCount = 0;
  bool _isHighlighted = false;
};

// Fill five rows with one to five things.
class Game_DragAndFill : public ClassicDragGame {
  FIELDS(ClassicDragGame, _tweaker, arrayItemRows, arraySpawnLocations, itemFillObject, GO_Board, SC_ParticlePool,
         _theatre, _wrongColor, _normalColor)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  void PlayQuestionAudio() override { Sounds::Play(gameIntroductionAudio()); }  // at any time
  Routine GameStartSequence();
  Routine FinishGameSequence();
  void Spawn(const Ref<ItemRow>& row);
  void OnDragStart(const DragItem& item) override { item->ScaleDown(); }  // it may still have been growing
  void OnDrag(const DragItem& item) override;
  void OnDragEnd(const DragItem& item) override;
  void Place(const DragItem& item, const Ref<ItemRow>& row);
  bool IsOver(const DragItem& item, const Ref<ItemRow>& row) const;  // a full one is out of reach
  Ref<ItemRow> RowFor(const DragItem& item) const { return arrayItemRows.at(std::stoul(item->ItemID) - 1); }

  DragAndFillTD _tweaker;
  std::vector<Ref<ItemRow>> arrayItemRows;
  std::vector<Ref<Transform>> arraySpawnLocations;
  DragItem itemFillObject;
  Ref<SceneObject> GO_Board;
  Ref<ParticlePool> SC_ParticlePool;
  Ref<Keepsakes> _theatre;          // behind the board: at the end everything plays there
  Color _wrongColor, _normalColor;  // a thing on a wrong row blinks in them
  std::vector<DragItem> _arrayItemFillObjects;
};

}  // namespace lumo::Educational::Maths
