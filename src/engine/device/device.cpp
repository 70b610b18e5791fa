#include "engine/device/device.h"

#include <SDL2/SDL_video.h>
#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sodium.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "engine/app.h"
#include "engine/core/per_run.h"
#include "engine/storage/files.h"
#include "engine/window/window.h"

namespace lumo {

namespace {

PerRun<Orientation> orientation = Orientation::LandscapeLeft;
PerRun<bool> isOffline = false;

std::string FirstLine(const std::string& file) {
  std::ifstream stream(file);
  std::string line;
  std::getline(stream, line);
  return line;
}

// A value of a file with lines such as NAME="value".
std::string Setting(const std::string& file, const std::string& name) {
  std::ifstream stream(file);
  for (std::string line; std::getline(stream, line);) {
    if (!line.starts_with(name + "=")) continue;
    std::string value = line.substr(name.size() + 1);
    std::erase(value, '"');
    return value;
  }
  return {};
}

std::string NewId() {
  unsigned char bytes[16] = {};
  uint64_t seed = App::Options().seed;
  if (App::Options().stepped || sodium_init() < 0) {
    std::memcpy(bytes, &seed, sizeof(seed));
  } else {
    randombytes_buf(bytes, sizeof(bytes));
  }
  char text[2 * sizeof(bytes) + 1];
  sodium_bin2hex(text, sizeof(text), bytes, sizeof(bytes));
  return text;
}

// Gateways of each interface, from the kernel's routing table.
std::map<std::string, std::vector<std::string>> Gateways() {
  std::map<std::string, std::vector<std::string>> gateways;
  std::ifstream table("/proc/net/route");
  std::string line;
  std::getline(table, line);  // headings
  while (std::getline(table, line)) {
    std::istringstream fields(line);
    std::string interface;
    in_addr address{};
    fields >> interface >> std::hex >> address.s_addr >> address.s_addr;  // the destination, then the gateway
    char text[INET_ADDRSTRLEN];
    if (address.s_addr && inet_ntop(AF_INET, &address, text, sizeof(text))) gateways[interface].push_back(text);
  }
  return gateways;
}

// Interfaces that lead out of here. A modem's way has no gateway, and some networks know only the newer addresses.
std::set<std::string> WaysOut() {
  std::set<std::string> interfaces;
  std::ifstream table("/proc/net/route"), newerTable("/proc/net/ipv6_route");
  std::string interface, target;
  for (std::string line; std::getline(table, line);)
    if (std::istringstream(line) >> interface >> target && target == "00000000") interfaces.insert(interface);
  const std::string anywhere = std::string(32, '0') + " 00 ";
  for (std::string line; std::getline(newerTable, line);)
    if (line.starts_with(anywhere)) interfaces.insert(line.substr(line.rfind(' ') + 1));
  interfaces.erase("lo");
  return interfaces;
}

}  // namespace

std::string Device::Model() {
  std::string model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
  if (!model.empty()) return model;
  utsname facts{};
  uname(&facts);
  return facts.machine;
}

std::string Device::Name() {
  char name[256] = "";
  gethostname(name, sizeof(name) - 1);
  return name;
}

std::string Device::Kind() { return "Desktop"; }

std::string Device::OperatingSystem() {
  std::string name = Setting("/etc/os-release", "PRETTY_NAME");
  return name.empty() ? "Linux" : name;
}

std::string Device::Id() {
  static PerRun<std::string> id;
  if (!id.empty() || (Files::Read("device/id", id) && !id.empty())) return id;
  id = NewId();
  Files::WriteLater("device/id", id, {});
  return id;
}

int Device::MemoryMegabytes() {
  return static_cast<int>(int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE) >> 20);
}

int Device::GraphicsMemoryMegabytes() {
  std::string bytes = FirstLine("/sys/class/drm/card0/device/mem_info_vram_total");
  return bytes.empty() ? 0 : static_cast<int>(std::strtoll(bytes.c_str(), nullptr, 10) >> 20);
}

std::string Device::LanguageCode() {
  if (const char* chosen = std::getenv("LUMO_LANGUAGE"); chosen && *chosen) return chosen;
  if (App::Options().stepped) return "en";
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* locale = std::getenv(name);
    if (!locale || !*locale) continue;
    std::string code(locale, std::strcspn(locale, "_.@"));
    return code.size() == 2 || code.size() == 3 ? code : "en";  // "C" and "POSIX" name no language
  }
  return "en";
}

std::string Device::AppId() { return "com.lumo.play"; }
std::string Device::AppVersion() { return LUMO_VERSION; }

bool Device::IsDevelopmentBuild() {
#ifdef NDEBUG
  return false;
#else
  return true;
#endif
}

bool Device::IsOnline() {
  if (isOffline || App::Options().stepped) return !isOffline;
  const std::set<std::string> ways = WaysOut();
  return std::ranges::any_of(NetworkInterfaces(), [&](auto& each) { return each.isUp && ways.contains(each.name); });
}

void Device::PretendOffline(bool offline) { isOffline = offline; }

Orientation Device::ScreenOrientation() { return orientation; }
static bool IsUpright(Orientation one) {
  return one == Orientation::Portrait || one == Orientation::PortraitUpsideDown;
}

void Device::SetScreenOrientation(Orientation wanted) {
  const bool turns = IsUpright(orientation) != IsUpright(wanted);
  orientation = wanted;
  if (turns) TurnWindow(IsUpright(wanted));
}

void Device::KeepAwake(bool awake) {
  if (App::Options().headless) return;
  awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

std::vector<Device::NetworkInterface> Device::NetworkInterfaces() {
  std::vector<NetworkInterface> interfaces;
  ifaddrs* list = nullptr;
  if (getifaddrs(&list) != 0) return interfaces;
  auto gateways = Gateways();
  for (ifaddrs* at = list; at; at = at->ifa_next) {
    if (at->ifa_addr && at->ifa_addr->sa_family != AF_PACKET) continue;  // the first of each; a modem's has no address
    interfaces.push_back({at->ifa_name, (at->ifa_flags & IFF_RUNNING) != 0, gateways[at->ifa_name]});
  }
  freeifaddrs(list);
  return interfaces;
}

}  // namespace lumo
