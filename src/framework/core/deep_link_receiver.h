#pragma once

#include "framework/core/date_time.h"

namespace lumo {

// A link that opened the app, or came while it ran.
struct DeepLinkData {
  DateTime ReceiveTime = DateTime::Now();
  std::string Url;
  std::map<std::string, std::string> ParameterDictionary;
};

// Keeps all links of the run and hands each to all who want to know.
class DeepLinkReceiver : public Component {
 public:
  using DeepLinkReceivedDelegate =
      Callback<const std::vector<DeepLinkData>&, const DeepLinkData&>;  // all, and the last one
  // `immediate`: told at once, too, when links came before.
  static void AddReceiveListener(const DeepLinkReceivedDelegate& onDeepLinkInitialized, bool immediate);
  static void RemoveReceiveListener(const DeepLinkReceivedDelegate& listener) {
    DeepLinkReceiverEvent.Remove(listener);
  }

  // scheme://open?from=pw&x=a%20b gives from and x. A name that comes again, in whatever case, adds its value after a
  // comma.
  static std::map<std::string, std::string> GetLinkParamsFromURL(const std::string& uri);
  static void OnDeepLinkActivated(const std::string& url);
  void OnWake() override;

 private:
  static inline PerRun<std::vector<DeepLinkData>> _DeepLinkDataList;
  static inline PerRun<Event<const std::vector<DeepLinkData>&, const DeepLinkData&>> DeepLinkReceiverEvent;
};

}  // namespace lumo
