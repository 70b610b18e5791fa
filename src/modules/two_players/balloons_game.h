#pragma once

#include "modules/two_players/vs_game.h"

namespace lumo::TwoPlayers {

struct BalloonColor {
  Color color;
  Ref<AudioClip> name;
  Ref<Sprite> guest;
  RECORD(color, name, guest)
};

// A bird of its colour sits in it, and flies off to the wheel.
class KW_VS_BalloonsGameBalloon : public Component {
  FIELDS(Component, maxScale, arrayColors, PS_Blow, GO_Content, colliderBalloon, SR_Body, SR_Guest, SC_SpriteFlickerer)
  void SetData(Callback<> onBlow);
  bool Blow(const Ref<SpriteRenderer>& seat);  // whether it scores
  bool IsWhole() const { return GO_Content->IsActive(); }
  void PlayWrongAnimation() { SC_SpriteFlickerer->FlickerInRed(true); }

 private:
  float maxScale = 1;
  std::vector<BalloonColor> arrayColors;
  Ref<ItemParticleSystem> PS_Blow;  // without it, it only vanishes, and the next one comes
  Ref<SceneObject> GO_Content;
  Ref<Collider> colliderBalloon;
  Ref<SpriteRenderer> SR_Body, SR_Guest;
  Ref<SpriteFlickerer> SC_SpriteFlickerer;
  Ref<AudioClip> _colorName;
  Callback<> _onBlow;
};

// Each child has one balloon at a time. Bursting it is a point for its owner; a touch beside it costs one.
class KW_VS_BalloonsGame : public KW_VS_GameBase {
  FIELDS(KW_VS_GameBase, arrayP1BalloonLocations, arrayP2BalloonLocations, itemBalloon)
  const Ref<KW_VS_BalloonsGameBalloon>& BalloonOf(bool isPlayerOne) const {
    return (isPlayerOne ? _one : _two).balloon;
  }
  void OnWake() override;
  void OnUpdate() override;
  void OnLateUpdate() override;

 private:
  struct Side {
    Ref<KW_VS_BalloonsGameBalloon> balloon;
    Ref<Transform> lastLocation;
    bool hasScored = false;  // in this frame
    double since = 0;        // the balloon is there, or was missed
  };
  void GenerateQuestion() override;
  void ClearScene() override;
  void SpawnBalloon(bool isPlayerOne);
  bool BurstAt(Vec2 point);
  void MissAt(Vec2 point);

  std::vector<Ref<Transform>> arrayP1BalloonLocations, arrayP2BalloonLocations;
  Ref<KW_VS_BalloonsGameBalloon> itemBalloon;
  Side _one, _two;
};

}  // namespace lumo::TwoPlayers
