#include "app/links/game_promotion_logger.h"

#include "engine/core/base64.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/cloud/cloud_dependency_resolver.h"
#include "framework/core/cloud/cloud_services.h"
#include "framework/ui/text/text_formatting.h"
#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(DynamicLinkReceiver)
REGISTER_TYPE(GamePromotionLogger)

static constexpr const char* DYNAMIC_LINK_PARAM_ID = "linkData";
static constexpr const char* REPEAT_KEY = "_repeat";
static constexpr const char* DYNAMIC_LINK_PROPERTY_KEY = "DL_P_";
static constexpr const char* DYNAMIC_LINK_EVENT_KEY = "DL_E_";

void DynamicLinkReceiver::AddReceiveListener(const Listener& listener, bool immediate) {
  DynamicLinkReceiverEvent.Add(listener);
  if (immediate && !_parsedDynamicLinkData.empty()) listener(_dynamicLinkUrlList, _parsedDynamicLinkData);
}

void DynamicLinkReceiver::OnWake() {
  CloudDependencyResolver::AddInitializationListener({this, &DynamicLinkReceiver::OnCloudInitialize}, true);
}

void DynamicLinkReceiver::OnCloudInitialize(bool available) {
  if (!available) return Log::Error("Unable to register as a listener of app links: the cloud services are missing");
  TakeLinks();
}

void DynamicLinkReceiver::OnAppFocus(bool focused) {
  if (focused && CloudDependencyResolver::IsCloudAvailable()) TakeLinks();
}

void DynamicLinkReceiver::TakeLinks() {
  for (auto& url : CloudServices::TakeDynamicLinks()) OnDynamicLinkReceive(url);
}

void DynamicLinkReceiver::OnDynamicLinkReceive(const std::string& url) {
  if (url.empty()) return Log::Warning("Received Dynamic Link Arguments is null");
  if (!Utils::Contains(_dynamicLinkUrlList, url)) _dynamicLinkUrlList.push_back(url);
  for (auto& [name, value] : DeepLinkReceiver::GetLinkParamsFromURL(url)) {
    if (_logInEditor && Device::IsDevelopmentBuild()) Log::Info("Parameter ID: " + name + ", Data: " + value);
    _parsedDynamicLinkData[name] = value;
  }
  DynamicLinkReceiverEvent.Raise(_dynamicLinkUrlList, _parsedDynamicLinkData);
}

static const std::vector<Data::Member>& MembersOf(const Data* object) {
  static const std::vector<Data::Member> none;
  if (object && !object->IsObject()) throw std::runtime_error("an object is expected");
  return object ? object->Members() : none;
}

static std::string TextOf(const Data& value) {
  if (value.IsList() || value.IsObject()) throw std::runtime_error("a text is expected");
  return value.IsText() || value.IsNull() ? value.AsText() : value.ToText();
}

static std::vector<DynamicProperty> PropertiesOf(const Data* object) {
  std::vector<DynamicProperty> properties;
  for (auto& [key, value] : MembersOf(object)) properties.push_back({key, TextOf(value)});
  return properties;
}

DynamicLinkData DynamicLinkData::FromJson(const Data& json) {
  if (!json.IsObject()) throw std::runtime_error("an object is expected");
  DynamicLinkData data{TextOf(json["EventID"]), PropertiesOf(json.Find("PropertyDictionary")), {}};
  for (auto& [name, parameters] : MembersOf(json.Find("EventDictionary")))
    data.DynamicEventsList.push_back({name, PropertiesOf(&parameters)});
  return data;
}

static void AddOnce(Data& object, const std::string& name, Data value) {
  if (object.Find(name)) throw std::runtime_error(name + " stands twice");
  object.Set(name, std::move(value));
}

static Data DictionaryOf(const std::vector<DynamicProperty>& properties) {
  Data object = Data::Object();
  for (auto& [key, value] : properties) AddOnce(object, key, value);
  return object;
}

Data DynamicEvents::GetDictionary() const { return DictionaryOf(PropertiesEntryList); }

Data DynamicLinkData::ToJson() const {
  Data json = Data::Object(), events = Data::Object();
  for (auto& event : DynamicEventsList) AddOnce(events, event.EventName, event.GetDictionary());
  json.Members() = {
      {"EventID", EventID}, {"PropertyDictionary", DictionaryOf(PropertiesEntryList)}, {"EventDictionary", events}};
  return json;
}

std::string DynamicLinkData::ToString() const {
  std::string lines;
  for (auto& [key, value] : PropertiesEntryList) lines += key + ": " + value + "\n";
  for (auto& [name, properties] : DynamicEventsList) {
    lines += name + "\n";
    for (auto& [key, value] : properties) lines += "  " + key + ": " + value + "\n";
  }
  return lines;
}

void GamePromotionLogger::OnWake() {
  auto onDeepLink = [](const std::vector<DeepLinkData>&, const DeepLinkData& last) {
    OnLinkReceived(last.ParameterDictionary);
  };
  DynamicLinkReceiver::AddReceiveListener({this, OnDynamicLinkReceived}, true);
  DeepLinkReceiver::AddReceiveListener({this, onDeepLink}, true);
}

void GamePromotionLogger::OnLinkReceived(const LinkParameters& parameters) {
  auto payload = parameters.find(DYNAMIC_LINK_PARAM_ID);
  if (payload == parameters.end())
    return Log::Info("#GamePromotionLogger: DynamicLink data does not contains valid parameter");
  std::string json;
  if (!TryDecodeBaseString(payload->second, json))
    return Log::Error("Unable To Decode Link Data From Dynamic Link URL: " + payload->second);
  DynamicLinkData data;
  if (!TryGetDynamicLinkAnalyticsData(json, data))
    return Log::Error("Unable To Parse URL Link Data from Decoded string: " + json);
  LogDynamicLinkAnalyticsData(data);
}

void GamePromotionLogger::LogDynamicLinkAnalyticsData(const DynamicLinkData& data) {
  SendPropertyData(data);
  SendEventData(data);
  Preferences::Save();
}

bool GamePromotionLogger::TryDecodeBaseString(const std::string& text, std::string& decoded) {
  decoded = FromBase64(text);
  if (!decoded.empty() || text.empty()) return true;
  Log::Error("Unable To Parse Base64 value: " + text + ", Error this is no base64 text");
  return false;
}

bool GamePromotionLogger::TryGetDynamicLinkAnalyticsData(const std::string& json, DynamicLinkData& data) try {
  Data parsed = json.empty() ? Data() : Data::Parse(json);
  if (!parsed.IsNull()) data = DynamicLinkData::FromJson(parsed);
  return !parsed.IsNull();
} catch (const std::exception& problem) {
  Log::Error("Unable To json string value: " + json + ", Error " + problem.what());
  return false;
}

static std::string WithoutRepeat(std::string name) {
  ReplaceAll(name, REPEAT_KEY, "");
  return name;
}

// The name to send it under; none when this campaign has sent it before. It counts as sent from here on.
static std::optional<std::string> NameToSend(const std::string& name, const std::string& markPrefix,
                                             const std::string& markValue) {
  if (name.ends_with(REPEAT_KEY)) return WithoutRepeat(name);
  std::string mark = markPrefix + "_" + name;
  if (Preferences::Has(mark)) return std::nullopt;
  Preferences::SetString(mark, markValue);
  return name;
}

void GamePromotionLogger::SendPropertyData(const DynamicLinkData& data) {
  for (auto& [key, value] : data.PropertiesEntryList)
    if (auto name = NameToSend(key, DYNAMIC_LINK_PROPERTY_KEY + data.EventID, value))
      AnalyticsManager::SetProperty(*name, value);
}

void GamePromotionLogger::SendEventData(const DynamicLinkData& data) {
  for (auto& [event, properties] : data.DynamicEventsList) {
    auto name = NameToSend(event, DYNAMIC_LINK_EVENT_KEY + data.EventID, event);
    if (!name) continue;
    GameParameterBuilder parameters;
    for (auto& [key, value] : properties) parameters.Add(WithoutRepeat(key), value);
    AnalyticsManager::LogEvent(*name, parameters);
  }
}

}  // namespace lumo
