#pragma once

#include "framework/ui/popups/popup_manager.h"

namespace lumo {

struct LoaderData {
  std::string message = "TEXT_LOADING";  // key of a text, or the text itself
  float hideDelay = 0;                   // hides itself after so many seconds; 0 never
  std::string error;
  bool anim = true;  // the spinner turns
  Color backgroundColor{35 / 255.0f, 194 / 255.0f, 1, 1};
  RECORD(message, hideDelay, error, anim, backgroundColor)

  static LoaderData OnlyColor(Color color, float delay) { return {" ", delay, "", false, color}; }
};

// Covers the screen while scenes load.
class Loader : public PopUpBase {
  FIELDS(PopUpBase, Text_Message, Text_Error, GO_CircleAnimation, _backgroundImage, _sea, _defaultLoaderData)

  static void Show(const std::string& message, float time = 0, const std::string& error = "", bool anim = true);
  static void Show(const char* message) { Show(std::string(message)); }  // else it would be the base's bool
  static void Show(const LoaderData& loaderData);
  // The same, and a pending hide is forgotten.
  static void SetMessage(const std::string& message, float time = 0, const std::string& error = "", bool anim = true);
  static void Hide();

  void Init() override;
  void ShowLoader(const LoaderData& data);
  void SetLoaderMessage(const std::string& message, float time, const std::string& error, bool anim);
  void HideLoader();
  Routine DelayHide(float time);
  const LoaderData& DefaultLoaderData() const { return _defaultLoaderData; }

 private:
  using PopUpBase::Hide;
  using PopUpBase::Show;
  LoaderData With(const std::string& message, float time, const std::string& error, bool anim) const;

  Ref<Label> Text_Message, Text_Error;
  Ref<SceneObject> GO_CircleAnimation;
  Ref<Renderer> _backgroundImage;
  Ref<SceneObject> _sea;  // where the friends hop; a colour alone covers all
  LoaderData _defaultLoaderData;
};

}  // namespace lumo
