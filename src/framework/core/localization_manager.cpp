/*
 * Picks the app's language at the start, stores the choice and looks up texts in it. Initialize
 * takes the stored list position or, when none is stored, the device's language. Both ways end in
 * SetSelectedLanguage, which also switches Texts. A change through LocalizationManager takes the
 * same way and then raises the event, which Initialize does not do.
 */
#include "framework/core/localization_manager.h"

namespace lumo {

REGISTER_TYPE(LanguageIdentifier)
REGISTER_TYPE(LocalizationManagerConfig)

void LocalizationManagerConfig::Initialize() {
  ScriptableConfigBase::Initialize();
  // There is no return here: the forced language is stored like a chosen one, and the steps below
  // still run.
  if (_forceCurrent) SetSelectedLanguage(_defaultLanguageID);
  if (!_languageTypeStore.isInitialized()) return SetSelectedLanguage(GetApplicationLanguage());
  int position = _languageTypeStore;
  // With three languages, 0 to 2 are taken; -1, stored for an unlisted language, or a position
  // past the end of a shortened list gives English.
  bool isListed = position >= 0 && position < static_cast<int>(_languageIdentifierList.size());
  SetSelectedLanguage(isListed ? _languageIdentifierList[static_cast<size_t>(position)] : _english);
}

// The language must not be null, as its names are read at once.
void LocalizationManagerConfig::SetSelectedLanguage(const Ref<LanguageIdentifier>& languageIdentifier) {
  _selectedLanguageID = languageIdentifier;
  Texts::SetLanguage(languageIdentifier->LanguageName());
  _persistentLanguageValue.SetValue(languageIdentifier->UniversalLanguageID());
  auto found = std::ranges::find(_languageIdentifierList, languageIdentifier);
  bool isListed = found != _languageIdentifierList.end();
  // Initialize finds the language again by this position, so the order of the list is part of what
  // is saved. Add new languages at the end, or stored positions will point to others.
  _languageTypeStore.SetValue(isListed ? static_cast<int>(found - _languageIdentifierList.begin()) : -1);
}

Ref<LanguageIdentifier> LocalizationManagerConfig::Find(const std::string& (LanguageIdentifier::*value)() const,
                                                        const std::string& wanted) const {
  // The comparison is exact, so "EN" does not find "en".
  for (auto& language : _languageIdentifierList)
    if (((*language).*value)() == wanted) return language;
  return _english;
}

Ref<LanguageIdentifier> LocalizationManagerConfig::GetLanguageFromUniversalID(
    const std::string& universalLanguageID) const {
  return Find(&LanguageIdentifier::UniversalLanguageID, universalLanguageID);
}
Ref<LanguageIdentifier> LocalizationManagerConfig::GetLanguageFromCode(const std::string& languageName) const {
  return Find(&LanguageIdentifier::LanguageName, languageName);
}
Ref<LanguageIdentifier> LocalizationManagerConfig::GetApplicationLanguage() const {
  return Find(&LanguageIdentifier::SystemLanguage, Device::LanguageCode());
}

void LocalizationManager::SetActiveLanguage(const Ref<LanguageIdentifier>& languageIdentifier) {
  Config()->SetSelectedLanguage(languageIdentifier);
  // Raised after the switch, so listeners already get texts in the new language. It is raised even
  // when the language stays the same.
  OnLanguageChangeEvent.Raise(ActiveLanguage());
}

bool LocalizationManager::TryGetTranslation(const std::string& term, std::string& translation,
                                            const std::string& overrideLanguage) {
  auto found = Texts::Find(term, overrideLanguage.empty() ? Texts::Language() : overrideLanguage);
  // A miss empties the caller's text, so a default put there beforehand does not survive.
  translation = found.value_or("");
  return found.has_value();
}

std::string LocalizationManager::GetTranslation(const std::string& term, const std::string& overrideLanguage) {
  std::string translation;
  // The result is dropped, so a missing term and one with an empty text look alike;
  // TryGetTranslation tells them apart.
  TryGetTranslation(term, translation, overrideLanguage);
  return translation;
}

}  // namespace lumo
