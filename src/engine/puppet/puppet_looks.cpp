/*
 * Settles what each slot of a puppet shows and draws it as textured triangles. Draw takes one pose
 * for the whole puppet; DrawSlot gets a name from AttachmentOf, looks it up among the design's
 * pictures and then among sprites, and turns the find into a Cutout. DrawCutout sends a grid of
 * its points through the pose and into the world. The setters refuse unknown names and keep what
 * was there.
 */
#include "engine/draw/draw_list.h"
#include "engine/puppet/puppet.h"

// What a puppet wears and holds, and how it is drawn.

namespace lumo {
namespace {

constexpr std::string_view kNothing = "none";
constexpr float kBentCell = 0.09f;  // a bent picture is a net of cells of about this size
constexpr int kMostCells = 24;

struct Cutout {
  const Texture* texture;
  Rect area;  // in the drawing
  Rect uv;    // x and y belong to the area's lower left
};

// A negative size runs through the texture backwards: v goes from 1 at the bottom to 0 at the top,
// and a flipped picture also has u from 1 to 0.
Cutout CutoutOf(const PuppetDesign::Picture& picture) {
  return {picture.texture.Get(), picture.area, picture.flipped ? Rect{1, 1, -1, -1} : Rect{0, 1, 1, -1}};
}

// It keeps its shape on a stretched bone.
Cutout CutoutOf(const Sprite& sprite, const PuppetDesign::Slot& slot, const PuppetDesign::Bone& bone) {
  // The longer side becomes slot.size: a sprite of 2 by 1 with size 0.5 gets 0.5 by 0.25.
  const Vec2 size = sprite.Size() * (slot.size / std::max(sprite.Size().x, sprite.Size().y));
  const auto width = static_cast<float>(sprite.texture->width), height = static_cast<float>(sprite.texture->height);
  const Rect& part = sprite.pixels;
  return {sprite.texture.Get(),
          Rect::Around(bone.at + slot.offset, {size.x / bone.stretch->x, size.y / bone.stretch->y}),
          {part.x / width, (part.y + part.height) / height, part.width / width, -part.height / height}};
}

void DrawCutout(DrawList& list, const Cutout& cutout, const PuppetDesign::Slot& slot, const PuppetPose& pose,
                const Affine& toWorld, const Color& tint) {
  const auto cells = [&slot](float length) {
    // A length of 1 gives 11 cells, and 3 is held at 24. The most is 25 by 25 points, 625, which
    // 16-bit indices can hold.
    return slot.bend.empty() ? 1 : std::clamp(static_cast<int>(length / kBentCell), 1, kMostCells);
  };
  const int columns = cells(cutout.area.width), rows = cells(cutout.area.height);
  const uint32_t color = PackColor(tint.WithAlpha(tint.a * list.alpha));
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
  for (int row = 0; row <= rows; ++row) {  // from the top: a forearm lies over its upper arm
    for (int column = 0; column <= columns; ++column) {
      const Vec2 share{static_cast<float>(column) / columns, 1 - static_cast<float>(row) / rows};
      const Vec2 place = pose.Place(slot, cutout.area.Min() + cutout.area.Size() * share);
      vertices.push_back({toWorld.Apply(place), cutout.uv.Min() + cutout.uv.Size() * share, color});
      if (row == 0 || column == 0) continue;
      // A row has columns + 1 points. With 2 columns, point 4 has point 1 above it, and its cell
      // is the triangles 3 4 1 and 3 1 0.
      const int here = static_cast<int>(vertices.size()) - 1, above = here - columns - 1;
      for (int corner : {here - 1, here, above, here - 1, above, above - 1}) indices.push_back(corner);
    }
  }
  list.Triangles(cutout.texture, vertices.data(), vertices.size(), indices.data(), indices.size());
}

}  // namespace

void Puppet::SetSkin(std::string name) {
  if (!name.empty() && std::ranges::find(design->skins, name) == design->skins.end()) return Complain("skin", name);
  skin = std::move(name);
}

void Puppet::SetAttachment(const std::string& slot, const std::string& attachment) {
  const int index = design->FindSlot(slot);
  if (index < 0) return Complain("slot", slot);
  if (attachment.empty()) return void(attachments.erase(slot));
  // Judged by the skin worn now; SetSkin doesn't check again.
  const bool isKnown = attachment == kNothing || design->FindPicture(WornSkin(), design->slots[index], attachment) ||
                       Assets::Find<Sprite>(attachment);
  if (!isKnown) return Complain("picture for \"" + slot + "\" called", attachment);
  attachments[slot] = attachment;
}

const std::string& Puppet::AttachmentOf(const PuppetDesign::Slot& slot, const PuppetPose& now) const {
  // A slot follows its leader, and what was set by hand wins over what clips show.
  const auto set = attachments.find(design->slots[slot.leader].name);
  return set != attachments.end() ? set->second : now.Shown(slot.leader);
}

std::string Puppet::Shown(std::string_view slot) const {
  return AttachmentOf(design->slots.at(design->FindSlot(slot)), PresentPose());
}

Rect Puppet::LocalBounds() const {
  if (!design) return {};
  PuppetPose atRest(*design);
  atRest.Settle();
  std::vector<Vec3> corners;
  for (auto& slot : design->slots) {
    // The empty name asks for the usual picture, so attachments don't change the bounds, while the
    // skin may.
    const PuppetDesign::Picture* picture = design->FindPicture(WornSkin(), slot, "");
    if (!picture || !picture->texture) continue;
    for (Vec2 corner : CornersOf({}, picture->area)) corners.push_back(atRest.Place(slot, corner));
  }
  return BoundsOf(corners);
}

void Puppet::Draw(DrawList& list) {
  if (!design || color.a <= 0) return;
  const PuppetPose now = PresentPose();
  for (auto& slot : design->slots) DrawSlot(list, slot, now);
}

void Puppet::DrawSlot(DrawList& list, const PuppetDesign::Slot& slot, const PuppetPose& now) {
  const std::string& attachment = AttachmentOf(slot, now);
  if (const PuppetDesign::Picture* picture = design->FindPicture(WornSkin(), slot, attachment)) {
    // A picture without a texture draws nothing and doesn't fall back to a sprite.
    if (picture->texture) DrawCutout(list, CutoutOf(*picture), slot, now, transform->World(), color);
    return;
  }
  if (attachment.empty() || attachment == kNothing || !slot.like.empty()) return;
  auto [entry, isNew] = sprites_.try_emplace(attachment);
  // A failed search is kept as well, so each name is looked up once.
  if (isNew) entry->second = Assets::Find<Sprite>(attachment);
  if (!entry->second || !entry->second->texture) return;
  DrawCutout(list, CutoutOf(*entry->second, slot, design->bones[slot.bones[0]]), slot, now, transform->World(), color);
}

// Depends on the design and the skin, but not on clips or attachments.
uintptr_t Puppet::ShownNow() const {
  return reinterpret_cast<uintptr_t>(design.Raw()) ^ std::hash<std::string>()(skin);
}

}  // namespace lumo
