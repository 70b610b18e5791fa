/*
 * Describes the app's languages, keeps the selected one and gives static access to it and to its
 * texts. LocalizationManager holds no language itself: it asks the config's default instance each
 * time. The config must have run Initialize, or had a language selected, before the active
 * language's names are read, because the selection starts empty.
 */
#pragma once

#include "framework/core/persistent_variable.h"
#include "framework/core/scriptable_config.h"

namespace lumo {

// One language the app speaks. Languages are the same when they are the same asset.
class LanguageIdentifier : public DataAsset {
  FIELDS(DataAsset, _systemLanguage, _languageID, _universalLanguageID, _localizationAudioSuffix, _languageName,
         _languageIconSprite)
  const std::string& SystemLanguage() const { return _systemLanguage; }  // the device's code for it
  const std::string& LanguageID() const { return _languageID; }
  const std::string& UniversalLanguageID() const { return _universalLanguageID; }  // as servers know it
  const std::string& LocalizationAudioSuffix() const { return _localizationAudioSuffix; }
  const std::string& LanguageName() const { return _languageName; }  // of its texts
  const Ref<Sprite>& LanguageIcon() const { return _languageIconSprite; }

 private:
  std::string _systemLanguage, _languageID, _universalLanguageID, _localizationAudioSuffix, _languageName;
  Ref<Sprite> _languageIconSprite;
};

// Holds the list of languages and the selection. The selection and its two stores are not in
// FIELDS, since they belong to the user's run and not to the asset.
class LocalizationManagerConfig : public ScriptableConfig<LocalizationManagerConfig> {
  FIELDS(DataAsset, _forceCurrent, _defaultLanguageID, _english, _languageIdentifierList)
  const Ref<LanguageIdentifier>& ActiveLanguage() const { return _selectedLanguageID; }
  const Ref<LanguageIdentifier>& English() const { return _english; }
  const std::vector<Ref<LanguageIdentifier>>& LanguageIdentifierList() const { return _languageIdentifierList; }

  void Initialize() override;
  void SetSelectedLanguage(const Ref<LanguageIdentifier>& languageIdentifier);
  // An unknown id selects and stores English, as the lookup falls back to it.
  void SetSelectedLanguage(const std::string& universalLanguageID) {
    SetSelectedLanguage(GetLanguageFromUniversalID(universalLanguageID));
  }
  // The first that fits, else English.
  Ref<LanguageIdentifier> GetLanguageFromUniversalID(const std::string& universalLanguageID) const;
  // Compares LanguageName, not the device's code that GetApplicationLanguage uses.
  Ref<LanguageIdentifier> GetLanguageFromCode(const std::string& languageName) const;
  Ref<LanguageIdentifier> GetApplicationLanguage() const;

 private:
  // Shared by the three lookups, which differ only in the getter they pass. The fallback is
  // _english itself, so it need not be in the list.
  Ref<LanguageIdentifier> Find(const std::string& (LanguageIdentifier::*value)() const,
                               const std::string& wanted) const;

  // When set, Initialize selects _defaultLanguageID over the stored choice, so that one must then
  // be set.
  bool _forceCurrent = false;
  Ref<LanguageIdentifier> _defaultLanguageID, _english, _selectedLanguageID;
  std::vector<Ref<LanguageIdentifier>> _languageIdentifierList;
  // The position in _languageIdentifierList, or -1 for a language outside it. Initialize restores
  // from this one.
  PersistentInteger _languageTypeStore{"LanguageID", 0};
  // The same choice as a universal id. It is written with each selection, but Initialize does not
  // read it.
  PersistentString _persistentLanguageValue{"SelectedLanguageID", ""};
};

// The language of voices, texts and requests.
class LocalizationManager {
 public:
  // Raised by SetActiveLanguage below, not by the config's SetSelectedLanguage; a change that
  // listeners must hear of has to go through the former.
  static inline PerRun<Event<Ref<LanguageIdentifier>>> OnLanguageChangeEvent;

  static Ref<LanguageIdentifier> ActiveLanguage() { return Config()->ActiveLanguage(); }
  static std::string ActiveLanguageUniversalID() { return ActiveLanguage()->UniversalLanguageID(); }
  static std::string ActiveLanguageName() { return ActiveLanguage()->LanguageName(); }
  static Ref<LanguageIdentifier> English() { return Config()->English(); }
  // Gives English when no listed language has the id "ka", so the result may be another language
  // than asked for.
  static Ref<LanguageIdentifier> Georgian() { return Config()->GetLanguageFromUniversalID("ka"); }
  // Compares assets, not names: a second asset with the same names would not count as English.
  static bool IsEnglish() { return ActiveLanguage() == English(); }
  static Ref<LanguageIdentifier> GetLanguageFromName(const std::string& languageName) {
    return Config()->GetLanguageFromCode(languageName);
  }
  static void SetActiveLanguage(const Ref<LanguageIdentifier>& languageIdentifier);

  // In the active language, or the one of that name. Empty when there is none.
  static bool TryGetTranslation(const std::string& term, std::string& translation,
                                const std::string& overrideLanguage = "");
  // Gives the text directly, for callers that need not know whether the term exists.
  static std::string GetTranslation(const std::string& term, const std::string& overrideLanguage = "");

 private:
  static Ref<LocalizationManagerConfig> Config() { return LocalizationManagerConfig::DefaultInstance(); }
};

}  // namespace lumo
