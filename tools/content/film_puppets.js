// The cast in films. These are made before the app is, so this reads and poses puppets as src/engine/puppet/ does.
const { filesOfKind } = require('./folders');
const { readJson } = require('./json');

const BEND_REACH = 0.42;
const BLEND = 0.25; // seconds from one act to the next
const REST = { x: 0, y: 0, angle: 0, 'scale.x': 1, 'scale.y': 1 };
const EASES = { Linear: (t) => t, InQuad: (t) => t * t, OutQuad: (t) => t * (2 - t), Step: () => 0 };
const smooth = (t) => t * t * (3 - 2 * t);
const clamp = (t) => Math.min(1, Math.max(0, t));
const lerp = (from, to, share) => from + (to - from) * share;

// A number, or keys of [time, value, ease].
function valueAt(keys, time) {
  if (!Array.isArray(keys)) return keys;
  const next = keys.findIndex(([at]) => at > time);
  if (next <= 0) return keys.at(next)[1];
  const [[start, from], [end, to, ease]] = [keys[next - 1], keys[next]];
  return lerp(from, to, (EASES[ease] || smooth)((time - start) / (end - start)));
}

// A matrix is [a, b, c, d, x, y]: where the two axes and the origin go.
const apply = (m, [x, y]) => [m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]];
const times = (m, n) => [m[0] * n[0] + m[2] * n[1], m[1] * n[0] + m[3] * n[1], m[0] * n[2] + m[2] * n[3], m[1] * n[2] + m[3] * n[3], ...apply(m, n.slice(4))];
function matrix(origin, degrees, scaleX, scaleY) {
  const [cos, sin] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)];
  return [cos * scaleX, sin * scaleX, -sin * scaleY, cos * scaleY, ...origin];
}

// "Grandpa:farmer" is that design in that skin.
function readRig(puppet, moreClips, built, wrong) {
  const files = filesOfKind('puppets');
  const rig = { bones: {}, slots: {}, clips: {}, pictures: {} };
  let [design, skin] = puppet.split(':');
  const read = (name) => {
    const own = readJson(files.get(`${name}.json`) ?? wrong(`there is no puppet "${name}"`));
    [own.base || []].flat().forEach(read);
    for (const kind of ['bones', 'slots']) for (const [key, fields] of Object.entries(own[kind] || {})) rig[kind][key] = { ...rig[kind][key], ...fields };
    Object.assign(rig.clips, own.clips);
  };
  read(design);
  Object.assign(rig.clips, moreClips);

  const bones = {};
  for (const [name, { parent, twin, at = [0, 0], angle = 0, stretch, upright }] of Object.entries(rig.bones)) {
    bones[name] = { parent, at, angle, upright, side: 1, stretch: stretch ?? bones[parent]?.stretch ?? [1, 1] };
    if (twin) bones[twin] = { ...bones[name], parent: rig.bones[parent].twin ?? parent, at: [-at[0], at[1]], side: -1 };
  }
  const { pictures } = built.index(`cutouts/${design}.json`);
  for (const key of new Set(Object.keys(pictures).map((each) => each.replace(/.*:/, '')))) {
    const picture = pictures[`${skin}:${key}`] ?? pictures[key];
    if (picture?.file) rig.pictures[key] = built.stamp(picture);
  }
  return { ...rig, bones };
}

const lengthOf = (clip) => clip.length ?? Math.max(...Object.values(clip.tracks).map((keys) => keys.at(-1)[0]));

// A pose holds values by "bone channel", and what is shown by "slot show".
function play(pose, clip, time) {
  if (clip.loop) time %= lengthOf(clip) || 1;
  for (const [track, keys] of Object.entries(clip.tracks)) {
    const [targets, channel] = track.split(': ');
    const value = channel === 'show' ? keys.findLast(([at]) => at <= time)?.[1] : valueAt(keys, time);
    if (value === undefined) continue;
    for (const target of targets.split(' ')) for (const each of channel === 'scale' ? ['scale.x', 'scale.y'] : [channel]) pose[`${target} ${each}`] = value;
  }
  return pose;
}

// Acts are [time, "clip"] or [time, "clip+pose"]; after a clip that doesn't loop the puppet idles.
function poseAt({ clips }, acts, time, offset) {
  const steps = [[-offset, 'idle'], ...acts].flatMap(([start, act], i) => {
    const [clip, ...poses] = act.split('+');
    const end = start + lengthOf(clips[clip]);
    const idles = !clips[clip].loop && end < (acts[i]?.[0] ?? Infinity);
    return [{ start, names: [clip, ...poses] }, ...(idles ? [{ start: end, names: ['idle', ...poses] }] : [])];
  });
  const now = steps.findLastIndex(({ start }) => start <= time);
  const poseOf = ({ start, names }) => names.reduce((pose, name) => play(pose, clips[name], time - start), {});
  const pose = poseOf(steps[now]);
  const share = (time - steps[now].start) / BLEND;
  if (steps[now].start > 0 && share < 1) {
    const before = poseOf(steps[now - 1]);
    for (const key of Object.keys({ ...before, ...pose })) {
      const rest = REST[key.split(' ')[1]];
      if (rest !== undefined) pose[key] = lerp(before[key] ?? rest, pose[key] ?? rest, smooth(share));
    }
  }
  if (!pose['eyes show'] && (time + offset) % 3.7 < 0.11) pose['eyes show'] = 'closed';
  return pose;
}

// Back to front: { picture, area, isBent, place }, where place() takes a point of the area to the puppet's own space.
function partsAt(rig, { acts = [], held }, time, offset) {
  const pose = poseAt(rig, acts, time, offset);
  const fromJoint = ({ at, stretch }, [x, y]) => [(x - at[0]) * stretch[0], (y - at[1]) * stretch[1]];
  const channels = {};
  const joint = (name, share) => {
    const { parent, at, angle, side } = rig.bones[name];
    const [x, y, turn, scaleX, scaleY] = (channels[name] ??= Object.keys(REST).map((channel) => pose[`${name} ${channel}`] ?? REST[channel]));
    const origin = [at[0] + x * side * share, at[1] + y * share];
    return matrix(parent ? fromJoint(rig.bones[parent], origin) : origin, (angle + turn) * side * share, lerp(1, scaleX, share), lerp(1, scaleY, share));
  };
  const frames = {};
  for (const [name, { parent, upright }] of Object.entries(rig.bones)) {
    const own = joint(name, 1);
    const frame = parent ? times(frames[parent], own) : own;
    frames[name] = upright ? [...own.slice(0, 4), ...frame.slice(4)] : frame;
  }

  return Object.entries(rig.slots).flatMap(([name, { bone = name, bend = [], like = name, offset: middle, size }]) => {
    if (name === 'heldR' && held) {
      const [width, height] = held.size.map((side) => (1.4 * size * side) / Math.max(...held.size));
      return { picture: held, area: [middle[0] - width / 2, middle[1] - height / 2, width, height], place: (point) => apply(frames[bone], point) };
    }
    const shown = pose[`${like} show`];
    const picture = rig.pictures[shown ? `${name}.${shown}` : name];
    if (!picture) return [];
    const chain = [bone, ...bend];
    const place = (drawn) => {
      let point = fromJoint(rig.bones[chain.at(-1)], drawn);
      for (let i = chain.length - 1; i > 0; i--) {
        const [[x0, y0], [x, y]] = [rig.bones[chain[i - 1]].at, rig.bones[chain[i]].at];
        const past = ((drawn[0] - x) * (x - x0) + (drawn[1] - y) * (y - y0)) / Math.hypot(x - x0, y - y0);
        point = apply(joint(chain[i], smooth(clamp(0.5 + past / (2 * BEND_REACH)))), point);
      }
      return apply(frames[bone], point);
    };
    return { picture, area: picture.area, isBent: bend.length > 0, place };
  });
}

module.exports = { readRig, partsAt, valueAt, matrix, apply, clamp };
