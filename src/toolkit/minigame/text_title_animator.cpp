#include "toolkit/minigame/text_title_animator.h"

#include "engine/time/sixtieths.h"
#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/scenery/bees_and_flowers_scenery.h"

namespace lumo {

REGISTER_TYPE(TextTitleAnimator)

void TextTitleAnimator::Init() {
  _tmp = Get<Label>();
  _defaultScale = transform->LocalScale().y;
}

void TextTitleAnimator::Show(const std::string&, bool anim) {
  ShowWhole();
  if (anim) return PopIn(0.3f, {});
  transform->SetLocalScale(_defaultScale);
  InitMeshData();
}

void TextTitleAnimator::Show(const std::string& text, Callback<> onComplete, bool anim) {
  if (anim) {
    ShowWhole();
    return PopIn(0.4f, std::move(onComplete));
  }
  Show(text, false);
  onComplete();
}

// The label keeps what an earlier burst did to its letters.
void TextTitleAnimator::ShowWhole() {
  SetActive(true);
  animate = false;
  for (auto& letter : std::exchange(_vertexAnim, {})) {
    if (letter.charIndex >= _tmp->Characters().size()) break;
    Label::Character& character = _tmp->Characters()[letter.charIndex];
    std::ranges::fill(character.offsets, Vec2());
    character.color.a = 1;
  }
}

void TextTitleAnimator::PopIn(float letterDelay, Callback<> onComplete) {
  transform->SetLocalScale(0);
  Tween::Scale(this, _defaultScale, 0.2f).SetEase(Ease::OutSine).OnComplete(this, [this, letterDelay, onComplete] {
    ManagerTime::Delay(letterDelay, {this, &TextTitleAnimator::InitMeshData});
    onComplete();
  });
}

void TextTitleAnimator::Announce(const std::string& voice) {
  Show("", {this, [voice] { ManagerSounds::PlayEffect(voice); }}, true);
}

void TextTitleAnimator::Burst() {
  Hide(true);
  ManagerSounds::PlayEffect(GlobalSfx::TitleTextHide);
}

void TextTitleAnimator::Hide(bool anim) {
  if (anim) {
    animate = true;
  } else {
    SetActive(false);
  }
}

void TextTitleAnimator::InitMeshData() {
  if (!_tmp) return Log::Warning("texInfo is null");
  _vertexAnim.clear();
  auto& characters = _tmp->Characters();
  for (size_t i = 0; i < characters.size(); ++i) {
    if (!characters[i].visible || characters[i].code == ' ') continue;
    VertexAnim letter;
    letter.charIndex = i;
    letter.dir.x = static_cast<float>(Utils::RandomDirection()) * Random::Range(5.0f, speedXMax);
    letter.dir.y = static_cast<float>(Utils::RandomDirection()) * Random::Range(5.0f, speedYMax);
    letter.angle = Random::Range(-10.0f, 10.0f);
    letter.fade = std::floor(Random::Range(1.0f, speedFadeMax));
    _vertexAnim.push_back(letter);
  }
  _area = Rect::Around({}, Utils::ScreenBorders2D() * 4);
}

bool TextTitleAnimator::Fly(VertexAnim& letter, Label::Character& character) {
  Vec2 center = (character.corners[0] + character.offsets[0] + character.corners[2] + character.offsets[2]) / 2;
  Vec2 next = center + letter.dir * Time::Delta();
  for (int i = 0; i < 4; ++i) {
    Vec2 corner = character.corners[i] + character.offsets[i];
    character.offsets[i] = next + Rotated(corner - center, letter.angle * Sixtieths()) - character.corners[i];
  }
  letter.animate = _area.Contains(center) && letter.alpha >= letter.fade;
  letter.alpha = letter.animate ? std::max(letter.alpha - letter.fade * Sixtieths(), 0.0f) : 0;
  character.color.a = letter.alpha / 255;
  return letter.animate;
}

void TextTitleAnimator::OnUpdate() {
  if (!animate || _vertexAnim.empty()) return;
  auto& characters = _tmp->Characters();
  bool anyFlies = false;
  for (auto& letter : _vertexAnim) {
    if (letter.charIndex >= characters.size()) break;  // another language has made the title shorter
    if (letter.animate) anyFlies = Fly(letter, characters[letter.charIndex]) || anyFlies;
  }
  if (anyFlies) return;
  animate = false;
  SetActive(false);
}

void TextTitleAnimator::StopAnimateText() {
  if (!std::exchange(animate, false)) return;
  auto& characters = _tmp->Characters();
  for (auto& letter : _vertexAnim) {
    if (std::exchange(letter.animate, false) && letter.charIndex < characters.size())
      characters[letter.charIndex].color.a = 0;
  }
}

}  // namespace lumo
