#include "puzzles/framework/paralex.h"

#include "puzzles/scene/touch_input.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ParalexSettings)
REGISTER_TYPE(ParalexManager)
REGISTER_TYPE(ItemParalex)
REGISTER_TYPE(ElementParalex)
REGISTER_TYPE(BackGroundParalex)
REGISTER_TYPE(BalloonParalex)
REGISTER_TYPE(ShaderParalexElement)
REGISTER_TYPE(ShaderParalex)

static void PutAtX(const Ref<Transform>& moved, float x) {
  if (moved) moved->SetPosition(Vec3{x, moved->Position().y, 0});
}

void ParalexManager::Init() {
  for (auto& layer : arrayParalexes) layer->Init();
}

void ParalexManager::Activate(bool loopForever) {
  _time = 0;
  _loopForever = loopForever;
  SetActive(true);
  SetEnabled(true);
  for (auto& layer : arrayParalexes)
    if (layer->paralexEnabled) layer->StartParalex();
}

void ParalexManager::OnUpdate() {
  if (!_loopForever && _time >= paralexSettings->Duration()) {
    // The round that begins now takes its places from the item, which must be there already, however long the frame.
    for (auto& layer : arrayParalexes)
      if (layer->paralexEnabled) layer->UpdateTime(paralexSettings->worldLength);
    CallBack_EndParalex();
    return EndParalax();
  }
  float way = _loopForever ? _time * paralexSettings->speed : paralexSettings->WayAfter(_time);
  for (auto& layer : arrayParalexes)
    if (layer->paralexEnabled) layer->UpdateTime(way);
  _time += Time::Delta() * (_loopForever ? paralexSettings->loopForeverWeight : 1);
}

void ParalexManager::EndParalax() {
  SetEnabled(false);
  for (auto& layer : arrayParalexes) layer->EndParalex();
}

void ParalexManager::Hide() {
  SetActive(false);
  EndParalax();
}

void ItemParalex::SetCurrentObject(const Ref<Transform>& item) {
  _previousElement = std::exchange(_currentItem, item);
  PutAtX(item, startPosition.x);
}

void ItemParalex::UpdateTime(float positionDelta) {
  PutAtX(_previousElement, -positionDelta);
  PutAtX(_currentItem, startPosition.x - positionDelta);  // last: it may be the same one
}

void ItemParalex::EndParalex() {
  PutAtX(_previousElement, 0);
  PutAtX(_currentItem, 0);
}

void DataParalaxItem::Start() {
  _arrayMovables = itemTransform->Children();
  _arrayPositions.clear();
  for (auto& thing : _arrayMovables) _arrayPositions.push_back(thing->Position().x);
}

static float Wrapped(float x, float left, float right) { return left + Repeat(x - left, right - left); }

void DataParalaxItem::Roll(float way) {
  auto [right, left] = initialPosition;
  for (size_t i = 0; i < _arrayMovables.size(); ++i)
    PutAtX(_arrayMovables[i], Wrapped(_arrayPositions[i] - initialWeight * way, left, right));
}

void ElementParalex::StartParalex() {
  for (auto& group : arrayDataParalexItems) group.Start();
}

void ElementParalex::UpdateTime(float positionDelta) {
  for (auto& group : arrayDataParalexItems) group.Roll(positionDelta);
}

void BackGroundParalex::Init() {
  std::vector<Ref<Transform>> tiles = elements->Children();
  std::ranges::stable_sort(tiles, {}, [](auto& tile) { return tile->Position().x; });
  const float width = tiles.at(0)->Get<SpriteRenderer>()->WorldBounds().width - overlap;
  const float left = tiles[0]->Position().x - width / 2;
  float right = left;
  for (auto& tile : tiles) {
    PutAtX(tile, right + width / 2);
    right += width;
  }
  _belt.itemTransform = elements;
  _belt.initialWeight = weight;
  _belt.initialPosition = {right, left};
}

void BalloonParalex::Init() {
  for (size_t i = 0; i < BALLOONCOUNT; ++i) {
    arrayBalloons.at(i)->mainColor = arrayColors.at(i);
    arrayBalloons[i]->Init();
  }
}

void BalloonParalex::StartParalex() {
  static constexpr float heights[][BALLOONCOUNT] = {{2, 1, 0, 1, 2}, {2, 1, 2, 1, 2}, {1, 2, 1, 2, 1}, {1, 1, 1, 1, 1}};
  const float* pattern = heights[Random::Range(0, static_cast<int>(std::size(heights)))];
  const float spacing = (startPosition.x - startPoint.x - 2 * padding.x) / BALLOONCOUNT;
  for (size_t i = 0; i < BALLOONCOUNT; ++i) {
    _arrayTargetPositions[i] = startPoint + padding + Vec2{static_cast<float>(i) * spacing, pattern[i]};
    arrayBalloons[i]->SetPosition(Vec2{_arrayTargetPositions[i].x, startPoint.y});
    arrayBalloons[i]->MakeLive();
  }
  _upTimer = 0;
  OnBalloonShowed(BALLOONCOUNT);
}

void BalloonParalex::UpdateTime(float positionDelta) {
  using Finger = CrossPlatformInputRoreDiziro;
  _upTimer += Time::Delta();
  for (size_t i = 0; i < BALLOONCOUNT; ++i) {
    auto& balloon = arrayBalloons[i];
    Vec2 target = _arrayTargetPositions[i];
    float height = Lerp(startPoint.y, target.y, _upTimer / balloonUpSpeed);
    balloon->SetPosition(Vec2{Wrapped(target.x - speedWeight * positionDelta, endPosition.x, startPosition.x), height});
    balloon->Sway();
    if (!(Finger::InputClick || Finger::InputHold) || !balloon->IsUnderFinger()) continue;
    balloon->Burst(PS_BalloonParticle);
    OnBallonPopped();
  }
}

void BalloonParalex::EndParalex() {
  for (auto& balloon : arrayBalloons) balloon->KillLive();
  PS_BalloonParticle->Stop(true);
}

void ShaderParalexElement::Init(const Ref<Material>& material) {
  Ref<SpriteRenderer> picture = Get<SpriteRenderer>();
  picture->material = material;
  picture->OwnMaterial()->vectors["_MinMax"] = {0, 1, weight / picture->WorldBounds().width, 0};
}

void ShaderParalex::Init() {
  UpdateTime(0);
  for (auto& element : arrayShaderParalexElements) element->Init(tileParalex);
}

void ShaderParalex::UpdateTime(float positionDelta) {
  _time = _lastTime + positionDelta;
  tileParalex->numbers["_AnimationTime"] = _time;
}

}  // namespace lumo::Puzzles
