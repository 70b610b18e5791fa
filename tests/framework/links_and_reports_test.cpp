/*
 * Follows what passes between the app and the world around it: links that open it, pages it opens,
 * support reports and records for analytics servers. Links and pauses are fed in through the
 * device and app services, and the results are read from listeners, from the file of opened
 * addresses or from a local server's requests. Most tests first load the main scene, which holds
 * the components they look up.
 */
#include <gmock/gmock.h>

#include "engine/core/base64.h"
#include "engine/player/player.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/network_loggers.h"
#include "framework/core/application_config.h"
#include "framework/core/deep_link_receiver.h"
#include "framework/core/issue_report.h"
#include "framework/core/lumo_plugins.h"
#include "framework/core/support_report.h"
#include "moody_server.h"

namespace lumo {

using testing::ElementsAre;

TEST(Links, Parameters) {
  using Parameters = std::map<std::string, std::string>;
  struct Case {
    const char* link;
    Parameters parameters;
  };
  // Names are compared without regard to case, and a repeated one adds its value after a comma: x
  // and X give "a b,c". Only the first equals sign parts name and value, and a later question mark
  // is dropped, so "a=1?b=2" gives a the value "1b=2". A part without an equals sign, such as
  // loginDone, is left out.
  for (auto& [link, parameters] :
       {Case{"app://open", {}}, Case{"app://open?", {}},
        Case{"app://open?from=pw&x=a%20b&X=c", {{"from", "pw"}, {"x", "a b,c"}}},
        Case{"app://open?a=1?b=2", {{"a", "1b=2"}}}, Case{"app://open?a=1+2%2B3&b=&", {{"a", "1 2+3"}, {"b", ""}}},
        Case{"app://open?a=1&amp;b=&#x10D0;&#955;", {{"a", "1"}, {"b", "აλ"}}},
        Case{"app://open?loginDone&token=a=b%26c", {{"token", "a=b&c"}}}})
    EXPECT_EQ(DeepLinkReceiver::GetLinkParamsFromURL(link), parameters) << link;
}

TEST(Links, ThousandsOfParametersDontHoldUpTheApp) {
  constexpr int kCount = 20000;
  std::string link = "app://open?";
  for (int i = 0; i < kCount; ++i) link += "name" + std::to_string(i) + "=1&";
  const auto start = std::chrono::steady_clock::now();
  // NAME7 joins name7, so the count stays at 20000. The time limit catches a search through all
  // earlier names for each new one, whose cost grows with the square of the count.
  EXPECT_EQ(DeepLinkReceiver::GetLinkParamsFromURL(link + "NAME7=2").size(), kCount);
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
}

TEST(Links, NoneIsLostForThoseWhoComeLate) {
  DeviceServices::ReceiveLink("app://open?from=pw");  // starts the app
  Player player;
  std::vector<std::string> heard;
  auto listen = [&](std::string who) {
    return [&heard, who](const std::vector<DeepLinkData>& all, const DeepLinkData& last) {
      heard.push_back(who + " " + std::to_string(all.size()) + " " + last.Url);
    };
  };
  player.LoadScene("TestMain");
  // With false, a listener hears only what comes after it; with true, it is at once told the
  // latest link too. Both get the list of all links so far, which is why "early" begins with 2:
  // the link that started the app is counted.
  DeepLinkReceiver::AddReceiveListener(listen("early"), false);
  DeviceServices::ReceiveLink("app://two");
  DeepLinkReceiver::AddReceiveListener(listen("late"), true);
  DeviceServices::ReceiveLink("app://three");
  EXPECT_THAT(heard, ElementsAre("early 2 app://two", "late 2 app://two", "early 3 app://three", "late 3 app://three"));
}

TEST(Plugins, APageIsSeenWhileTheAppIsAway) {
  Player player;
  player.LoadScene("TestMain");
  std::string told;
  LumoPlugins::BrowserLoadedEvent.Add([&] { told += "seen "; });
  LumoPlugins::BrowserCloseEvent.Add([&] { told += "closed "; });
  auto leaveAndComeBack = [] {
    App::SetPaused(true);
    App::SetPaused(false);
  };
  // No page was opened yet, so going away now must tell nothing.
  leaveAndComeBack();
  LumoPlugins::OpenURL("https://example.com/login");
  leaveAndComeBack();
  // The page was already reported by the trip before, so a second trip adds nothing.
  leaveAndComeBack();
  LumoPlugins::OpenURL("https://example.com/login");
  // Closing the browser ends the wait for the page, and the next trip away stays silent.
  LumoPlugins::CloseBrowser();
  leaveAndComeBack();
  EXPECT_EQ(told, "seen closed ");

  // On a desktop the browser only takes the focus.
  LumoPlugins::OpenURL("https://example.com/login");
  App::SetFocused(false);
  App::SetFocused(true);
  EXPECT_EQ(told, "seen closed seen closed ");
}

TEST(Plugins, SharedTextsAreFoundByTheBundleIdOfTheirWriter) {
  Player player;
  LumoPlugins::WriteSharedString("Version", "1.2");
  EXPECT_EQ(LumoPlugins::ReadSharedString("Version", ""), "1.2");
  // Writing without an id files the text under this app's own bundle id, so reading with that id
  // finds the same text.
  std::string bundleID = ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->GetBundleID();
  EXPECT_EQ(LumoPlugins::ReadSharedString(bundleID, "Version", ""), "1.2");
}

// Lists the opened addresses in their order, as the device services noted them in a file.
static std::vector<std::string> OpenedPages() {
  std::string text;
  Files::Read("device/opened_urls.json", text);
  std::vector<std::string> pages;
  Data list = Data::Parse(text);
  for (auto& url : list.Items()) pages.push_back(url.AsText());
  return pages;
}

TEST(SupportReport, OpensThePageAndThenTheLetter) {
  Player player;
  player.LoadScene("TestMain");
  Ref<IssueReportDataCollector> collector = SceneObject::Create("Report")->Add<IssueReportDataCollector>();
  // Fills in the fields that a scene would otherwise set, before the report starts and reads them.
  Set(collector, R"({"_serverInitData": "ServerInitData", "_reportURL": "https://example.com/report"})");
  Set(MailReportSystem::Instance(), R"({"_supportAddress": "support@example.com"})");
  collector->StartReport();
  std::vector<std::string> pages = OpenedPages();
  ASSERT_EQ(pages.size(), 2);

  std::string address = "https://example.com/report?ReportData=";
  ASSERT_TRUE(pages[0].starts_with(address));
  // The report travels as JSON in Base64 within the address, so it has to be unpacked before its
  // fields can be compared.
  Data report = Data::Parse(FromBase64(pages[0].substr(address.size())));
  EXPECT_EQ(report["ProductID"].AsText(), "com.lumo.toddler") << "the edition, not the program";
  EXPECT_EQ(report["RemoteDeviceID"].AsText(), Http::Encode(Device::Id())) << "the server has given none";
  EXPECT_EQ(report["SystemMemorySize"].AsInteger(), Device::MemoryMegabytes());

  std::string letter = "mailto:support@example.com?subject=I%20am%20having%20an%20issue%20with%20the%20app&body=";
  ASSERT_TRUE(pages[1].starts_with(letter)) << pages[1];
  std::string body = pages[1].substr(letter.size());
  // The letter is a parameter of the address: a bare ampersand would end it, and a bare plus may
  // be shown as it is or as a space. Spaces and line ends must therefore be percent-encoded.
  EXPECT_EQ(body.find_first_of("+\n &?"), std::string::npos);
  EXPECT_THAT(Http::Decode(body),
              testing::HasSubstr("\nDevice ID: " + Device::Id() + "\nApp version: " + Device::AppVersion() + "\n"));
}

TEST(SupportReport, WithoutAPageOnlyTheLetterOpens) {
  Player player;
  player.LoadScene("TestMain");
  Ref<IssueReportDataCollector> collector = SceneObject::Create("Report")->Add<IssueReportDataCollector>();
  Set(collector, R"({"_serverInitData": "ServerInitData"})");
  Set(MailReportSystem::Instance(), R"({"_supportAddress": "support@example.com"})");
  collector->StartReport();
  EXPECT_THAT(OpenedPages(), ElementsAre(testing::StartsWith("mailto:")));
  EXPECT_THAT(player.errors, testing::IsEmpty());
}

TEST(NetworkLogger, TellsAllServersTwoRecordsASecond) {
  MoodyServer server;
  Player player;
  player.LoadScene("TestMain");
  Set(FindFirst<ServerLogger>(), "{\"urls\": [\"" + server.Url("/a") + "\", \"" + server.Url("/b") + "\"]}");
  Set(FindFirst<CrashServerLogger>(), "{\"urls\": [\"" + server.Url("/c") + "\"]}");
  player.Wait(3);  // what the start told is gone
  // The server's own threads fill this list, so it may be cleared only while no request is on its
  // way.
  server.requests.clear();
  AnalyticsManager::LogEvent("won", GameParameterBuilder().Add("a", "x").Add("n", 4).Add("n", 5));
  AnalyticsManager::SetProperty("app", "KW1");
  CrashAnalyticsManager::SetCustomKey("k", "v");
  auto bodies = [&](const std::string& path) {
    std::vector<std::string> found;
    for (auto& request : server.requests)
      if (request.path == path) found.push_back(request.body);
    return found;
  };
  // The parameter n was added twice, and the later value 5 takes the place of 4.
  std::string won = "Log Name: won\nParameter Name: a, Value: x\nParameter Name: n, Value: 5\n";
  player.WaitUntil([&] { return !bodies("/a").empty(); }, 1);
  EXPECT_THAT(bodies("/a"), ElementsAre(won));
  // Records leave half a second apart, so 0.6 seconds are enough for the second one but not for
  // much more.
  player.Wait(0.6f);
  for (auto path : {"/a", "/b"}) EXPECT_THAT(bodies(path), ElementsAre(won, "User Property: app, value KW1"));
  EXPECT_THAT(bodies("/c"), ElementsAre("Crash Set CustomKey:\n Key: k/n Value: v"));
  EXPECT_EQ(server.requests[0].get_header_value("Content-Type"), "application/xml; charset=utf-8");
}

}  // namespace lumo
