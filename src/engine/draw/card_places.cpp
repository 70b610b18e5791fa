#include "engine/draw/card_places.h"

#include <algorithm>
#include <bit>

namespace lumo {

static constexpr int kPageSize = 504;       // no power of two; see NeedsBorder
static constexpr int kLargestShared = 160;  // pixels a side; a larger picture wastes much of a page

bool FitsPage(int width, int height) { return std::max(width, height) <= kLargestShared; }

// The software driver compiles each shader anew, for longer than a frame, where a side of a texture is a power of two
// and wasn't before: hardly any has such a side.
bool NeedsBorder(int width, int height) {
  auto isPower = [](int size) { return std::has_single_bit(static_cast<unsigned>(size)); };
  return FitsPage(width, height) || isPower(width) || isPower(height);
}

CardPlaces::CardPlaces() : packer_(kPageSize) {}

CardPlace CardPlaces::Take(int width, int height) {
  CardPlace place{.bytes = static_cast<size_t>(width) * static_cast<size_t>(height) * 4};
  place.border = NeedsBorder(width, height) ? Picture::kBorder : 0;
  if (FitsPage(width, height)) {
    // Multiples of the border keep the smaller versions apart, too.
    auto room = [](int size) { return (size + 3 * Picture::kBorder - 1) / Picture::kBorder * Picture::kBorder; };
    place.spot = packer_.Take(room(width), room(height));
    const auto page = static_cast<size_t>(place.spot.page);
    if (page == pages_.size()) pages_.emplace_back(kPageSize, kPageSize);
    place.array = &pages_[page];
  } else {
    place.spot = {0, 0, 0};
    place.own = std::make_unique<TextureArray>(width + 2 * place.border, height + 2 * place.border);
    place.array = place.own.get();
  }
  place.array->SetLayers(1);
  return place;
}

void CardPlaces::Free(CardPlace& place) {
  if (place.array && !place.own) {
    packer_.Free(place.spot);
    if (!packer_.IsUsed(place.spot.page)) place.array->SetLayers(0);
  }
  place = {};
}

}  // namespace lumo
