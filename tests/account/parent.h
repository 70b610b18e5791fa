#pragma once

#include <gmock/gmock.h>

#include "../framework/moody_server.h"
#include "../play/gate.h"
#include "account/promotion/community_popup.h"
#include "account/promotion/geo_promotion_popup.h"
#include "account/sign_in/user_data.h"
#include "engine/core/base64.h"
#include "engine/player/player.h"
#include "framework/core/application_config.h"
#include "framework/core/server/server_data_load_manager.h"
#include "framework/core/support_report.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo {

// A parent at the pop-ups, with the maker's server on this machine.
class Parent {
 public:
  static inline const std::string kApi = "/api/v1/minigames", kInit = kApi + "/init", kLogin = kApi + "/login/email",
                                  kRefresh = kApi + "/token/refresh", kTransfer = kApi + "/token/transfer",
                                  kDelete = kApi + "/account/delete";

  enum class Addresses { Set, Unset };  // of the store, the maker's pages and the support

  explicit Parent(AppOptions options = Player::Quiet(), Addresses addresses = Addresses::Set)
      : player(std::move(options)) {
    if (addresses == Addresses::Set) SetAddressesInData();
    server.pages["/minigames.json"] = {R"({"ttl": 999, "v": 1, "transfer": true, "endpoint": ")" + server.Url() +
                                       "\"}"};
    SetInitAnswer("");
  }
  void SetInitAnswer(const std::string& more) {
    server.pages[kInit] = {StringUtils::Fill(
        R"({"logins": [{"provider": "Google", "url": "https://example.com/g"}, {"provider": "Apple", "url": "https://example.com/a"},
                       {"provider": "facebook", "url": "https://example.com/f"}], {1}
            "registration": "https://example.com/new?l=en", "reset": "https://example.com/reset?l=en", "config": "{0}/modules",
            "surveys": {"questions": "{0}/questions", "answers": "{0}/answers"}})",
        {server.Url(), more})};
  }

  static void SetAddressesInData() {
    Set(Assets::Find<StoreAccessConfig>("Stores"),
        R"({"_storeConfigDataList": [{"Platform": "Linux", "StoreUrlSchema": "https://example.com/apps/{0}"}]})");
    for (auto& link : Assets::Find<ShareLinksConfig>("ShareLinks")->arrayDataShareLinks)
      link.shareSimple = "https://example.com/apps";
    for (auto edition : {"ToddlerEditionAndroid", "MiniGamesEditionAndroid"})
      Set(Assets::Find<PlatformSpecificData>(edition),
          R"({"_privacyPolicyUrl": "https://example.com/privacy", "_termsOfUseUrl": "https://example.com/terms"})");
  }
  static void SetAddressesInScene() {
    Set(MailReportSystem::Instance(), R"({"_supportAddress": "support@example.com"})");
    PopupManager::GetPopup<CommunityPopup>(
        [](Ref<CommunityPopup> popup) { Set(popup, R"({"_facebookPageUrl": "https://example.com/community"})"); });
    PopupManager::GetPopup<GeoPromotionPopup>([](Ref<GeoPromotionPopup> popup) {
      Set(popup, R"({"_messengerUrl": "https://example.com/messages", "_careersUrl": "https://example.com/careers"})");
    });
  }

  void StartWithoutServer() {
    ASSERT_TRUE(player.LoadScene("Parents"));
    SetAddressesInScene();
  }
  void Start() {
    StartWithoutServer();
    Set(Assets::Find<ServerEnvironmentData>("ProductionServers"),
        "{\"_configUrlSchema\": \"" + server.Url("/{0}.json") + "\"}");
    Ref<ServerDataLoadManager> manager = FindFirst<ServerDataLoadManager>();
    manager->Initialize();
    manager->StartFetchingData();
    player.Wait(2);
  }

  static std::string Token(const std::string& claims, const std::string& signature = "SIGNATURE") {
    std::string middle = ToBase64(claims);
    std::erase(middle, '=');
    std::ranges::replace(middle, '+', '-');
    std::ranges::replace(middle, '/', '_');
    return "head." + middle + "." + signature;
  }
  static std::string TokenFor(double days, const std::string& signature = "SIGNATURE") {
    auto expiry = static_cast<int64_t>(Time::Unix() + days * 24 * 60 * 60);
    return Token(R"({"sub": "77", "email": "anna@example.com", "exp": )" + std::to_string(expiry) + "}", signature);
  }

  // With a finger, so whatever covers it gets the tap.
  void Press(const std::string& name) {
    player.Wait(0.4f);
    Ref<SceneObject> button = FindObject(name);
    ASSERT_TRUE(button) << name << " is not shown";
    player.Tap(button);
    player.Wait(0.3f);
  }
  void Type(const std::string& field, const std::string& text) {
    Press(field);
    ASSERT_TRUE(InputField::Focused()) << field;
    InputField::Focused()->Type(text);
  }
  void PassTheGate() { lumo::PassTheGate(player); }
  static void LeaveAndComeBack() {
    App::SetFocused(false);
    App::SetFocused(true);
  }

  static bool Sees(const std::string& text) {
    return std::ranges::any_of(FindAll<Label>(), [&](auto& label) { return label->Enabled() && label->text == text; });
  }
  static std::string Kept(const std::string& file) {
    std::string text;
    Files::Read(file, text);
    return text;
  }
  static std::string OpenedPages() { return Kept("device/opened_urls.json"); }
  // Each as its name and its own parameters' values: "show_share lobby".
  std::vector<std::string> Events() {
    player.Wait(1);
    std::vector<std::string> events;
    std::istringstream lines(Kept("cloud/events.jsonl"));
    for (std::string line; std::getline(lines, line);) {
      Data event = Data::Parse(line);
      std::string& text = events.emplace_back(event["event"].AsText());
      for (auto& [name, value] : event["parameters"].Members())
        text += " " + (value.IsText() ? value.AsText() : value.ToText());
    }
    return events;
  }
  std::vector<httplib::Request> RequestsTo(const std::string& path) const {
    std::vector<httplib::Request> found;
    std::ranges::copy_if(server.requests, std::back_inserter(found), [&](auto& each) { return each.path == path; });
    return found;
  }

  MoodyServer server;
  Player player;
  Ref<GameUserDataSO> user = Assets::Find<GameUserDataSO>("SignedInParent");
};

}  // namespace lumo
