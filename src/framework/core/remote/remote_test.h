#pragma once

#include "framework/core/json_handler.h"
#include "framework/core/persistent_variable.h"

namespace lumo {

enum class TestActivationState { NoInitialized = 0, Active = 1, LocalDefault = 2 };
enum class TestType { Default = 0, Test = 1 };
enum class TestActivationType { OnlyNew = 0, All = 1 };

// One variant of a test, as the remote configuration describes it.
struct RemoteTestData {
  std::string TestName;  // the key it came from
  bool HasData = false;
  std::string VID;
  TestType Type = TestType::Default;
  TestActivationType To = TestActivationType::OnlyNew;  // whom it is meant for
  lumo::Data Data;                                      // the family's own settings
  RECORD(TestName, HasData, VID, Type, To, Data)

  static RemoteTestData CreateFromJSON(const std::string& testName, const std::string& jsonString);
};

// A family of variants, found among the remote values by its prefix. Exactly one may carry data; otherwise the family
// falls back to its defaults.
class RemoteTestBase : public Component {
  FIELDS(Component, _testNamePrefix)
  const std::string& TestNamePrefix() const { return _testNamePrefix; }
  TestActivationState State() const { return static_cast<TestActivationState>(_testActivationState.GetValue()); }

  void Initialize();
  void SetTestGroupData(std::vector<RemoteTestData> remoteTestData);
  std::vector<RemoteTestData> GetValidRemoteTestData() const;
  bool IsTestGroupValid() const { return GetValidRemoteTestData().size() == 1; }
  void SetToDefault();

 protected:
  void Activate();  // for SetRemoteTestGroupData, when its one variant shall hold
  virtual void InitializeTestVariables() = 0;
  virtual void SetRemoteTestGroupData() = 0;
  virtual void ActivateTest() = 0;
  virtual void SetDefaultValues() = 0;
  virtual bool CanActivateTest() = 0;

  std::vector<RemoteTestData> _remoteTestDataList;

 private:
  std::string _testNamePrefix;
  PersistentInteger _testActivationState;
};

// Only tells what it is asked for.
class FakeTest : public RemoteTestBase {
  FIELDS(RemoteTestBase)
 protected:
  void InitializeTestVariables() override { Log::Info("InitializeTestVariables"); }
  void SetRemoteTestGroupData() override { Log::Info("SetRemoteTestGroupData"); }
  void ActivateTest() override { Log::Info("ActivateTest"); }
  void SetDefaultValues() override { Log::Info("SetDefaultValues"); }
  bool CanActivateTest() override { return true; }
};

class FaceRemoteTestData : public DataAsset {
  FIELDS(DataAsset, _remoteTestDataList)
  std::vector<StringTuple> _remoteTestDataList;
};

// Stands for the remote configuration while a test is being made. No scene uses it yet.
class FakeRemoteTestDataProvider : public Component {
  FIELDS(Component, _remoteTestDataList)
  Ref<FaceRemoteTestData> _remoteTestDataList;
  std::vector<StringTuple> GetStringFetchedValuesFromPrefix(const std::string& prefix) const;
};

class RemoteTestAnalyticsHandler : public Component {
 public:
  void MultipleValueTest(const std::vector<RemoteTestData>& InvalidTestDataList);
};

// Gives each family its variants once the remote values are there.
class RemoteTestManager : public Component {
  FIELDS(Component, _remoteTestList, _remoteTestAnalyticsHandler, _isEditorTest, _fakeRemoteTestDataProvider)
  void OnFirstFrame() override { StartRoutine(StartTests()); }

 private:
  Routine StartTests();
  void GenerateTestData();
  void ValidateTests();

  std::vector<Ref<RemoteTestBase>> _remoteTestList;
  Ref<RemoteTestAnalyticsHandler> _remoteTestAnalyticsHandler;
  bool _isEditorTest = false;  // in development builds: take the provider's values
  Ref<FakeRemoteTestDataProvider> _fakeRemoteTestDataProvider;
  PersistentBoolean _hasAnyActiveTest{"remote_test_has_any_active_test", false};
};

}  // namespace lumo
