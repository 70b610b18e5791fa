/*
 * Runs the content build's scripts in node on small folders made by the tests, and compares what
 * they print: planned jobs, recordings that are out of date, or a complaint. Plan and
 * OutputOfScript load the tools from the folder that the tests run in and then move to the test's
 * folder, so that the tools find its content there. The last test instead reads index files and
 * sounds through Assets and checks that they agree.
 */
#include <gmock/gmock.h>

#include <sstream>

#include "engine/assets/assets.h"
#include "engine/audio/sound_decoder.h"
#include "engine/core/data.h"
#include "test_folder.h"

// What the content build makes of a voice.json.

namespace lumo {

// The jobs that the build plans for the folder's content, or its complaint.
static std::string Plan(const TestFolder& folder) {
  // The shell gets the script in single quotes, so the script itself can use double ones only.
  // require comes before chdir because its path starts at the current folder. A job with a
  // recording is printed as its path, any other as its language and words.
  return OutputOf("node -e 'const { plan } = require(\"./tools/content/voices\"); process.chdir(process.argv[1]);" +
                  std::string("try { for (const { input } of plan().jobs) console.log(input.recording || ") +
                  "input.language + \" \" + input.words) } catch (error) { console.log(error.message) }' " +
                  folder.path.string());
}

TEST(VoiceFiles, MistakesAreToldWithTheirPlace) {
  // The common file written below already has fx_tx_a, so the second case names it twice.
  const std::pair<const char*, const char*> cases[] = {
      {R"("fx_tx_b": {"en": "b", "de": "b"})", "lacks ka, ar"},
      {R"("fx_tx_b": {"teach": "b", "names": ["fx_tx_a"]})", "twice (first in content/common/voice.json:1)"},
      {R"("fx_tx_b": {"teach": "b", "de": "b"})", "no other words"},
      {R"("fx_tx_b": {"teach": "[b ee]"})", "\"ee\", which is no phoneme"},
      {R"("fx_tx_b": {"teach": "..."})", "no words"},
      {R"("fx_tx_b": {"teach": "b", "by": "cow"})", "can't be said by \"cow\""},
  };
  for (auto& [line, complaint] : cases) {
    TestFolder folder;
    folder.Write("content/common/voice.json", R"({"fx_tx_a": {"teach": "a"}})");
    folder.Write("content/game/voice.json", std::string("{\n") + line + "}");
    EXPECT_THAT(Plan(folder), AllOf(testing::StartsWith("content/game/voice.json:2: "), testing::HasSubstr(complaint)));
  }
}

TEST(VoiceFiles, RecordingsWinAndTheSameWordsAreSpokenOnce) {
  TestFolder folder;
  folder.Write("content/game/voice.json", R"({
    "fx_tx_cat": {"teach": "cat"},
    "fx_tx_one": {"names": ["fx_tx_1"], "en": "one", "de": "eins", "ka": "ერთი", "ar": "واحد"}})");
  folder.Write("content/game/voice/de/fx_tx_one.wav", "a recording");
  // Words to teach are planned in English alone. The German recording takes the place of "de
  // eins", and the further name fx_tx_1 adds no job.
  EXPECT_EQ(Plan(folder), "en cat\nen one\ncontent/game/voice/de/fx_tx_one.wav\nka ერთი\nar واحد\n");
}

// Builds an Opus comment header without any sound: an empty vendor name (four zero bytes), the
// number of comments (1, lowest byte first), the comment's length and its text. "Hi, cat!" gives a
// length of 6 + 8 = 14. Only the lowest byte of the length is written, so the title must stay
// below 256 bytes.
static std::string RecordingOf(const std::string& words) {
  const std::string title = "TITLE=" + words, none(3, '\0');
  return "OpusTags" + (none + '\0') + '\1' + none + static_cast<char>(title.size()) + none + title;
}

// Unlike Plan it catches no error. A single quote in the script would end the shell's quoting.
static std::string OutputOfScript(const TestFolder& folder, const std::string& script) {
  return OutputOf(
      "node -e 'const { readLines, linesToRecord, outdatedRecordings } = require(\"./tools/content/voices\");"
      "const { readTales } = require(\"./tools/content/films\"); process.chdir(process.argv[1]);" +
      script + "' " + folder.path.string());
}

TEST(VoiceFiles, ARecordingIsHeardWhereItsWordsAreSaid) {
  TestFolder folder;
  folder.Write(
      "content/game/voice.json",
      R"({"fx_tx_hi": {"teach": "Hi, cat!"}, "fx_tx_bye": {"teach": "Bye, cat!"}, "fx_tx_bye_dog": {"teach": "Bye, dog!"}})");
  // The words in the title count, not the file's name: fx_tx_bye.opus says "Bye, dog!" and so
  // serves fx_tx_bye_dog, while fx_tx_bye is left to be spoken. No line has the words "Bye,
  // bird!", which makes that recording outdated.
  folder.Write("content/game/voice/en/fx_tx_hi.opus", RecordingOf("Hi, cat!"));
  folder.Write("content/game/voice/en/fx_tx_bye.opus", RecordingOf("Bye, dog!"));
  folder.Write("content/game/voice/en/fx_tx_bye_dog.opus", RecordingOf("Bye, bird!"));
  EXPECT_EQ(Plan(folder), "content/game/voice/en/fx_tx_hi.opus\nen Bye, cat!\ncontent/game/voice/en/fx_tx_bye.opus\n");
  EXPECT_EQ(OutputOfScript(folder, "console.log(outdatedRecordings(readLines()).join())"),
            "content/game/voice/en/fx_tx_bye_dog.opus\n");
}

TEST(VoiceFiles, ATaleKeepsItsRecordingsWhenSentencesComeAndGo) {
  TestFolder folder;
  // "Last." is now the second sentence but keeps 3.opus, since its words find the file and not its
  // position.
  folder.Write("content/tale/film.json", R"({"Tale": {"pages": [{"say": [{"en": "New."}, {"en": "Last."}]}]}})");
  folder.Write("content/tale/voice/en/1.opus", RecordingOf("Gone."));
  folder.Write("content/tale/voice/en/2.opus", RecordingOf("Gone, too."));
  folder.Write("content/tale/voice/en/3.opus", RecordingOf("Last."));
  folder.Write("content/tale/voice/en/beginning.opus", RecordingOf("New."));
  EXPECT_EQ(OutputOfScript(folder,
                           "const [tale] = readTales();"
                           "console.log(linesToRecord(tale, [\"en\"]).map(({ recording }) => recording).join());"
                           "console.log(outdatedRecordings(tale).join())"),
            "content/tale/voice/en/beginning.opus,content/tale/voice/en/3.opus\n"
            "content/tale/voice/en/1.opus,content/tale/voice/en/2.opus\n");
}

// "Three" is said in two games, and recorded once.
TEST(VoiceFiles, ARecordingStaysAsItIsAndServesAllLinesOfItsWords) {
  TestFolder folder;
  folder.Write("content/game/voice.json", R"({"fx_tx_three": {"teach": "three"}})");
  folder.Write("content/other/voice.json", R"({"fx_tx_count_3": {"teach": "three"}})");
  // The script lies in the test's folder, so it is given the place of the tools as a full path. It
  // records one second of a sine of height 0.02, whose mean level is 0.02 / √2 = 0.0141, or -37
  // decibels.
  folder.Write("make.js", R"(
    const [tools, folder] = process.argv.slice(2);
    const { RATE, writeSpeech } = require(tools + '/audio');
    const { plan, run } = require(tools + '/voices');
    process.chdir(folder);
    const quiet = Float32Array.from({ length: RATE }, (_, i) => 0.02 * Math.sin(i / 20));
    writeSpeech([quiet], 'content/game/voice/en', 'fx_tx_three.opus');
    const { jobs, index } = plan();
    Promise.all(jobs.map(({ input }) => run(input, 'content'))).then((made) => {
      const [first, second] = index(made)['voice/en.json'];
      console.log(jobs.length, first[1] === second[1], first[1], first[4]);
    });)");
  std::istringstream said(
      OutputOf("node " + (folder.path / "make.js").string() + " $PWD/tools/content " + folder.path.string()));
  int jobs = 0;
  std::string isShared, file;
  float gain = 0;
  // console.log puts spaces between its values, and >> splits at them. If node printed no number
  // first, jobs would be 0 and the check below would fail.
  said >> jobs >> isShared >> file >> gain;
  EXPECT_EQ(jobs, 1);
  EXPECT_EQ(isShared, "true");
  // The recording is passed on byte for byte. Its low level is made up for by the gain in the
  // index: 20 decibels are a factor of 10.
  EXPECT_EQ(folder.Read("content/" + file), folder.Read("content/game/voice/en/fx_tx_three.opus"));
  EXPECT_NEAR(gain, 10, 0.5f) << "-37 decibels become -17";
}

TEST(VoiceFiles, EveryLanguageCanBeHeardAndNoisesAreNotSpelledOut) {
  Player player;
  for (std::string language : {"en", "de", "ka", "ar"}) {
    const Data index = Data::Parse(Assets::ReadFile("voice/" + language + ".json"));
    // A line of the index begins with the name, the file and the length in seconds, in this order;
    // the search compares the name.
    auto hmm = std::ranges::find(index.Items(), "fx_tx_hmm", [](auto& line) { return line.Items()[0].AsText(); });
    // Has to end the test on failure, as hmm is dereferenced below.
    ASSERT_NE(hmm, index.Items().end()) << language;
    SoundDecoder file(Assets::ReadFile(hmm->Items()[1].AsText()));
    const SoundSamples sound = SoundSamples::From(file);
    ASSERT_GT(sound.rate, 0) << language;
    double seconds = static_cast<double>(sound.samples.size()) / sound.rate;
    EXPECT_NEAR(seconds, hmm->Items()[2].AsNumber(), 0.01) << language;
    if (language == "en" || language == "de") continue;  // recorded
    EXPECT_LT(seconds, 0.75) << language << ": the names of three letters take longer";
    // Being short isn't enough, as silence would be short too; the peak shows that something is
    // heard.
    EXPECT_GT(std::ranges::max(sound.samples), 3000) << language;
  }
}

}  // namespace lumo
