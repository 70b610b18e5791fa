/*
 * Runs the project's content tools in node and checks what they print. A TestFolder holds what a
 * test feeds them: JSON with a mistake in it, a copy of the tools, or a script that loads a tool's
 * module and prints its findings as true or false. The commands name the tools relative to the
 * working directory, so the tests have to start in the project's root.
 */
#include <gmock/gmock.h>

#include "test_folder.h"

// What tools/content/build makes of a designer's mistakes, of drawings and of tunes.

namespace lumo {

// What a step complains of when it plans the folder's content.
static std::string ComplaintOf(const std::string& step, const TestFolder& folder) {
  // The module is loaded before chdir, because node -e resolves a relative require from where it
  // starts. With -e there is no script name, so the folder is argv[1], not argv[2]. A plan that
  // passes prints nothing.
  return OutputOf("node -e 'const { plan } = require(\"./tools/content/" + step +
                  "\"); process.chdir(process.argv[1]); try { plan() } catch (error) { console.log(error.message) }' " +
                  folder.path.string());
}

TEST(ContentBuild, MistakesAreToldWhereSomebodyMadeThem) {
  TestFolder folder;
  folder.Write("content/common/texts/languages.json", R"({"en": {"name": "English"}})");
  folder.Write("content/common/texts.json", R"({"TEXT_PLAY": {"en": "Play"}})");
  folder.Write("content/common/voice.json", R"({"fx_tx_play": {"en": "Play"}})");
  folder.Write("content/common/art/farm.svg", "<svg/>");
  folder.Write("content/common/sprites.json",
               R"({"places": {"green_farm": {"from": "farm.svg", "color": "#00ff00"}}})");
  folder.Write("content/module.json",
               R"({"Farm": {"rank": 1, "scene": "Farm", "sprite": "farm", "title": "TEXT_PLAY", "icon": "FarmIcon"}})");
  // The content is consistent up to here, so a later complaint comes from the file written just
  // before it.
  EXPECT_EQ(ComplaintOf("texts", folder) + ComplaintOf("catalogue", folder), "");

  // The wrong key stands after the first line break, hence the 2 in the complaint.
  folder.Write("content/game/scenes/Cow.json", "{\n  \"key\": \"TEXT_PLAI\"\n}");
  EXPECT_EQ(ComplaintOf("texts", folder), "content/game/scenes/Cow.json:2: no texts.json has \"TEXT_PLAI\"\n");
  folder.Write("content/game/game.json",
               "{\n  \"Cow\": {\"module\": \"Farm\", \"rank\": 1, \"tile\": \"game_caw\"}\n}");
  EXPECT_EQ(ComplaintOf("catalogue", folder), "content/game/game.json:2: \"Cow\": there is no picture \"game_caw\"\n");
  folder.Write("content/game/game.json",
               "{\n  \"Cow\": {\"lobby\": \"Barn\", \"rank\": 1, \"tile\": \"farm\", \"gameType\": \"SIGTHWORDS\"}\n}");
  EXPECT_THAT(ComplaintOf("catalogue", folder),
              testing::StartsWith("content/game/game.json:2: \"Cow\": there is no gameType \"SIGTHWORDS\""));
}

TEST(ContentBuild, WithoutThePackagesAToolTellsWhatInstallsThem) {
  TestFolder folder;
  const std::string copy = folder.path.string() + "/tools";
  // The copy has no installed packages beside it. The semicolons let lines run even when build has
  // failed, and 2>&1 brings error output into the compared text.
  EXPECT_EQ(OutputOf("cp -r tools " + copy + " && for tool in build lines; do " + copy + "/content/$tool 2>&1; done"),
            "The pictures and fonts are not installed yet: run tools/setup.\n"
            "The pictures and fonts are not installed yet: run tools/setup.\n");
}

// Lines, turned and scaled groups, arcs, mirrored curves and borrowed shapes: none may lose an edge.
TEST(ContentBuild, AFilterThatEndsWithItsElementDrawsTheSame) {
  TestFolder folder;
  // The blur of 6 and the offset of 9 carry the shadow about 3 * 6 + 9 = 27 units below its shape;
  // a box measured too tightly would cut it.
  folder.Write("compare.js", R"script(
    const [project] = process.argv.slice(2);
    const { narrowFilters } = require(project + '/tools/content/filters');
    const sharp = require(project + '/node_modules/sharp');
    const soft = '<filter id="soft" filterUnits="userSpaceOnUse" x="-100%" y="-100%" width="300%" height="300%">' +
      '<feGaussianBlur in="SourceAlpha" stdDeviation="6"/><feOffset dx="5" dy="9"/>' +
      '<feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter>';
    const shapes = [
      '<path d="M20 60h80" stroke="red" stroke-width="30"/>',
      '<g transform="translate(220 60) rotate(30) scale(1.5 -1)"><rect x="-30" y="-20" width="60" height="40"/></g>',
      '<path d="M320 90a40 40 0 1 1 60 0z"/>',
      '<path d="M30 200q20-90 40 0t40 0c10-60 30-60 40 0s30 60 40 0"/>',
      '<use href="#drop" x="300" y="200"/>',
    ].map((shape) => `<g filter="url(#soft)">${shape}</g>`).join('');
    const defs = `<defs>${soft}<circle id="drop" r="25"/></defs>`;
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="420" height="300">${defs}${shapes}</svg>`;
    const draw = (text) => sharp(Buffer.from(text)).raw().toBuffer();
    Promise.all([svg, narrowFilters(svg)].map(draw)).then(([whole, narrow]) => {
      const count = narrowFilters(svg).match(/<filter /g).length;
      console.log(whole.some((value) => value > 0), count, whole.equals(narrow));
    });)script");
  // The first true rules out two blank pictures that match for nothing. Six filters are one more
  // than the five shapes, and the last true means equal bytes throughout.
  EXPECT_EQ(OutputOf("node " + (folder.path / "compare.js").string() + " $PWD"), "true 6 true\n");
}

TEST(ContentBuild, ATuneSoundsTheSameWhateverWasPlayedBefore) {
  TestFolder folder;
  // The chord's notes last 2 seconds but its tune ends after 0.333, so they still sound when
  // render returns. Silence and the trumpet follow in the same process, where a leftover would be
  // heard.
  folder.Write("listen.js", R"script(
    const { render } = require(process.argv[2] + '/tools/content/midi');
    const play = (play, notes, seconds) => {
      const [left] = render([{ play, notes: notes.map((note) => ({ time: 0, length: 2, note })) }], seconds);
      return { left: left.join(), loudest: left.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0) };
    };
    const trumpet = play('trumpet', [62], 0.5);
    const chordCutOff = play('guitar', [50, 57, 62], 0.333);
    const nothing = play('guitar', [], 0.5);
    console.log(chordCutOff.loudest > 0.01, nothing.loudest < 1e-6, play('trumpet', [62], 0.5).left === trumpet.left);)script");
  EXPECT_EQ(OutputOf("node " + (folder.path / "listen.js").string() + " $PWD"), "true true true\n");
}

}  // namespace lumo
