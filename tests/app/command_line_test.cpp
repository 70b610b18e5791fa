#include <gmock/gmock.h>

#include "started_app.h"

namespace lumo {

using testing::HasSubstr;

TEST(CommandLine, WhatCannotBeDoneEndsWithAClearError) {
  struct Case {
    const char* words;
    int exitCode;
    const char* said;
  } cases[] = {
      {"--size 0x0", 2, "--size wants WxH"},
      {"--size 99999x99999", 2, "--size wants WxH"},
      {"--seed many", 2, "--seed wants a whole number"},
      {"--scene nope", 1, "there is no scene \"nope\""},
      {"--content broken", 1, "settings.json:1: "},
      {"--content empty", 1, "settings.json: \"firstScene\""},
      {"--shot seen.png --at nan", 2, "--at wants seconds"},
      {"--shot seen.png --content broken", 1, "settings.json:1: "},
      {"--shot /dev/null/seen.png --at 0.1", 1, "can't be written"},
      {"--play-pictures /dev/null/pictures", 1, "/dev/null/pictures"},
  };
  TestFolder folder;
  folder.Write("broken/settings.json", "{\"firstScene\": ");
  folder.Write("empty/settings.json", "{}");
  for (auto& each : cases) {
    StartedApp app(folder, std::string("--headless ") + each.words);
    EXPECT_EQ(app.ExitCode(), each.exitCode) << each.words;
    EXPECT_THAT(app.Said(), HasSubstr(each.said)) << each.words;
  }
}

TEST(CommandLine, AnInstalledAppBringsItsOwnContent) {
  namespace fs = std::filesystem;
  TestFolder folder;
  folder.Write("content/settings.json", "{\"firstScene\": \"Somebody else's\"}");
  for (const char* made : {"bin", "share/lumo"}) fs::create_directories(folder.path / made);
  for (const char* made : {"content", "build"})
    fs::create_symlink(fs::absolute(made), folder.path / "share/lumo" / made);
  std::error_code error;
  fs::create_hard_link(StartedApp::Path(), folder.path / "bin/lumo", error);
  if (error) fs::copy_file(StartedApp::Path(), folder.path / "bin/lumo");
  EXPECT_EQ(OutputOf("cd '" + folder.path.string() + "' && bin/lumo --headless --shot seen.png 2>&1"), "");
  EXPECT_TRUE(fs::exists(folder.path / "seen.png"));
}

TEST(CommandLine, ANormalStartSaysNothingTheFirstTimeOrLater) {
  TestFolder folder;
  for (int start = 0; start < 2; ++start) {
    StartedApp app(folder, "--headless --size 160x90");
    std::string sessions = "\"Applicaton_Session_Count\": " + std::to_string(start);
    ASSERT_TRUE(
        app.WaitUntil([&] { return folder.Read("lumo/preferences.json").find(sessions) != std::string::npos; }));
    std::this_thread::sleep_for(std::chrono::seconds(3));
    EXPECT_EQ(app.Said(), "");
  }
}

TEST(CommandLine, ASecondStartHandsItsLinkToTheFirstAndEnds) {
  TestFolder folder;
  StartedApp first(folder, "--headless --size 160x90 --verbose");
  ASSERT_TRUE(first.Says("Enable environment"));
  for (const std::string& link : {"lumo://long?" + std::string(120'000, 'x'), std::string("lumo://open?from=second")})
    EXPECT_EQ(StartedApp(folder, "--headless '" + link + "'").ExitCode(), 0);
  EXPECT_TRUE(first.Says("device: a link is opened: lumo://long\n")) << first.Said();
  EXPECT_TRUE(first.Says("device: a link is opened: lumo://open\n")) << first.Said();
  EXPECT_TRUE(first.WaitUntil([&] {  // a while after the start
    return folder.Read("lumo/preferences.json").find("\"Applicaton_Session_Count\": 0") != std::string::npos;
  })) << "the second start isn't counted";
}

TEST(CommandLine, ASignInLinkIsNotSeenInTheListOfProcesses) {
  TestFolder folder;
  StartedApp app(folder, "--headless --size 160x90 --verbose 'com.lumo.toddler://loginDone?token=sesame'");
  ASSERT_TRUE(app.Says("Enable environment"));
  const std::string words = OutputOf("cat /proc/" + std::to_string(app.Id()) + "/cmdline | tr '\\0' ' '");
  EXPECT_THAT(words, HasSubstr("loginDone"));
  EXPECT_THAT(words, testing::Not(HasSubstr("sesame")));
}

}  // namespace lumo
