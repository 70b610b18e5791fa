#include "account/gallery/gallery_files.h"

#include <condition_variable>
#include <mutex>
#include <random>

#include "engine/storage/save_on_worker.h"

namespace lumo {

static constexpr std::string_view kGuidForm = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx", kHex = "0123456789abcdef";

std::vector<std::string> GalleryFiles::NewestFirst(const std::string& folder) {
  std::vector<std::pair<double, std::string>> dated;
  for (auto& file : Files::List(folder)) dated.emplace_back(Files::ModifiedAt(folder + file), file);
  std::ranges::sort(dated, std::greater());
  std::vector<std::string> files;
  for (auto& [date, file] : dated) files.push_back(file);
  return files;
}

void GalleryFiles::Delete(const std::string& file) {
  Files::Delete(ThumbnailPath(file));
  Files::Delete(ImagePath(file));
}

// Not from the app's generator: runs with the same seed must not write over each other's pictures.
std::string GalleryFiles::NewFileName(const std::string& name) {
  std::random_device random;
  std::string guid;
  for (char place : kGuidForm) guid += place == 'x' ? kHex[random() % kHex.size()] : place;
  return name + "_" + guid + ".png";
}

bool GalleryFiles::IsVersionOf(const std::string& name, const std::string& file) {
  if (!file.starts_with(name) || !file.ends_with(".png")) return false;
  std::string rest = file.substr(name.size());
  std::ranges::replace_if(rest, [](char c) { return kHex.find(c) != std::string::npos; }, 'x');
  return rest == ".png" || rest == "_" + std::string(kGuidForm) + ".png";
}

std::string GalleryFiles::NewestVersionOf(const std::string& name) {
  std::pair<double, std::string> newest;
  for (auto& file : Files::List(ThumbnailPath()))
    if (IsVersionOf(name, file)) newest = std::max(newest, {Files::ModifiedAt(ThumbnailPath(file)), file});
  return newest.second;
}

// Beyond ASCII: Latin, Greek and Cyrillic, Hebrew, Arabic, Georgian, and the scripts of East Asia.
static bool IsLetterOrDigit(char32_t code) {
  constexpr std::pair<char32_t, char32_t> ranges[] = {
      {'0', '9'},       {'A', 'Z'},       {'a', 'z'},       {0xC0, 0xD6},    {0xD8, 0xF6},
      {0xF8, 0x24F},    {0x388, 0x481},   {0x5D0, 0x5EA},   {0x620, 0x669},  {0x671, 0x6D3},
      {0x10A0, 0x10FA}, {0x3041, 0x30FA}, {0x4E00, 0x9FFF}, {0xAC00, 0xD7A3}};
  return std::ranges::any_of(ranges, [code](auto& range) { return code >= range.first && code <= range.second; });
}

std::string GalleryFiles::NameFromTyped(const std::string& typed) {
  constexpr int longest = 40;
  std::string name;
  int kept = 0;
  for (size_t at = 0; at < typed.size() && kept < longest;) {
    size_t start = at;
    auto first = static_cast<unsigned char>(typed[at++]);
    char32_t code = first & (0x7F >> std::countl_one(first));
    while (at < typed.size() && (typed[at] & 0xC0) == 0x80) code = code << 6 | (typed[at++] & 0x3F);
    if (!IsLetterOrDigit(code) && code != ' ' && code != '-' && code != '_') continue;
    name += typed.substr(start, at - start);
    ++kept;
  }
  return name.find_first_not_of(' ') == std::string::npos ? "picture" : name;
}

// ---- on their way into the gallery

namespace {

std::mutex mutex;
std::condition_variable next;
uint64_t asked = 0, begun = 0;

// Workers begin in the order of asking, but one may overtake another, and an older state of a picture must not replace
// a newer one.
void SaveInOrder(const std::function<void()>& save, std::function<void()> done = {}) {
  auto saveInTurn = [save, turn = asked++] {
    std::unique_lock lock(mutex);
    next.wait(lock, [turn] { return begun == turn; });
    ++begun;
    next.notify_all();  // they still wait for the lock
    save();
  };
  SaveOnWorker(saveInTurn, std::move(done));
}

// The new one stays whatever its date is: the clock may have been set back.
void DeleteOldVersions(const std::string& newFile) {
  const size_t end = newFile.size() - std::min(newFile.size(), kGuidForm.size() + std::string_view("_.png").size());
  const std::string name = newFile.substr(0, end);
  if (!GalleryFiles::IsVersionOf(name, newFile)) return;  // it has no others
  size_t count = 1;
  for (auto& file : GalleryFiles::NewestFirst(GalleryFiles::ImagePath()))
    if (file != newFile && GalleryFiles::IsVersionOf(name, file) && ++count > GalleryFiles::kVersionsKept)
      GalleryFiles::Delete(file);
}

// The thumbnail goes first: without it a picture would never be listed. If it is lost, the picture is its own.
bool Finish(const std::string& file, const std::string& imageFilePath, const std::string& thumbnailFilePath) {
  const std::string image = GalleryFiles::DraftImagePath(file), thumbnail = GalleryFiles::DraftThumbnailPath(file);
  std::string error, png;
  const bool hasThumbnail = Files::Exists(thumbnail) || Files::Exists(thumbnailFilePath);
  if (!hasThumbnail && Files::Read(image, png)) Files::Write(thumbnail, png, &error);
  const bool isListed =
      Files::Exists(thumbnail) ? Files::Move(thumbnail, thumbnailFilePath, &error) : Files::Exists(thumbnailFilePath);
  if (isListed && Files::Move(image, imageFilePath, &error)) {
    DeleteOldVersions(file);
    return true;
  }
  Log::Warning("the draft " + file + " stays: " + error);
  return false;
}

// A damaged one stays where it is: in the gallery it would push out a picture.
void FinishDrafts() {
  constexpr std::string_view lastBytes = "IEND\xae\x42\x60\x82";
  for (auto& file : Files::List(GalleryFiles::DraftImagePath()))
    if (std::string png; Files::Read(GalleryFiles::DraftImagePath(file), png) && png.ends_with(lastBytes))
      Finish(file, GalleryFiles::ImagePath(file), GalleryFiles::ThumbnailPath(file));
}

const bool hooked = Scenes::AddStartHook(FinishDrafts);

}  // namespace

void GalleryFiles::Save(const std::string& imageFilePath, const std::string& thumbnailFilePath, Write write,
                        Callback<std::string> done) {
  const std::string file = imageFilePath.substr(imageFilePath.rfind('/') + 1);
  auto isSaved = std::make_shared<bool>(false);
  auto save = [=] {
    if (!write(DraftImagePath(file), DraftThumbnailPath(file))) return;
    Files::DateAfterAll(DraftImagePath(file), ImagePath());
    Files::DateAfterAll(DraftThumbnailPath(file), ThumbnailPath());
    *isSaved = imageFilePath == DraftImagePath(file) || Finish(file, imageFilePath, thumbnailFilePath);
  };
  SaveInOrder(save, [=] {
    if (!*isSaved) Files::ReportLoss();
    done(*isSaved ? imageFilePath : "");
  });
}

void GalleryFiles::DropDraft(const std::string& file) {
  SaveInOrder([file] {
    Files::Delete(DraftImagePath(file));  // first, for the next start takes one without a thumbnail, too
    Files::Delete(DraftThumbnailPath(file));
  });
}

}  // namespace lumo
