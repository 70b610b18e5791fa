#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/sizes/size_game.h"
#include "engine/puppet/puppet.h"

// A jug fills one of two equal cups almost to the top, and the other a little. Which has more, which has less?
namespace lumo::Educational::Shapes::Sizes {

struct CupsTD {
  float DelayBeforeRoundStart = 0.3f, JugSpawnTime = 0.4f, DelayAfterJugSpawn = 0.5f, CupSpawnTime = 0.4f;
  float DelayAfterCupSpawn = 0.5f, DelayBeforeFillingSequence = 0.1f, JugJumpTime = 0.5f, JugRotationTime = 0.5f;
  float JugJumpPower = 5, DelayBeforeFillingCup = 0.6f, CupFillTime = 0.3f, DelayAfterCupFilled = 0.4f;
  float DelayBeforeJugHide = 0.4f, JugHideTime = 0.2f, DelayBeforeRoundEnd = 1.4f, CupHideTime = 0.4f;
  float DelayAfterCupHide = 0.5f, DelayAfterRoundEnd = 0.7f;
  Ease JugSpawnEase = Ease::InSine, CupSpawnEase = Ease::InSine, JugJumpEase = Ease::InSine;
  Ease JugRotationEase = Ease::OutQuad, CupFillEase = Ease::OutCirc, CupHideEase = Ease::InSine;
  Ref<AudioClip> JugSpawnSound, CupSpawnSound, CupHideSound;
  RECORD(DelayBeforeRoundStart, JugSpawnTime, JugSpawnEase, DelayAfterJugSpawn, JugSpawnSound, CupSpawnTime,
         CupSpawnEase, CupSpawnSound, DelayAfterCupSpawn, DelayBeforeFillingSequence, JugJumpTime, JugRotationTime,
         JugJumpEase, JugRotationEase, JugJumpPower, DelayBeforeFillingCup, CupFillTime, CupFillEase,
         DelayAfterCupFilled, DelayBeforeJugHide, JugHideTime, DelayBeforeRoundEnd, CupHideTime, CupHideEase,
         CupHideSound, DelayAfterCupHide, DelayAfterRoundEnd)
};

class ItemSizes_Cup : public ItemSizesComparable {
  FIELDS(ItemSizesComparable, _liquidRenderer, _liquidTop, _stream, _jugJumpPOsGO)
  void OnWake() override { _liquidTopSize = _liquidTop->transform->LocalScale(); }
  void Prepare(Color drink);
  void SetFillPercentage(float percentage) { _filledPercentage = percentage; }  // 0 to 1
  void FillLiquid(float time, Ease ease);
  void Drain(float time);
  Vec3 GetJumpPos() const { return _jugJumpPOsGO->Position(); }

  Ref<SpriteRenderer> _liquidRenderer, _liquidTop, _stream;

 private:
  Ref<Transform> _jugJumpPOsGO;
  float _filledPercentage = 0;
  Vec3 _liquidTopSize;
};

class ItemJug : public Component {
  FIELDS(Component, _liquidRenderer, _home)
  void Spawn(Color drink, float time, Ease ease);
  void Jump(Vec3 jumpPos, const CupsTD& td);
  void FadeOut(float time);

 private:
  Ref<SpriteRenderer> _liquidRenderer;
  Ref<Transform> _home;
};

class Game_Cups : public Game_SizesBase {
  FIELDS(Game_SizesBase, _tweaker, _itemCupList, _itemJug, _liquidColorList, _guest, _rainbow)
  void Cleanup() override { Sounds::Stop("fx_pourwater"); }

 private:
  void SetData() override;
  void SetFillValues();
  Routine StartGameSequence() override;
  Routine RoundEndSequence() override;

  CupsTD _tweaker;
  std::vector<Ref<ItemSizes_Cup>> _itemCupList;  // the left one first
  Ref<ItemJug> _itemJug;
  std::vector<Color> _liquidColorList;  // not yet poured; one for each round
  Color _drink;
  Ref<Puppet> _guest;
  Ref<Keepsakes> _rainbow;  // a glass with a layer of each drink
};

}  // namespace lumo::Educational::Shapes::Sizes
