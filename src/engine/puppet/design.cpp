/*
 * Builds a PuppetDesign from its JSON file and the bases that it names, and replaces the names in
 * it by the indexes a PuppetPose works with. DesignReader first merges all files into one set of
 * bones, slots, clips and triggers, then makes twins, joins the parts and binds the clips. It
 * remembers where each part was last written, so a name that leads nowhere is reported with file
 * and line even after the merge. The loader registered here hands the finished design to the
 * assets.
 */
#include "engine/puppet/design.h"

#include <ranges>
#include <set>

#include "engine/draw/texture_store.h"

namespace lumo {
namespace {

// Bones, slots and clips stay raw data here, because they are read only after the bases have made
// theirs.
struct DesignFile {
  Data base, bones, slots, clips;
  std::map<std::string, std::string> triggers;
  std::string skin;
  Data onlyBase, art, looks, colors, skins;  // for the content build
  RECORD(base, bones, slots, clips, triggers, skin, onlyBase, art, looks, colors, skins)
};

struct PictureFile {
  std::map<std::string, PuppetDesign::Picture> pictures;
  std::vector<std::string> skins;
  RECORD(pictures, skins)
};

std::string FileOf(const std::string& design) { return "puppets/" + design + ".json"; }

// The first of that name, or -1.
template <class Named>
int IndexOf(const std::vector<Named>& list, std::string_view name) {
  auto found = std::ranges::find(list, name, &Named::name);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

class DesignReader {
 public:
  explicit DesignReader(PuppetDesign& made) : made_(made) {}

  // The order matters. Twins are inserted among the bones and `before` moves slots, so both must
  // be done before anything keeps an index: slots keep those of bones, and clips those of bones
  // and slots.
  void Read(const std::string& name) {
    ReadFile(name);
    AddTwins();
    JoinBones();
    JoinSlots();
    for (auto& [clipName, written] : clips_) made_.clips[clipName] = Bind(written);
    ReadPictures(name);
  }

 private:
  // Where something was last written, for mistakes that show only when all files are read.
  struct Place {
    std::string file;
    int line = 0;
    [[noreturn]] void Fail(const std::string& why) const {
      throw DataError(file + ":" + std::to_string(line) + ": " + why);
    }
  };
  struct WrittenClip {
    AnimationClip clip;
    Place place;
  };

  void ReadFile(const std::string& name) {
    // Noted before its bases are read: a base reached by two ways is read once, and bases that
    // name each other in a circle come to an end.
    if (!read_.insert(name).second) return;
    ReadContext context;
    context.file = FileOf(name);
    DesignFile entry;
    ValueCodec<DesignFile>::Read(entry, Data::Parse(Assets::ReadFile(context.file), context.file), context);
    // One name or a list of them. Bases are read before the file's own entries, so the file has
    // the last word, and a later base wins over an earlier one.
    for (auto& base : entry.base.IsText() ? std::vector{entry.base} : entry.base.Items()) {
      if (!Assets::FileExists(FileOf(base.AsText())))
        context.Fail(base, "there is no puppet \"" + base.AsText() + "\"");
      ReadFile(base.AsText());
    }
    for (auto& [bone, data] : entry.bones.Members()) Change(made_.bones, bonePlaces_, bone, data, context);
    for (auto& [slot, data] : entry.slots.Members()) Change(made_.slots, slotPlaces_, slot, data, context);
    for (auto& [trigger, clip] : entry.triggers) made_.triggers[trigger] = clip;
    if (!entry.skin.empty()) made_.skin = entry.skin;
    ReadClips(entry.clips, context.file);
  }

  template <class Named>
  static void Change(std::vector<Named>& list, std::map<std::string, Place>& places, const std::string& name,
                     const Data& data, ReadContext& context) {
    // A name that is known is read into its old entry and keeps its place in the list; a new one
    // goes to the end.
    if (IndexOf(list, name) < 0) list.emplace_back().name = name;
    ValueCodec<Named>::Read(list[IndexOf(list, name)], data, context);
    places[name] = {context.file, data.line};
  }

  // They are written as an animator's are.
  void ReadClips(const Data& clips, const std::string& file) {
    if (clips.IsNull()) return;
    // The reader of animators expects states as well, so the clips are put beside an empty one
    // that is not used afterwards.
    Data animation = Data::Parse(R"({"states": {"any": {}}})");
    animation.Set("clips", clips);
    const auto read = AnimatorController::Read(animation, file);
    // Unlike a bone, a clip of a known name is replaced as a whole.
    for (auto& clip : read->clips) clips_[clip.name] = {clip, {file, clips[clip.name].line}};
  }

  void AddTwins() {
    // Goes over a copy, since the list itself grows in the loop.
    for (const PuppetDesign::Bone& bone : std::vector(made_.bones)) {
      if (bone.twin.empty()) continue;
      PuppetDesign::Bone twin = bone;
      twin.name = bone.twin;
      // A bone at x 0.3 gets its twin at -0.3. The angle stays as written, because the pose
      // multiplies it by the side.
      twin.at.x = -bone.at.x;
      twin.side = -1;
      // With a twin of its own the parent passes the new bone on to it: the second hand hangs on
      // the second arm. Otherwise both share the parent.
      const int parent = made_.FindBone(bone.parent);
      if (parent >= 0 && !made_.bones[parent].twin.empty()) twin.parent = made_.bones[parent].twin;
      // Right behind its original, so parents still come first: arm and hand become arm, its twin,
      // hand, its twin.
      made_.bones.insert(made_.bones.begin() + made_.FindBone(bone.name) + 1, twin);
      bonePlaces_[twin.name] = bonePlaces_[bone.name];
    }
  }

  void JoinBones() {
    for (auto& bone : made_.bones) {
      if (bone.parent.empty()) {
        // From here on every bone has a stretch, its own or one handed down, and PuppetPose reads
        // it without asking.
        bone.stretch = bone.stretch.value_or(Vec2{1, 1});
        continue;
      }
      bone.parentIndex = made_.FindBone(bone.parent);
      // A parent must have the smaller index, because PuppetPose::Settle goes through the bones
      // once and needs the parent's frame finished. The stretch below relies on it too.
      if (bone.parentIndex < 0 || bone.parentIndex >= made_.FindBone(bone.name))
        bonePlaces_[bone.name].Fail("no bone \"" + bone.parent + "\" stands before \"" + bone.name + "\"");
      if (!bone.stretch) bone.stretch = made_.bones[bone.parentIndex].stretch;
    }
  }

  // The place is that of the part that uses the name, which is where the mistake has to be mended.
  int SlotAt(const Place& place, const std::string& name) const {
    if (made_.FindSlot(name) < 0) place.Fail("there is no slot \"" + name + "\"");
    return made_.FindSlot(name);
  }
  int BoneAt(const Place& place, const std::string& name) const {
    if (made_.FindBone(name) < 0) place.Fail("there is no bone \"" + name + "\"");
    return made_.FindBone(name);
  }

  void JoinSlots() {
    for (const PuppetDesign::Slot& slot : std::vector(made_.slots)) {
      if (slot.before.empty()) continue;
      // Taken out before the other is looked up, so that the index fits the shortened list. With
      // a, b, c and c before a, the result is c, a, b. A slot that names itself is no longer found
      // and fails.
      made_.slots.erase(made_.slots.begin() + made_.FindSlot(slot.name));
      made_.slots.insert(made_.slots.begin() + SlotAt(slotPlaces_[slot.name], slot.before), slot);
    }
    for (auto& slot : made_.slots) {
      const Place& place = slotPlaces_[slot.name];
      slot.leader = SlotAt(place, slot.like.empty() ? slot.name : slot.like);
      slot.bones = {BoneAt(place, slot.bone.empty() ? slot.name : slot.bone)};
      for (auto& name : slot.bend) {
        const int bone = BoneAt(place, name);
        // PuppetPose::Place carries a point from the last bone to the first, one joint at a time,
        // and each joint leads only into its parent's space. A gap in the chain would put the
        // picture elsewhere.
        if (made_.bones[bone].parentIndex != slot.bones.back())
          place.Fail("\"" + name + "\" isn't the child of the bone before it");
        slot.bones.push_back(bone);
      }
    }
  }

  PuppetDesign::Clip Bind(const WrittenClip& written) const {
    const AnimationClip& from = written.clip;
    PuppetDesign::Clip clip{.name = from.name, .length = from.length, .loop = from.loop, .calls = from.calls};
    // A target may name several parts with a space between them, and each gets a copy of the
    // track.
    for (auto& track : from.tracks)
      for (auto target : std::views::split(track.target, ' '))
        AddTrack(clip, track, std::string(target.begin(), target.end()), written.place);
    return clip;
  }

  void AddTrack(PuppetDesign::Clip& clip, const AnimationTrack& track, const std::string& target,
                const Place& place) const {
    static const std::map<std::string, PuppetDesign::Channel> kChannels = {{"x", PuppetDesign::kX},
                                                                           {"y", PuppetDesign::kY},
                                                                           {"angle", PuppetDesign::kAngle},
                                                                           {"scale.x", PuppetDesign::kScaleX},
                                                                           {"scale.y", PuppetDesign::kScaleY}};
    // Tested first, because such a track has steps that name attachments, and its curve may be
    // empty.
    if (track.property == "show") return clip.changes.push_back({SlotAt(place, target), track.steps});
    const auto channel = kChannels.find(track.property);
    if (channel == kChannels.end() || track.curve.keys.empty())
      place.Fail("\"" + track.property + "\": a track is \"show\", or numbers for x, y, angle or scale");
    clip.moves.push_back({BoneAt(place, target), channel->second, track.curve});
  }

  // Only the cutouts under the design's own name are read, not those of its bases.
  void ReadPictures(const std::string& name) {
    ReadContext context;
    context.file = "cutouts/" + name + ".json";
    if (!Assets::FileExists(context.file)) return;  // it shows attached sprites alone
    PictureFile entry;
    ValueCodec<PictureFile>::Read(entry, Data::Parse(Assets::ReadFile(context.file), context.file), context);
    made_.pictures = std::move(entry.pictures);
    made_.skins = std::move(entry.skins);
    for (auto& [key, picture] : made_.pictures)
      if (!picture.file.empty()) picture.texture = TextureOf(picture);
  }

  // Shared by all designs that show it; its file is read when it is first drawn.
  static Ref<Texture> TextureOf(const PuppetDesign::Picture& picture) {
    // Looked up by the picture's file, which is also the name given to a new texture below, so
    // pictures cut from one file share it.
    if (Ref<Texture> known = Assets::Find<Texture>(picture.file)) return known;
    auto texture = std::make_unique<Texture>();
    Ref<Texture> made = texture.get();
    made->name = picture.file;
    // The size comes from the cutouts file, so it is known before the picture itself is read.
    made->width = static_cast<int>(picture.pixels.x);
    made->height = static_cast<int>(picture.pixels.y);
    if (made->backend) made->backend->file = picture.file;
    Assets::Add(std::move(texture));
    return made;
  }

  PuppetDesign& made_;
  std::set<std::string> read_;
  std::map<std::string, Place> bonePlaces_, slotPlaces_;
  std::map<std::string, WrittenClip> clips_;
};

// A missing design gives null, while a missing base or a wrong entry throws.
std::unique_ptr<Asset> LoadDesign(const std::string& name) {
  if (!Assets::FileExists(FileOf(name))) return nullptr;
  auto made = std::make_unique<PuppetDesign>();
  DesignReader(*made).Read(name);
  return made;
}

// The comma makes a value of the call, so that it runs when the program's globals are set up.
const bool isRegistered = (RegisterAssetLoader(typeid(PuppetDesign), LoadDesign), true);

}  // namespace

int PuppetDesign::FindBone(std::string_view bone) const { return IndexOf(bones, bone); }
int PuppetDesign::FindSlot(std::string_view slot) const { return IndexOf(slots, slot); }

const PuppetDesign::Clip* PuppetDesign::FindClip(std::string_view clip) const {
  const auto found = clips.find(clip);
  return found == clips.end() ? nullptr : &found->second;
}

const PuppetDesign::Picture* PuppetDesign::FindPicture(const std::string& worn, const Slot& slot,
                                                       const std::string& attachment) const {
  // For skin "red", slot "hand" and attachment "wave" it tries "red:hand.wave", then "hand.wave".
  // Without an attachment these are "red:hand" and "hand".
  const std::string key = attachment.empty() ? slot.name : slot.name + "." + attachment;
  auto found = pictures.find(worn + ":" + key);
  if (found == pictures.end()) found = pictures.find(key);
  return found == pictures.end() ? nullptr : &found->second;
}

}  // namespace lumo
