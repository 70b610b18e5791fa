#include "balloon/ride/indicator_memory.h"

#include <numeric>

#ifndef NDEBUG

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::IndicatorMemory)
REGISTER_TYPE(BalloonAdventure::FPSCounter)

const std::vector<std::string>& DataMemory::BalloonIds() const {
  if (_levelId == "letters") return _letters;
  if (_levelId == "numbers") return _numbers;
  if (_levelId == "colors") return _colors;
  if (_levelId == "shapes") return _shapes;
  throw std::invalid_argument("invalid gameId");
}

void IndicatorMemory::Init(std::string mainBalloonType, const DataMemory& levelMemory, const Elements& level,
                           const Ref<Sprite>& valueBalloonSprite) {
  const std::vector<std::string>& ids = levelMemory.BalloonIds();
  _mainBalloonType = std::move(mainBalloonType);
  _blown.clear();
  for (auto& element : level)
    if (std::ranges::count(ids, element.elementID))
      AddInMemory(valueBalloonSprite, element.sprite, GetFromColorType(element.colorSprite), element.sound);
}

void IndicatorMemory::AddInMemory(const Ref<Sprite>& spriteBody, const Ref<Sprite>& spriteIcon, Color colorBody,
                                  std::string sound) {
  _blown.push_back({_mainBalloonType == "colors" ? spriteBody : spriteIcon, colorBody, std::move(sound)});
}

void IndicatorMemory::ClearMemory(int excludeCount) {
  std::ptrdiff_t kept = excludeCount == 1 || excludeCount == 2 ? 3 - excludeCount : 0;
  _blown.erase(_blown.begin(), _blown.end() - std::min(kept, std::ssize(_blown)));
}

Color IndicatorMemory::GetFromColorType(ColorType colorType) {
  static const Color kColors[] = {{0.5019f, 0, 0.5019f},
                                  {1, 0, 0},
                                  {0, 1, 1},
                                  {1, 0.92156863f, 0.015686275f},
                                  {0, 1, 0},
                                  {1, 0.498f, 0},
                                  {0.5882f, 0.2941f, 0},
                                  {0, 0, 1},
                                  {1, 0.07843138f, 0.5764706f},
                                  {0.5f, 0.5f, 0.5f},
                                  {1, 1, 1},
                                  {0, 0, 0}};
  auto index = static_cast<size_t>(colorType);
  if (index >= std::size(kColors)) throw std::invalid_argument("undefined color passed as argument");
  return kColors[index];
}

void FPSCounter::OnUpdate() {
  _arrayFrameTimes.push_back(Time::Delta());
  if (std::ssize(_arrayFrameTimes) > averageFrameCount) _arrayFrameTimes.erase(_arrayFrameTimes.begin());
  double seconds = std::accumulate(_arrayFrameTimes.begin(), _arrayFrameTimes.end(), 0.0);
  if (seconds <= 0) return;
  char rate[32];
  std::snprintf(rate, sizeof rate, "%g",
                std::nearbyint(100 * static_cast<double>(_arrayFrameTimes.size()) / seconds) / 100);
  text_counter->text = rate;
}

void FPSCounter::Trigger_ToggleCounter() {
  bool on = !text_counter->object->IsActiveInHierarchy();
  text_counter->SetActive(on);
  toggleCounter->SetActive(on);
  SetActive(on);
}

}  // namespace lumo::BalloonAdventure

#endif
