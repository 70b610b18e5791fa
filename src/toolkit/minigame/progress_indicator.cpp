#include "toolkit/minigame/progress_indicator.h"

namespace lumo {

REGISTER_TYPE(IndicatorElement)
REGISTER_TYPE(ProgressIndicator)
REGISTER_TYPE(ProgressIndicatorSimple)

void IndicatorElement::Activate(bool bl) {
  GO_Active->SetActive(bl);
  GO_Passive->SetActive(!bl);
}

void ProgressIndicator::SetTotalCount(int count, bool anim) {
  SetActive(true);
  _count = count;
  _index = 0;
  for (size_t i = 0; i < arrayElements.size(); ++i) {
    arrayElements[i]->Activate(false);
    arrayElements[i]->SetActive(!anim && static_cast<int>(i) < count);
    arrayElements[i]->transform->SetLocalScale(anim ? 0 : 1);
  }
  if (anim) StartRoutine(ShowPoints());
}

Routine ProgressIndicator::ShowPoints() {
  for (size_t i = 0; i < arrayElements.size() && static_cast<int>(i) < _count; ++i) {
    arrayElements[i]->SetActive(true);
    Tween::Scale(arrayElements[i], 1.0f, 0.09f);
    co_await Seconds(_pause);
  }
}

void ProgressIndicator::AddPoint() {
  if (_index >= static_cast<int>(arrayElements.size())) return;
  Ref<IndicatorElement> point = arrayElements[static_cast<size_t>(_index++)];
  point->Activate(true);
  Sequence pop;
  pop.Append(Tween::Scale(point, 0.7f, 0.08f));
  pop.Append(Tween::Scale(point, 1.25f, 0.08f));
  pop.Append(Tween::Scale(point, 1.0f, 0.04f));
}

}  // namespace lumo
