/*
 * Applies values that depend on the language to the objects they stand on. The base class
 * subscribes when enabled and applies the active language at once, which makes up for changes
 * missed while disabled; the subclasses only say what to apply in UpdateComponent.
 * IgnoreByLocalizationAudioList stands apart: it hands its clips to the audio manager on waking
 * and takes them back when destroyed.
 */
#include "framework/unused/localized_components.h"

#include "framework/ui/audio/addressable_audio_manager.h"

namespace lumo {

REGISTER_TYPE(RectTransformLocalization)
REGISTER_TYPE(TransformLocalization)
REGISTER_TYPE(RichTextLocalization)
REGISTER_TYPE(RichTextSizeLocalization)
REGISTER_TYPE(OnLocalizationAction)
REGISTER_TYPE(OnLocalizationObjectSwitch)
REGISTER_TYPE(IgnoreByLocalizationAudioList)

template <class Entry>
static const Entry* FindEntry(const std::vector<Entry>& entries, const Ref<LanguageIdentifier>& language) {
  // The first entry with the language's name wins. The language must not be null, for its name is
  // read here.
  auto found = std::ranges::find(entries, language->LanguageName(), &Entry::languageKey);
  return found == entries.end() ? nullptr : &*found;
}

static bool IsListed(const std::vector<Ref<LanguageIdentifier>>& languages, const Ref<LanguageIdentifier>& language) {
  return std::ranges::find(languages, language) != languages.end();
}

void BaseLocalizationComponent::OnEnable() {
  LocalizationManager::OnLanguageChangeEvent.Add(this, &BaseLocalizationComponent::UpdateComponent);
  UpdateComponent(LocalizationManager::ActiveLanguage());
}

void RectTransformLocalization::UpdateComponent(Ref<LanguageIdentifier> language) {
  Ref<RectTransform> rect = RectOf(*this);
  const DataRectLocalization* entry = FindEntry(_languageData, language);
  if (!rect || !entry) return;
  rect->SetAnchors(entry->anchorMin, entry->anchorMax);
  rect->keepsPlace = entry->overrideLayoutControl;
  // Under a layout group the position is written only if the entry overrides the layout; size and
  // pivot are written in either case.
  if (rect->keepsPlace || !GetInParents<LayoutGroup>()) rect->SetAnchoredPosition(entry->anchoredPosition);
  rect->SetSizeDelta(entry->sizeDelta);
  rect->SetPivot(entry->pivot);
}

void TransformLocalization::UpdateComponent(Ref<LanguageIdentifier> language) {
  const DataTransformLocalization* entry = FindEntry(_languageData, language);
  if (!entry) return;
  transform->SetLocalPosition(entry->localPosition);
  transform->SetLocalScale(Vec3(entry->localScale, 0));
  transform->SetAngles(entry->rotation);
}

// The entry's values replace the label's outright, unlike in RichTextSizeLocalization, where sizes
// are added to a base.
void RichTextLocalization::UpdateComponent(Ref<LanguageIdentifier> language) {
  Ref<Label> label = Get<Label>();
  Ref<RectTransform> rect = RectOf(*this);
  const LanguageProperties* entry = FindEntry(_languageData, language);
  if (!label || !rect || !entry) return;
  label->fontSize = entry->fontSize;
  label->letterSpacing = entry->charSpace;
  label->lineSpacing = entry->lineSpace;
  label->bold = entry->bold;
  rect->SetLocalPosition(Vec3(entry->pos));
  rect->SetSize(entry->size);
}

// The label has one font size, which serves as the largest size when it fits its room and as the
// fixed size otherwise, so both start from it.
void RichTextSizeLocalization::OnWake() {
  if (Ref<Label> label = Get<Label>())
    _baseSizeData = {.AutoSize = label->bestFit,
                     .MinSize = label->minFontSize,
                     .MaxSize = label->fontSize,
                     .FontSize = label->fontSize,
                     .CharSpace = label->letterSpacing,
                     .LineSpace = label->lineSpacing,
                     .Bold = label->bold};
}

void RichTextSizeLocalization::UpdateComponent(Ref<LanguageIdentifier> language) {
  Ref<Label> label = Get<Label>();
  if (!label) return;
  // Starting from the base each time keeps additions from piling up over several changes, and
  // brings the label's own look back for a language without an entry.
  LanguageProperties shown = _baseSizeData;
  if (const LanguageProperties* entry = FindEntry(_languageData, language)) {
    shown = *entry;
    // With a base of 30 and an entry of 4 the label shows 34. AutoSize, MinSize and Bold are not
    // added but taken from the entry as they are.
    shown.FontSize += _baseSizeData.FontSize;
    shown.MaxSize += _baseSizeData.MaxSize;
    shown.CharSpace += _baseSizeData.CharSpace;
    shown.LineSpace += _baseSizeData.LineSpace;
  }
  label->bestFit = shown.AutoSize;
  label->minFontSize = shown.MinSize;
  label->fontSize = shown.AutoSize ? shown.MaxSize : shown.FontSize;
  label->letterSpacing = shown.CharSpace;
  label->lineSpacing = shown.LineSpace;
  label->bold = shown.Bold;
}

// One of the two events is raised on each enable as well as on each change, so listeners must bear
// repeats.
void OnLocalizationAction::UpdateComponent(Ref<LanguageIdentifier> language) {
  (IsListed(arrayLanguagesToMatch, language) ? onLanguageMatch : onLanguageNotMatch).Raise();
}

void OnLocalizationObjectSwitch::UpdateComponent(Ref<LanguageIdentifier> language) {
  // Both modes start as Activate, so the objects are switched on in any language until one of the
  // modes is changed.
  WorkMode mode = IsListed(arrayAcceptedTypeFilter, language) ? matchLanguage : notMatchLanguage;
  for (auto& object : arrayObjectsToOperate) object->SetActive(mode == WorkMode::Activate);
}

void IgnoreByLocalizationAudioList::OnWake() { AddressableAudioManager::SetIgnoreAudioList(_arrayAudioClipsToIgnore); }

void IgnoreByLocalizationAudioList::OnDestroy() {
  AddressableAudioManager::RemoveFromIgnoreAudioList(_arrayAudioClipsToIgnore);
}

}  // namespace lumo
