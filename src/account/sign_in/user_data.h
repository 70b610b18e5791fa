#pragma once

#include "framework/core/json_handler.h"
#include "framework/core/server/abstract_user_data.h"

namespace lumo {

// The names are those of the server's list and of analytics.
enum class Provider { Unknown = -1, Apple = 0, Facebook = 1, Google = 2, Email = 3 };

// What the account server issued and what it says about the parent. Only the server checks the signature.
class UserSignInToken {
 public:
  UserSignInToken() = default;
  explicit UserSignInToken(const std::string& raw);

  std::string rawToken, jwtId, sessionId, dev, userName, userID, userEmail;
  SDateTime notValidBefore, expirationTime, issuedAtTime;
  std::string issuer, audience;

  bool isValid() const { return _isValid; }
  bool isUserSignedIn() const { return tokenExpiresIn().timeSpanInSeconds() > 0; }
  STimeSpan tokenExpiresIn() const;
  bool canRefreshUserToken() const;
  void ResetData();
  void JsonForm(JsonFields& json);
  std::string ToString() const;  // without the raw token

 private:
  bool _isValid = false;
};

// The one record of who is signed in. Each change is saved at once, encrypted.
class GameUserDataSO : public AbstractUserData {
  FIELDS(AbstractUserData)
  static constexpr const char* UserDataPrefID = "RegistrationUserDataPrefID";
  bool isTokenTransferred = false;  // it came from the sister edition in this run and must be exchanged
  Event<Ref<GameUserDataSO>> CallBack_OnUserChanged;

  bool isUserSignedIn() const override { return _userToken.isUserSignedIn(); }
  std::string userEmail() const override { return _userToken.userEmail; }
  std::string userName() const override { return _userToken.userName; }
  std::string userID() const override { return _userToken.userID; }
  std::string rawToken() const override { return _userToken.rawToken; }
  STimeSpan tokenExpiresIn() const override { return _userToken.tokenExpiresIn(); }
  bool GetRawUserToken(std::string& rawUserToken) const override;
  bool canRefreshUserToken() const { return _userToken.canRefreshUserToken(); }

  Provider singInProvider() const { return _signInProvider; }  // of the last attempt
  void SetSingInProvider(Provider provider);

  bool UpdateUserToken(const std::string& raw);  // one that is unreadable or expired signs the parent out
  void SignUserOut();
  void SetUserSignInDirty() { _signUserOutOnNextStartUp = true; }
  void UpdateUserState();  // at the start: an expired or marked sign-in ends

  void SaveDataToMemory();
  void LoadDataFromMemory();
  void ResetData() { _userToken.ResetData(); }
  std::string ToString() const { return _userToken.ToString(); }

 private:
  UserSignInToken _userToken;
  bool _signUserOutOnNextStartUp = false;
  Provider _signInProvider = Provider::Apple;
};

}  // namespace lumo
