/*
 * Puts a mark into the platform's store and into PlayerPreferences, saves both and reports times
 * and errors to analytics. The first round starts once the cloud is available; TestAgain follows
 * ten seconds later, first loading the own store with long texts. The suffix keeps the keys and
 * properties of the two rounds apart.
 */
#include "framework/unused/preference_file/serialization_tester.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/cloud/cloud_dependency_resolver.h"
#include "framework/core/date_time.h"
#include "framework/unused/preference_file/player_preferences.h"

namespace lumo {

REGISTER_TYPE(SerializationTester)

static const std::string kMark = "player_pref_save_test_key";

static void TellTime(const std::string& property) {
  AnalyticsManager::SetProperty(property, DateTime::Now().ToText().substr(11, 5));
}

static void TestPlatformStore(const std::string& suffix) {
  if (Preferences::GetInt(kMark + suffix) == 0) Preferences::SetInt(kMark + suffix, 1);
  Preferences::Save();
  TellTime("app_pp_test" + suffix);
}

static void TestOwnStore(const std::string& suffix) {
  // GetInt adds a missing key with 0, so the mark becomes 1 on the first run, and a run that has
  // loaded it changes nothing.
  if (PlayerPreferences::GetInt(kMark + suffix, 0) == 0) PlayerPreferences::SetInt(kMark + suffix, 1);
  PlayerPreferences::Save();
  TellTime("custom_pp_test" + suffix);
  // The save asked for above may still be under way, so saveError can belong to an earlier one.
  const std::string &loadError = PlayerPreferences::PrefLoadError(), &saveError = PlayerPreferences::PrefSaveError();
  if (!loadError.empty()) AnalyticsManager::SetProperty("pref_load_error" + suffix, loadError);
  if (!saveError.empty()) AnalyticsManager::SetProperty("pref_save_error" + suffix, saveError);
}

static std::string LongText() {
  static const std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  std::string text;
  // A hundred runs of ten equal characters make 1000.
  for (int i = 0; i < 100; ++i) text += std::string(10, Random::Element(letters));
  return text;
}

void SerializationTester::OnFirstFrame() {
  CloudDependencyResolver::AddInitializationListener({this, &SerializationTester::OnCloudInitialized}, true);
}

void SerializationTester::OnCloudInitialized(bool available) {
  if (!available) return;
  TestPlatformStore("_t1");
  TestOwnStore("_t1");
  StartRoutine(TestAgain());
}

Routine SerializationTester::TestAgain() {
  co_await Seconds(10);
  for (std::string key : {"test1", "test2", "test3"}) PlayerPreferences::SetString(key, LongText());
  PlayerPreferences::Save();
  // While the first save is under way, this one takes the _SaveAfterFinish path and makes OnSaved
  // start another.
  PlayerPreferences::Save();
  TestPlatformStore("_t2");
  co_await Seconds(1);
  TestOwnStore("_t2");
}

}  // namespace lumo
