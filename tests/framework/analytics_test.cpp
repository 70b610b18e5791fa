/*
 * Listens to what the analytics and crash managers hand out, and reads what reaches the cloud
 * files once their gate has opened. An event goes from a manager to its registered loggers and
 * comes back typed: RecordEvent calls InvokeLog, which calls the method of the logger that fits.
 * Notebook and CrashNotebook turn this into lines of text that can be compared. The managers are
 * given pointers, so a notebook unregisters itself when it is destroyed, and the player is created
 * before the notebook so that it outlives it.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/console_loggers.h"
#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/analytics/loggers.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/cloud/cloud_dependency_resolver.h"
#include "framework/core/manager_app.h"
#include "framework/unused/loggers.h"

namespace lumo {

using testing::ElementsAre;

// Remembers events as lines such as "game_done sec=95".
class Notebook : public IEventLogger {
 public:
  ~Notebook() override { AnalyticsManager::UnregisterEventListener(this); }
  void RecordEvent(const std::shared_ptr<IGameEvent>& event) override { event->InvokeLog(*this); }
  void LogEvent(const SimpleEvent& event) override { lines.push_back(event.EventName()); }
  void LogEvent(const MultiParameterEvent& event) override {
    // The name has to open a new line first, because the parameters append themselves to
    // lines.back().
    lines.push_back(event.EventName());
    for (auto& parameter : event.ParametersList()) parameter->UserParameter(*this);
  }
  void SetProperty(const GameProperty& property) override {
    lines.push_back(property.PropertyName + " is " + property.Value);
  }
  void HandleParameter(const StringParameter& p) override {
    lines.back() += " " + p.GetParameterName() + "=" + p.Value;
  }
  void HandleParameter(const LongParameter& p) override {
    lines.back() += " " + p.GetParameterName() + "=" + std::to_string(p.Value);
  }
  void HandleParameter(const DoubleParameter& p) override {
    // Data writes 2.5 as "2.5", where std::to_string would give "2.500000".
    lines.back() += " " + p.GetParameterName() + "=" + Data(p.Value).ToText();
  }
  std::vector<std::string> lines;
};

TEST(Analytics, Names) {
  const std::string spaces = "have space characters, ", tooLong = "be longer than 40 characters, ",
                    digits = "start with number, ",
                    others = "contain non alphanumeric characters other than underscore (_), ", empty = "Be Empty, ";
  const std::string forty = "abcdefghij_bcdefghij_bcdefghij_bcdefghij";
  struct Case {
    std::string name, clean, reasons;
  };
  Player player;
  // The order of the steps decides: spaces go first, then the name is cut to 40, then leading
  // digits go, then other characters. So forty characters and a space are not too long, "!2go"
  // keeps its 2 because it did not start with it, and forty sevens with "abc" are cut to the
  // sevens, lose them all and become "Null". Length counts UTF-16 units: the bear takes two of the
  // 40 places and is then removed, which leaves 38.
  for (auto& [name, clean, reasons] :
       std::vector<Case>{{"game_start", "game_start", ""},
                         {"Level Done", "LevelDone", spaces},
                         {"3d_puzzle", "d_puzzle", digits},
                         {"game-start!", "gamestart", others},
                         {"café", "caf", others},
                         {"!2go", "2go", others},
                         {"٣x", "x", digits},
                         {"123", "Null", digits + empty},
                         {"", "Null", empty},
                         {forty + "12345", forty, tooLong},
                         {forty + " ", forty, spaces},
                         {std::string(40, '7') + "abc", "Null", tooLong + digits + empty},
                         {"ა" + forty, forty.substr(0, 39), tooLong + others},
                         {"🐻" + forty, forty.substr(0, 38), tooLong + others}}) {
    player.errors.clear();
    EXPECT_EQ(LoggerNameValidator::ValidateName(name), clean);
    std::string line =
        "InvalidParameterName, Parameter name: " + name + " should not: " + reasons + " Replaced with: " + clean;
    EXPECT_EQ(player.errors, reasons.empty() ? std::vector<std::string>() : std::vector{line});
  }
}

TEST(Analytics, EveryLoggerHearsEventsWithWhatProvidersAdd) {
  struct Edition : IParameterProvider {
    GameParameterBuilder GetParameters() override { return GameParameterBuilder().Add("edition", ++asked); }
    int asked = 0;
  } edition;
  Player player;
  Notebook one, two;
  // The first notebook is registered twice and still hears each event once, or its lines would
  // differ from those of the second.
  for (auto* notebook : {&one, &two, &one}) AnalyticsManager::RegisterEventListener(notebook);
  AnalyticsManager::LogEvent("early");
  AnalyticsManager::RegisterParameterProvider(&edition);
  // Parameter names are cleaned, "a b" to "ab", while repeated ones are all passed on. What the
  // provider adds comes last.
  AnalyticsManager::LogEvent("won", GameParameterBuilder().Add("a b", 1).Add("c", "x").Add("a b", 2.5));
  // A name that comes from a function goes out unchecked, spaces included.
  AnalyticsManager::LogEvent(EventName([] { return std::string("as it is"); }));
  // A property does not ask the provider, so edition goes on from 2 to 3 across it. The provider
  // is asked once for each event, not for each logger, since both notebooks hold the same numbers.
  AnalyticsManager::SetProperty("User Lang", "ka");
  // With INT64_MIN the event carries no number of its own, just the provider's parameter.
  SharedAnalyticsManager::RateReturnEvent("come_back", INT64_MIN);
  EXPECT_THAT(one.lines, ElementsAre("early", "won ab=1 c=x ab=2.5 edition=1", "as it is edition=2", "User Lang is ka",
                                     "come_back edition=3"));
  EXPECT_EQ(two.lines, one.lines);
}

TEST(Analytics, ConsoleLoggersWriteWhatTheyGetOnceSwitchedOn) {
  Player player;
  Ref<SceneObject> object = SceneObject::Create("Log");
  // The loggers are added to a hidden object and switched on before it is shown. The event logged
  // before that is lost, not kept for later.
  object->SetActive(false);
  auto events = object->Add<SimpleLogger>();
  auto crashes = object->Add<CrashSimpleLogger>();
  AnalyticsManager::RegisterEventListener(&*events);
  CrashAnalyticsManager::RegisterEventListener(&*crashes);
  AnalyticsManager::LogEvent("dropped");
  events->_enableLogging = crashes->_enableLogging = true;
  object->SetActive(true);
  // The console shows one entry for each name: the second "a" replaces the value 1 by 3 and keeps
  // the first place.
  AnalyticsManager::LogEvent("won", GameParameterBuilder().Add("a", 1).Add("b", 2).Add("a", 3));
  CrashAnalyticsManager::Log("there is no lobby");
  player.Wait(0.2f);
  EXPECT_THAT(player.errors,
              testing::UnorderedElementsAre("Event: won,\n    Parameter: a, Value: 3\n    Parameter: b, Value: 2\n",
                                            "Crash Message : there is no lobby"));
}

struct CrashNotebook : ICrashLogger {
  ~CrashNotebook() override { CrashAnalyticsManager::UnregisterEventListener(this); }
  void RecordEvent(const std::shared_ptr<ICrashEvent>& event) override { event->InvokeLog(*this); }
  void SetCustomKey(const CrashCustomKey&) override {}
  void Log(const CrashMessage&) override {}
  void LogException(const CrashException& exception) override { lines.push_back(exception.Exception); }
  void SetUserId(const CrashUserId&) override {}
  std::vector<std::string> lines;
};

class Broken : public Component {
 public:
  void OnUpdate() override { throw std::runtime_error("no bear"); }
  Routine Play() {
    co_await NextFrame();
    throw std::runtime_error("no ball");
  }
};

TEST(Analytics, AnErrorIsRecordedOnceWithGameAndVersion) {
  Player player;
  CrashNotebook notebook;
  CrashAnalyticsManager::RegisterEventListener(&notebook);
  // The game named here opens each recorded line, so it has to be started before anything fails.
  ModuleGameAnalytics::GameStart("BoxColors", "Toddler");
  Ref<Broken> broken = SceneObject::Create("Toy")->Add<Broken>();
  broken->StartRoutine(broken->Play());
  App::OnWorker([] { throw std::runtime_error("no room"); }, {});
  // OnUpdate can throw in more than one of these frames, yet it is recorded once. The worker's
  // exception arrives as one of a callback.
  player.Step(3);
  const std::string about = "BoxColors, version " + Device::AppVersion() + ": exception in ";
  EXPECT_THAT(notebook.lines, ElementsAre(about + "callback: no room", about + "a component on \"Toy\": no bear",
                                          about + "routine of a component on \"Toy\": no ball"));
}

class GameReports : public testing::Test {
 protected:
  GameReports() {
    AnalyticsManager::RegisterEventListener(&notebook);
    module->Init();
  }
  // Waits for a moment on the real clock instead of a duration, so the time that taps and moves
  // take does not add up.
  void WaitTill(double seconds) {
    player.WaitUntil([&] { return Time::Real() >= seconds; }, 100);
  }
  // Has to stay the first member: members are built in this order, and module and game look up
  // assets while they are initialised.
  Player player;
  Notebook notebook;
  Ref<ModuleData> module = Assets::Find<ModuleData>("TestModule");
  Ref<ModuleGameData> game = module->ModuleGameDataList()[0];
};

TEST_F(GameReports, PausesCountWhenATouchEndsThem) {
  ModuleGameAnalytics::GameStart(game);
  WaitTill(5);
  player.Tap(Vec2{});
  // The pause from 5 to 30.5 is ended by a touch and counts as 25 whole seconds. The long silence
  // between the last tap and 95.5 is not ended by one, so it adds nothing to sec_idle.
  WaitTill(30.5);
  player.Press({});
  for (int i = 0; i < 12; ++i) {  // a finger that moves is not idle
    player.Wait(2);
    player.MoveTo({static_cast<float>(i), 50});
  }
  player.Release();
  player.Tap(Vec2{});
  WaitTill(95.5);
  ModuleGameAnalytics::GameDone(GameParameterBuilder().Add("extra", 1));
  // The game is already reported as done, so leaving it writes no second line; in the next test
  // the two calls are the other way round, and again the first one wins.
  ModuleGameAnalytics::GameExit();
  EXPECT_THAT(notebook.lines,
              ElementsAre("game_start module=Test game_id=Test_A game_type=1/2 start_type=null",
                          "game_done game_id=Test_A game_type=1/2 module=Test start_type=null sec=95 sec_idle=25 "
                          "idle_count=1 extra=1"));
}

TEST_F(GameReports, WayInSubModuleAndInnerGame) {
  // These settings make up game_type: 2 and false give 3/1, where the test above, without them,
  // has 1/2.
  ManagerApp::Config()->SetAgeGroup(2);
  ManagerApp::Config()->SetHandSide(false);
  // The icon is remembered and becomes the start_type of what follows; without a click it is null,
  // as above.
  ModuleGameAnalytics::LobbyIconClick("fish", 3);
  ModuleGameAnalytics::GameStart(game, ModuleGameAnalytics::GetSubModuleName(game));
  ModuleGameAnalytics::InnerGameClick(game);
  // Two exits follow one click, and a single exit_test is written.
  ModuleGameAnalytics::InnerGameExit("test", "");
  ModuleGameAnalytics::InnerGameExit(game);
  ModuleGameAnalytics::GameExit();
  ModuleGameAnalytics::GameDone();
  std::string settings = " game_type=3/1 start_type=fish", times = " sec=0 sec_idle=0 idle_count=0";
  EXPECT_THAT(notebook.lines, ElementsAre("click_lobby_icon icon_id=fish count=3",
                                          "game_start module=Test game_id=Test_A" + settings + " sub_module=A",
                                          "click_test module=Test id=Test_A" + settings,
                                          "exit_test id=Test_A module=Test" + settings + times,
                                          "game_exit game_id=Test_A" + settings + " sub_module=A" + times));
}

// ---- the cloud

static std::vector<std::string> Sent(const std::string& file, const char* key) {
  std::string text;
  Files::Read("cloud/" + file, text);
  std::vector<std::string> sent;
  // Takes one field from each line of JSON. Text after the last newline is not counted as a
  // record.
  for (size_t at = 0, end; (end = text.find('\n', at)) != std::string::npos; at = end + 1)
    sent.push_back(Data::Parse(text.substr(at, end - at))[key].AsText());
  return sent;
}

TEST(CloudGate, LetsTheNewestHundredRecordsThroughOnceItOpens) {
  Player player;
  Ref<SceneObject> object = SceneObject::Create("Loggers");
  AnalyticsManager::RegisterEventListener(&*object->Add<CloudLogger>());
  CrashAnalyticsManager::RegisterEventListener(&*object->Add<CrashCloudLogger>());
  auto log = [](int i) {
    AnalyticsManager::LogEvent("e" + std::to_string(i));
    CrashAnalyticsManager::Log("m" + std::to_string(i));
  };
  // While the gate is closed, events and crash messages each keep their newest 100, here numbers
  // 50 to 149. Number 150 follows after the opening, which makes 101, and the record at position i
  // carries the number i + 50.
  for (int i = 0; i < 150; ++i) log(i);
  player.Wait(1);
  EXPECT_TRUE(Sent("events.jsonl", "event").empty());

  std::string heard;
  // This listener is there before the gate and is told in the second frame. The one added below,
  // when the answer is known, is called on the spot.
  CloudDependencyResolver::AddInitializationListener([&](bool available) { heard += available ? "yes " : "no "; },
                                                     true);
  Ref<CloudDependencyResolver> gate = SceneObject::Create("Gate")->Add<CloudDependencyResolver>();
  player.Step();
  EXPECT_EQ(heard, "") << "a frame after the answer";
  player.Step();
  EXPECT_EQ(heard, "yes ");
  EXPECT_FALSE(gate->Enabled());
  CloudDependencyResolver::AddInitializationListener([&](bool) { heard += "late"; }, true);
  EXPECT_EQ(heard, "yes late");

  player.Step(50);
  log(150);
  player.Wait(1);
  for (auto& [sent, letter] :
       {std::pair(Sent("events.jsonl", "event"), "e"), std::pair(Sent("crashes.jsonl", "message"), "m")}) {
    ASSERT_EQ(sent.size(), 101);
    for (int i = 0; i <= 100; ++i) EXPECT_EQ(sent[static_cast<size_t>(i)], letter + std::to_string(i + 50));
  }
  // Nothing here unregisters the two loggers by hand; the last event must still not reach them
  // once they are destroyed.
  Destroy(object);
  player.Step(2);
  log(151);  // nobody is left to hear it
}

TEST(CloudGate, HiddenBeforeItsReportItStaysSilent) {
  Player player;
  bool heard = false;
  CloudDependencyResolver::AddInitializationListener([&](bool) { heard = true; }, true);
  Ref<SceneObject> gate = SceneObject::Create("Gate");
  gate->Add<CloudDependencyResolver>();
  player.Step();
  // The report would come with the second frame, as in the test above. Hiding the gate after the
  // first one withholds it.
  gate->SetActive(false);
  player.Wait(1);
  EXPECT_FALSE(heard);
  EXPECT_FALSE(CloudDependencyResolver::IsInitializationFinished());
}

TEST(CloudGate, TypedEventsArriveAndAFailingRecordCostsOnlyItself) {
  struct Failing : IGameEvent {
    void InvokeLog(IEventLogger&) const override { throw std::runtime_error("the service is out of order"); }
  };
  Player player;
  Ref<CloudLogger> cloud = SceneObject::Create("Cloud")->Add<CloudLogger>();
  // Opens this logger directly, so no gate is needed, and the records are handed to it without the
  // manager.
  cloud->StartLogging(true);
  // The failing record goes first, so the other three would be missing if its exception ended the
  // sending.
  cloud->RecordEvent(std::make_shared<Failing>());
  cloud->RecordEvent(std::make_shared<StringEvent>("fed", "pet", "cat"));
  cloud->RecordEvent(std::make_shared<LongEvent>("counted", "birds", 5));
  cloud->RecordEvent(std::make_shared<DoubleEvent>("poured", "share", 0.5));
  player.Wait(1);
  std::string sent;
  Files::Read("cloud/events.jsonl", sent);
  for (auto parameter : {R"({"pet":"cat"})", R"({"birds":5})", R"({"share":0.5})"})
    EXPECT_THAT(sent, testing::HasSubstr(parameter));
  EXPECT_THAT(player.errors, ElementsAre("the service is out of order"));
}

}  // namespace lumo
