#include "engine/engine.h"

namespace lumo {

class VersionDisplay : public Component {
  FIELDS(Component, _versionNumberDisplayText, _buildNumber)
  void OnEnable() override { _versionNumberDisplayText->text = Device::AppVersion() + "." + _buildNumber; }

 private:
  Ref<Label> _versionNumberDisplayText;
  std::string _buildNumber;
};

REGISTER_TYPE(VersionDisplay)

}  // namespace lumo
