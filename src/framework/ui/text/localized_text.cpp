#include "framework/ui/text/localized_text.h"

namespace lumo {

REGISTER_TYPE(LocalizedText)

void LocalizedText::SetKey(std::string newKey) {
  key = std::move(newKey);
  ShowText();
}

void LocalizedText::OnEnable() {
  Texts::OnLanguageChanged().Add(this, &LocalizedText::ShowText);
  ShowText();
}

}  // namespace lumo
