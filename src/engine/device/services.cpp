/*
 * Carries out the device services on a desktop: links and shared files go to an opener program,
 * pictures to the user's picture folder, and headless runs keep the requests in JSON lists
 * instead. SharedTexts lies here too, because its folder also tells which sister apps exist, and
 * that decides where a link goes. Work on the disk is partly handed to a worker, while answers
 * return through the main thread. Links and notifications received before StartDevice ends are
 * stored as what launched the app; later ones are raised as events.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <mutex>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/core/register.h"
#include "engine/device/device.h"
#include "engine/device/notifications.h"
#include "engine/device/program.h"
#include "engine/device/shared_texts.h"
#include "engine/net/http.h"
#include "engine/phases.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/storage/save_on_worker.h"
#include "engine/storage/secrets.h"
#include "engine/time/time.h"

namespace lumo {

namespace fs = std::filesystem;

namespace {

constexpr char kAlbumPermission[] = "device_album_permission";
constexpr char kSharedKeyFile[] = ".key";

// A separate flag tells that a notification started the app, since its data may be empty.
struct Launch {
  std::string link, notification;
  bool byNotification = false, isOver = false;
};
PerRun<Launch> launch;

std::string ListFile(const std::string& list) { return "device/" + list + ".json"; }

// A missing file, broken JSON or anything but a list all count as an empty list.
Data ReadList(const std::string& list) {
  std::string text;
  Data data;
  return Files::Read(ListFile(list), text) && Data::TryParse(text, data) && data.IsList() ? data : Data::List();
}

// Keeps what a phone would have been asked to do, and says so.
void Keep(const std::string& list, Data entry) {
  Log::Info("device: kept in " + ListFile(list));
  // Adding means reading the whole list, appending and writing it back. The one mutex for all
  // lists keeps two such jobs from losing each other's entry.
  auto keep = [list, entry = std::move(entry)] {
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    Data all = ReadList(list);
    all.Add(entry);
    Files::Write(ListFile(list), all.ToText(true));
  };
  SaveOnWorker(std::move(keep));
}

// The type_identity_t leaves the callback alone to fix the types, so that a plain true or a
// Permission converts to what it expects.
template <class... Args>
void AnswerLater(Callback<Args...> done, std::type_identity_t<Args>... args) {
  App::OnMainThread([done = std::move(done), ... args = std::move(args)] { done(args...); });
}

// A name that somebody typed, as one part of a path.
std::string AsFileName(std::string_view text) {
  // Without slashes and a leading dot the name can't leave its folder: "../x" becomes ".._x" and
  // then "_.._x".
  std::string name(text);
  std::replace(name.begin(), name.end(), '/', '_');
  return name.starts_with('.') ? "_" + name : name;
}

fs::path FolderNamedBy(const char* variable, const fs::path& otherwise) {
  const char* folder = std::getenv(variable);
  // An empty variable counts as unset.
  return folder && *folder ? folder : otherwise;
}

fs::path Home() { return FolderNamedBy("HOME", Files::DataFolder()); }

// Stepped runs leave nothing outside of their data folder.
fs::path SharedFolder() {
  fs::path usual = App::Options().stepped ? fs::path(Files::DataFolder()) / "device/shared_texts"
                                          : FolderNamedBy("XDG_DATA_HOME", Home() / ".local/share") / "lumo-shared";
  // LUMO_SHARED wins over both, even in a stepped run.
  return FolderNamedBy("LUMO_SHARED", usual);
}

// Desktops name it in a line such as XDG_PICTURES_DIR="$HOME/Bilder".
fs::path PicturesFolder() {
  if (App::Options().headless) return fs::path(Files::DataFolder()) / "device/album";
  constexpr std::string_view start = "XDG_PICTURES_DIR=\"", home = "$HOME/";
  std::ifstream settings(FolderNamedBy("XDG_CONFIG_HOME", Home() / ".config") / "user-dirs.dirs");
  for (std::string line; std::getline(settings, line);) {
    if (!line.starts_with(start)) continue;
    // From the line in the example above this cuts out $HOME/Bilder, up to the last quote.
    std::string folder = line.substr(start.size(), line.rfind('"') - start.size());
    // $HOME/Bilder becomes Bilder below Home(). An absolute folder replaces Home() altogether, as
    // that is how paths are joined.
    return Home() / (folder.starts_with(home) ? folder.substr(home.size()) : folder);
  }
  return Home() / "Pictures";
}

// A scheme is a letter followed by letters, digits, plus, minus or dots, up to the first colon.
// "mailto:x" passes; a bare path doesn't, nor does a word that starts with a dash, which the
// opener could take for an option.
bool HasScheme(std::string_view url) {
  auto isLetter = [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
  size_t colon = url.find(':');
  if (colon == std::string_view::npos || !isLetter(url[0])) return false;
  return std::all_of(url.begin(), url.begin() + static_cast<std::ptrdiff_t>(colon),
                     [&](char c) { return isLetter(c) || (c >= '0' && c <= '9') || c == '+' || c == '-' || c == '.'; });
}

// One of the maker's apps that has run here: it has left its texts.
bool IsSisterApp(std::string_view appId) {
  std::error_code ignored;
  // An empty id would name the shared folder itself and pass for an app.
  return !appId.empty() && fs::is_directory(SharedFolder() / AsFileName(appId), ignored);
}

// On a desktop all of the maker's apps are this one program, which tells by the link which of them is meant.
bool StartOpener(const std::string& url) {
  return StartProgram({IsSisterApp(url.substr(0, url.find(':'))) ? "/proc/self/exe" : "xdg-open", url});
}

}  // namespace

void StartDevice(const AppOptions&) {
  DeleteUnfinishedFiles(SharedFolder());
  // This replaces the whole list in memory, so it has to come before anything is scheduled.
  LoadNotifications();
  // From here on, ReceiveLink and ReceiveNotification raise events instead of storing.
  launch.isOver = true;
}

bool DeviceServices::OpenUrl(std::string_view url) {
  if (!HasScheme(url)) {
    Log::Error("this is no URL to open: " + std::string(url));
    return false;
  }
  Log::Info("device: opens " + std::string(url.substr(0, url.find('?'))));  // what follows may be private
  // True only means that the opener was started, not that it could open the link.
  if (!App::Options().headless) return StartOpener(std::string(url));
  Keep("opened_urls", Data(std::string(url)));
  return true;
}

// The answer is true at once, whatever becomes of the mail program: nothing here waits for it.
void DeviceServices::ShareText(std::string_view text, std::string_view subject, Callback<bool> done) {
  Data share = Data::Object();
  share.Set("text", Data(std::string(text)));
  share.Set("subject", Data(std::string(subject)));
  Keep("shares", std::move(share));
  if (!App::Options().headless) StartOpener("mailto:?subject=" + Http::Encode(subject) + "&body=" + Http::Encode(text));
  AnswerLater(std::move(done), true);
}

void DeviceServices::ShareFile(std::string_view path, std::string_view subject, Callback<bool> done) {
  const std::string shared = "device/shared/" + AsFileName(fs::path(path).filename().string());
  // Once moved, the file is no longer at its old path, even if no program opens it afterwards.
  if (!Files::Move(path, shared)) {
    Log::Error("this file can't be shared: " + shared);
    return AnswerLater(std::move(done), false);
  }
  Data entry = Data::Object();
  entry.Set("file", Data(shared));
  entry.Set("subject", Data(std::string(subject)));
  Keep("shares", std::move(entry));
  if (App::Options().headless) return AnswerLater(std::move(done), true);
  // StartProgram calls this on its waiting thread, so the answer goes to the main thread first. It
  // comes when xdg-open ends, and is false when that couldn't be started or failed.
  auto answer = [done = std::make_shared<Callback<bool>>(std::move(done))](bool isOpened) mutable {
    App::OnMainThread([done = std::move(done), isOpened] { (*done)(isOpened); });
  };
  StartProgram({"xdg-open", fs::path(Files::DataFolder()) / shared}, std::move(answer));
}

Permission DeviceServices::AlbumPermission() {
  // The number of the enum value is what is stored, so reordering Permission would change the
  // meaning of saved answers.
  return static_cast<Permission>(Preferences::GetInt(kAlbumPermission, static_cast<int>(Permission::NotAskedYet)));
}

// The first request grants it without asking anybody; an answer that is already stored stays as it
// is.
void DeviceServices::RequestAlbumPermission(Callback<Permission> done) {
  if (AlbumPermission() == Permission::NotAskedYet) {
    Preferences::SetInt(kAlbumPermission, static_cast<int>(Permission::Granted));
  }
  AnswerLater(std::move(done), AlbumPermission());
}

void DeviceServices::SaveToAlbum(std::string_view pngBytes, std::string_view album, std::string_view fileName,
                                 Callback<bool, std::string> done) {
  fs::path file = PicturesFolder() / AsFileName(album) / AsFileName(fileName);
  // Shared by the two jobs below: the write sets it, and the answer reads it.
  auto isSaved = std::make_shared<bool>(false);
  // The bytes are copied, since the caller's view may be gone by the time the worker writes.
  auto write = [file, isSaved, bytes = std::string(pngBytes)] {
    std::string error;
    *isSaved = WriteDiskFile(file, bytes, &error);
    if (!*isSaved) Log::Error(error);
  };
  SaveOnWorker(std::move(write), [file, isSaved, done] { done(*isSaved, *isSaved ? file.string() : ""); });
}

void DeviceServices::RequestReview() { Keep("reviews", Data(Time::Unix())); }

// Three things count: a folder of shared texts, an entry in the list installed_apps, and being
// this very app.
bool DeviceServices::IsAppInstalled(std::string_view appId) {
  if (IsSisterApp(appId)) return true;
  Data installed = ReadList("installed_apps");
  return appId == Device::AppId() || std::any_of(installed.Items().begin(), installed.Items().end(),
                                                 [&](const Data& app) { return app.AsText() == appId; });
}

void SharedTexts::Write(std::string_view appId, std::string_view key, std::string_view text) {
  // Read gives an empty text for a missing one as well, so an empty text is written in any case.
  if (Read(appId, key) == text && !text.empty()) return;  // as at most starts; the disk would hold up the splash
  fs::path folder = SharedFolder();
  std::error_code ignored;
  fs::create_directories(folder, ignored);
  // The folder is closed to other users before the key or a text is put to use in it.
  fs::permissions(folder, fs::perms::owner_all, ignored);
  std::string sealed, error;
  // If sealing fails, the text written earlier stays.
  if (!SecretBox(folder / kSharedKeyFile).Seal(text, sealed)) return;
  if (!WriteDiskFile(folder / AsFileName(appId) / AsFileName(key), sealed, &error, true)) Log::Error(error);
}

// A missing text and one that the key doesn't open both give the fallback.
std::string SharedTexts::Read(std::string_view appId, std::string_view key, std::string otherwise) {
  fs::path folder = SharedFolder();
  std::string sealed, text;
  if (!ReadDiskFile(folder / AsFileName(appId) / AsFileName(key), sealed)) return otherwise;
  return SecretBox(folder / kSharedKeyFile).Open(sealed, text) ? text : otherwise;
}

// When no notification started the app, data is left untouched.
bool DeviceServices::OpenedByNotification(std::string& data) {
  if (launch.byNotification) data = launch.notification;
  return launch.byNotification;
}

Event<std::string>& DeviceServices::OnNotificationOpened() {
  static PerRun<Event<std::string>> event;
  return event;
}

Event<std::string>& DeviceServices::OnLinkOpened() {
  static PerRun<Event<std::string>> event;
  return event;
}

std::string DeviceServices::LaunchLink() { return launch.link; }

void DeviceServices::ReceiveLink(std::string link) {
  Log::Info("device: a link is opened: " + link.substr(0, link.find('?')));  // what follows may be private
  if (launch.isOver) return OnLinkOpened().Raise(std::move(link));
  // Only the last link received before the start is kept.
  launch.link = std::move(link);
}

void DeviceServices::ReceiveNotification(std::string data) {
  if (launch.isOver) return OnNotificationOpened().Raise(std::move(data));
  launch.notification = std::move(data);
  launch.byNotification = true;
}

}  // namespace lumo
