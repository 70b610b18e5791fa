#pragma once

#include "framework/ui/item_particle_system.h"
#include "framework/ui/screen/safe_area.h"

namespace lumo::TwoPlayers {

class KW_VS_GameBase;

// The rules, shown and spoken when a game is opened for the first time.
class KW_VS_Game_Tooltip : public Component {
  FIELDS(Component, GO_Content, GO_PlayButton, Text_P1Tooltip, Text_P2Tooltip)
  METHODS(Component, Trigger_ButtonClick_OnPlayClicked)
  void Activate(Callback<> onClick);
  void Trigger_ButtonClick_OnPlayClicked();

 private:
  Ref<SceneObject> GO_Content, GO_PlayButton;
  Ref<Label> Text_P1Tooltip, Text_P2Tooltip;
  Callback<> _onClick;
  bool _animating = false;
};

class KW_VS_Game_PauseMenu : public Component {
  FIELDS(Component, GO_Content)
  METHODS(Component, Trigger_ButtonClick_OnPauseClicked, Trigger_ButtonClick_OnRestartClicked,
          Trigger_ButtonClick_PlayTutorialVoice, Trigger_ButtonClick_OnPlayClicked, Trigger_ButtonClick_OnMenuClicked)
  void SetActive(bool shown) { GO_Content->SetActive(shown); }
  void Trigger_ButtonClick_OnPauseClicked();
  void Trigger_ButtonClick_OnRestartClicked();
  void Trigger_ButtonClick_PlayTutorialVoice();
  void Trigger_ButtonClick_OnPlayClicked();
  void Trigger_ButtonClick_OnMenuClicked();

 private:
  Ref<KW_VS_GameBase> Close(const char* sound);
  Ref<SceneObject> GO_Content;
};

class KW_VS_CountingGameScoreItem : public Component {
  FIELDS(Component, Image_Background, Sprite_P1Active, Sprite_P1Inactive, Sprite_P2Active, Sprite_P2Inactive)
  Ref<SpriteRenderer> Image_Background;
  Ref<Sprite> Sprite_P1Active, Sprite_P1Inactive, Sprite_P2Active, Sprite_P2Inactive;
};

// One star for each point, and one more thing on the player's half. With the last of them these come to life.
class KW_VS_CountingGameScore : public Component {
  FIELDS(Component, arrayScoreItems, _prizes, _prizesLife, _prizeDelay)
  std::vector<Ref<KW_VS_CountingGameScoreItem>> arrayScoreItems;
  std::vector<Ref<SpriteRenderer>> _prizes;
  void SetScore(int score, bool isPlayerOne);

 private:
  void ShowPrizes(size_t count);
  Ref<Animator> _prizesLife;
  float _prizeDelay = 0;
};

class KW_VS_CountingGameWinscreen : public Component {
  FIELDS(Component, PS_Firework, arrayP1FireworkLocations, arrayP2FireworkLocations, arrayObjectsToDisable,
         Text_P1Winner, Text_P2Winner, GO_PlayerOne, GO_PlayerTwo, GO_Content, GO_ButtonReplay, GO_ButtonMenu,
         GO_ButtonPause, Image_Background, backgroundStartColor, backgroundEndColor)
  METHODS(Component, Trigger_ButtonClick_OnMenuClicked, Trigger_ButtonClick_OnRestartClicked)
  Ref<SceneObject> GO_PlayerOne, GO_PlayerTwo;

  void ShowWinscreen(bool playerOne, bool playerTwo);  // both, when they reach the goal in one frame
  void DisableWinscreen();
  void Trigger_ButtonClick_OnMenuClicked();
  void Trigger_ButtonClick_OnRestartClicked();
  void OnWake() override { _winTextFontSize = Text_P1Winner->fontSize; }

 private:
  void ShowGameObjects(bool shown);
  Routine FinishAnimation(std::vector<Ref<Transform>> fireworkLocations);
  Routine Fireworks(std::vector<Ref<Transform>> locations);

  Ref<ParticleSystem> PS_Firework;
  std::vector<Ref<Transform>> arrayP1FireworkLocations, arrayP2FireworkLocations;
  std::vector<Ref<SceneObject>> arrayObjectsToDisable;
  Ref<Label> Text_P1Winner, Text_P2Winner;
  Ref<SceneObject> GO_Content, GO_ButtonReplay, GO_ButtonMenu, GO_ButtonPause;
  Ref<Image> Image_Background;
  Color backgroundStartColor, backgroundEndColor;
  float _winTextFontSize = 1;
};

// The red or green flash of an answer or a balloon.
class SpriteFlickerer : public Component {
  FIELDS(Component, SR_Renderer, normalColor, wrongColor, correctColor)
  void FlickerInRed(bool keepColor = false) { Flicker(wrongColor, keepColor); }
  void FlickerInGreen() { Flicker(correctColor, false); }

 private:
  void Flicker(Color color, bool keepColor);
  Ref<Renderer> SR_Renderer;
  Color normalColor, wrongColor, correctColor;
};

// For what is laid out for the narrowest phone: on wider screens it grows, and moves away from the middle.
class GrowsWithWidth : public ScreenFitter {
  FIELDS(Component, largest)
  void OnWake() override;

 protected:
  void Fit() override;

 private:
  float largest = 1.3f;
  Vec3 _place, _scale;
};

// In a wide window, beside the upright game: what this camera sees. It draws once, and again when a menu dims the game.
class SceneryBeside : public Component {
  FIELDS(Component, _backdrop, _sides, _menus, _shade)
  void OnLateUpdate() override;

 private:
  void Draw(Vec2 window);

  Ref<SpriteRenderer> _backdrop;
  std::vector<Ref<SpriteRenderer>> _sides;  // which show the same
  std::vector<Ref<SceneObject>> _menus;
  Ref<SceneObject> _shade;
  Vec2 _drawnFor;  // the window's size
};

void PlayBalloonPop();

}  // namespace lumo::TwoPlayers
