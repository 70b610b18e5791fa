#include "modules/instruments/instrument.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Instruments {

REGISTER_TYPE(DataSoundPack)
REGISTER_TYPE(InstrumentBase)
REGISTER_TYPE(Instrument_Saxophone)
REGISTER_TYPE(InstrumentSelectorButton)
REGISTER_TYPE(DatapackSelectorButton)
REGISTER_TYPE(PianoModeChanger)
REGISTER_TYPE(SelfScalableUI)

static constexpr float kOffStage = 35, kSlideSeconds = 1;

Routine InstrumentBase::LoadSoundPack() {
  _isLoadFinished = false;
  _soundDataPackList.resize(_soundPackReferencesList.size());
  for (size_t slot = 0; slot < _soundDataPackList.size(); ++slot) {
    if (_soundDataPackList[slot]) continue;
    AssetLoad<DataSoundPack> load = Assets::Load<DataSoundPack>(_soundPackReferencesList[slot]);
    co_await load;
    _soundDataPackList[slot] = load.Result();
    if (!load.Succeeded()) Log::Error("Failed to load sound pack");
  }
  _isLoadFinished = true;
}

void InstrumentBase::SelectDataPack(int id) {
  PrepareKeys(_soundDataPackList.at(static_cast<size_t>(id)));
  _activeDataPackIndex = id;
}

void InstrumentBase::PrepareKeys(const Ref<DataSoundPack>& pack) {
  for (size_t i = 0; i < _keyBaseComponentList.size(); ++i) {
    if (!pack) {
      _keyBaseComponentList[i]->Init({});
    } else if (i < pack->array.size()) {
      _keyBaseComponentList[i]->Init(pack->array[i]);
    }
  }
}

void InstrumentBase::SlideOutLeft() {
  Tween::MoveX(this, -kOffStage, kSlideSeconds).OnComplete(this, [this] {
    SetActive(false);
    OnInstrumentDeactivateEvent.Raise();
  });
}

void InstrumentBase::SlideInRight() {
  Tween::MoveX(this, Get<SafeAreaWorld>()->GetPosition().x, kSlideSeconds).SetFrom(kOffStage);
}

void InstrumentBase::PlayParticleSystem() {
  for (auto& particles : _particleItemList) particles->Play();
}

void InstrumentBase::HushBefore(const std::string& line) {
  const std::string last = std::exchange(_lastLine, line);
  if (!last.empty()) ManagerSounds::StopSound(last, 0.1f);
}

void InstrumentBase::BeStruck(const Ref<KeyBase>& key, Vec2 point) {
  if (!_mallets.empty()) _mallets[_strikes++ % _mallets.size()]->Strike(point);
  _listeners->Hear();
  OnKeyPlayedEvent.Raise(key);
}

void Instrument_Saxophone::AnimateInstrument() {
  if (!_squash.IsActive()) _squash = Tween::Scale(this, 0.98f, 0.05f).SetLoops(2, LoopType::Yoyo);
}

void DatapackSelectorButton::Trigger_ButtonClick_OnClick() {
  auto instrument = GetInParents<InstrumentBase>();
  if (instrument->ActiveDataPackIndex() == ID) return;
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  instrument->SelectDataPack(ID);
}

void InstrumentSelectorButton::Choose(bool isActive) {
  Mark(isActive);
  if (button) button->SetButtonEnabled(!isActive);
}

void InstrumentSelectorButton::Mark(bool isActive) {
  viewActive->SetActive(isActive);
  viewIdle->SetActive(!isActive);
}

void PianoModeChanger::Switch(int ID) {
  if (_lastID != -1) arrayButtons.at(static_cast<size_t>(_lastID))->Mark(false);
  arrayButtons.at(static_cast<size_t>(ID))->Mark(true);
  _lastID = ID;
}

void SelfScalableUI::Fit() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Rect view = camera->View();
  const bool isDrawnSize = scaleType == ScaleType::DrawnSize;
  const Vec2 own = isDrawnSize ? SR_SpriteRenderer->size : Vec2(transform->LocalScale());
  const Vec3 parent = transform->Parent() ? transform->Parent()->WorldScale() : Vec3{1, 1, 1};
  auto fitted = [&](ScaleMode mode, float share, float kept) {
    return mode == ScaleMode::N ? kept : (mode == ScaleMode::X ? view.width : view.height) * share;
  };
  const Vec2 target{fitted(scaleModeX, ratio.x / parent.x, own.x), fitted(scaleModeY, ratio.y / parent.y, own.y)};
  if (isDrawnSize)
    SR_SpriteRenderer->size = target;
  else
    transform->SetLocalScale(Vec3(target, 1));
  if (updateBoxCollider) Get<BoxCollider>()->size = target;
}

}  // namespace lumo::Instruments
