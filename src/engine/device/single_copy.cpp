#include "engine/device/single_copy.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

#include "engine/core/log.h"
#include "engine/device/device.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"
#include "engine/window/window.h"

namespace lumo {

// A named pipe is both the lock and the way for openings: a letter for the kind, its text, and a zero.
static constexpr char kLink = 'l', kNotification = 'n';
static int linkPipe = -1;
static std::string received;

// Of a text that doesn't fit, the first half would take the next opening with it.
static void HandOver(int pipe, const Opening& opening) {
  constexpr int roomForMany = 1 << 20;  // a program gets words of up to 128 kB
  const std::string text = opening.notification ? kNotification + *opening.notification : kLink + opening.link;
  const auto size = static_cast<ssize_t>(text.size() + 1);
  fcntl(pipe, F_SETPIPE_SZ, roomForMany);
  const bool fits = size <= fcntl(pipe, F_GETPIPE_SZ);
  if (!fits || write(pipe, text.c_str(), text.size() + 1) != size) Log::Error("the running app takes no link");
}

static void Receive(const std::string& opening) {
  if (opening.starts_with(kNotification)) DeviceServices::ReceiveNotification(opening.substr(1));
  if (opening.starts_with(kLink) && opening.size() > 1) DeviceServices::ReceiveLink(opening.substr(1));
  RaiseWindow();
}

bool ClaimDataFolder(const std::string& folder, const Opening& opening) {
  StartFiles(folder);
  const std::string path = Files::DataFolder() + "/running";
  mkfifo(path.c_str(), 0600);
  int pipe = open(path.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC);
  if (pipe < 0) return true;  // a file system without pipes must not keep the child from playing
  if (flock(pipe, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) {
    linkPipe = pipe;
    return true;
  }
  HandOver(pipe, opening);
  close(pipe);
  return false;
}

std::string DataFolderOfSister(const std::string& name) {
  StartFiles("");
  return Files::DataFolder() + "-" + name;
}

void ReceiveOpenings() {
  if (linkPipe < 0) return;
  char bytes[4096];
  if (ssize_t count = read(linkPipe, bytes, sizeof bytes); count > 0)
    received.append(bytes, static_cast<size_t>(count));
  for (size_t end; (end = received.find('\0')) != std::string::npos; received.erase(0, end + 1))
    Receive(received.substr(0, end));
}

}  // namespace lumo
