#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/cloud/cloud_dependency_resolver.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/core/server/server_data_load_manager.h"
#include "moody_server.h"

// The app asks its servers at each start and goes on without them.

namespace lumo {

using testing::ElementsAre;
using Mood = MoodyServer::Mood;

class TestUser : public AbstractUserData {
  FIELDS(AbstractUserData, token, signedIn)
  std::string token = "secret";
  bool signedIn = true;
  bool isUserSignedIn() const override { return signedIn; }
  std::string userEmail() const override { return "a@example.com"; }
  std::string userName() const override { return "Anna"; }
  std::string userID() const override { return "7"; }
  std::string rawToken() const override { return token; }
  STimeSpan tokenExpiresIn() const override { return STimeSpan::FromDouble(60); }
  bool GetRawUserToken(std::string& rawUserToken) const override {
    rawUserToken = token;
    return signedIn;
  }
};
REGISTER_TYPE(TestUser)

static const std::string kConfig = "/minigames.json", kInit = "/api/v1/minigames/init", kModules = "/modules.json";

class StartUp {
 public:
  StartUp() {
    server.pages[kConfig] = {R"({"ttl": 1, "v": 3, "modifyTime": 1700000000, "endpoint": ")" + server.Url() +
                             R"(", "transfer": true})"};
    server.pages[kInit] = {
        R"({"logins": [{"provider": "mail", "url": "https://example.com"}], "deviceId": "device-7", "config": ")" +
        server.Url(kModules) + R"(", "surveys": null, "newField": [1]})"};
    server.pages[kModules] = {
        R"({"modules": [{"moduleName": "Puzzles", "isEnable": true, "categoryList": [{"id": "animals"}], "deny": null}],
                                  "fairyTales": [{"id": "fox", "subtitles": ["a", "b"]}]})"};
  }
  void Start() {
    ASSERT_TRUE(player.LoadScene("TestMain"));
    manager = FindFirst<ServerDataLoadManager>();
    Set(manager, R"({"_abstractUserData": {"type": "TestUser"}})");
    Set(Assets::Find<ServerEnvironmentData>("ProductionServers"),
        "{\"_configUrlSchema\": \"" + server.Url("/{0}.json") + "\"}");
    for (auto& [page, answer] : answers) Set(answer, R"({"_timeout": 60})");  // the machine may be busy
  }
  float Fetch() {
    server.requests.clear();
    double start = Time::Now();
    manager->Initialize();
    RoutineHandle fetch = manager->StartRoutine(manager->StartFetchingServerData());
    EXPECT_TRUE(player.WaitUntil([&] { return !fetch.IsRunning(); }));
    return static_cast<float>(Time::Now() - start);
  }

  MoodyServer server;
  Player player;
  Ref<ServerDataLoadManager> manager;
  Ref<ServerConfigData> config = Assets::Find<ServerConfigData>("ServerConfigData");
  Ref<ServerInitData> init = Assets::Find<ServerInitData>("ServerInitData");
  Ref<ModuleConfig> modules = Assets::Find<ModuleConfig>("ModuleConfig");
  std::map<std::string, Ref<BaseRequestData>> answers{{kConfig, config}, {kInit, init}, {kModules, modules}};
};

struct Case {
  const char* name;
  Mood mood;
  std::string page;  // that is in this mood
  bool startedBefore;
  std::vector<std::string> requests;
  bool hasConfig, hasInit, hasModules;
};

void PrintTo(const Case& start, std::ostream* out) { *out << start.name; }

class StartUpMoods : public testing::TestWithParam<Case>, protected StartUp {};

TEST_P(StartUpMoods, EndsWithWhatThereIs) {
  auto& [name, mood, page, startedBefore, requests, hasConfig, hasInit, hasModules] = GetParam();
  Start();
  if (startedBefore) {
    Fetch();
    player.Wait(2);  // the configuration grows old
  }
  server.pages[page].mood = mood;
  if (mood == MoodyServer::kSlow) Set(answers[page], R"({"_timeout": 3})");
  if (mood == MoodyServer::kAway) server.Stop();
  EXPECT_LT(Fetch(), 1);
  EXPECT_EQ(server.Paths(), requests);
  EXPECT_EQ(config->isLoaded(), hasConfig);
  EXPECT_EQ(init->isLoaded(), hasInit);
  EXPECT_EQ(modules->isLoaded(), hasModules);
  EXPECT_EQ(init->logins.size(), hasInit ? 1 : 0) << "no entry stands twice";
  EXPECT_EQ(modules->fairyTales.size(), hasModules ? 1 : 0);
  EXPECT_THAT(player.errors, ElementsAre());
}

INSTANTIATE_TEST_SUITE_P(
    Table, StartUpMoods,
    testing::Values(
        Case{"Well", MoodyServer::kWell, kConfig, false, {kConfig, kInit, kModules}, true, true, true},
        Case{"WellAgain", MoodyServer::kWell, kConfig, true, {kConfig, kInit}, true, true, true},
        Case{"Slow", MoodyServer::kSlow, kConfig, false, {kConfig}, false, false, false},
        Case{"SlowAgain", MoodyServer::kSlow, kConfig, true, {kConfig}, false, true, true},
        Case{"Error", MoodyServer::kError, kConfig, false, {kConfig}, false, false, false},
        Case{"Broken", MoodyServer::kBroken, kConfig, false, {kConfig}, false, false, false},
        Case{"BrokenAgain", MoodyServer::kBroken, kConfig, true, {kConfig}, false, true, true},
        Case{"Away", MoodyServer::kAway, kConfig, false, {}, false, false, false},
        Case{"AwayAgain", MoodyServer::kAway, kConfig, true, {}, false, true, true},
        Case{"ErrorLater", MoodyServer::kError, kInit, false, {kConfig, kInit}, true, false, false},
        Case{"BrokenLaterAgain", MoodyServer::kBroken, kInit, true, {kConfig, kInit}, true, true, true},
        Case{"SlowAtLast", MoodyServer::kSlow, kModules, false, {kConfig, kInit, kModules}, true, true, false}),
    [](auto& info) { return std::string(info.param.name); });

class StartUpTest : public testing::Test, protected StartUp {};

TEST_F(StartUpTest, TellsServersWhoAsks) {
  Start();
  Fetch();
  const httplib::Request &first = server.requests[0], &second = server.requests[1];
  EXPECT_EQ(first.get_header_value("Accept-Language"), "en");
  EXPECT_EQ(first.get_header_value("X-User-Agent"), Http::Decode(BaseRequestHandler::GetDeviceAgent()))
      << "the server decodes it";
  EXPECT_EQ(first.get_header_value("Authorization"), "Bearer secret");
  EXPECT_FALSE(first.has_header("X-Device-Id"));
  EXPECT_EQ(second.get_header_value("X-Device-Key"), Device::Id());
  EXPECT_EQ(second.target, kInit + "?os=android");
  EXPECT_EQ(server.Header("X-Device-Id"), "device-7") << "known from the second answer on";
  EXPECT_EQ(server.Header("X-Client-Version"), Device::AppVersion());
}

TEST_F(StartUpTest, RequestsWhileOneRunsAddASingleOne) {
  Start();
  server.pages[kModules].text = "{}";
  manager->Initialize();
  for (int i = 0; i < 4; ++i) manager->StartFetchingData();
  player.Wait(2);
  EXPECT_THAT(server.Paths(), ElementsAre(kConfig, kInit, kModules, kInit, kModules));
  manager->SetActive(false);  // gives up, and can start anew
  manager->SetActive(true);
  manager->StartFetchingData();
  player.Wait(2);
  EXPECT_EQ(server.requests.size(), 7);
}

TEST_F(StartUpTest, GoesOnWithoutRemoteValues) {
  Start();
  FindObject("Cloud")->SetActive(false);  // it never answers
  EXPECT_NEAR(Fetch(), 10, 0.2);
  EXPECT_FALSE(RemoteConfigManager::IsLoadFinished());
  player.Wait(5.1f);
  EXPECT_TRUE(RemoteConfigManager::IsLoadFinished());
  bool value = false;
  EXPECT_TRUE(RemoteConfigManager::TryGetBool("rate_popup_state", value));
  EXPECT_TRUE(value) << "the default";
}

TEST_F(StartUpTest, ARemoteSwitchLeadsToTheDevelopmentServersNextTime) {
  Files::Write("cloud/remote_values.txt", "# mine\nserver_dev_env = true\n");
  Start();
  Set(Assets::Find<ServerEnvironmentData>("DevelopmentServers"),
      "{\"_configUrlSchema\": \"" + server.Url("/dev.json") + "\"}");
  Fetch();
  EXPECT_EQ(server.Paths()[0], kConfig);
  Fetch();
  EXPECT_EQ(server.Paths()[0], "/dev.json") << "though the configuration is fresh";
}

TEST_F(StartUpTest, ADeviceFindsBackFromDevelopmentServersThatAreGone) {
  for (std::string gone : {"", "http://127.0.0.1:9/dev.json"}) {
    Preferences::SetInt("remote_development_environment_pref", 1);
    Start();
    Set(Assets::Find<ServerEnvironmentData>("DevelopmentServers"), "{\"_configUrlSchema\": \"" + gone + "\"}");
    Fetch();
    EXPECT_TRUE(server.requests.empty());
    Fetch();
    EXPECT_EQ(server.Paths().at(0), kConfig) << gone;
    player.Wait(2);  // it grows old
  }
}

TEST_F(StartUpTest, NoDateOfTheFutureFreezesTheConfiguration) {
  std::string& answer = server.pages[kConfig].text;
  answer.insert(1, R"("lastUpdateTime": 4102444800, )");  // from the server itself
  Start();
  Fetch();
  player.Wait(2);
  Fetch();
  EXPECT_EQ(server.Paths()[0], kConfig);
  config->lastUpdateTime = SDateTime::FromLong(4102444800, DateTimeKind::Utc);  // the device's clock was ahead
  config->SaveDataToMemory();
  Fetch();
  EXPECT_EQ(server.Paths()[0], kConfig);
}

TEST_F(StartUpTest, NoOtherServerNamesTheAddressesThatLearnWhoAsks) {
  Start();
  for (const std::string& page : {kInit, kConfig}) {
    const std::string moved = server.Url(page + "/moved");
    server.pages[page + "/moved"] = server.pages[page];
    server.pages[page].movedTo = std::string(moved).replace(7, 9, "localhost");
    player.Wait(2);  // an earlier configuration grows old
    Fetch();
    EXPECT_EQ(server.Paths().back(), page);
    EXPECT_FALSE(answers[page]->isLoaded());
    server.pages[page].movedTo = moved;
    Fetch();
    EXPECT_TRUE(answers[page]->isLoaded()) << "its own server may move it";
  }
}

TEST_F(StartUpTest, ADeviceIdWithALineBreakIsRefusedWhenItComes) {
  server.pages[kInit].text.replace(server.pages[kInit].text.find("device-7"), 8, R"(7\nX-Admin: yes)");
  Start();
  Fetch();
  EXPECT_TRUE(init->isLoaded() && modules->isLoaded()) << "the other answers come all the same";
  EXPECT_FALSE(server.requests.back().has_header("X-Admin"));
}

TEST_F(StartUpTest, AddressesHoldWhatWasTypedAsOneValue) {
  auto environment = Assets::Find<ServerEnvironmentData>("ProductionServers");
  EXPECT_EQ(environment->GetCreateEmailAccountURL("https://a", "en", "a+b&admin=1@example.com"),
            "https://a/account/create?lang=en&username=a%2Bb%26admin%3D1%40example.com&os=android");
  EXPECT_EQ(environment->GetForgetPasswordURL("https://a", "en", "{0}"),
            "https://a/account/reset?lang=en&username=%7B0%7D&os=android");
}

// ---- answers that aren't as they should be

class TestAnswer : public BaseRequestData {
  FIELDS(BaseRequestData)
  std::string text;
  void JsonForm(JsonFields& json) override {
    BaseRequestData::JsonForm(json);
    json("text", text);
  }
  bool ValidateDeserializedData() override { return !text.empty(); }
  void ResetData() override { text.clear(), _isDataLoadSuccessfull = false; }
};
REGISTER_TYPE(TestAnswer)

TEST_F(StartUpTest, OnlyValidAnswersReplaceTheKeptOne) {
  struct Case {
    const char* method;
    int status;
    std::string body;
    const char* text;
  };
  std::string many = R"({"text": "many", "all": [0)";
  for (int i = 0; i < 30'000; ++i) many += ",0";
  Start();
  BaseRequestHandler::SetInitData(init);
  BaseRequestHandler::SetUserData(MakeAsset<TestUser>(R"({"type": "TestUser", "signedIn": false})"));
  auto answer = MakeAsset<TestAnswer>(R"({"type": "TestAnswer", "_serializationKey": "answer"})");
  answer->name = "Answer";
  std::string kept;
  for (auto& [method, status, body, text] :
       {Case{"GET", 200, R"({"text": "one"})", "one"}, Case{"GET", 500, R"({"text": "two"})", "two"},
        Case{"GET", 404, R"({"text": "three"})", "two"}, Case{"GET", 200, R"({"text": ""})", "two"},
        Case{"GET", 200, R"({"text": 5)", "two"}, Case{"GET", 200, std::string(200'000, '['), "two"},
        Case{"GET", 200, many + "]}", "two"}, Case{"GET", 403, "no", "two"},
        Case{"POST", 401, R"({"text": "four"})", "four"}, Case{"POST", 404, R"({"text": "five"})", "five"},
        Case{"POST", 200, "", "five"}}) {
    server.pages["/answer"] = {body, MoodyServer::kWell, status};
    bool isPost = std::string(method) == "POST";
    manager->StartRoutine(isPost ? answer->PostDataToServer(server.Url("/answer"), "{\"a\": 1}")
                                 : answer->GetDataFromServer(server.Url("/answer")));
    player.Step(5);
    EXPECT_EQ(server.requests.back().method, method);
    EXPECT_EQ(server.Header("Content-Type"), isPost ? "application/json" : "");
    EXPECT_FALSE(server.requests.back().has_header("Authorization")) << "nobody is signed in";
    EXPECT_EQ(answer->text, text) << method << status << body;
    EXPECT_TRUE(answer->isLoaded());
    answer->ResetData();
    answer->LoadDataFromMemory();
    EXPECT_EQ(answer->text, text);
  }
  EXPECT_THAT(player.warnings, testing::Contains("Unable To Validate Answer While Loading From Server"));
}

}  // namespace lumo
