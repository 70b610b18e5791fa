// Light on a map of regions: all is seen as a soft, rounded body, lit from the top left.
const CELLS = 40; // in a unit
const SWELLINGS = [0.42, 0.5]; // how far each region swells, and the whole figure
const RIM = 0.16; // units within which an edge is rounded off
const TO_LIGHT = [-0.42, -0.58, 0.7]; // x to the right, y down, z to the child
const [BRIGHTEST, DARKEST] = [0.9, -0.1]; // of what faces the light
const USUAL_SHADE = 0.2; // of slivers
const REACH = 4; // cells that light a point
const GLOSS = 0.12; // white in a colour in full light
const SHADE = [0.62, 0.5, 0.72]; // what the darkest spot leaves of red, green and blue

// Returns lightAt(x, y, region) for a point of the map: the red, green and blue of a white body there.
function lightOn(map) {
  const step = map.perUnit / CELLS;
  const [width, height] = [map.width, map.height].map((side) => Math.ceil(side / step) + 2);
  const figure = new Int32Array(width * height); // 0 where there is nothing
  const regions = new Int32Array(width * height); // -1 where no region is, as in an eye
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      const [column, row] = [x, y].map((cell) => Math.floor((cell - 0.5) * step));
      const area = column < map.width && row < map.height ? map.areas[map.labels[row * map.width + column]] : map.areas[0];
      figure[y * width + x] = area.key && 1;
      regions[y * width + x] = area.region ? area.region.rank + 1 : area.key && -1;
    }
  }
  const relief = new Float32Array(width * height);
  [regions, figure].forEach((bodies, i) => {
    const swollen = swell(bodies, width);
    for (let at = 0; at < relief.length; at++) relief[at] += SWELLINGS[i] * Math.sqrt(2 * swollen[at] + (RIM * CELLS) ** 2);
  });
  const dark = new Float32Array(width * height).fill(NaN);
  const inner = new Set(freeCells(regions, width)); // further out, the stairs of an edge would show
  for (const at of inner) {
    if (![-1, 1, -width, width].every((way) => inner.has(at + way))) continue;
    const [dx, dy] = [(relief[at + 1] - relief[at - 1]) / 2, (relief[at + width] - relief[at - width]) / 2];
    const facing = (TO_LIGHT[2] - TO_LIGHT[0] * dx - TO_LIGHT[1] * dy) / Math.hypot(dx, dy, 1);
    dark[at] = Math.min(1, Math.max(0, (BRIGHTEST - facing) / (BRIGHTEST - DARKEST)));
  }
  // Of the cells around it that are the region's own, so that no other one shines through at its edge.
  return (x, y, { rank }) => {
    const [column, row] = [x / step + 0.5, y / step + 0.5];
    let [sum, weights] = [0, 0];
    for (let cellY = Math.ceil(row - REACH); cellY < row + REACH; cellY++) {
      for (let cellX = Math.ceil(column - REACH); cellX < column + REACH; cellX++) {
        const at = cellY * width + cellX;
        if (regions[at] !== rank + 1 || Number.isNaN(dark[at])) continue;
        const weight = (REACH - Math.abs(cellX - column)) * (REACH - Math.abs(cellY - row));
        (sum += weight * dark[at]), (weights += weight);
      }
    }
    const shade = weights ? sum / weights : USUAL_SHADE;
    return SHADE.map((left) => Math.round(255 * (1 - shade * (1 - left))));
  };
}

// Those that don't lie at the edge of their body.
function freeCells(bodies, width) {
  const isOther = (a, b) => a === 0 || b === 0 || (a !== b && a > 0 && b > 0);
  const free = [];
  for (let at = width; at < bodies.length - width; at++)
    if (bodies[at] && [-1, 1, -width, width].every((way) => !isOther(bodies[at], bodies[at + way]))) free.push(at);
  return free;
}

// As a skin does that is held at the edges of its body and blown up: each cell lies a little above the middle of its neighbours.
function swell(bodies, width) {
  const free = freeCells(bodies, width);
  const swollen = new Float32Array(bodies.length);
  const haste = 1.97;
  for (let times = 0; times < 350; times++)
    for (const at of free) {
      const middle = (swollen[at - 1] + swollen[at + 1] + swollen[at - width] + swollen[at + width] + 1) / 4;
      swollen[at] += haste * (middle - swollen[at]);
    }
  return swollen;
}

// A colour where the light falls on it.
const inFullLight = (color) => [16, 8, 0].reduce((lit, shift) => lit | (Math.round(((color >> shift) & 255) * (1 - GLOSS) + 255 * GLOSS) << shift), 0);

module.exports = { lightOn, inFullLight };
