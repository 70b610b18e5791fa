#pragma once

#include "framework/core/deep_link_receiver.h"

namespace lumo {

using LinkParameters = std::map<std::string, std::string>;

// Collects the links that the cloud's link service delivers.
class DynamicLinkReceiver : public Component {
  FIELDS(Component, _logInEditor)
  using Listener = Callback<const std::vector<std::string>&, const LinkParameters&>;  // of all links of the run
  // `immediate`: told at once, too, when links came before.
  static void AddReceiveListener(const Listener& listener, bool immediate);
  static void RemoveReceiveListener(const Listener& listener) { DynamicLinkReceiverEvent.Remove(listener); }

  void OnWake() override;
  void OnAppFocus(bool focused) override;

 private:
  void OnCloudInitialize(bool available);
  void TakeLinks();
  void OnDynamicLinkReceive(const std::string& url);

  static inline PerRun<LinkParameters> _parsedDynamicLinkData;
  static inline PerRun<std::vector<std::string>> _dynamicLinkUrlList;
  static inline PerRun<Event<const std::vector<std::string>&, const LinkParameters&>> DynamicLinkReceiverEvent;
  bool _logInEditor = false;
};

struct DynamicProperty {
  std::string Key, Value;
};
struct DynamicEvents {
  std::string EventName;
  std::vector<DynamicProperty> PropertiesEntryList;
  void AddProperty(const std::string& key, const std::string& value) { PropertiesEntryList.push_back({key, value}); }
  Data GetDictionary() const;
};

// What a campaign's link asks to be counted:
//
//   {"EventID": "spring", "PropertyDictionary": {"source": "poster"}, "EventDictionary": {"came": {"by": "code"}}}
struct DynamicLinkData {
  std::string EventID;
  std::vector<DynamicProperty> PropertiesEntryList;
  std::vector<DynamicEvents> DynamicEventsList;
  static DynamicLinkData FromJson(const Data& json);  // throws on any other form
  Data ToJson() const;                                // throws when a name stands twice
  std::string ToString() const;
};

// Sends what a link carries as base64 in "linkData": once for each campaign, or each time if a name ends in "_repeat".
class GamePromotionLogger : public Component {
 public:
  void OnWake() override;

 private:
  static void OnDynamicLinkReceived(const std::vector<std::string>&, const LinkParameters& all) { OnLinkReceived(all); }
  static void OnLinkReceived(const LinkParameters& parameters);
  static bool TryDecodeBaseString(const std::string& text, std::string& decoded);
  static bool TryGetDynamicLinkAnalyticsData(const std::string& json, DynamicLinkData& data);
  static void LogDynamicLinkAnalyticsData(const DynamicLinkData& data);
  static void SendPropertyData(const DynamicLinkData& data);
  static void SendEventData(const DynamicLinkData& data);
};

}  // namespace lumo
