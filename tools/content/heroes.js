// Who a scene is about: its largest part, and that one's eyes, so that the app can let it blink and hop.

const LIKE = 0.85; // what one eye's area is of the other's, at least

// His number among the parts; none in a picture without scenery.
function heroAmong(parts) {
  const sizes = parts.map((part) => part.size ?? 0); // scenery has its own size
  const largest = Math.max(...sizes);
  return largest && parts.length > 1 ? sizes.indexOf(largest) : undefined;
}

function heroOf(map, parts, inUnits) {
  const areas = map.areas.filter((area) => area.key && area.part === heroAmong(parts) + 2);
  if (!areas.length) return {};
  const boxOf = ([left, top, right, bottom]) => {
    const [[x, y], [endX, endY]] = [inUnits([left, bottom]), inUnits([right, top])];
    return [x, y, endX - x, endY - y].map((value) => Math.round(value * 100) / 100);
  };
  const around = [0, 1, 2, 3].map((i) => (i < 2 ? Math.min : Math.max)(...areas.map(({ box }) => box[i])));
  const eyes = eyesAmong(areas.filter(isRoundInk).sort((a, b) => b.count - a.count));
  return { hero: boxOf(around), eyes: eyes.map(({ box }) => boxOf(box)) };
}

// The largest two that are alike; a nose is alone. Seen from the side there is but one eye.
function eyesAmong(spots) {
  const distance = (a, b) => Math.hypot(a.spot[0] - b.spot[0], 3 * (a.spot[1] - b.spot[1])); // eyes lie side by side
  for (const one of spots) {
    const alike = spots.filter((other) => other !== one && other.count <= one.count && other.count > LIKE * one.count);
    if (alike.length) return [one, alike.sort((a, b) => distance(a, one) - distance(b, one))[0]];
  }
  return spots.slice(0, 1);
}

function isRoundInk({ isInk, count, box: [left, top, right, bottom] }) {
  const [width, height] = [right - left, bottom - top];
  return isInk && count > 0.55 * width * height && height < 2 * width && width < 1.6 * height;
}

module.exports = { heroOf, heroAmong };
