#pragma once

#include "framework/core/localization_manager.h"
#include "minigames/rocket/alphabet/alphabet_items.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/text_title_animator.h"

// Cars bring letters, and the child taps the balloons that carry the same ones. Every third car comes through the air
// under balloons that are to be popped. Eight cars, in the letters of the child's language.

namespace lumo::AlphabetCars {

class MiniGame_AlphabetCars : public MiniGameBase {
 public:
  struct LanguageData {
    Ref<lumo::LanguageIdentifier> LanguageIdentifier;
    std::string LocalItemReference;  // the name of its DataLocalPack
    RECORD(LanguageIdentifier, LocalItemReference)
  };
  FIELDS(MiniGameBase, SC_Title, SC_ParticleDone, SC_ProgressIndicator, arrayVehicles, arrayBalloons, SC_PanelQuestions,
         SC_PanelAnswers, _arrayLanguageData, arrayBalloonColors, wordPictures, letterPictures, SR_Passenger)
  Ref<TextTitleAnimator> SC_Title;
  Ref<ItemParticleSystem> SC_ParticleDone;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  std::vector<Ref<ItemCar_AlphabetCars>> arrayVehicles;
  std::vector<Ref<ItemFalling_AlphabetCars>> arrayBalloons;  // of one balloon, two, three
  Ref<PanelQuestions_AlphabetCars> SC_PanelQuestions;
  Ref<PanelAnswers_AlphabetCars> SC_PanelAnswers;
  std::vector<LanguageData> _arrayLanguageData;  // the first that loads stands in for one that doesn't
  std::vector<Color> arrayBalloonColors;
  std::map<std::string, Ref<Sprite>> wordPictures;    // of the words that can be drawn
  std::map<std::string, Ref<Sprite>> letterPictures;  // what begins with a letter; spoken by the picture's name
  Ref<SpriteRenderer> SR_Passenger;                   // such a picture, on the roof of its car

  void OnFirstFrame() override { StartRoutine(StartGame()); }
  void OnDestroy() override { _localItemPackLoadHandler.Release(); }
  void RemoveGame() override;

 private:
  Routine StartGame();
  Routine LoadCurrentDataLocalPack();
  void WireUp();
  void NextLevel();
  void CreateLevelGround(const Letters& text);
  void CreateLevelFalling(const Letters& text);
  void CarArrived();
  void Answer(Ref<ButtonAnswerNew_AlphabetCars> balloon);
  Routine FinishGround();
  void FinishFalling();
  void SayTheWord();
  Ref<Sprite> PictureOfWord() const;
  Ref<Sprite> PictureOfLetter() const;
  void BringPassenger();
  void LetRide(const Ref<SpriteRenderer>& passenger, const Ref<ItemCar_AlphabetCars>& car);
  Routine Parade();
  void ShowHint();
  std::vector<Ref<DataLocalItem>> ItemsOf(const Letters& letters) const;

  AssetLoad<DataLocalPack> _localItemPackLoadHandler;
  std::vector<Ref<DataLocalItem>> dataLocalItems;
  Letters arrayLocalizedLetters, _text;  // all there are; what this car brings
  bool _isGeorgian = false;              // the letters are, which have words of their own
  std::vector<Ref<Sprite>> _pictures;    // that have had a ride
  Ref<ItemCar_AlphabetCars> _vehicleItem;
  int _levelIndex = 0, _tryAgainCounter = 0;
};

}  // namespace lumo::AlphabetCars
