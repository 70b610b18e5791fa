#pragma once

#include "balloon/ride/scene_base.h"
#include "framework/ui/item_particle_system.h"

// A title screen for the ride, and its props. The app doesn't lead there; the scene TrySplash shows them.

namespace lumo::BalloonAdventure {

// Its animation pops balloons one after the other, and tells when it is over.
class SceneSplash : public BalloonSceneBase {
  FIELDS(BalloonSceneBase, arrayParticles)
  METHODS(BalloonSceneBase, Trigger_Animation_BalloonTap, Trigger_Animation_Finish)
  void Trigger_Animation_BalloonTap();
  void Trigger_Animation_Finish();
  void OnFirstFrame() override;

 private:
  std::vector<Ref<ItemParticleSystem>> arrayParticles;
  size_t _indexParticle = 0;
};

// Only to be looked at: it rights itself, rises and is gone.
class ItemBalloonFake : public Component {
  FIELDS(Component, SR_Body, SR_Icon, TR_Content)
  void SetBodyData(Color color) { SR_Body->color = color; }
  void SetBalloonIcon(const Ref<Sprite>& sprite) { SR_Icon->sprite = sprite; }
  void Activate(Vec3 p, float diffX, float diffY, float angle, float speed);  // to the height diffY, in `speed` seconds
  void Hide() { SetActive(false); }

 private:
  Ref<SpriteRenderer> SR_Body, SR_Icon;
  Ref<Transform> TR_Content;
};

// A pump whose balloon grows with every stroke, until it is stopped.
class ItemBlower : public Component {
  FIELDS(Component, TR_Mover, TR_Balloon, TR_AirLine)
  METHODS(Component, Play, Stop)
  void Play();
  void Stop();

 private:
  Routine Inflate();
  Ref<Transform> TR_Mover, TR_Balloon, TR_AirLine;
};

// For a button or an animation that is to be heard.
class PlaySound : public Component {
  FIELDS(Component, _soundName)
  METHODS(Component, PlayTheSound, SetSoundName)
  void PlayTheSound();
  void SetSoundName(std::string soundName) { _soundName = std::move(soundName); }

 private:
  std::string _soundName;
};

}  // namespace lumo::BalloonAdventure
