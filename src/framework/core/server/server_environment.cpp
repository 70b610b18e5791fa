#include "framework/core/server/server_environment.h"

namespace lumo {

REGISTER_TYPE(ServerEnvironmentData)
REGISTER_TYPE(ServerEnvironmentConfig)

void ServerEnvironmentConfig::Initialize(bool forceDevelopmentEnvironment) {
  _activeEnv = forceDevelopmentEnvironment ? _development : _production;
  Initialize();
  Log::Info("Enable environment: " + _activeEnv->name);
}

void ServerEnvironmentConfig::SetServerConfigEnvironment(const Ref<ServerEnvironmentData>& dev,
                                                         const Ref<ServerEnvironmentData>& prod) {
  _development = dev;
  _production = prod;
}

}  // namespace lumo
