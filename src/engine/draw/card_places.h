#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/draw/page_packer.h"
#include "engine/draw/seen_parts.h"
#include "engine/draw/texture_array.h"

namespace lumo {

// Where a picture lies on the graphics card.
struct CardPlace {
  TextureArray* array = nullptr;
  std::unique_ptr<TextureArray> own;  // when it is too large for a shared page
  PagePacker::Spot spot;
  int border = 0;
  size_t bytes = 0;
  std::vector<SeenPart> parts;  // where they are known: of large pictures from files, and of plain ones
  bool isHalved = false;
};

bool FitsPage(int width, int height);  // shares it with others
bool NeedsBorder(int width, int height);

// Gives places and takes them back. Small pictures share pages.
class CardPlaces {
 public:
  CardPlaces();
  CardPlace Take(int width, int height);
  void Free(CardPlace& place);

 private:
  PagePacker packer_;
  // A texture each: one array for all would be copied to grow, and could seldom shrink.
  std::deque<TextureArray> pages_;
};

}  // namespace lumo
