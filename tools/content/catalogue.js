// The catalogue: from every game.json, lobby.json and module.json, the data assets, panels and scenes that the lobbies read.
const { filesOfKind, mergedEntries } = require('./folders');
const { hasSprite } = require('./pictures');

const GAME_FIELDS = ['module', 'rank', 'tile', 'scene', 'smallEdition', 'data', 'view'];
const HOSTED_FIELDS = ['lobby', 'rank', 'tile', 'template', 'start', 'ownMusic', 'gameType'];
const LOBBY_FIELDS = ['module', 'rank', 'tile', 'gameType', 'landscape', 'trees', 'neighbours'];
const MODULE_FIELDS = ['rank', 'scene', 'sprite', 'title', 'icon', 'speaks', 'data', 'view'];
const GAME_TYPES = [
  'ABC', 'MATH', 'SHAPES', 'COMPARING', 'SIZES', 'FRACTIONS', 'NUMBERS_COUNTING', 'TIME', 'ADDITIONS', 'SUBTRACTIONS',
  'CLASSIFYINGANDSORTING', 'BLENDING', 'THREEDIMENSIONALSHAPES', 'PHONICS', 'SIGHTWORDS',
]; // as in src/educational/framework/game_base.h
const SMALL_EDITION = { tiles: 15, scene: 'MiniGames' };
const TILE = { width: 6, height: 4.96, largest: 1.4 };
const PAGE = { narrowest: 13.2, widest: 20.2, height: 10.6, margin: 0.7, gapBelow: 0.6 }; // the modules' icons lie below

function plan() {
  const modules = read('module.json', MODULE_FIELDS, ['rank', 'scene', 'sprite', 'title', 'icon']);
  const lobbies = read('lobby.json', LOBBY_FIELDS, LOBBY_FIELDS);
  const games = read('game.json', GAME_FIELDS, ['module', 'rank', 'tile'], ({ value }) => !value.lobby);
  const hosted = read('game.json', HOSTED_FIELDS, ['rank', 'tile'], ({ value }) => value.lobby);
  refuseUnknown('module', [...games, ...lobbies], modules);
  refuseUnknown('lobby', hosted, lobbies);
  refuseSilent(modules);

  const files = {};
  const byHand = filesOfKind('data');
  const adder = ({ wrong }) => (name, asset) => {
    const file = `data/${name}.json`;
    if (files[file] || byHand.has(`${name}.json`)) wrong(`there is another data asset called "${name}"`);
    files[file] = asset;
    return name;
  };
  const tiles = games.filter(isInFocus);
  for (const lobby of lobbies) {
    const own = hosted.filter((game) => game.value.lobby === lobby.name && isInFocus(game));
    if (!own.length) continue;
    const name = `${lobby.name}Lobby`;
    files[`scenes/${name}.json`] = lobbyScene(lobby.value, own.map((game) => addHostedGame(game, adder(game))));
    tiles.push({ ...lobby, name });
  }
  const views = modules.flatMap((module) => {
    const own = tiles.filter((game) => game.value.module === module.name).sort(byRank);
    if (!own.length) return [];
    own.forEach((game) => addGame(game, module.value.speaks, adder(game)));
    files[`templates/GamePanelOf${own.length}.json`] = panelOf(own.length);
    return [addModule(module, own, adder(module))];
  });
  files['data/LobbyModules.json'] = { type: 'ModuleViewCollection', _moduleCollectionList: views };
  Object.assign(files, smallEdition(games, modules));
  return { jobs: [], index: () => files };
}

const byRank = (a, b) => a.value.rank - b.value.rank;

function refuseUnknown(field, entries, known) {
  for (const { value, wrong } of entries) {
    if (!known.some(({ name }) => name === value[field])) wrong(`there is no ${field} "${value[field]}"`);
  }
}

// The grid lobby says the name of a page: "TEXT_LOBBY_PETS" is read aloud by "fx_tx_lobby_pets".
function refuseSilent(modules) {
  const lines = new Set(mergedEntries('voice.json').map(({ name }) => name));
  for (const { value, wrong } of modules) {
    const line = value.title.replace('TEXT_', 'fx_tx_').toLowerCase();
    if (!lines.has(line)) wrong(`there is no voice line "${line}" for its title`);
  }
}

function read(fileName, fields, needed, isWanted = () => true) {
  const entries = mergedEntries(fileName).filter(isWanted);
  for (const { value, wrong } of entries) {
    for (const field of Object.keys(value)) if (!fields.includes(field)) wrong(`there is no "${field}" (there are ${fields.join(', ')})`);
    for (const field of needed) if (!(field in value)) wrong(`"${field}" is missing`);
    for (const field of ['tile', 'sprite']) if (value[field] && !hasSprite(value[field])) wrong(`there is no picture "${value[field]}"`);
    if ('gameType' in value && !GAME_TYPES.includes(value.gameType)) wrong(`there is no gameType "${value.gameType}" (there are ${GAME_TYPES.join(', ')})`);
  }
  return entries.sort(byRank);
}

// A build with FOCUS lacks the other games' code, so it doesn't list them.
function isInFocus({ file }) {
  const folders = (process.env.FOCUS || '').split(/\s+/).filter(Boolean);
  return !folders.length || folders.some((folder) => file.startsWith(`content/${folder}/`));
}

function addGame({ name, value }, speaks = false, add) {
  add(name, { type: 'ModuleGameData', _displayName: name, _sceneReference: value.scene ?? name, ...value.data });
  add(`${name}Tile`, { type: 'ModuleViewGameData', _moduleGameData: name, _gameSprite: value.tile, _playAudioOnGameStart: speaks, ...value.view });
}

// Its start data goes when its lobby lets go of it. Gives the game's entry in the lobby's list.
function addHostedGame({ name, value, wrong }, add) {
  const { template = name, tile, start, ownMusic = false, gameType = '' } = value;
  if (!filesOfKind('templates').has(`${template}.json`)) wrong(`there is no template "${template}"`);
  const data = add(`${name}Start`, { type: 'EducationalGamesStartData', stays: false, GameName: name, SceneTemplate: template, ...start });
  return { GameName: name, ThumbnailSprite: tile, AssetReference: data, HasCustomBackgroundMusic: ownMusic, ReportedType: gameType };
}

// Templates of the scene's own go with it, and their pictures too.
function lobbyScene({ gameType, landscape, trees, neighbours = [] }, games) {
  const living = neighbours.map((sprite, i) => [`Neighbour ${i + 1}`, { Image: { sprite } }]);
  return {
    templates: { Scenery: { template: landscape }, Companion: { template: 'LobbyGuide' }, Stack: { template: 'LobbyTree', with: Object.fromEntries(living) } },
    objects: [{ template: 'EducationalLobby', EducationalGamesLobby: { _gameType: gameType, _lobbyVisualsSequenceList: trees, _lobbyDataList: games } }],
  };
}

function addModule({ name, value }, games, add) {
  const names = games.map((game) => game.name);
  add(name, { type: 'ModuleData', _moduleName: name, _sharedScene: value.scene, _moduleGameDataList: names, ...value.data });
  return add(`${name}View`, {
    type: 'ModuleViewData',
    _moduleData: name,
    _moduleViewGameDataList: names.map((game) => `${game}Tile`),
    _moduleSprite: value.sprite,
    _descriptionText: value.title,
    _moduleGridItemTemplate: `GamePanelOf${games.length}`,
    _lobbyIconTemplate: value.icon,
    _moduleIconID: name.toLowerCase(),
    ...value.view,
  });
}

// The one module of the mini-games edition: the games that name a rank in it.
function smallEdition(games, modules) {
  const listed = games.filter(({ value }) => 'smallEdition' in value).sort((a, b) => a.value.smallEdition - b.value.smallEdition);
  listed[SMALL_EDITION.tiles]?.wrong(`the small edition has room for ${SMALL_EDITION.tiles} games`);
  for (const { value, wrong } of listed) {
    if (modules.find(({ name }) => name === value.module).value.scene !== SMALL_EDITION.scene) wrong('the small edition has mini-games only');
  }
  const names = listed.filter(isInFocus).map((game) => game.name);
  return {
    'data/SmallEdition.json': { type: 'ModuleData', _moduleName: 'MiniGames', _sharedScene: SMALL_EDITION.scene, _moduleGameDataList: names },
    'data/SmallEditionView.json': { type: 'ModuleViewData', _moduleData: 'SmallEdition', _moduleViewGameDataList: names.map((game) => `${game}Tile`) },
  };
}

// As few rows as keep the tiles at their own size, or nearest to it; one or two have room to be larger. A short last row
// is centred.
function panelOf(count) {
  const room = (rows) =>
    Math.min((PAGE.widest - PAGE.margin) / (Math.ceil(count / rows) * TILE.width), (PAGE.height - PAGE.gapBelow) / (rows * TILE.height));
  const rows = [1, 2, 3, 4].reduce((best, each) => (room(each) > room(best) && room(best) < 1 ? each : best));
  const columns = Math.ceil(count / rows);
  const scale = Math.min(TILE.largest, room(rows));
  const tiles = Array.from({ length: count }, (_, i) => {
    const row = Math.floor(i / columns);
    const inRow = Math.min(columns, count - row * columns);
    return { template: 'GameTile', at: [((i % columns) - (inRow - 1) / 2) * TILE.width, ((rows - 1) / 2 - row) * TILE.height] };
  });
  const width = Math.max(PAGE.narrowest, columns * TILE.width * scale + PAGE.margin);
  return { template: 'GamePanel', rect: { size: [width, PAGE.height] }, with: { Tiles: { scale, children: tiles } } };
}

module.exports = { plan, isInFocus };
