/*
 * Takes test families from the first frame to their variants or their defaults. StartTests
 * initializes the families, waits for the remote values, then lets GenerateTestData turn each text
 * under a family's prefix into a RemoteTestData and hand the list over. ValidateTests runs last
 * and reports families that don't have exactly one variant with data. A family's activation state
 * is a persistent integer bound in Initialize, so Initialize must come before Activate or
 * SetToDefault.
 */
#include "framework/core/remote/remote_test.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/manager_time.h"
#include "framework/core/remote/remote_config_manager.h"

namespace lumo {

REGISTER_TYPE(FakeTest)
REGISTER_TYPE(FaceRemoteTestData)
REGISTER_TYPE(FakeRemoteTestDataProvider)
REGISTER_TYPE(RemoteTestAnalyticsHandler)
REGISTER_TYPE(RemoteTestManager)

static bool SaysNothing(const std::string& text) {
  return text.find_first_not_of(" \t\r\n") == std::string::npos || text == "null" || text == "Null" ||
         text == "undefined";
}

RemoteTestData RemoteTestData::CreateFromJSON(const std::string& testName, const std::string& jsonString) {
  RemoteTestData test;
  // Blank text or a word for null gives a variant with HasData false and no warning. The words
  // must match exactly: " null" with a leading space still goes to the parser.
  if (!SaysNothing(jsonString)) {
    try {
      ReadContext context;
      context.ignoreUnknown = true;
      ValueCodec<RemoteTestData>::Read(test, Data::Parse(jsonString), context);
      if (!test.Data.IsObject() && !test.Data.IsNull()) throw DataError("\"Data\" is not an object");
      test.HasData = true;
    } catch (const std::exception& error) {
      Log::Warning("Unable To Deserialize Test Data For TestJson, TestName: " + testName +
                   ", JsonToParse: " + jsonString + ", Error: " + error.what());
      // Reading may have filled some fields before it threw, so all are reset and the variant
      // counts as one without data.
      test = {};
    }
  }
  // Set last, because both the JSON and the reset above can overwrite TestName.
  test.TestName = testName;
  return test;
}

void RemoteTestBase::Initialize() {
  std::string prefix = StringUtils::InLowerCase(_testNamePrefix);
  // With the prefix "Shop" the state is kept under remote_test_shop_test_activation_state.
  // Prefixes that differ only in case share one state.
  _testActivationState = PersistentInteger("remote_test_" + prefix + "_test_activation_state", 0);
  InitializeTestVariables();
}

void RemoteTestBase::SetTestGroupData(std::vector<RemoteTestData> remoteTestData) {
  _remoteTestDataList = std::move(remoteTestData);
  SetRemoteTestGroupData();
}

std::vector<RemoteTestData> RemoteTestBase::GetValidRemoteTestData() const {
  std::vector<RemoteTestData> valid = _remoteTestDataList;
  std::erase_if(valid, [](auto& test) { return !test.HasData; });
  return valid;
}

void RemoteTestBase::Activate() {
  // Stored before the hook runs, so that State() already gives Active inside ActivateTest.
  _testActivationState.SetValue(static_cast<int>(TestActivationState::Active));
  ActivateTest();
}

void RemoteTestBase::SetToDefault() {
  _testActivationState.SetValue(static_cast<int>(TestActivationState::LocalDefault));
  SetDefaultValues();
}

std::vector<StringTuple> FakeRemoteTestDataProvider::GetStringFetchedValuesFromPrefix(const std::string& prefix) const {
  std::vector<StringTuple> found = _remoteTestDataList->_remoteTestDataList;
  std::erase_if(found, [&](auto& value) { return !value.Key.starts_with(prefix); });
  return found;
}

// Names them TestVID01, TestVID11, TestVID21: readers of the reports know them so.
void RemoteTestAnalyticsHandler::MultipleValueTest(const std::vector<RemoteTestData>& InvalidTestDataList) {
  GameParameterBuilder parameters;
  for (size_t i = 0; i < InvalidTestDataList.size(); ++i)
    parameters.Add("TestVID" + std::to_string(i) + "1", InvalidTestDataList[i].TestName);
  AnalyticsManager::LogEvent("Error_MultipleValueTest", parameters);
}

Routine RemoteTestManager::StartTests() {
  for (auto& family : _remoteTestList) family->Initialize();
  auto isReady = [] { return RemoteConfigManager::IsInitialized() && RemoteConfigManager::IsLoadFinished(); };
  // Allows one second more than the fetch's own time-out, 16 with the preset 15. The outcome is
  // not looked at, so the families get their lists either way.
  co_await WaitForDone(RemoteConfigManager::TimeOutInSeconds() + 1, isReady);
  GenerateTestData();
  ValidateTests();
}

void RemoteTestManager::GenerateTestData() {
  bool isFake = _isEditorTest && Device::IsDevelopmentBuild();
  for (auto& family : _remoteTestList) {
    const std::string& prefix = family->TestNamePrefix();
    std::vector<RemoteTestData> tests;
    for (auto& [key, value] : isFake ? _fakeRemoteTestDataProvider->GetStringFetchedValuesFromPrefix(prefix)
                                     : RemoteConfigManager::GetStringFetchedValuesFromPrefix(prefix))
      tests.push_back(RemoteTestData::CreateFromJSON(key, value));
    family->SetTestGroupData(std::move(tests));
  }
}

void RemoteTestManager::ValidateTests() {
  for (auto& family : _remoteTestList) {
    // Two variants with data fail this just as none does.
    if (family->IsTestGroupValid()) continue;
    _remoteTestAnalyticsHandler->MultipleValueTest(family->GetValidRemoteTestData());
    if (!_hasAnyActiveTest) family->SetToDefault();
  }
}

}  // namespace lumo
