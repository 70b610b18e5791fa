#pragma once

#include <cstddef>
#include <vector>

namespace lumo {

// Finds room for rectangles on square pages and takes it back. Each page is cut into shelves, each shelf into pieces.
class PagePacker {
 public:
  struct Spot {
    int page = -1, x = 0, y = 0;
  };

  explicit PagePacker(int pageSize) : pageSize_(pageSize) {}
  Spot Take(int width, int height);  // opens a new page when no other has room
  void Free(Spot spot);
  int Pages() const { return static_cast<int>(pages_.size()); }  // up to the last one in use
  bool IsUsed(int page) const { return page < Pages() && !pages_[static_cast<size_t>(page)].empty(); }

 private:
  struct Piece {
    int x, width;
    bool isFree;
  };
  struct Shelf {
    int y, height;
    std::vector<Piece> pieces;
    bool IsEmpty() const { return pieces.size() == 1 && pieces[0].isFree; }
  };
  using Page = std::vector<Shelf>;

  bool TakeOn(Page& page, int width, int height, Spot& spot) const;
  static Piece* FindPiece(Shelf& shelf, int width);
  static void JoinEmptyShelves(Page& page);
  static void Cut(Shelf& shelf, Piece* piece, int width);

  int pageSize_;
  std::vector<Page> pages_;
};

}  // namespace lumo
