// Sounds made from plain waves and noise: pops, swooshes, water, engines.
const { RATE, fade } = require('./audio');

const WAVES = {
  sine: (phase) => Math.sin(2 * Math.PI * phase),
  triangle: (phase) => 1 - 4 * Math.abs(phase - 0.5),
  soft: (phase) => Math.sin(2 * Math.PI * phase) + 0.3 * Math.sin(4 * Math.PI * phase) + 0.12 * Math.sin(6 * Math.PI * phase),
  buzz: (phase) => [1, 2, 3, 4, 5, 6].reduce((sum, n) => sum + Math.sin(2 * Math.PI * n * phase) / n, 0) * 0.6,
};

// A value that may glide: a number, or a list of numbers spread evenly over the sound.
function glide(value, at) {
  if (typeof value === 'number') return value;
  const place = at * (value.length - 1);
  const i = Math.min(Math.floor(place), value.length - 2);
  const [a, b] = [value[i], value[i + 1]];
  return a > 0 && b > 0 ? a * (b / a) ** (place - i) : a + (b - a) * (place - i);
}

// "wave" with "pitch" in hertz, or "noise" as the middle of its band in hertz with "width" in octaves.
function synthesise({ wave, pitch = 440, noise, width = 1, length, attack = 0.005, decay = 3, wobble, flutter }, random) {
  const count = Math.round(length * RATE);
  const out = new Float32Array(count);
  let phase = 0;
  let low = 0;
  let band = 0;
  for (let i = 0; i < count; i++) {
    const at = i / count;
    const time = i / RATE;
    const bend = wobble ? 2 ** ((Math.sin(2 * Math.PI * wobble[0] * time) * wobble[1]) / 12) : 1;
    if (noise) {
      const f = 2 * Math.sin((Math.PI * Math.min(glide(noise, at) * bend, RATE / 7)) / RATE);
      const damp = Math.min(1.6, Math.max(0.05, width));
      low += f * band;
      band += f * (random() * 2 - 1 - low - damp * band);
      out[i] = band * Math.sqrt(damp);
    } else {
      phase = (phase + (glide(pitch, at) * bend) / RATE) % 1;
      out[i] = WAVES[wave](phase);
    }
    if (flutter) out[i] *= 1 - flutter[1] * (0.5 + 0.5 * Math.sin(2 * Math.PI * flutter[0] * time));
    out[i] *= Math.min(1, time / attack) * (decay ? Math.exp(-decay * at) : 1);
  }
  return fade(out, 0, Math.min(0.03, length / 4));
}

// Numbers from 0 to 1, the same at every build.
function randomFrom(text) {
  let state = 2166136261;
  for (const letter of text) state = Math.imul(state ^ letter.charCodeAt(0), 16777619);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let value = Math.imul(state ^ (state >>> 15), 1 | state);
    value = (value + Math.imul(value ^ (value >>> 7), 61 | value)) ^ value;
    return ((value ^ (value >>> 14)) >>> 0) / 4294967296;
  };
}

module.exports = { synthesise, randomFrom, WAVES };
