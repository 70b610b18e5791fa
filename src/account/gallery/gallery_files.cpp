#include "account/gallery/gallery_files.h"

#include <mutex>
#include <random>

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

const std::string kDraftImages = "artboard_gallery/Drafts/Image/",
                  kDraftThumbnails = "artboard_gallery/Drafts/Thumbnails/";

// Workers may be served out of order; an older state of a picture must not replace a newer one.
std::mutex mutex;
std::map<std::string, uint64_t> written;
uint64_t asked = 0;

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

// The thumbnail goes first: without it a picture would never be listed.
bool Finish(const std::string& file, std::string& error) {
  const std::string thumbnail = GalleryFiles::ThumbnailPath(file);
  if (Files::Exists(kDraftThumbnails + file)) {
    if (!Files::Move(kDraftThumbnails + file, thumbnail, &error)) return false;
  } else if (!Files::Exists(thumbnail)) {
    return false;
  }
  if (!Files::Move(kDraftImages + file, GalleryFiles::ImagePath(file), &error)) return false;
  DeleteOldVersions(file);
  return true;
}

void FinishDrafts() {
  std::string error;
  for (auto& file : Files::List(kDraftImages))
    if (!Finish(file, error)) Log::Warning("the draft " + file + " stays: " + error);
}

const bool hooked = Scenes::AddStartHook(FinishDrafts);

}  // namespace

void GalleryFiles::Save(const std::string& file, Pixels image, Pixels thumbnail, Stage stage,
                        Callback<std::string> done, const std::string& note) {
  auto error = std::make_shared<std::string>("it can't be encoded");
  auto save = [=, number = ++asked] {
    const std::string largePng = image.ToPng() + note, smallPng = thumbnail.ToPng();
    std::lock_guard lock(mutex);
    error->clear();
    if (number < std::exchange(written[file], std::max(number, written[file]))) return;
    if (!Files::Write(kDraftThumbnails + file, smallPng, error.get())) return;
    if (!Files::Write(kDraftImages + file, largePng, error.get())) return;
    if (stage == Stage::Finished) Finish(file, *error);
  };
  App::OnWorker(save, [=] {
    if (!error->empty()) {
      Log::Error("Error: " + *error);
      Files::ReportLoss();
    }
    done(error->empty() ? ImagePath(file) : "");
  });
}

std::string GalleryFiles::NoteIn(const std::string& png) {
  constexpr std::string_view kEnd = "IEND\xAE\x42\x60\x82";
  const size_t end = png.rfind(kEnd);
  return end == std::string::npos ? "" : png.substr(end + kEnd.size());
}

void GalleryFiles::DropDraft(const std::string& file) {
  auto drop = [file, number = ++asked] {
    std::lock_guard lock(mutex);
    written[file] = number;
    Files::Delete(kDraftThumbnails + file);
    Files::Delete(kDraftImages + file);
  };
  App::OnWorker(drop, {});
}

// ---- back from it

Ref<Sprite> GalleryFiles::LoadSprite(const std::string& path) {
  std::string bytes;
  Ref<Texture> texture = Files::Read(path, bytes) ? Texture::FromFile(bytes, path) : nullptr;
  if (!texture) return nullptr;
  return Sprite::Create(texture, {0, 0, static_cast<float>(texture->width), static_cast<float>(texture->height)});
}

}  // namespace lumo
