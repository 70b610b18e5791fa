#include <filesystem>

#include "account/sign_in/manager_registration.h"
#include "account/sign_in/pop_up_registration.h"
#include "framework/core/application_config.h"
#include "parent.h"
#include "trouble.h"

namespace lumo {

using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;

class SignIn : public testing::Test, protected Parent {
 protected:
  // Whatever happened: no log and no file holds a token or a password in the clear.
  ~SignIn() override {
    player.Wait(1);
    Preferences::Save();
    std::string all;
    for (auto& lines : {player.errors, player.warnings, player.infos})
      for (auto& line : lines) all += line + "\n";
    for (auto& entry : std::filesystem::recursive_directory_iterator(Files::DataFolder()))
      if (entry.is_regular_file()) all += Kept(std::filesystem::relative(entry.path(), Files::DataFolder()));
    for (auto secret : {"head.", "SIGNATURE", "hunter2"}) EXPECT_EQ(all.find(secret), std::string::npos) << secret;
  }
  static std::string Link(const std::string& rest) {
    return ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->GetBundleID() + "://" + rest;
  }
  void Open() { PopUp_Registration::Activate(true, false, "lobby"); }
  void SignInByMail() {
    Type("Address", "anna@example.com");
    Type("Password", "hunter2");
    Press("Submit");
  }
};

TEST_F(SignIn, OnlyAReadableTokenThatHoldsSignsIn) {
  std::string later = std::to_string(static_cast<int64_t>(Time::Unix()) + 100);
  std::pair<std::string, bool> tokens[] = {
      {TokenFor(1) + "#_=_", true},
      {Token(R"({"name": "???>>>~~", "new": [1], "exp": )" + later + "}"), true},
      {TokenFor(-0.001), false},
      {TokenFor(1) + ".more", false},
      {"head..SIGNATURE", false},
      {"head.!!!.SIGNATURE", false},
      {Token("no JSON"), false},
      {Token(R"({"sub": "77"})"), false},
      {Token(R"({"exp": )" + later + ".5}"), false},
      {Token(R"({"aud": ["a"], "exp": )" + later + "}"), false},
  };
  for (auto& [token, holds] : tokens) {
    user->UpdateUserToken(TokenFor(9));
    EXPECT_EQ(user->UpdateUserToken(token), holds) << token;
    user->LoadDataFromMemory();
    EXPECT_EQ(user->isUserSignedIn(), holds) << token;
    EXPECT_EQ(user->rawToken(), holds ? token.substr(0, token.find('#')) : "");
  }
}

TEST_F(SignIn, ItsTextTellsWhoItIsAndHidesTheToken) {
  user->UpdateUserToken(Token(R"({"name": "Anna", "sub": "77", "email": "anna@example.com", "exp": 4000000000})"));
  EXPECT_EQ(user->ToString(),
            "userName Anna\nuserEmail anna@example.com\nuserID 77\nnotValidBefore 0001-01-01 00:00:00\n"
            "expirationTime 2096-10-02 07:06:40\nissuedAtTime 0001-01-01 00:00:00");
}

TEST_F(SignIn, TheFormIsFilledFromTheKeyboardAlone) {
  Start();
  Open();
  Press("Address");
  PasteText("  anna@example.com\n");
  SubmitTyped();
  TypeText("hunter2");
  auto textOf = [](const char* field) { return FindObject(field)->Get<InputField>()->text; };
  EXPECT_EQ(textOf("Address"), "anna@example.com");
  EXPECT_EQ(textOf("Password"), "hunter2");
  MoveToNextField(true);
  EXPECT_EQ(InputField::Focused()->Name(), "Address");
}

TEST_F(SignIn, KnowsAnAddress) {
  for (auto good : {"a@b", " a.b+c@d.org ", "Anna <a@b.org>", "\"a b\"@c.org", "a@[10.0.0.1]", "ანა@მაგ.ge"})
    EXPECT_TRUE(UserCredential{.Email = good}.IsValid()) << good;
  for (auto bad : {"", "a", "a@", "@b", "a b@c", "a..b@c", "a@b.", "a@b@c", "\"a@b"})
    EXPECT_FALSE(UserCredential{.Email = bad}.IsValid()) << bad;
}

TEST_F(SignIn, WithoutAServerNothingIsOffered) {
  StartWithoutServer();
  player.Wait(1);
  EXPECT_FALSE(FindObject("SignIn"));
  Open();
  EXPECT_FALSE(FindFirst<PopUp_Registration>());
}

TEST_F(SignIn, WhoTriesAgainFindsAServerThatIsBack) {
  server.pages["/minigames.json"].mood = MoodyServer::kError;
  Start();
  Open();
  player.Wait(1);
  EXPECT_TRUE(Sees("Something went wrong"));
  server.pages["/minigames.json"].mood = MoodyServer::kWell;
  Press("Submit");
  EXPECT_TRUE(Sees("New here? Create an account"));
}

TEST_F(SignIn, ByMailFromTheLobbyAndOutAgain) {
  server.pages[kLogin] = {R"({"error": true, "errors": {"Password": "That is not it"}, "got": "hunter2"})",
                          MoodyServer::kWell, 400};
  Start();
  Press("SignIn");
  PassTheGate();
  EXPECT_TRUE(FindObject("Google") && FindObject("Apple"));
  EXPECT_FALSE(FindObject("Facebook") || FindObject("Email"));
  auto isAppleFirst = [] {
    return FindObject("Apple")->transform->Position().y > FindObject("Google")->transform->Position().y;
  };
  EXPECT_FALSE(isAppleFirst());
  FindFirst<SignPanelBehaviour>()->SortSignInButtonsInHierarchy(Provider::Apple);
  player.Step();
  EXPECT_TRUE(isAppleFirst());
  Press("Submit");
  EXPECT_TRUE(Sees("Please fill in this field"));
  EXPECT_TRUE(RequestsTo(kLogin).empty());

  SignInByMail();
  EXPECT_EQ(RequestsTo(kLogin).at(0).body,
            R"({"username":"anna@example.com","password":"hunter2","HasPassword":true})");
  EXPECT_TRUE(Sees("That is not it"));
  EXPECT_EQ(FindObject("Password")->Get<Image>()->sprite->name, "parent_field_wrong");
  EXPECT_EQ(FindObject("Address")->Get<Image>()->sprite->name, "field");
  Type("Password", "!");
  EXPECT_FALSE(Sees("That is not it"));

  server.pages[kLogin] = {"{\"token\": \"" + TokenFor(30) + "\"}"};
  Press("Submit");
  EXPECT_TRUE(Sees("You've successfully signed in"));
  Press("Continue");
  EXPECT_TRUE(Sees("anna") && Sees("anna@example.com"));
  Press("Continue");
  EXPECT_FALSE(FindFirst<PopUp_Registration>());

  Press("Profile");
  PassTheGate();
  Press("SignOut");
  EXPECT_FALSE(user->isUserSignedIn());
  EXPECT_EQ(FindObject("Password")->Get<InputField>()->text, "");
  EXPECT_THAT(Events(), IsSupersetOf({"sign_in_show lobby", "sign_in_done lobby Email 77", "sign_out lobby Email 77"}));
  EXPECT_EQ(Preferences::GetInt("RegistrationLogedInUserCount"), 1);
}

TEST_F(SignIn, NewAccountsAndPasswordsAreMadeOnTheServersPages) {
  Start();
  Open();
  Type("Address", "a&b@c.org");
  Press("Forgot");
  Press("Switch");
  Press("Submit");
  EXPECT_THAT(OpenedPages(), Not(HasSubstr("/new")));
  Type("Address", "d@e.org");
  Press("Submit");
  EXPECT_THAT(OpenedPages(), HasSubstr("/reset?l=en&username=a%26b%40c.org"));
  EXPECT_THAT(OpenedPages(), HasSubstr("/new?l=en&username=d%40e.org"));
}

TEST_F(SignIn, ALinkCountsOnlyWhileTheAppWaitsForIt) {
  Start();
  std::string done = "loginDone?token=" + TokenFor(30);
  DeviceServices::ReceiveLink(Link(done));
  PopUp_Registration::Activate(false, true, "from_pw");
  Press("Google");
  EXPECT_EQ(OpenedPages(), "");
  PassTheGate();
  EXPECT_THAT(OpenedPages(), HasSubstr("https://example.com/g"));
  DeviceServices::ReceiveLink("https://example.com/" + done);
  DeviceServices::ReceiveLink(Link(done + "&token=2"));
  EXPECT_FALSE(user->isUserSignedIn());

  LeaveAndComeBack();
  DeviceServices::ReceiveLink(Link(done + "#_=_"));
  EXPECT_TRUE(Sees("anna@example.com") && player.Heard("fx_successhigh2"));
  DeviceServices::ReceiveLink(Link("loginFail?error=x"));
  EXPECT_TRUE(user->isUserSignedIn());
  Press("NotMe");
  EXPECT_FALSE(user->isUserSignedIn());
}

TEST_F(SignIn, TheServerOpensOnlySafePages) {
  Start();
  auto init = Assets::Find<ServerInitData>("ServerInitData");
  for (std::string page : {"file:///etc/passwd", "http://example.com/g", "com.lumo.toddler://loginDone?token=1"}) {
    init->logins = {{"Google", page}};
    init->ResetUrl = page;
    Open();
    Press("Google");
    Type("Address", "anna@example.com");
    Press("Forgot");
    Press("Close");
    EXPECT_EQ(OpenedPages(), "") << page;
  }
}

TEST_F(SignIn, ALinkAfterAnAbandonedTryIsAStrangers) {
  Start();
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"closed", [this] { Press("Close"); }},
      {"too late", [this] { player.Running().Step(15 * 60); }},
      {"opened anew by hand", [] { FindFirst<RegistrationDeepLinkListener>()->Listen(); }}};
  for (auto& [way, abandon] : ways) {
    Open();
    Press("Google");
    LeaveAndComeBack();
    abandon();
    DeviceServices::ReceiveLink(Link("loginDone?token=" + TokenFor(30)));
    EXPECT_FALSE(user->isUserSignedIn()) << way;
  }
}

TEST_F(SignIn, AnAbandonedOrFailedBrowserLeadsBack) {
  Start();
  Open();
  Press("Apple");
  EXPECT_TRUE(FindObject("Holder")) << "the overlay";
  LeaveAndComeBack();
  EXPECT_FALSE(FindObject("Holder"));
  DeviceServices::ReceiveLink(Link("loginFail?error=denied"));
  EXPECT_TRUE(Sees("Error: Sign in failed"));
  Press("Submit");
  EXPECT_THAT(Events(), IsSupersetOf({"sign_in_fail user cancel", "sign_in_show profile_popup"}));
  Device::PretendOffline(true);
  Press("Apple");
  EXPECT_TRUE(Sees("No internet connection"));
}

TEST_F(SignIn, ABrowserThatNobodySawTurnsNoGameRound) {
  Start();
  Open();
  Press("Google");  // it opened behind the app
  player.Wait(3);
  Press("Close");
  Device::SetScreenOrientation(Orientation::Portrait);  // two children play
  LeaveAndComeBack();
  EXPECT_EQ(Device::ScreenOrientation(), Orientation::Portrait);
}

struct LaunchedByALink {
  LaunchedByALink() {
    DeviceServices::ReceiveLink("com.lumo.toddler://loginDone?token=" +
                                Parent::Token(R"({"email": "anna@example.com", "exp": 9000000000})"));
  }
};
class SignInAtLaunch : protected LaunchedByALink, public SignIn {};

TEST_F(SignInAtLaunch, TheLinkMayStartTheAppAnew) {
  auto edition = ApplicationConfigProvider::DefaultInstance()->CurrentConfig();
  edition->TryGetPlatformSpecificData()->_bundleID = "com.lumo.toddler";
  RegistrationDeepLinkListener::BeginWaiting();
  Preferences::SetSecret(GameUserDataSO::UserDataPrefID, R"({"_signInProvider": 2})");
  Start();
  EXPECT_TRUE(user->isUserSignedIn());
  EXPECT_EQ(user->singInProvider(), Provider::Google);
  EXPECT_TRUE(Sees("anna@example.com") && FindObject("NotMe")) << "whose account it is";
}

TEST_F(SignIn, TheStartRenewsOnlyWhatSoonExpires) {
  std::string fresh = TokenFor(30, "FRESH");
  server.pages[kRefresh] = server.pages[kTransfer] = {"{\"token\": \"" + fresh + "\"}"};
  Start();
  auto startAgain = [&](const std::string& token) {
    user->UpdateUserToken(token);
    server.requests.clear();
    auto manager = FindFirst<ManagerRegistration>();
    manager->StartRoutine(manager->StartFetchingRegistrationData());
    player.Wait(1);
  };
  startAgain(TokenFor(4.1));
  EXPECT_TRUE(server.requests.empty());
  std::string old = TokenFor(3.9);
  startAgain(old);
  EXPECT_EQ(RequestsTo(kRefresh).at(0).get_header_value("Authorization"), "Bearer " + old);
  EXPECT_EQ(user->rawToken(), fresh);

  user->isTokenTransferred = true;
  startAgain(old);
  EXPECT_THAT(server.Paths(), testing::ElementsAre(kTransfer));
  EXPECT_EQ(user->rawToken(), fresh);
  EXPECT_EQ(Preferences::GetInt("RegistrationLogedInUserCount"), 0);

  user->isTokenTransferred = false;
  user->SetUserSignInDirty();
  startAgain(old);
  EXPECT_TRUE(server.requests.empty());
  EXPECT_FALSE(user->isUserSignedIn());
}

TEST_F(SignIn, AnAnswerWithoutATokenSignsNobodyOut) {
  server.pages[kRefresh] = server.pages[kTransfer] = {R"({"status": "maintenance"})"};
  Start();
  const std::string token = TokenFor(1);
  for (bool isBrought : {false, true}) {
    user->UpdateUserToken(token);
    user->isTokenTransferred = isBrought;
    auto manager = FindFirst<ManagerRegistration>();
    manager->StartRoutine(manager->StartFetchingRegistrationData());
    player.Wait(1);
    EXPECT_EQ(user->rawToken(), token) << isBrought;
  }
}

TEST_F(SignIn, AClockThatWasAheadForOneStartForgetsNobody) {
  constexpr double threeSeconds = 3.0 / (24 * 60 * 60);
  const std::string token = TokenFor(threeSeconds);
  user->UpdateUserToken(token);
  player.Wait(4);
  user->UpdateUserState();
  EXPECT_EQ(user->rawToken(), "");
  user->LoadDataFromMemory();  // as the next start does
  EXPECT_EQ(user->rawToken(), token);
}

TEST_F(SignIn, TheServerMayDemandAnUpdate) {
  SetInitAnswer(R"("update": true,)");
  Start();
  EXPECT_TRUE(Sees("A new version is here"));
  Press("Submit");
  EXPECT_EQ(OpenedPages(), "");
  PassTheGate();
  EXPECT_THAT(OpenedPages(), HasSubstr("apps/com.lumo."));
  EXPECT_TRUE(Sees("A new version is here")) << "it stays";
}

TEST_F(SignIn, DeletionAsksFirstAndSignsOut) {
  server.pages[kDelete] = {""};
  user->UpdateUserToken(TokenFor(30));
  Start();
  Open();
  Press("DeleteAccount");
  Press("Cancel");
  EXPECT_TRUE(RequestsTo(kDelete).empty());
  Press("DeleteAccount");
  Press("Delete");
  EXPECT_TRUE(Sees("Your account is deleted"));
  EXPECT_THAT(RequestsTo(kDelete).at(0).get_header_value("Authorization"), HasSubstr("SIGNATURE"));
  Press("Ok");
  EXPECT_TRUE(FindObject("SignInPanel"));
  EXPECT_THAT(Events(), Contains("sign_in_show delete_user_popup"));
}

TEST_F(SignIn, AProfileThatOpenedByItselfAsksTheGateBeforeDeletion) {
  user->UpdateUserToken(TokenFor(30));
  Start();
  PopUp_Registration::Activate(false, true, "from_pw");
  Press("DeleteAccount");
  EXPECT_FALSE(FindObject("Delete"));
  PassTheGate();
  EXPECT_TRUE(FindObject("Delete"));
}

TEST_F(SignIn, APopUpThatOpenedByItselfAsksTheGateBeforeEachOfTheServersPages) {
  Start();
  PopUp_Registration::Activate(false, true, "from_pw");
  for (std::string page : {"/reset", "/new"}) {
    if (page == "/new") Press("Switch");
    Type("Address", "anna@example.com");
    Press(page == "/new" ? "Submit" : "Forgot");
    EXPECT_THAT(OpenedPages(), Not(HasSubstr(page)));
    PassTheGate();
    EXPECT_THAT(OpenedPages(), HasSubstr(page));
  }
}

class SignInTrouble : public SignIn, public testing::WithParamInterface<Trouble> {
 protected:
  void MakeTrouble(const std::string& path) {
    bool isCut = GetParam().mood == MoodyServer::kBroken;
    GetParam().Befall(server, path, isCut ? "{\"token\": \"" + TokenFor(30) + "\"}" : "{}");
    Set(FindFirst<ManagerRegistration>(), R"({"_tokenRequestData": {"type": "TokenRequestData", "_timeout": 2},
                                              "_tokenTransferData": {"type": "TokenTransferData", "_timeout": 2},
                                              "_deleteAccountDataSO": {"type": "DeleteAccountDataSO", "_timeout": 2}})");
    Set(Assets::Find<ManualSignInPostDataSO>("EmailSignInAnswer"), R"({"_timeout": 2})");
  }
};

TEST_P(SignInTrouble, ARefreshKeepsTheParentSignedIn) {
  Start();
  std::string token = TokenFor(1);
  user->UpdateUserToken(token);
  MakeTrouble(kRefresh);
  auto manager = FindFirst<ManagerRegistration>();
  RoutineHandle run = manager->StartRoutine(manager->StartFetchingRegistrationData());
  EXPECT_TRUE(player.WaitUntil([&] { return !run.IsRunning(); }));
  EXPECT_EQ(user->rawToken(), token);
}

TEST_P(SignInTrouble, ATransferIsTriedAgainAtTheNextStart) {
  Start();
  std::string token = TokenFor(30, "BROUGHT");
  user->UpdateUserToken(token);
  user->isTokenTransferred = true;
  MakeTrouble(kTransfer);
  auto manager = FindFirst<ManagerRegistration>();
  RoutineHandle run = manager->StartRoutine(manager->StartFetchingRegistrationData());
  EXPECT_TRUE(player.WaitUntil([&] { return !run.IsRunning(); }));
  EXPECT_EQ(RequestsTo(kTransfer).size(), GetParam().mood == MoodyServer::kAway ? 0u : 1u);
  EXPECT_EQ(user->rawToken(), token);
  EXPECT_TRUE(user->isTokenTransferred);
}

TEST_P(SignInTrouble, ASignInEndsWithAMessageAndAWayBack) {
  Start();
  MakeTrouble(kLogin);
  Open();
  SignInByMail();
  EXPECT_TRUE(player.WaitUntil([] { return Sees("Something went wrong"); }));
  Press("Submit");
  EXPECT_TRUE(FindObject("Address"));
  EXPECT_FALSE(user->isUserSignedIn());
}

TEST_P(SignInTrouble, ADeletionSaysThatItFailed) {
  if (GetParam().mood == MoodyServer::kBroken) return;  // only its status counts
  user->UpdateUserToken(TokenFor(30));
  Start();
  MakeTrouble(kDelete);
  Open();
  Press("DeleteAccount");
  Press("Delete");
  EXPECT_TRUE(player.WaitUntil([] { return static_cast<bool>(FindObject("Failed")); }));
  Press("Ok");
  EXPECT_TRUE(Sees("anna@example.com"));
}

INSTANTIATE_TEST_SUITE_P(, SignInTrouble, testing::ValuesIn(kTroubles), testing::PrintToStringParamName());

}  // namespace lumo
