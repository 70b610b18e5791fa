// Words on the screen: every texts.json gives them in all languages side by side; the app reads one table a language.
const fs = require('fs');
const { readJson, ContentError } = require('./json');
const { allFiles, filesNamed, mergedEntries } = require('./folders');

function plan() {
  const languages = Object.keys(readJson(filesNamed('languages.json')[0]));
  const tables = Object.fromEntries(languages.map((language) => [`texts/${language}.json`, {}]));
  for (const { name, value, wrong } of mergedEntries('texts.json')) {
    for (const language of languages) {
      if (typeof value[language] !== 'string') wrong(`its words in "${language}" are missing`);
      tables[`texts/${language}.json`][name] = value[language];
    }
  }
  refuseUnknownKeys(tables[`texts/${languages[0]}.json`]);
  return { jobs: [], index: () => tables };
}

// A key without a text would be shown to the child.
function refuseUnknownKeys(texts) {
  const unknown = allFiles().filter((file) => file.endsWith('.json')).flatMap((file) =>
    fs.readFileSync(file, 'utf8').split('\n').flatMap((line, i) =>
      [...line.matchAll(/"(TEXT_\w+)"/g)].filter(([, key]) => !(key in texts)).map(([, key]) => `${file}:${i + 1}: no texts.json has "${key}"`)
    )
  );
  if (unknown.length) throw new ContentError(unknown.join('\n'));
}

module.exports = { plan };
