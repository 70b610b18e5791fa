// JSON with // and /* */ comments and trailing commas. Every object knows the line of each of its keys, so that a
// mistake found later still points at its place: fail(file, value, key, message).
const fs = require('fs');
const lines = Symbol('lines');

class ContentError extends Error {}

function readJson(file) {
  let text;
  try {
    text = fs.readFileSync(file, 'utf8');
  } catch {
    throw new ContentError(`${file}: can't be read`);
  }
  return parse(text, file);
}

function parse(text, file) {
  let at = 0;

  const counted = { to: 0, lines: 1 }; // keys are met in order: only what lies between them is counted
  const lineOf = (position) => {
    if (position < counted.to) Object.assign(counted, { to: 0, lines: 1 });
    for (let end; (end = text.indexOf('\n', counted.to)) >= 0 && end < position; counted.to = end + 1) counted.lines++;
    return counted.lines;
  };
  const stop = (message, position = at) => {
    throw new ContentError(`${file}:${lineOf(position)}: ${message}`);
  };

  function skip() {
    const blank = /(\s+|\/\/[^\n]*|\/\*[^]*?\*\/)*/y;
    blank.lastIndex = at;
    blank.exec(text);
    at = blank.lastIndex;
  }

  function token(pattern) {
    pattern.lastIndex = at;
    const found = pattern.exec(text);
    if (found) at = pattern.lastIndex;
    return found && found[0];
  }

  function string() {
    const start = at;
    const raw = token(/"(?:[^"\\\n]|\\.)*"/y);
    if (raw === null) stop('a text in double quotes is missing or not closed');
    try {
      return JSON.parse(raw);
    } catch {
      return stop('this text holds a wrong escape', start);
    }
  }

  function list(close, item) {
    at++;
    for (;;) {
      skip();
      if (text[at] === close) break;
      item();
      skip();
      if (text[at] === ',') at++;
      else if (text[at] !== close) stop(`"," or "${close}" expected`);
    }
    at++;
  }

  function object() {
    const result = {};
    const places = {};
    Object.defineProperty(result, lines, { value: places });
    list('}', () => {
      const start = at;
      const key = string();
      if (Object.hasOwn(result, key)) stop(`"${key}" stands here twice (first in line ${places[key]})`, start);
      places[key] = lineOf(start);
      skip();
      if (text[at] !== ':') stop(`":" expected after "${key}"`);
      at++;
      result[key] = value();
    });
    return result;
  }

  function array() {
    const result = [];
    list(']', () => result.push(value()));
    return result;
  }

  function value() {
    skip();
    if (text[at] === '{') return object();
    if (text[at] === '[') return array();
    if (text[at] === '"') return string();
    const word = token(/true|false|null|-?\d+(\.\d+)?([eE][-+]?\d+)?/y);
    if (word === null) return stop(at < text.length ? `"${text[at]}" can't stand here` : 'the file ends too early');
    return JSON.parse(word);
  }

  const result = value();
  skip();
  if (at < text.length) stop('nothing may follow here');
  return result;
}

const placeOf = (file, object, key) => (object[lines]?.[key] ? `${file}:${object[lines][key]}` : file);

function fail(file, object, key, message) {
  throw new ContentError(`${placeOf(file, object, key)}: ${message}`);
}

module.exports = { readJson, placeOf, fail, ContentError };
