#include "modules/two_players/vs_screens.h"

#include "engine/draw/render_texture.h"
#include "engine/window/window.h"
#include "framework/core/localization_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "modules/two_players/vs_game.h"
#include "toolkit/effects/any_of.h"
#include "toolkit/effects/effects.h"

namespace lumo::TwoPlayers {

REGISTER_TYPE(KW_VS_Game_Tooltip)
REGISTER_TYPE(KW_VS_Game_PauseMenu)
REGISTER_TYPE(KW_VS_CountingGameScoreItem)
REGISTER_TYPE(KW_VS_CountingGameScore)
REGISTER_TYPE(KW_VS_CountingGameWinscreen)
REGISTER_TYPE(SpriteFlickerer)
REGISTER_TYPE(GrowsWithWidth)
REGISTER_TYPE(SceneryBeside)

void PlayBalloonPop() { ManagerSounds::PlayEffect(AnyOf("fx_balloons", 3)); }

void KW_VS_Game_Tooltip::Activate(Callback<> onClick) {
  auto game = GetInParents<KW_VS_GameBase>();
  if (!game->CanSpeakRules()) {
    onClick();
    return Log::Warning("Do activate tooltips if language is not english");
  }
  _onClick = std::move(onClick);
  _animating = false;
  for (Mover part : {Mover(GO_PlayButton), Mover(Text_P1Tooltip), Mover(Text_P2Tooltip)})
    PopUp(part, 0.5f, Ease::OutQuad);
  ManagerSounds::PlayEffect("fx_page11");
  game->PlayTutorialVoice();
  GO_Content->SetActive(true);
}

void KW_VS_Game_Tooltip::Trigger_ButtonClick_OnPlayClicked() {
  if (std::exchange(_animating, true)) return;
  ManagerSounds::PlayEffect("fx_page16");
  Tween::PunchScale(GO_PlayButton, {0.2f, 0.2f, 0.2f}, {.duration = 0.2f}).OnComplete(this, [this] {
    _onClick();
    GO_Content->SetActive(false);
  });
}

void KW_VS_Game_PauseMenu::Trigger_ButtonClick_OnPauseClicked() {
  const auto game = GetInParents<KW_VS_GameBase>();
  game->Trigger_ButtonClick_PlayPauseSound(true);
  game->SetGamePaused(true);
  Input::IgnorePresses();  // a second tap would choose from the menu
}

Ref<KW_VS_GameBase> KW_VS_Game_PauseMenu::Close(const char* sound) {
  ManagerSounds::PlayEffect(sound);
  SetActive(false);
  Input::IgnorePresses();  // a second tap would miss a balloon
  return GetInParents<KW_VS_GameBase>();
}

void KW_VS_Game_PauseMenu::Trigger_ButtonClick_OnRestartClicked() { Close("fx_page11")->RestartGame(); }
void KW_VS_Game_PauseMenu::Trigger_ButtonClick_OnPlayClicked() { Close("fx_page11")->SetGamePaused(false); }
void KW_VS_Game_PauseMenu::Trigger_ButtonClick_OnMenuClicked() { Close("fx_page14")->ExitGame(false); }
void KW_VS_Game_PauseMenu::Trigger_ButtonClick_PlayTutorialVoice() {
  GetInParents<KW_VS_GameBase>()->PlayTutorialVoice();
}

void KW_VS_CountingGameScore::SetScore(int score, bool isPlayerOne) {
  ShowPrizes(static_cast<size_t>(score));
  for (auto& item : arrayScoreItems) {
    const bool isWon = score-- > 0;
    const Ref<Sprite> before = item->Image_Background->sprite;
    item->Image_Background->sprite = isPlayerOne ? (isWon ? item->Sprite_P1Active : item->Sprite_P1Inactive)
                                                 : (isWon ? item->Sprite_P2Active : item->Sprite_P2Inactive);
    if (!isWon || item->Image_Background->sprite == before) continue;
    Tween::KillTarget(item, true);
    Tween::PunchScale(item, {0.4f, 0.4f, 0}, {.duration = 0.4f, .vibrato = 3});
  }
}

void KW_VS_CountingGameScore::ShowPrizes(size_t count) {
  for (size_t i = 0; i < _prizes.size(); ++i) {
    const Ref<SceneObject> prize = _prizes[i]->object;
    if (prize->IsActive() == i < count) continue;
    Tween::KillTarget(prize, true);
    prize->SetActive(i < count);
    if (i < count) PopUp(prize, 0.3f).SetDelay(_prizeDelay);
  }
  if (_prizesLife) _prizesLife->SetBool("full", count >= _prizes.size());
}

void KW_VS_CountingGameWinscreen::ShowWinscreen(bool playerOne, bool playerTwo) {
  Tween::KillTarget(Image_Background);
  Image_Background->color = backgroundStartColor;
  GO_ButtonMenu->SetActive(false);
  GO_ButtonReplay->SetActive(false);
  ShowGameObjects(false);
  GO_PlayerOne->SetActive(playerOne);
  GO_PlayerTwo->SetActive(playerTwo);
  for (auto& label : {Text_P1Winner, Text_P2Winner})
    Tween::FontSize(label, _winTextFontSize, 1).SetFrom(0.0f).SetEase(Ease::OutBounce);
  GO_Content->SetActive(true);
  for (auto& child : GO_Content->GetAllInChildren<Puppet>()) PopUp(child, 0.4f);
  for (auto& cup : GO_Content->GetAllInChildren<SpriteRenderer>()) PopUp(cup, 0.4f);  // and its rays
  auto locations = playerOne ? arrayP1FireworkLocations : arrayP2FireworkLocations;
  if (playerOne && playerTwo) locations = Utils::GetMergedArray(locations, arrayP2FireworkLocations);
  StartRoutine(FinishAnimation(locations));
}

Routine KW_VS_CountingGameWinscreen::FinishAnimation(std::vector<Ref<Transform>> fireworkLocations) {
  ManagerSounds::PlayEffect("fx_cartoonsuccess2");
  if (!LocalizationManager::IsEnglish())
    ManagerSounds::PlayEffect(Utils::GetRandomBoolean() ? "fx_tx_we_have_winner" : "fx_tx_we_have_winner_2");
  co_await Seconds(0.5f);
  StartRoutine(Fireworks(fireworkLocations));
  Tween::Color(Image_Background, backgroundEndColor, 0.5f);
  co_await Seconds(0.5f);
  for (auto& button : {GO_ButtonMenu, GO_ButtonReplay}) PopUp(button, 0.3f);
}

Routine KW_VS_CountingGameWinscreen::Fireworks(std::vector<Ref<Transform>> locations) {
  for (int bursts = Random::Range(5, 7); bursts > 0; --bursts) {
    co_await Seconds(1);
    PS_Firework->SetPosition(Random::Element(locations)->Position());
    PS_Firework->Play();
    PlayBalloonPop();
    ManagerSounds::PlayEffect("fx_successhigh5");
  }
}

void KW_VS_CountingGameWinscreen::DisableWinscreen() {
  Tween::KillTarget(Text_P1Winner);
  Tween::KillTarget(Text_P2Winner);
  StopRoutines();
  ShowGameObjects(true);
  GO_Content->SetActive(false);
}

void KW_VS_CountingGameWinscreen::ShowGameObjects(bool shown) {
  for (auto& each : Utils::GetMergedArray(arrayObjectsToDisable, {GO_ButtonPause}))
    if (each) shown ? each->SetActive(true) : void(PopAway(each, 0.15f));
}

void KW_VS_CountingGameWinscreen::Trigger_ButtonClick_OnMenuClicked() {
  DisableWinscreen();
  ManagerSounds::PlayEffect("fx_page14");
  GetInParents<KW_VS_GameBase>()->ExitGame(true);
}

void KW_VS_CountingGameWinscreen::Trigger_ButtonClick_OnRestartClicked() {
  DisableWinscreen();
  ManagerSounds::PlayEffect("fx_page11");
  GetInParents<KW_VS_GameBase>()->RestartGame();
}

void SpriteFlickerer::Flicker(Color color, bool keepColor) {
  Tween::KillTarget(SR_Renderer);
  Tween::Color(SR_Renderer, color, 0.1f)
      .SetLoops(2, LoopType::Yoyo)
      .OnEndedOrKilled(this,
                       [this, after = keepColor ? SR_Renderer->color : normalColor] { SR_Renderer->color = after; });
}

void GrowsWithWidth::OnWake() {
  _place = transform->LocalPosition();
  _scale = transform->LocalScale();
}

void GrowsWithWidth::Fit() {
  constexpr float narrowest = 9.0f / 20;
  const float growth = std::clamp(Screen::Aspect() / narrowest, 1.0f, largest);
  transform->SetLocalScale(_scale * growth);
  transform->SetLocalPosition(Vec3{_place.x * growth, _place.y, _place.z});
}

void SceneryBeside::OnLateUpdate() {
  const bool isDimmed = std::ranges::any_of(_menus, [](auto& menu) { return menu->IsActiveInHierarchy(); });
  const Vec2 window = WindowSize();
  const bool isUpToDate = _drawnFor == window && _shade->IsActive() == isDimmed;
  if (window.x <= Screen::Size().x || isUpToDate) return;
  _shade->SetActive(isDimmed);
  Draw(window);
}

void SceneryBeside::Draw(Vec2 window) {
  for (auto& side : _sides) side->sprite = _backdrop->sprite;
  const Ref<Camera> camera = Get<Camera>();
  if (_drawnFor != window)
    camera->target = RenderTexture::Create(this, static_cast<int>(window.x), static_cast<int>(window.y));
  _drawnFor = window;
  camera->Render();
  ShowBeside(camera->target);
}

}  // namespace lumo::TwoPlayers
