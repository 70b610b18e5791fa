#include "framework/core/deep_link_receiver.h"

#include <charconv>

#include "framework/core/json_handler.h"

namespace lumo {

REGISTER_TYPE(DeepLinkReceiver)

void DeepLinkReceiver::AddReceiveListener(const DeepLinkReceivedDelegate& onDeepLinkInitialized, bool immediate) {
  DeepLinkReceiverEvent.Add(onDeepLinkInitialized);
  if (immediate && !_DeepLinkDataList.empty())
    onDeepLinkInitialized(_DeepLinkDataList, DeepLinkData(_DeepLinkDataList.back()));
}

void DeepLinkReceiver::OnWake() {
  DeviceServices::OnLinkOpened().Add(this, [](std::string url) { OnDeepLinkActivated(url); });
  if (std::string url = DeviceServices::LaunchLink(); !url.empty()) OnDeepLinkActivated(url);
}

void DeepLinkReceiver::OnDeepLinkActivated(const std::string& url) {
  DeepLinkData link{.Url = url, .ParameterDictionary = GetLinkParamsFromURL(url)};
  _DeepLinkDataList.push_back(link);
  DeepLinkReceiverEvent.Raise(_DeepLinkDataList, link);
}

static void AddCharacter(std::string& text, uint32_t code) {
  if (code < 0x80) return text.push_back(static_cast<char>(code));
  int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  text += static_cast<char>((0xF0 << (3 - more) & 0xFF) | code >> 6 * more);
  while (more-- > 0) text += static_cast<char>(0x80 | (code >> 6 * more & 0x3F));
}

// The character that "&name;" or "&#number;" stands for; 0 when it is something else.
static uint32_t ReferredCharacter(std::string_view name) {
  static const std::map<std::string_view, uint32_t> names = {{"amp", '&'},  {"lt", '<'},    {"gt", '>'},
                                                             {"quot", '"'}, {"apos", '\''}, {"nbsp", 0xA0}};
  if (auto known = names.find(name); known != names.end()) return known->second;
  if (!name.starts_with('#')) return 0;
  bool isHex = name.size() > 1 && (name[1] | 0x20) == 'x';
  std::string_view digits = name.substr(isHex ? 2 : 1);
  uint32_t code = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, isHex ? 16 : 10);
  bool isCode = error == std::errc() && end == digits.data() + digits.size() && code <= 0x10FFFF;
  return isCode ? code : 0;
}

// Links copied from a web page may still hold its references.
static std::string DecodeReferences(std::string_view text) {
  std::string decoded;
  while (!text.empty()) {
    size_t end = text[0] == '&' ? text.find_first_of("&;", 1) : std::string_view::npos;
    const bool isReference = end != std::string_view::npos && text[end] == ';';
    uint32_t code = isReference ? ReferredCharacter(text.substr(1, end - 1)) : 0;
    if (code) {
      AddCharacter(decoded, code);
    } else {
      decoded += text[0];
    }
    text.remove_prefix(code ? end + 1 : 1);
  }
  return decoded;
}

std::map<std::string, std::string> DeepLinkReceiver::GetLinkParamsFromURL(const std::string& uri) {
  std::map<std::string, std::string> parameters;
  std::map<std::string, std::string*> values;  // by the name in lower case
  size_t start = uri.find('?');
  if (start == std::string::npos) return parameters;
  std::string query = uri.substr(start);
  std::erase(query, '?');
  query = DecodeReferences(query) + "&";
  for (size_t at = 0, end; (end = query.find('&', at)) != std::string::npos; at = end + 1) {
    size_t equals = query.find('=', at);
    if (equals >= end) continue;
    std::string name = Http::Decode(std::string_view(query).substr(at, equals - at));
    std::string value = Http::Decode(std::string_view(query).substr(equals + 1, end - equals - 1));
    std::string*& known = values[StringUtils::InLowerCase(name)];
    if (known) {
      *known += "," + value;
    } else {
      known = &(parameters[name] = value);
    }
  }
  return parameters;
}

}  // namespace lumo
