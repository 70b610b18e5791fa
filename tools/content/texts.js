// Words on the screen: every texts.json gives them in all languages side by side; the app reads one table a language.
const { readJson } = require('./json');
const { filesNamed, mergedEntries } = require('./folders');

function plan() {
  const languages = Object.keys(readJson(filesNamed('languages.json')[0]));
  const tables = Object.fromEntries(languages.map((language) => [`texts/${language}.json`, {}]));
  for (const { name, value, wrong } of mergedEntries('texts.json')) {
    for (const language of languages) {
      if (typeof value[language] !== 'string') wrong(`its words in "${language}" are missing`);
      tables[`texts/${language}.json`][name] = value[language];
    }
  }
  return { jobs: [], index: () => tables };
}

module.exports = { plan };
