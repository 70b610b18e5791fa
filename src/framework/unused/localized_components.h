#pragma once

#include "framework/core/localization_manager.h"

namespace lumo {

// Something that changes with the language, as long as it is shown.
class BaseLocalizationComponent : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override {
    LocalizationManager::OnLanguageChangeEvent.Remove(this, &BaseLocalizationComponent::UpdateComponent);
  }

 protected:
  virtual void UpdateComponent(Ref<LanguageIdentifier> language) = 0;
};

// What fits in one language may not in another: these hold values for single languages. A language is named as in the
// list of texts; one without an entry leaves things as they are.
class RectTransformLocalization : public BaseLocalizationComponent {
 public:
  struct DataRectLocalization {
    std::string languageKey;
    Vec2 anchorMin, anchorMax, anchoredPosition, sizeDelta, pivot;
    bool overrideLayoutControl = false;  // it keeps its place even when a layout group would choose one
    RECORD(languageKey, anchorMin, anchorMax, anchoredPosition, sizeDelta, pivot, overrideLayoutControl)
  };
  FIELDS(Component, _languageData)

 protected:
  void UpdateComponent(Ref<LanguageIdentifier> language) override;

 private:
  std::vector<DataRectLocalization> _languageData;
};

class TransformLocalization : public BaseLocalizationComponent {
 public:
  struct DataTransformLocalization {
    std::string languageKey;
    Vec3 localPosition, rotation;  // degrees in the world
    Vec2 localScale{1, 1};
    RECORD(languageKey, localPosition, rotation, localScale)
  };
  FIELDS(Component, _languageData)

 protected:
  void UpdateComponent(Ref<LanguageIdentifier> language) override;

 private:
  std::vector<DataTransformLocalization> _languageData;
};

class RichTextLocalization : public BaseLocalizationComponent {
 public:
  struct LanguageProperties {
    std::string languageKey;
    float fontSize = 1, charSpace = 0, lineSpace = 1;
    bool bold = false;
    Vec2 pos, size;
    RECORD(languageKey, fontSize, charSpace, lineSpace, bold, pos, size)
  };
  FIELDS(Component, _languageData)

 protected:
  void UpdateComponent(Ref<LanguageIdentifier> language) override;

 private:
  std::vector<LanguageProperties> _languageData;
};

// A label's own sizes, and what some languages add to them.
class RichTextSizeLocalization : public BaseLocalizationComponent {
 public:
  struct LanguageProperties {
    std::string languageKey;
    bool AutoSize = false;  // fits its room, between the smallest and the largest size
    float MinSize = 0, MaxSize = 0, FontSize = 0, CharSpace = 0, LineSpace = 0;
    bool Bold = false;
    RECORD(languageKey, AutoSize, MinSize, MaxSize, FontSize, CharSpace, LineSpace, Bold)
  };
  FIELDS(Component, _languageData)
  void OnWake() override;

 protected:
  void UpdateComponent(Ref<LanguageIdentifier> language) override;

 private:
  LanguageProperties _baseSizeData;  // as the label was when it woke
  std::vector<LanguageProperties> _languageData;
};

class OnLocalizationAction : public BaseLocalizationComponent {
  FIELDS(Component, arrayLanguagesToMatch, onLanguageMatch, onLanguageNotMatch)
  std::vector<Ref<LanguageIdentifier>> arrayLanguagesToMatch;
  Event<> onLanguageMatch, onLanguageNotMatch;

 protected:
  void UpdateComponent(Ref<LanguageIdentifier> language) override;
};

class OnLocalizationObjectSwitch : public BaseLocalizationComponent {
 public:
  enum class WorkMode { Activate = 0, Deactivate = 1 };
  FIELDS(Component, matchLanguage, notMatchLanguage, arrayAcceptedTypeFilter, arrayObjectsToOperate)
  WorkMode matchLanguage = WorkMode::Activate, notMatchLanguage = WorkMode::Activate;
  std::vector<Ref<LanguageIdentifier>> arrayAcceptedTypeFilter;
  std::vector<Ref<SceneObject>> arrayObjectsToOperate;

 protected:
  void UpdateComponent(Ref<LanguageIdentifier> language) override;
};

// Lines that are spoken in their base recording in every language, while this stands in a scene.
class IgnoreByLocalizationAudioList : public Component {
  FIELDS(Component, _arrayAudioClipsToIgnore)
  void OnWake() override;
  void OnDestroy() override;

 private:
  std::vector<Ref<AudioClip>> _arrayAudioClipsToIgnore;
};

}  // namespace lumo
