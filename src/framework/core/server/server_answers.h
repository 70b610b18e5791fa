#pragma once

#include "framework/core/server/base_request_data.h"

namespace lumo {

// The first answer at a start: how long it holds, and where all others are asked for.
class ServerConfigData : public BaseRequestData {
  FIELDS(BaseRequestData)
  STimeSpan ttl;
  int v = 0;  // its version; 0 is no valid one
  SDateTime modifyTime = SDateTime::UtcMin();

  const std::string& urlEndpoint() const { return _endpoint; }
  bool isRegistrationEnabled() const { return _transfer && _registrationEnabled; }
  void SetRegistrationActive(bool value) { _registrationEnabled = value; }

  void ModifyRequestHeader(HttpRequest& request) override;
  void JsonForm(JsonFields& json) override;
  void LoadDataFromMemory() override;
  bool ValidateDeserializedData() override { return v != 0; }
  void ResetData() override;

 private:
  std::string _endpoint;
  bool _transfer = false;             // the server lets parents sign in
  bool _registrationEnabled = false;  // and so does the app's own switch
};

struct Login {
  std::string provider, url;
  RECORD(provider, url)
};

struct Surveys {
  std::string questions, answers;
  RECORD(questions, answers)
};

// The second: how to sign in, this device's id, the latest version, and where the module catalogue lies.
class ServerInitData : public AbstractInitData {
  FIELDS(AbstractInitData, _userData)
  std::vector<Login> logins;
  std::string ads, deviceId;
  Surveys surveys;
  std::string RegistrationURL, ResetUrl;
  bool update = false, error = false;
  std::string lastVersion;
  SDateTime time = SDateTime::UtcNow();
  std::string country, config;

  bool GetDeviceID(std::string& deviceID) const override;
  void ModifyRequestHeader(HttpRequest& request) override;
  void JsonForm(JsonFields& json) override;
  void LoadDataFromMemory() override;
  bool ValidateDeserializedData() override { return !error && !logins.empty(); }
  void ResetData() override;

 private:
  Ref<AbstractUserData> _userData;
};

struct CategoryList {
  std::string id;
  RECORD(id)
};

struct Module {
  std::string moduleName;
  bool isEnable = false;
  std::vector<CategoryList> categoryList;
  std::vector<std::string> deny;
  RECORD(moduleName, isEnable, categoryList, deny)
};

struct FairyTaleCustomData {
  std::string id, name, thumb, audio, video;
  std::vector<std::string> subtitles;
  RECORD(id, name, thumb, audio, video, subtitles)
};

// The third: the catalogue of modules and fairy tales.
class ModuleConfig : public BaseRequestData {
  FIELDS(BaseRequestData)
  std::vector<Module> modules;
  std::vector<FairyTaleCustomData> fairyTales;

  void JsonForm(JsonFields& json) override;
  void LoadDataFromMemory() override;
  bool ValidateDeserializedData() override { return !modules.empty() && !fairyTales.empty(); }
  void ResetData() override;
};

}  // namespace lumo
