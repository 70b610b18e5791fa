/*
 * Sends events and crash records as readable text to log servers. A repeating call takes one
 * waiting record at a time, the record calls back the matching method, and that method posts its
 * text to each known address. In development builds a scan of the local network can add servers to
 * the addresses.
 */
#include "framework/core/analytics/network_loggers.h"

namespace lumo {

REGISTER_TYPE(ServerLogger)
REGISTER_TYPE(CrashServerLogger)

template <class Logger, class Record>
void NetworkLogger<Logger, Record>::OnFirstFrame() {
  // Other builds keep the configured value, and when it is off no repeating call is set up.
  if (Device::IsDevelopmentBuild()) enableLogging = true;
  if (!enableLogging) return;
  this->CallRepeating(0.5f, 0.5f, {this, [this] {
                                     // Checked again on each call, so switching the flag off later
                                     // stops the sending while waiting records stay in the queue.
                                     if (enableLogging) this->SendNext();
                                   }});
}

template <class Logger, class Record>
void NetworkLogger<Logger, Record>::MakeRequest(const std::string& text) const {
  // With no addresses nothing is posted, yet the record has already left the queue.
  for (auto& url : urls)
    Http::Send({.method = "POST",
                .url = url,
                .headers = {{"Content-Type", "application/xml; charset=utf-8"}},
                .body = text,
                .timeOut = 5,
                .isPublic = true});  // a developer's own machine
}

template <class Logger, class Record>
void NetworkLogger<Logger, Record>::Ping_all() {
  if (!enableLogging || !Device::IsDevelopmentBuild()) return;
  std::string gateway;
  for (auto& interface : Device::NetworkInterfaces())
    if (interface.isUp && !interface.gateways.empty()) gateway = interface.gateways.back();
  if (gateway.empty()) return;
  // Cuts after the last dot: a gateway a.b.c.d leaves "a.b.c.", to which the numbers 0 to 255 are
  // added.
  std::string network = gateway.substr(0, gateway.rfind('.') + 1);
  // Starts all 256 requests without waiting for one another, so silent hosts don't hold up the
  // rest.
  for (int host = 0; host < 256; ++host) this->StartRoutine(PingPort(network + std::to_string(host)));
}

template <class Logger, class Record>
Routine NetworkLogger<Logger, Record>::PingPort(std::string host) {
  // The host comes by value because the routine goes on after the caller's temporary string is
  // gone.
  std::string url = "http://" + host + ":5544/";
  HttpCall call = Http::Get(url);
  co_await call;
  // Only a host that answers with success becomes a receiver of later posts.
  if (call.Response().Ok()) urls.push_back(url);
}

void ServerLogger::LogEvent(const SimpleEvent& event) { MakeRequest("Log Name: " + event.EventName()); }

void ServerLogger::LogEvent(const MultiParameterEvent& event) {
  // The text grows with each parameter, so that of the previous event has to go first.
  _parameterBuilder.clear();
  for (auto& parameter : event.LastOfEachName()) parameter->UserParameter(*this);
  MakeRequest("Log Name: " + event.EventName() + "\n" + _parameterBuilder);
}

void ServerLogger::LogEvent(const std::string& name, const std::string& parameterName, const Data& value) {
  MakeRequest("Log Name: " + name + "\nParameter Name: " + parameterName + ", Value: " + InWords(value));
}

void ServerLogger::SetProperty(const GameProperty& property) {
  MakeRequest("User Property: " + property.PropertyName + ", value " + property.Value);
}

void ServerLogger::AddParameter(const std::string& name, const Data& value) {
  // Gives one line for each parameter, such as "Parameter Name: sec, Value: 12".
  _parameterBuilder += "Parameter Name: " + name + ", Value: " + InWords(value) + "\n";
}

void CrashServerLogger::Log(const CrashMessage& message) { MakeRequest("Crash Message: " + message.Message); }
void CrashServerLogger::LogException(const CrashException& exception) {
  MakeRequest("Crash Exception: " + exception.Exception);
}
void CrashServerLogger::SetUserId(const CrashUserId& userId) { MakeRequest("Crash Set UserId: " + userId.UserId); }
void CrashServerLogger::SetCustomKey(const CrashCustomKey& key) {
  MakeRequest("Crash Set CustomKey:\n Key: " + key.Key + "/n Value: " + key.Value);
}

}  // namespace lumo
