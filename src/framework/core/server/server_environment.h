#pragma once

#include "framework/core/json_handler.h"
#include "framework/core/scriptable_config.h"

namespace lumo {

// The addresses of one set of servers, as patterns. Hosts stand in the asset.
class ServerEnvironmentData : public DataAsset {
  FIELDS(DataAsset, _configName, _configUrlSchema, _localEndpoint, _appName, _initializationUrlSchema,
         _tokenRefreshUrlSchema, _tokenTransferUrlSchema, _deleteAccountUrlSchema, _emailLoginURLSchema,
         _createEmailAccountURLSchema, _resetPasswordURLSchema)

  static std::string OsSuffix() { return "os=android"; }
  std::string GetConfigURL() const { return StringUtils::Fill(_configUrlSchema, {_configName}); }
  const std::string& GetLocalEndpoint() const { return _localEndpoint; }
  std::string GetInitializationURL(const std::string& newEndpoint) const {
    return Fill(_initializationUrlSchema, newEndpoint);
  }
  std::string GetTokenRefreshURL(const std::string& newEndpoint) const {
    return Fill(_tokenRefreshUrlSchema, newEndpoint);
  }
  std::string GetTokenTransferURL(const std::string& newEndpoint) const {
    return Fill(_tokenTransferUrlSchema, newEndpoint);
  }
  std::string GetDeleteUserAccountURL(const std::string& newEndpoint) const {
    return Fill(_deleteAccountUrlSchema, newEndpoint);
  }
  std::string GetEmailLoginURL(const std::string& newEndpoint) const { return Fill(_emailLoginURLSchema, newEndpoint); }
  std::string GetCreateEmailAccountURL(const std::string& newEndpoint, const std::string& languageID,
                                       const std::string& email) const {
    return Fill(_createEmailAccountURLSchema, newEndpoint, languageID, email);
  }
  std::string GetForgetPasswordURL(const std::string& newEndpoint, const std::string& languageID,
                                   const std::string& email) const {
    return Fill(_resetPasswordURLSchema, newEndpoint, languageID, email);
  }

 private:
  std::string Fill(const std::string& schema, const std::string& endpoint) const {
    return StringUtils::Fill(schema, {endpoint, _appName, OsSuffix()});
  }
  static std::string Fill(const std::string& schema, const std::string& endpoint, const std::string& languageID,
                          const std::string& email) {
    return StringUtils::Fill(schema, {endpoint, languageID, Http::Encode(email), OsSuffix()});
  }

  std::string _configName;
  std::string _configUrlSchema;  // {0} is the configuration's name
  std::string _localEndpoint;
  std::string _appName;  // as the server knows it
  // {0} is the endpoint, {1} the app's name, {2} the system.
  std::string _initializationUrlSchema, _tokenRefreshUrlSchema, _tokenTransferUrlSchema, _deleteAccountUrlSchema,
      _emailLoginURLSchema;
  // {0} is the endpoint, {1} the language, {2} the e-mail address, {3} the system.
  std::string _createEmailAccountURLSchema, _resetPasswordURLSchema;
};

// Which servers this run talks to.
class ServerEnvironmentConfig : public ScriptableConfig<ServerEnvironmentConfig> {
  FIELDS(DataAsset, _production, _development)
  using ScriptableConfigBase::Initialize;
  void Initialize(bool forceDevelopmentEnvironment);
  void SetServerConfigEnvironment(const Ref<ServerEnvironmentData>& dev, const Ref<ServerEnvironmentData>& prod);

  std::string ConfigURL() const { return _activeEnv->GetConfigURL(); }
  std::string GetInitializationURL(const std::string& newEndpoint) const {
    return _activeEnv->GetInitializationURL(newEndpoint);
  }
  std::string GetTokenRefreshURL(const std::string& newEndpoint) const {
    return _activeEnv->GetTokenRefreshURL(newEndpoint);
  }
  std::string GetTokenTransferURL(const std::string& newEndpoint) const {
    return _activeEnv->GetTokenTransferURL(newEndpoint);
  }
  std::string GetDeleteUserAccountURL(const std::string& newEndpoint) const {
    return _activeEnv->GetDeleteUserAccountURL(newEndpoint);
  }
  std::string GetEmailLoginURL(const std::string& newEndpoint) const {
    return _activeEnv->GetEmailLoginURL(newEndpoint);
  }
  std::string GetCreateEmailAccountURL(const std::string& newEndpoint, const std::string& languageID,
                                       const std::string& email) const {
    return _activeEnv->GetCreateEmailAccountURL(newEndpoint, languageID, email);
  }
  std::string GetForgetPasswordURL(const std::string& newEndpoint, const std::string& languageID,
                                   const std::string& email) const {
    return _activeEnv->GetForgetPasswordURL(newEndpoint, languageID, email);
  }
  const std::string& LocalEndpoint() const { return _activeEnv->GetLocalEndpoint(); }
  std::string LocalInitializationURL() const { return GetInitializationURL(LocalEndpoint()); }
  std::string LocalTokenRefreshURL() const { return GetTokenRefreshURL(LocalEndpoint()); }

 private:
  Ref<ServerEnvironmentData> _production, _development, _activeEnv;
};

}  // namespace lumo
