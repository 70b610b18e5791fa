#include "educational/letters/phonics/tap_games.h"

#include "educational/framework/items/keepsakes.h"
#include "educational/letters/phonics/phonics_items.h"

namespace lumo::Educational::Letters::Phonics {

void PhonicsTapGame::Activate(const StartData& startData) {
  _correctLettersList.Take(StartDataAs<PhonicsGameStartData>(startData).CorrectLettersList);
  _phonicsGameStartData = startData.As<PhonicsGameStartData>();
  question.hasIntroduction = !_useNewAudioSystem;
  EducationalTapGameBase::Activate(startData);
}

Routine PhonicsTapGame::StartRoundSequence() {
  co_await Seconds(Timings().SGDelay);
  StartRoundStartActions();
  std::string letter = _correctLettersList.OfRound(_roundsPlayed);
  BuildRound(letter);
  co_await BringIn();
  question.Ask(*this, letter);
  co_await EducationalTapGameBase::StartRoundSequence();
}

void PhonicsTapGame::BuildRound(const std::string& letter) {
  LetterList letters;
  _rightPlace.Next([&] {
    letters = DealLetters(letter, _phonicsGameStartData->AllLettersList, _tapItemsList.size());
    return std::ranges::find(letters, letter) - letters.begin();
  });
  std::vector<ColorsSharedData> colors = Timings().ColorsData->ColorsDatasList;
  for (size_t i = 0; i < letters.size(); ++i) {
    const Ref<EducationalTapItemBase>& item = _tapItemsList[i];
    ColorsSharedData color = Utils::GetRandomElementAndRemove(colors);
    item->SetData({.Sprite = PictureOf(i),
                   .IsCorrect = letters[i] == letter,
                   .MainText = letters[i],
                   .ColorSharedData = color,
                   .Background = _phonicsGameStartData->SpritesData.AdditionalSprite});
    item->_mainText->color = PictureOf(i) ? Color::White : color.MainColor;
    item->_mainText->outlineColor = color.OutlineColor;
    if (item->IsCorrect) _correctCard = item;
  }
}

Routine PhonicsTapGame::FinishRoundSequence() {
  FinishRoundStartActions();
  question.Answer(*this);
  co_await Seconds(Timings().RFDelayAfterAnswer);
  co_await Reward();
  onQuestionHide();
  co_await Praise();
}

void PhonicsTapGame::SayWhatItIs(const Ref<EducationalTapItemBase>& wrongItem) {
  Sounds::Play(Alphabet::Of(wrongItem->_mainText->text).SoundLine());
}

Routine PhonicsTapGame::Praise() {
  if (!IsOver()) Sounds::Play(Timings().RFSuccessSound);
  Sounds::Play(IsOver() ? "fx_tx_lumo_well_done" : Sounds::Praise());
  if (IsOver()) co_await TakeLeave();
  co_await EducationalTapGameBase::FinishRoundSequence();
}

Routine PhonicsTapGame::PopItems(bool in) {
  for (auto& item : _tapItemsList) {
    (in ? PopIn : PopOut)(item, Timings().SGAnimationDuration, Timings().SGAnimationSound);
    co_await Seconds(Timings().SGAnimationDelay);
  }
  co_await Seconds(Timings().SGAnimationDelay);
}

// ---- Out of the right box hops a rabbit. It looks over the fence from then on, and remembers its letter.

class Game_FindTheRabbit : public TunedPhonicsTapGame<TapLettersTD> {
  FIELDS(TunedPhonicsTapGame, _rabbits)
  Ref<Keepsakes> _rabbits;  // one for each round

  Routine Reward() override {
    co_await Seconds(1.5f);
    const Ref<Transform> rabbit = _rabbits->Add();
    rabbit->GetInChildren<Label>(true)->text = _correctCard->_mainText->text;
    rabbit->Find("Sign/Block")->Get<SpriteRenderer>()->color = _correctCard->_objectImage->color;
    co_await PopItems(false);
  }
};
REGISTER_TYPE(Game_FindTheRabbit)

// ---- The right thing goes and pours water.

struct PhonicsPouringTD : TapLettersTD {
  FIELDS(TapLettersTD, PouringSound, MoveDuration, PouringDuration)
  Ref<AudioClip> PouringSound;
  float MoveDuration, PouringDuration;  // there, and of one tilt
};

class PouringGame : public TunedPhonicsTapGame<PhonicsPouringTD> {
  FIELDS(TunedPhonicsTapGame, _pourPointTR)
  Ref<Transform> _pourPointTR;

 protected:
  Routine Pour(Callback<> whenItFlows, Vec3 aside = {}) {
    _correctCard.As<TapPourItem>()->PourWater(_pourPointTR->Position() + aside, _tweaker.MoveDuration,
                                              _tweaker.PouringDuration);
    co_await Seconds(_tweaker.MoveDuration);
    Sounds::Play(_tweaker.PouringSound);
    whenItFlows();
    co_await Seconds(2 * _tweaker.PouringDuration);
    Sounds::Stop(_tweaker.PouringSound, 0.2f);
  }
};

class Game_CatOrDog : public PouringGame {
  FIELDS(PouringGame, _tapItemsPoints, _waterBowl, _animalPoint, _thanks, _shaking)
  std::vector<Ref<Transform>> _tapItemsPoints;
  Ref<WaterBowl> _waterBowl;
  Ref<Transform> _animalPoint;
  Ref<ParticleSystem> _thanks;
  float _shaking = 0;  // degrees: who has a wet coat shakes itself

  void Warmup(const StartData& startData) override {
    _itemAnimal = Copy(StartDataAs<PhonicsGameStartData>(startData).ItemAnimal, _animalPoint);
    _itemAnimal->transform->SetLocalPosition(Vec3());
  }

  void Activate(const StartData& startData) override {
    for (auto& point : _tapItemsPoints) {
      _tapItemsList.push_back(Copy(StartDataAs<PhonicsGameStartData>(startData).TapPourItem, transform));
      _tapItemsList.back()->SetPosition(point->Position());
    }
    PouringGame::Activate(startData);
  }

  void Cleanup() override { _itemAnimal->StopAnimalEatingSounds(); }

 private:
  Routine BringIn() override {
    PopIn(_waterBowl, _tweaker.SGAnimationDuration, _tweaker.SGAnimationSound);
    _itemAnimal->Bark();
    co_await Seconds(_tweaker.SGAnimationDuration);
    co_await PopItems(true);
  }

  Routine Reward() override {
    constexpr Vec3 kBeforeThePaws{0, 1.3f};
    const float drinking = 2 * _tweaker.MoveDuration + 0.3f;
    _itemAnimal->PlayHappy();
    Callback<> fill{this, [this] { _waterBowl->MoveUpWater(_tweaker.PouringDuration); }};
    co_await Pour(fill);
    const Vec3 home = _waterBowl->Position();
    Tween::Move(_waterBowl, _itemAnimal->Position() + kBeforeThePaws, 0.3f);
    _itemAnimal->Drink();
    _waterBowl->LowerWater(drinking);
    co_await Seconds(drinking);
    _itemAnimal->StopAnimalEatingSounds();
    _itemAnimal->SetPlayingFalse();
    GiveThanks();
    co_await PopItems(false);
    PopOut(_waterBowl, _tweaker.SGAnimationDuration);
    co_await Seconds(_tweaker.SGAnimationDuration);
    _waterBowl->ResetWaterLocalPosition();
    _waterBowl->SetPosition(home);
  }

  void GiveThanks() {
    _itemAnimal->Bark();
    _thanks->Play();
    if (_shaking > 0) Tween::PunchRotation(_itemAnimal, {0, 0, _shaking}, {.duration = 1, .vibrato = 10});
  }

  Ref<Item_Animal> _itemAnimal;
};
REGISTER_TYPE(Game_CatOrDog)

class Game_PlantsAndLetters : public PouringGame {
  FIELDS(PouringGame, _targetSR, _flowers)
  Ref<SpriteRenderer> _targetSR;
  std::vector<Ref<Transform>> _flowers;  // each watering opens one

 private:
  Routine BringIn() override {
    _targetSR->sprite = _phonicsGameStartData->PlantsBackground;
    if (_roundsPlayed == 0) {
      PopIn(_targetSR, _tweaker.SGAnimationDuration, _tweaker.SGAnimationSound);
      co_await Seconds(_tweaker.SGAnimationDelay);
    }
    co_await PopItems(true);
  }

  Routine Reward() override {
    Ref<Transform> flower = _flowers.at(static_cast<size_t>(_roundsPlayed - 1) % _flowers.size());
    Callback<> bloom{this, [this, flower] { PopIn(flower, 2 * _tweaker.PouringDuration); }};
    flower->Find("Letter")->Get<Label>()->text = _correctCard->_mainText->text;
    co_await Pour(bloom, flower->Position() - _targetSR->Position());
    co_await Seconds(_tweaker.MoveDuration + 0.3f);  // until the can is back
    co_await PopItems(false);
  }

  Routine TakeLeave() override {
    PopOut(_targetSR, _tweaker.SGAnimationDuration);
    co_await Seconds(_tweaker.SGAnimationDuration + 0.1f);
  }
};
REGISTER_TYPE(Game_PlantsAndLetters)

// ---- The wrong machines make room for the right one, which loops the loop and flies off into the distance. Out of it
// jumps what begins with its letter, and stays on the airfield. For the party all that were right come back.

struct PhonicsFlyingMachinesTD : TapLettersTD {
  FIELDS(TapLettersTD, RFFlyUpSound, RFFlyingUpSpeed, RFFlyingOffDuration)
  Ref<AudioClip> RFFlyUpSound;
  float RFFlyingUpSpeed, RFFlyingOffDuration;  // seconds: of the wrong ones, and then of the right one
};

class Game_FlyingMachines : public TunedPhonicsTapGame<PhonicsFlyingMachinesTD> {
  FIELDS(TunedPhonicsTapGame, _landed, _fleet)
  Ref<Keepsakes> _landed, _fleet;  // one for each round

 private:
  struct Flown {
    Ref<Sprite> machine;
    Color color;
    std::string letter;
  };
  Ref<Sprite> PictureOf(size_t item) const override { return _phonicsGameStartData->FlyingMachineSpritesList.at(item); }

  Routine Reward() override {
    constexpr float kAboveTheScreen = 16;
    const Ref<TapItem> chosen = _correctCard.As<TapItem>();
    _flown.push_back({chosen->_objectImage->sprite, chosen->_objectImage->color, chosen->_mainText->text});
    for (auto& machine : _tapItemsList)
      machine.As<TapItem>()->FinishAnimation(kAboveTheScreen, _tweaker.RFFlyingUpSpeed);
    chosen->LoopTheLoop(_tweaker.RFFlyingUpSpeed);
    Sounds::Play(_tweaker.RFFlyUpSound);
    co_await Seconds(_tweaker.RFFlyingUpSpeed);
    LetWordJumpOff();
    chosen->CorrectItemFinishAnimation(_tweaker.RFFlyingOffDuration, _tweaker.SGAnimationSound);
    co_await Seconds(_tweaker.RFFlyingOffDuration);
    for (auto& machine : _tapItemsList) machine->ResetPosition();
  }

  Routine TakeLeave() override {
    constexpr Vec3 kBeyondTheScreen{-22, 3};
    constexpr float kBetween = 0.25f;
    float delay = 0;
    for (const Flown& flown : _flown) {
      const Ref<Transform> machine = _fleet->Add(flown.machine, kBeyondTheScreen, delay);
      machine->GetInChildren<SpriteRenderer>()->color = flown.color;
      machine->GetInChildren<Label>()->text = flown.letter;
      delay += kBetween;
    }
    co_return;
  }

  void LetWordJumpOff() {
    constexpr float kFall = 2;
    const Ref<Transform> jumper = _landed->Add(Alphabet::Of(_correctCard->_mainText->text).words[0].Picture());
    const Vec3 place = jumper->Position();
    jumper->SetPosition(_correctCard->Position());
    Tween::Move(jumper, place, kFall).SetEase(Ease::InOutSine).SetTarget(_landed);
    Tween::PunchRotation(jumper, {0, 0, 14}, {.duration = kFall, .vibrato = 4}).SetTarget(_landed);
    Tween::Fade(jumper->Find("Parachute")->Get<SpriteRenderer>(), 0, 0.4f).SetDelay(kFall).SetTarget(_landed);
  }

  std::vector<Flown> _flown;
};
REGISTER_TYPE(Game_FlyingMachines)

// ---- Cards are dealt from a deck to where they lie in the template. Those that were right become a house of cards.

class CardItem : public EducationalTapItemBase {
 public:
  // One that lies face down turns over on its way.
  void ShuffleOutCards(float duration, Vec3 position, const Sounds::Sound& animationSound) {
    Vec3 angles = transform->Angles();
    if (std::cos(angles.y * kDegToRad) < 0) angles += Vec3{0, 180, 180};  // so a half turn about x is read
    Tween::Rotate(this, {0, angles.y, angles.z}, duration);
    Tween::Move(this, position, duration);
    PopIn(this, duration, animationSound);
  }

  // On its other side is the thing that begins with the letter.
  void TurnOver(const Ref<Sprite>& thing) {
    constexpr float kHalfATurn = 0.2f;
    const float width = transform->LocalScale().x;
    Tween::ScaleX(this, 0, kHalfATurn).OnComplete(this, [this, thing, width] {
      _mainText->text.clear();
      _objectImage->color = Color::White;
      _itemSpriteSizer->SetSprite(thing);
      Tween::ScaleX(this, width, kHalfATurn);
    });
  }
};
REGISTER_TYPE(CardItem)

struct PhonicsCardsTD : TapLettersTD {
  FIELDS(TapLettersTD, SGShuffleOutAnimationDuration, SGShuffleOutAnimationDelay)
  float SGShuffleOutAnimationDuration, SGShuffleOutAnimationDelay;  // of each card that is dealt
};

class Game_Cards : public TunedPhonicsTapGame<PhonicsCardsTD> {
  FIELDS(TunedPhonicsTapGame, _cardDeckTR, _house)
  Ref<Transform> _cardDeckTR;
  Ref<Keepsakes> _house;

 private:
  Routine BringIn() override {
    for (auto& card : _tapItemsList) {
      card->SetPosition(_cardDeckTR->Position());
      card.As<CardItem>()->ShuffleOutCards(_tweaker.SGShuffleOutAnimationDuration, card->InitialPosition,
                                           _tweaker.SGAnimationSound);
      co_await Seconds(_tweaker.SGShuffleOutAnimationDelay);
    }
    co_await Seconds(_tweaker.SGAnimationDelay);
  }

  Routine Reward() override {
    const Ref<Sprite> thing = Alphabet::Of(_correctCard->_mainText->text).words[0].Picture();
    _correctCard.As<CardItem>()->TurnOver(thing);
    co_await Seconds(1.5f);
    _house->Add(thing, _correctCard->Position());
    co_await PopItems(false);
    if (IsOver()) PopOut(_cardDeckTR, _tweaker.SGAnimationDuration);
  }
};
REGISTER_TYPE(Game_Cards)

}  // namespace lumo::Educational::Letters::Phonics
