// Places rectangles on square pages, in the order given, so that pictures listed together lie on the same page.
class Packer {
  constructor(size) {
    this.size = size;
    this.pages = [];
  }

  add(width, height) {
    const last = this.pages.at(-1);
    const spot = last && this.find(last, width, height);
    if (!spot) {
      this.pages.push({ width: 0, height: 0, free: [{ x: 0, y: 0, width: this.size, height: this.size }] });
      return this.take(this.pages.at(-1), { x: 0, y: 0 }, width, height);
    }
    return this.take(last, spot, width, height);
  }

  // The free place with the least room left over on its tighter side.
  find(page, width, height) {
    const left = (free) => Math.min(free.width - width, free.height - height);
    return page.free.filter((free) => left(free) >= 0).sort((a, b) => left(a) - left(b) || a.y - b.y || a.x - b.x)[0];
  }

  // Free places overlap each other: each is as large as it can be.
  take(page, { x, y }, width, height) {
    const rest = page.free.flatMap((free) => cut(free, { x, y, width, height }));
    page.free = rest.filter((a, i) => !rest.some((b, j) => i !== j && contains(b, a) && (!contains(a, b) || j < i)));
    page.width = Math.max(page.width, x + width);
    page.height = Math.max(page.height, y + height);
    return { page: this.pages.indexOf(page), x, y };
  }
}

function cut(free, taken) {
  const right = free.x + free.width;
  const bottom = free.y + free.height;
  const takenRight = taken.x + taken.width;
  const takenBottom = taken.y + taken.height;
  if (taken.x >= right || takenRight <= free.x || taken.y >= bottom || takenBottom <= free.y) return [free];
  return [
    { ...free, width: taken.x - free.x },
    { ...free, x: takenRight, width: right - takenRight },
    { ...free, height: taken.y - free.y },
    { ...free, y: takenBottom, height: bottom - takenBottom },
  ].filter((part) => part.width > 0 && part.height > 0);
}

const contains = (a, b) =>
  b.x >= a.x && b.y >= a.y && b.x + b.width <= a.x + a.width && b.y + b.height <= a.y + a.height;

module.exports = { Packer };
