#pragma once

#include "engine/engine.h"

namespace lumo::BalloonAdventure {

enum class BalloonSceneTypes { SPLASH, LOBBY, GAME, FINISH };

// A screen of the ride, whose content is shown and hidden as one.
class BalloonSceneBase : public Component {
  FIELDS(Component, sceneID, GO_Content)
  METHODS(Component, Activate, Hide)
  Callback<BalloonSceneTypes, std::string> CallBack;  // who has something to tell, and what

  void Activate() { GO_Content->SetActive(true); }
  virtual void Hide() { GO_Content->SetActive(false); }

 protected:
  BalloonSceneTypes sceneID = BalloonSceneTypes::SPLASH;

 private:
  Ref<SceneObject> GO_Content;
};

}  // namespace lumo::BalloonAdventure
