#include <gtest/gtest.h>

#include "educational/hosted.h"

namespace lumo::Educational::Letters {

struct Tuned {
  const char *lobby, *game;
  friend void PrintTo(const Tuned& tuned, std::ostream* out) { *out << tuned.game; }
};
class LetterRecord : public testing::TestWithParam<Tuned> {};

// Every sound of the record is another one here, and one thing is dropped beside its place.
TEST_P(LetterRecord, HoldsEveryValueAndEachSoundIsHeard) {
  lumo::Player child;
  Ref<EducationalGames_GameBase> original = FindTemplate(GetParam().game)->Get<EducationalGames_GameBase>();
  const TypeInfo& type = *TypeInfo::Of(*original);
  const FieldInfo& field = *type.FindField("_tweaker");
  void* record = field.address(type.fromObject(original.Get()));

  std::map<std::string, std::string> sounds;
  Data values = field.type->write(record);
  for (auto& [name, value] : values.Members()) {
    EXPECT_FALSE(value.IsNull() || (value.IsNumber() && value.AsNumber() == 0)) << "the template leaves out " << name;
    if (!value.AsText().starts_with("fx_")) continue;
    const size_t number = sounds.size();
    sounds[name] = number < 9 ? "fx_colortune" + std::to_string(number + 1) : "fx_rubber" + std::to_string(number - 8);
    value = sounds[name];
  }
  ReadContext context;
  field.type->read(record, values, context);

  Host(child, GetParam().lobby, GetParam().game);
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(0.5f);
  DropBeside(child);
  child.Wait(1);
  EXPECT_TRUE(PlayToTheEnd(child));
  for (auto& [name, sound] : sounds) EXPECT_TRUE(child.Heard(sound)) << name;
}

INSTANTIATE_TEST_SUITE_P(Games, LetterRecord,
                         testing::Values(Tuned{"Letters", "CandiesInJars"}, Tuned{"Letters", "FindFirstLetter"},
                                         Tuned{"Letters", "UpperToLowercase"}, Tuned{"Letters", "IdentifyLetters"},
                                         Tuned{"Phonics", "FindTheRabbit"}, Tuned{"Phonics", "PlantsAndLetters"},
                                         Tuned{"Phonics", "FlyingMachines"}, Tuned{"Phonics", "SoundCards"},
                                         Tuned{"Phonics", "Trampoline"}, Tuned{"Words", "MagicRabbit"},
                                         Tuned{"Words", "WordPictureCards"}, Tuned{"Words", "MakeAWord"},
                                         Tuned{"Words", "DragAndFillWords"}),
                         testing::PrintToStringParamName());

}  // namespace lumo::Educational::Letters
