#pragma once

#include "engine/engine.h"

namespace lumo {

// Shows a text by its key on the label beside it, in whatever language is chosen.
class LocalizedText : public Component {
  FIELDS(Component, key)
  std::string key;
  void SetKey(std::string newKey);
  void OnEnable() override;
  void OnDisable() override { Texts::OnLanguageChanged().Remove(this, &LocalizedText::ShowText); }

 private:
  void ShowText() { Get<Label>()->text = Texts::Get(key); }
};

}  // namespace lumo
