#include "educational/maths/classic/matching_amount.h"

#include "educational/framework/items/motions.h"
#include "educational/framework/symbol_start_data.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_MatchingAmount)
REGISTER_TYPE(MathGameItemMatchingCard)
REGISTER_TYPE(ABCGameItemMatchingCard)
REGISTER_TYPE(ShapesMatchingCard)

using Deal = std::vector<std::string>;
static constexpr float kLookTime = 0.5f;  // before two turned cards are judged

// What is there twice goes first, so that the last round isn't left with two of a kind.
static Deal TakeFrom(Deal& pool, size_t pairs) {
  Deal chosen;
  for (auto& symbol : pool)
    if (chosen.size() < pairs && std::ranges::count(pool, symbol) > 1 && !Utils::Contains(chosen, symbol))
      chosen.push_back(symbol);
  Deal rest = Utils::DistinctSubtractArrays(pool, chosen);
  int missing = static_cast<int>(pairs - chosen.size());
  chosen = Utils::GetMergedArray(chosen, Utils::GetElementsDistinctRandomly(rest, missing));
  for (auto& symbol : chosen) pool.erase(std::ranges::find(pool, symbol));
  return chosen;
}

std::vector<Deal> DealPairs(const Deal& required, size_t rounds, size_t pairs, bool inOrder) {
  int missing = static_cast<int>(rounds * pairs) - static_cast<int>(required.size());
  Deal pool = Utils::GetMergedArray(required, Utils::GetElementsDistinctRandomly(required, missing));
  std::vector<Deal> deals;
  while (deals.size() < rounds && pool.size() >= pairs) {
    auto end = pool.begin() + static_cast<std::ptrdiff_t>(pairs);
    deals.push_back(inOrder ? Deal(pool.begin(), end) : TakeFrom(pool, pairs));
    if (inOrder) pool.erase(pool.begin(), end);
  }
  return deals;
}

void Game_MatchingAmount::Activate(const StartData& startData) {
  ListenToTheGuide();
  _deals = DealPairs(Symbols::Of(startData, _gameType).required, static_cast<size_t>(_roundsToPlay),
                     SC_ArrayItemMatchingCards.size() / 2, _playInOrder);
  _roundsToPlay = static_cast<int>(_deals.size());
  StartRoutine(GameStartSequence());
}

void Game_MatchingAmount::ReportRound() {
  if (_gameType != GameType::SHAPES) ReportProgress();
}

std::vector<Ref<Sprite>> Game_MatchingAmount::DrawPictures(size_t pairs) {
  const size_t kinds = _availableSpritesList.size() / pairs;
  if (_roundsPlayed == 0) _firstKind = static_cast<size_t>(Random::Range(0, static_cast<int>(kinds)));
  const size_t first = (_firstKind + static_cast<size_t>(_roundsPlayed)) % kinds * pairs;
  std::vector<Ref<Sprite>> pictures;
  for (size_t i = 0; i < pairs; ++i) pictures.push_back(_availableSpritesList.at(first + i));
  Utils::Shuffle(pictures);
  return pictures;
}

void Game_MatchingAmount::DealCards() {
  const Deal& symbols = _deals.at(static_cast<size_t>(_roundsPlayed));
  std::vector<Vec3> places;
  for (auto& card : SC_ArrayItemMatchingCards) places.push_back(card->transform->LocalPosition());
  Utils::Shuffle(places);
  std::vector<Ref<Sprite>> pictures;
  if (_gameType == GameType::MATH) pictures = DrawPictures(symbols.size());
  for (size_t i = 0; i < places.size(); ++i) {
    const Card& card = SC_ArrayItemMatchingCards[i];
    const size_t pair = i % symbols.size();  // the two halves may show different things
    card->transform->SetLocalPosition(places[i]);
    _gameType == GameType::MATH ? card->SetData(symbols[pair], pictures[pair]) : card->SetData(symbols[pair]);
    card->ResetCard();
  }
}

Routine Game_MatchingAmount::GameStartSequence() {
  ReportRound();
  _correctMatchCount = 0;
  DealCards();
  co_await Seconds(_tweaker.GSStartDelay);
  Sounds::Play(_tweaker.GSCardSpawnSound);
  for (auto& card : SC_ArrayItemMatchingCards) card->SpawnCard();
  if (_hidden) HideAnimal();
  co_await Seconds(_tweaker.GSDelayBeforeCardShow);
  Sounds::Play(_tweaker.GSCardShowSound);
  for (auto& card : SC_ArrayItemMatchingCards) card->ShowCard();
  co_await Seconds(_tweaker.GSDelayBeforeIntroAudio);
  if (_roundsPlayed == 0) Sounds::Play(gameIntroductionAudio());
  co_await Seconds(_tweaker.GSDelayBeforeCardHide);
  Sounds::Play(_tweaker.GSHideCardSound);
  for (auto& card : SC_ArrayItemMatchingCards) card->HideCard();
  co_await Seconds(_tweaker.GSDelayAfterHideCard);
  SetRoundOpen(true);
}

void Game_MatchingAmount::OnUpdate() {
  _timeSinceLastCardShow += Time::Delta();
  if (_arrayActiveCards.size() == 2 && _timeSinceLastCardShow > kLookTime) {
    std::vector<Card> pair = std::exchange(_arrayActiveCards, {});
    StartRoutine(pair[0]->CardID == pair[1]->CardID ? Match(pair[0], pair[1]) : Mismatch(pair[0], pair[1]));
  }
  ClassicGame::OnUpdate();
}

void Game_MatchingAmount::ProcessClick(Vec2 point) {
  ResetHelper();
  Card card = ItemAt<ItemMatchingCardBase>(point);
  if (!card || card->IsShown()) return;
  if (_arrayActiveCards.size() == 2)
    for (auto& hasty : std::exchange(_arrayActiveCards, {})) hasty->HideCard();
  card->ShowCard();
  if (_arrayActiveCards.empty()) NameCard(card);  // the second one is named when both are judged
  _arrayActiveCards.push_back(card);
  _timeSinceLastCardShow = 0;
}

void Game_MatchingAmount::NameCard(const Card& card) {
  Speech::DropNames();  // the last pair's would be taken for this one's
  _gameType == GameType::SHAPES ? card->PlayCardSound() : void(Sounds::Play(Line(card->CardID)));
}

// What was matched is counted once more: it hops, one after the other.
static void CountOff(const Ref<MathGameItemMatchingCard>& card, bool sounds) {
  if (!card) return;
  const auto& pictures = card->_pictures->Pictures();
  HopInTurn({pictures.begin(), pictures.end()}, {.height = 0.3f, .hop = 0.25f, .beat = 0.12f},
            [sounds](size_t i) { return sounds ? Sounds::Note(i) : ""; });
}

Routine Game_MatchingAmount::Match(Card first, Card second) {
  ForgetMistakes();
  first->IsMatched = second->IsMatched = true;
  if (_gameType == GameType::SHAPES) Sounds::Play(Line(first->CardID));
  co_await Seconds(_tweaker.HCStartDelay);
  const bool isNextCardUp = !_arrayActiveCards.empty();  // it would be called by this name
  if (_gameType != GameType::SHAPES && !isNextCardUp) Sounds::Play(Line(first->CardID));
  Sounds::Play(Praise());
  Sounds::Play("fx_successhigh2");
  for (auto& card : {first, second}) {
    CountOff(card.As<MathGameItemMatchingCard>(), card == first);
    Ref<ItemParticleSystem> burst = SC_ParticlePool->GetParticle();
    burst->SetPosition(card->Position());
    burst->Play();
  }
  if (_harvest) Harvest(first.As<ABCGameItemMatchingCard>());
  co_await Seconds(_tweaker.HCDelayAfterMatchParticlesSound);
  first->SetSuccess();
  second->SetSuccess();
  if (++_correctMatchCount == SC_ArrayItemMatchingCards.size() / 2) StartRoutine(RoundFinishedSequence());
}

void Game_MatchingAmount::Harvest(const Ref<ABCGameItemMatchingCard>& card) {
  const Ref<Transform> apple = _harvest->Add(nullptr, card->Position());
  apple->GetInChildren<Label>()->text = card->CardID;
  apple->Find("Beside/Thing")->Get<ItemSpriteSizer>()->SetSprite(card->_cardSymbolHintRenderer->SR_Sprite->sprite);
}

Routine Game_MatchingAmount::Mismatch(Card first, Card second) {
  co_await Seconds(_tweaker.HCStartDelay);
  if (_gameType != GameType::SHAPES) {
    Sounds::Play(Line(second->CardID));
    co_await Seconds(0.5f);
  }
  second->PlayCardSound();
  Mistake();
  first->PlayWrongAnimation();
  second->PlayWrongAnimation();
  co_await Seconds(_tweaker.HCDelayAfterWrongAnimation);
  Sounds::Play(_tweaker.HCWrongHideCardsSound);
  first->HideCard();
  second->HideCard();
}

Routine Game_MatchingAmount::RoundFinishedSequence() {
  SetRoundOpen(false);
  ++_roundsPlayed;
  ReportRound();
  if (_hidden) ShowAnimal();
  co_await Seconds(_tweaker.RFStartDelay);
  if (RoundsRemain()) {
    onCorrectAction();
    StartRoutine(GameStartSequence());
    co_return;
  }
  if (_picnic) StartRoutine(LayPicnic());
  co_await Celebrate(_tweaker.GFStartDelay);
}

Routine Game_MatchingAmount::LayPicnic() {
  constexpr float kClothFalls = 0.5f;
  co_await Seconds(kClothFalls);
  Sounds::Play("fx_pop1");
  _picnic->AddAll();
}

// The next one slips behind the cards as they come.
void Game_MatchingAmount::HideAnimal() {
  constexpr float kTime = 0.3f;
  PopAway(_hidden->transform, kTime);
  CallLater(kTime, [this] {
    _hidden->SetSkin(_hiddenKinds.at(static_cast<size_t>(_roundsPlayed) % _hiddenKinds.size()));
    PopUp(_hidden->transform, kTime);
  });
}

void Game_MatchingAmount::ShowAnimal() {
  _hidden->Play("happy");
  Sounds::Play("fx_animals_happy_" + _hidden->skin);
  Sounds::Play("fx_tx_" + _hidden->skin);
}

// ---- the hint

Game_MatchingAmount::Card Game_MatchingAmount::OpenCard() const {
  if (!_arrayActiveCards.empty()) return _arrayActiveCards.size() == 1 ? _arrayActiveCards[0] : nullptr;
  for (auto& card : SC_ArrayItemMatchingCards)
    if (!card->IsShown()) return card;
  return nullptr;
}

Game_MatchingAmount::Card Game_MatchingAmount::PartnerOf(const Card& card) const {
  return *std::ranges::find_if(SC_ArrayItemMatchingCards,
                               [&](auto& other) { return other != card && other->CardID == card->CardID; });
}

// An idle child sees a pair for a moment.
Routine Game_MatchingAmount::ShowPair() {
  Card card = OpenCard();
  if (!card || Speech::IsNobodyThere()) co_return;
  std::vector<Card> pair{card, PartnerOf(card)};
  _arrayActiveCards.clear();
  Speech::AskAgain(gameIntroductionAudio()->name);
  Sounds::Play(_tweaker.SRShowPairSound);
  for (auto& each : pair) each->ShowCard();
  co_await Seconds(_tweaker.SRDelayAfterShowCard);
  Sounds::Play(_tweaker.SRHideCardSound);
  for (auto& each : pair) each->HideCard();
  ResetHelper();
}

std::optional<Move> Game_MatchingAmount::NextMove() const {
  Card card = OpenCard();
  if (!card) return {};
  return Move{.from = (card->IsShown() ? PartnerOf(card) : card)->Position()};
}

// ---- the cards

void MathGameItemMatchingCard::SetData(const std::string& cardID, const Ref<Sprite>& sprite) {
  CardID = cardID;
  IsMatched = false;
  _pictures->Show(sprite, std::stoi(cardID));
}

void ABCGameItemMatchingCard::SetData(const std::string& cardID) {
  CardID = cardID;
  IsMatched = false;
  _cardSymbolText->text = cardID;
  auto symbol = std::ranges::find(_arrayAvailableSymbolsList, cardID, &MatchingCardSymbolData::CardID);
  if (symbol == _arrayAvailableSymbolsList.end()) throw DataError("no card shows the letter " + cardID);
  _cardSymbolText->color = symbol->Color;
  _cardSymbolHintRenderer->SetSprite(symbol->Sprite);
}

void ShapesMatchingCard::SetData(const std::string& cardID) {
  CardID = cardID;
  IsMatched = false;
  ShapePropertiesData* shape = _shapes->GetShape(cardID);
  if (!shape) throw DataError("no card shows the shape " + cardID);
  const ShapeProperties& body = shape->ShapeData;
  _cardShapeObject->SetShape(cardID, body.ShapeSprite, body.ShapeColor, body.ShapeSize, {}, false);
  _cardShapeObject->SetShapeOutline(shape->ShapeOutlineData);
  _cardShapeObject->transform->SetLocalPosition(body.ShapeOffset);  // with its outline
}

void ShapesMatchingCard::PlayCardSound() { Sounds::Play("fx_tx_" + StringUtils::InLowerCase(CardID)); }

}  // namespace lumo::Educational::Maths
