/*
 * Packs rectangles onto square pages. Take goes through the pages in order, and TakeOn chooses a
 * shelf and cuts a piece from it; Free gives the piece back and joins it with free neighbours.
 * Shelves are kept in order of y without gaps, and pieces in order of x, which cutting and joining
 * rely on.
 */
#include "engine/draw/page_packer.h"

#include <algorithm>

namespace lumo {

PagePacker::Spot PagePacker::Take(int width, int height) {
  Spot spot;
  for (size_t i = 0; i < pages_.size(); ++i) {
    if (!TakeOn(pages_[i], width, height, spot)) continue;
    spot.page = static_cast<int>(i);
    return spot;
  }
  pages_.emplace_back();
  // On a fresh page this finds room only if neither side is longer than the page's.
  TakeOn(pages_.back(), width, height, spot);
  spot.page = Pages() - 1;
  return spot;
}

PagePacker::Piece* PagePacker::FindPiece(Shelf& shelf, int width) {
  auto fits =
      std::ranges::find_if(shelf.pieces, [width](const Piece& piece) { return piece.isFree && piece.width >= width; });
  return fits == shelf.pieces.end() ? nullptr : &*fits;
}

void PagePacker::Cut(Shelf& shelf, Piece* piece, int width) {
  const Piece rest{piece->x + width, piece->width - width, true};
  piece->width = width;
  piece->isFree = false;
  // Inserting may move the pieces, so `piece` must not be used afterwards.
  if (rest.width > 0) shelf.pieces.insert(shelf.pieces.begin() + (piece - shelf.pieces.data()) + 1, rest);
}

bool PagePacker::TakeOn(Page& page, int width, int height, Spot& spot) const {
  Shelf* best = nullptr;
  for (Shelf& shelf : page) {
    if (shelf.height < height || !FindPiece(shelf, width)) continue;
    if (!best || shelf.height < best->height) best = &shelf;
  }
  // For a height of 20, a used shelf of up to 25 is snug; a higher one is taken only when no new
  // shelf fits below.
  const bool isSnug = best && (best->height <= height + height / 4 || best->IsEmpty());
  const int bottom = page.empty() ? 0 : page.back().y + page.back().height;
  if (!isSnug && bottom + height <= pageSize_ && width <= pageSize_)
    best = &page.emplace_back(Shelf{bottom, height, {{0, pageSize_, true}}});
  if (!best) return false;                         // a shelf that is too high is still better than another page
  if (best->IsEmpty() && best->height > height) {  // a letter must not take the shelf that a tree has left
    // A shelf of 64 at y 40 keeps 20 for the rectangle and leaves one of 44 at y 60.
    const Shelf rest{best->y + height, best->height - height, best->pieces};
    best->height = height;
    best = &*page.insert(page.begin() + (best - page.data()) + 1, rest) - 1;
  }
  Piece* piece = FindPiece(*best, width);
  spot.x = piece->x;
  spot.y = best->y;
  Cut(*best, piece, width);
  return true;
}

void PagePacker::JoinEmptyShelves(Page& page) {
  for (auto shelf = page.end() - 1; shelf != page.begin(); --shelf) {
    if (!shelf->IsEmpty() || !(shelf - 1)->IsEmpty()) continue;
    (shelf - 1)->height += shelf->height;
    // The next step goes to the shelf that has just grown, so a whole run of empty ones becomes
    // one.
    shelf = page.erase(shelf);
  }
}

// The spot must come from Take and still be taken: its corner alone finds the shelf and the piece
// again.
void PagePacker::Free(Spot spot) {
  Page& page = pages_[static_cast<size_t>(spot.page)];
  Shelf& shelf = *std::ranges::find(page, spot.y, &Shelf::y);
  auto piece = std::ranges::find(shelf.pieces, spot.x, &Piece::x);
  piece->isFree = true;
  if (piece + 1 != shelf.pieces.end() && (piece + 1)->isFree) {
    piece->width += (piece + 1)->width;
    shelf.pieces.erase(piece + 1);
  }
  if (piece != shelf.pieces.begin() && (piece - 1)->isFree) {
    (piece - 1)->width += piece->width;
    shelf.pieces.erase(piece);
  }
  JoinEmptyShelves(page);
  // One is enough, as empty neighbours have been joined. Empty pages go only from the end, so that
  // the page numbers of other spots stay valid.
  if (page.back().IsEmpty()) page.pop_back();
  while (!pages_.empty() && pages_.back().empty()) pages_.pop_back();
}

}  // namespace lumo
