#include <gmock/gmock.h>
#include <signal.h>

#include "engine/player/player.h"
#include "framework/core/command_runner.h"
#include "framework/unused/audio_track_group.h"
#include "framework/unused/autocreatable_instance.h"
#include "framework/unused/manager_ads.h"
#include "moody_server.h"

// What the framework offers and no scene of the app uses yet.

namespace lumo {

class TestDoorbell : public AutocreatableInstance<TestDoorbell> {
 public:
  void InitContent() override { ++prepared; }
  int prepared = 0;
};
REGISTER_TYPE(TestDoorbell)

TEST(AutocreatableInstance, IsMadeOnceFromATemplateThatHasIt) {
  Player player;
  EXPECT_FALSE(TestDoorbell::GetInstance("NotchPopup"));
  EXPECT_THAT(player.errors, testing::ElementsAre("Couldn't instantiate prefab of type TestDoorbell"));
  Ref<TestDoorbell> bell = TestDoorbell::GetInstance("TestDoorbell");
  EXPECT_EQ(TestDoorbell::GetInstance("TestDoorbell"), bell);
  EXPECT_EQ(bell->prepared, 1);
}

TEST(CommandRunner, GivesWhatTheShellWroteInItsFolder) {
  EXPECT_EQ(CommandRunner::RunCommand("pwd; echo done"), "/\ndone\n");
  EXPECT_EQ(CommandRunner::RunCommand("pwd", "/dev"), "/dev\n");
  EXPECT_THROW(CommandRunner::RunCommand("pwd", "/dev; true"), std::runtime_error);
}

TEST(CommandRunner, ReadsOnAfterASignal) {
  struct sigaction heard{}, before{};
  heard.sa_handler = [](int) {};  // without SA_RESTART: what the thread waits for is broken off
  sigaction(SIGUSR1, &heard, &before);
  EXPECT_EQ(CommandRunner::RunCommand("kill -USR1 $PPID; sleep 0.1; echo done"), "done\n");
  sigaction(SIGUSR1, &before, nullptr);
}

TEST(AudioTrackGroup, NamesTheFoldersOfALanguage) {
  Player player;
  auto owned = std::make_unique<AudioTrackGroup>();
  Ref<AudioTrackGroup> group = owned.get();
  for (std::string folder : {"voices", "voices/"}) {
    Set(group, R"({"_groupName": "Numbers", "_folderPath": {"_folderPath": ")" + folder + R"("}})");
    EXPECT_EQ(group->GetAudioTrackFolder(*LocalizationManager::Georgian()), "voices/Numbers_ka/Numbers_ka_AudioTracks");
  }
}

TEST(ManagerAds, RelaysWhatAServiceToldOnceInTheNextFrame) {
  Player player;
  Ref<ManagerAds> ads = SceneObject::Create("Ads")->Add<ManagerAds>();
  int heard = 0;
  ManagerAds::CallBack_RewardVideoLoaded.Add(ads.Get(), [&] { heard += ManagerAds::isRewardAdLoaded; });
  ads->Tell(ManagerAds::CallBack_RewardVideoLoaded);
  EXPECT_EQ(heard, 0);
  player.Wait(0.1f);
  EXPECT_EQ(heard, 1);
  ads->Tell(ManagerAds::CallBack_RewardVideoShowFailed);
  player.Wait(0.1f);
  EXPECT_FALSE(ManagerAds::isRewardAdLoaded);
}

}  // namespace lumo
