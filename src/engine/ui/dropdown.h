#pragma once

#include "engine/text/label.h"
#include "engine/ui/selectable.h"

namespace lumo {

// Shows one of its options; a tap opens the list of all.
class Dropdown : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, options, value, caption, listTemplate, onChanged)
 public:
  std::vector<std::string> options;
  int value = 0;
  Ref<Label> caption;
  Ref<SceneObject> listTemplate;  // hidden; its first child is copied for each option
  Event<int> onChanged;

  void SetValue(int value, bool tell = true);
  void Open();
  void Close();
  bool IsOpen() const { return static_cast<bool>(list_); }

  void OnEnable() override;
  void OnDisable() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnPressedElsewhere() override { Close(); }

 private:
  void AddOption(const Ref<SceneObject>& item, int index);
  void ShowValue();
  Ref<SceneObject> list_;
};

}  // namespace lumo
