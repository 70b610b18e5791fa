#include "educational/letters/cards/abc_game.h"

#include "engine/app.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/interaction/asks_again.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ABCGame)
REGISTER_TYPE(SceneGame)
REGISTER_TYPE(ABC_GameStarter)

// No child may wipe the family's settings.
void ABCGame::OnWake() {
  if (!Device::IsDevelopmentBuild()) return;
  _resetButton->SetActive(true);
  _resetButton->onClick.Set(this, &ABCGame::ResetPlayerPreps);
}

void ABCGame::ResetPlayerPreps() {
  Preferences::DeleteAll();
  App::Quit();
}

void ABCGame::StartGame(const DataCategory& category, const Ref<AbstractExitButton>& exitButton) {
  Trigger_ButtonCLick_ExitInner();  // a card may be open
  _exitButton = exitButton;
  ManagerSounds::PlayBackground("music_tropic", 1, 0, 0.25f);
  ManagerSounds::PlayEffect("fx_tx_cards_pick");
  Text_Header->text = Texts::Get(category.categoryText);
  SC_SceneFinish->CallBack_Done = {this, &ABCGame::OnFinishDone};
  SC_CarouselScroll->CallBack_OnCardClick = {this, &ABCGame::Response_OnItemGameCartClick};
  SC_CarouselScroll->CreateCardsList(category.arrayCards);
  SC_CarouselScroll->Show();
  if (!SC_CarouselScroll->Get<AsksAgain>()) AsksAgain::Of(SC_CarouselScroll->object, {"fx_tx_cards_pick"});
  if (_exitButton) _exitButton->Show();
}

void ABCGame::Response_OnItemGameCartClick(Ref<ItemGameCard> card) {
  if (_openCard) return;
  _openCard = card;
  ManagerSounds::StopSound("fx_tx_cards_pick");
  ManagerSounds::PlayEffect("fx_gameready1");
  ManagerSounds::PlayEffect("fx_tx_lets_start", 0, 0.2f);
  if (_exitButton) _exitButton->Hide();
  SC_SceneGame->Activate(card->dataCard);
  SC_CarouselScroll->Hide();
}

void ABCGame::OnFinishDone(bool isManual) {
  const Ref<ItemGameCard> card = _openCard;
  Trigger_ButtonCLick_ExitInner();
  if (!isManual) SC_CarouselScroll->CompliteCategory(card);
}

void ABCGame::Trigger_ButtonCLick_ExitInner() {
  if (!std::exchange(_openCard, nullptr)) return;  // who drums on the way out taps it as it fades, too
  SC_SceneFinish->Hide();
  SC_SceneGame->Hide();
  SC_CarouselScroll->Show();
  if (_exitButton) _exitButton->Show();
}

void ABCGame::Trigger_ButtonClick_ExitGame() {
  ManagerSounds::PlayEffect("fx_page14");
  ManagerSounds::PlayEffect("fx_tx_bye_bye", 0.1f);
  CallBack_OnGameEnd();
}

void ABC_GameStarter::StartGame() {
  _dataContent->Init();
  abcGame->StartGame(_dataContent->GetCategoryByType(categoryType), nullptr);
}

void SceneGame::Activate(const DataCard& card) {
  if (_exitButton) _exitButton->Show();
  _help->Unlock();
  FadeIn(this);
  _dataCard = card;
  _sublevelsPointer = 0;
  LoadSublevel(1.7f);
}

void SceneGame::LoadSublevel(float delayTime) {
  DestroyGame();
  ExitSystem::IsInteractive = true;
  const std::string& name = _dataCard.Sublevels.at(_sublevelsPointer);
  auto found = std::ranges::find(_templates, name, [](auto& gameplay) { return gameplay->Name(); });
  if (found == _templates.end())
    return Log::Error("Can not find " + _dataCard.Id + " " + std::to_string(_sublevelsPointer) +
                      " prefab in resources");
  currentGamePlay = Copy(*found, transform);
  currentGamePlay->Initialize(_dataCard, _help, delayTime);
  currentGamePlay->onCompleted = {this, &SceneGame::Trigger_ButtonClick_Next};
}

void SceneGame::Trigger_ButtonClick_Next() {
  if (++_sublevelsPointer < _dataCard.Sublevels.size()) {
    ManagerSounds::PlayEffect("fx_gameready13");
    return LoadSublevel(0.55f);
  }
  ManagerSounds::StopSound("background_menu", 0.2f);
  ManagerSounds::PlayEffect("fx_finish");
  ManagerSounds::PlayEffect("fx_tx_bye_bye", 0, 0.15f);
  FadeOut(this);
  ExitSystem::IsInteractive = false;
  SC_SceneFinish->Activate(_dataCard.Symbols);
  SC_SceneFinish->Invite(_dataCard.Pictures);
}

void SceneGame::DestroyGame() {
  if (Ref<Gameplay_Base> gameplay = std::exchange(currentGamePlay, nullptr)) gameplay->Destroy();
}

void SceneGame::Hide() {
  DestroyGame();
  ExitSystem::IsInteractive = false;
  SetActive(false);
}

}  // namespace lumo::Educational::Letters
