// A filter works on the whole picture, though what it rounds or shades is mostly small. Here every filtered element gets
// a filter of its own that ends where the element does: it looks the same, and is drawn many times faster.
const NUMBER = '[-+]?(?:\\d*\\.\\d+|\\d+\\.?)(?:e[-+]?\\d+)?';
const GAP = '[\\s,]*';
const ARC = new RegExp([NUMBER, NUMBER, NUMBER, '[01]', '[01]', NUMBER, NUMBER].map((part) => `(${part})`).join(GAP), 'gi');
const TAG = /<(\/?)(\w+)((?:"[^"]*"|[^>"])*?)(\/?)>/g;
const FILTERED = /<\w+ [^>]*\bfilter="url\(#([\w-]+)\)"[^>]*>/g;
const REGION = /filterUnits="userSpaceOnUse" x="[^"]*" y="[^"]*" width="[^"]*" height="[^"]*"/;

function narrowFilters(svg) {
  const filters = new Map([...svg.matchAll(/<filter [^>]*?\bid="([\w-]+)"[^]*?<\/filter>/g)].map(([text, id]) => [id, text]));
  const line = Math.max(1, ...valuesOf(svg, 'stroke-width'));
  const narrow = [];
  const drawing = svg.replace(FILTERED, (tag, id, at) => {
    const filter = filters.get(id);
    const [left, top, right, bottom] = boxOf(contentOf(elementAt(svg, at), { svg, line }));
    if (!REGION.test(filter) || !(right - left < Infinity)) return tag;
    const reach = reachOf(filter);
    const region = `x="${left - reach}" y="${top - reach}" width="${right - left + 2 * reach}" height="${bottom - top + 2 * reach}"`;
    const name = `${id}-${narrow.length}`;
    narrow.push(filter.replace(REGION, `filterUnits="userSpaceOnUse" ${region}`).replace(`id="${id}"`, `id="${name}"`));
    return tag.replace(`url(#${id})`, `url(#${name})`);
  });
  return drawing.replace(/<\/svg>\s*$/, `<defs>${narrow.join('')}</defs></svg>`);
}

// How far around the element it needs room. Light and shade that lie on the element itself end where that does.
function reachOf(filter) {
  const [blur, dx, dy, radius] = ['stdDeviation', 'dx', 'dy', 'radius'].map((name) => valuesOf(filter, name));
  const staysInside = filter.includes('operator="out"');
  return 8 + Math.max(0, ...dx, ...dy, ...radius) + (staysInside ? 0 : 3 * Math.max(0, ...blur));
}

const numbersIn = (text) => (text.match(new RegExp(NUMBER, 'gi')) || []).map(Number);
const valuesOf = (text, name) => [...text.matchAll(new RegExp(`\\b${name}="([^"]*)"`, 'g'))].flatMap((found) => numbersIn(found[1])).map(Math.abs);

function elementAt(svg, start) {
  let depth = 0;
  TAG.lastIndex = 0;
  for (const { 0: tag, 1: ends, 4: isEmpty, index } of svg.slice(start).matchAll(TAG)) {
    depth += ends ? -1 : isEmpty ? 0 : 1;
    if (!depth) return svg.slice(start, start + index + tag.length);
  }
}

// Points around all that an element draws, in its own space.
function contentOf(element, drawing) {
  const open = [{ points: [] }];
  for (const [, ends, name, text, isEmpty] of element.matchAll(TAG)) {
    if (!ends) open.push({ points: shapeOf(name, text, drawing), transform: open.length > 1 ? transformOf(text) : null });
    if (!ends && !isEmpty) continue;
    const { points, transform } = open.pop();
    open.at(-1).points.push(...(transform ? points.map(transform) : points));
  }
  return open[0].points;
}

function shapeOf(name, text, drawing) {
  const attribute = (wanted) => new RegExp(`\\s${wanted}="([^"]*)"`).exec(text)?.[1] ?? '';
  const number = (wanted) => (attribute(wanted).endsWith('%') ? Infinity : Number(attribute(wanted)));
  const around = (x, y, width, height) => [[x - width, y - height], [x + width, y + height]];
  const middle = [number('cx'), number('cy')];
  const corner = [number('x'), number('y')];
  const points = {
    circle: () => around(...middle, number('r'), number('r')),
    ellipse: () => around(...middle, number('rx'), number('ry')),
    rect: () => [corner, [corner[0] + number('width'), corner[1] + number('height')]],
    polygon: () => pairs(numbersIn(attribute('points'))),
    path: () => pathPoints(attribute('d')),
    text: () => [[-Infinity, Infinity]],
    use: () => {
      const target = new RegExp(`<\\w+ [^>]*\\bid="${attribute('href').slice(1)}"`).exec(drawing.svg);
      return contentOf(`<g>${elementAt(drawing.svg, target.index)}</g>`, drawing).map(([x, y]) => [x + corner[0], y + corner[1]]);
    },
  };
  points.image = points.rect;
  const found = points[name]?.() ?? [];
  if (!found.length) return [];
  const [left, top, right, bottom] = boxOf(found);
  const rim = name === 'use' ? 0 : 2 * drawing.line; // sharp corners reach out further than the line is thick
  return [[left - rim, top - rim], [right + rim, top - rim], [left - rim, bottom + rim], [right + rim, bottom + rim]];
}

const pairs = (values) => values.flatMap((value, i) => (i % 2 ? [[values[i - 1], value]] : []));
const boxOf = (points) => [Math.min, Math.max].flatMap((most) => [0, 1].map((axis) => most(...points.map((point) => point[axis]))));

const STEPS = {
  translate: ([dx, dy = 0]) => ([x, y]) => [x + dx, y + dy],
  scale: ([sx, sy = sx]) => ([x, y]) => [x * sx, y * sy],
  matrix: ([a, b, c, d, e, f]) => ([x, y]) => [a * x + c * y + e, b * x + d * y + f],
  rotate: ([degrees, cx = 0, cy = 0]) => {
    const [sin, cos] = [Math.sin, Math.cos].map((part) => part((degrees * Math.PI) / 180));
    return ([x, y]) => [cx + (x - cx) * cos - (y - cy) * sin, cy + (x - cx) * sin + (y - cy) * cos];
  },
};

function transformOf(text) {
  const steps = [...(/\stransform="([^"]*)"/.exec(text)?.[1] ?? '').matchAll(/(\w+)\(([^)]*)\)/g)].map(([, name, values]) => STEPS[name](numbersIn(values)));
  return (point) => steps.reduceRight((moved, step) => step(moved), point);
}

const VALUES = { m: 2, l: 2, h: 1, v: 1, c: 6, s: 4, q: 4, t: 2, a: 7 };

// Its corners and the handles of its curves, which lie around them. An arc lies around its start.
function pathPoints(d) {
  const points = [];
  let [now, start, handle] = [[0, 0], [0, 0], null];
  for (const [, letter, text] of d.matchAll(/([a-df-z])([^a-df-z]*)/gi)) {
    const kind = letter.toLowerCase();
    if (kind === 'z') now = start;
    const values = kind === 'a' ? [...text.matchAll(ARC)].flatMap((found) => found.slice(1).map(Number)) : numbersIn(text);
    for (let i = 0; i < values.length; i += VALUES[kind]) {
      const part = values.slice(i, i + VALUES[kind]);
      const from = letter === kind ? now : [0, 0];
      const mirrored = 'st'.includes(kind) ? [[2 * now[0] - (handle ?? now)[0], 2 * now[1] - (handle ?? now)[1]]] : [];
      const given = kind === 'h' ? [from[0] + part[0], now[1]] : kind === 'v' ? [now[0], from[1] + part[0]] : null;
      const reached = given ? [given] : pairs(part.slice(kind === 'a' ? 5 : 0)).map(([x, y]) => [x + from[0], y + from[1]]);
      if (kind === 'a') {
        const far = Math.max(2 * part[0], 2 * part[1], Math.hypot(reached[0][0] - now[0], reached[0][1] - now[1]));
        points.push([now[0] - far, now[1] - far], [now[0] + far, now[1] + far]);
      }
      points.push(...mirrored, ...reached);
      handle = 'csqt'.includes(kind) ? [...mirrored, ...reached].at(-2) : null;
      now = reached.at(-1);
      if (kind === 'm' && i === 0) start = now;
    }
  }
  return points;
}

module.exports = { narrowFilters };
