#include "account/sign_in/user_data.h"

#include "engine/core/base64.h"

namespace lumo {

REGISTER_TYPE(GameUserDataSO)

// The base64 of addresses.
static std::string ConvertFromBase64String(std::string part) {
  std::ranges::replace(part, '-', '+');
  std::ranges::replace(part, '_', '/');
  part.append((4 - part.size() % 4) % 4, '=');
  return FromBase64(part);
}

// The claims are the middle one of three parts.
static bool TryDecodeSignToken(const std::string& token, std::string& claims) {
  if (std::ranges::count(token, '.') != 2) {
    Log::Error("Json Data Is Empty");
    return false;
  }
  size_t start = token.find('.') + 1;
  claims = ConvertFromBase64String(token.substr(start, token.rfind('.') - start));
  if (claims.empty()) Log::Error("Error Parsing Sign in token: its middle part is empty or no base64");
  return !claims.empty();
}

UserSignInToken::UserSignInToken(const std::string& raw) {
  std::string token = raw.substr(0, raw.find('#')), claims;  // a link may carry a fragment behind it
  if (!TryDecodeSignToken(token, claims)) {
    Log::Error("Unable To Parse User Token");
    return;
  }
  _isValid = HttpRequest::MayBeInHeader(token) && JsonHandler::TryPopulateObjectFromJson(claims, *this, false);
  if (!_isValid) Log::Error("Error Initializing UserSignInToken: its claims can't be read");
  rawToken = token;
}

STimeSpan UserSignInToken::tokenExpiresIn() const {
  return STimeSpan::FromDouble(static_cast<double>(expirationTime.EpochTime()) - Time::Unix());
}

bool UserSignInToken::canRefreshUserToken() const {
  constexpr double fourDays = 4 * 24 * 60 * 60;
  return isUserSignedIn() && tokenExpiresIn().timeSpanInSeconds() < fourDays;
}

void UserSignInToken::ResetData() {
  rawToken = userName = userEmail = userID = "";
  notValidBefore = expirationTime = issuedAtTime = SDateTime::UtcMin();
}

void UserSignInToken::JsonForm(JsonFields& json) {
  json("rawToken", rawToken)("jti", jwtId)("sid", sessionId)("dev", dev);
  json("name", userName)("sub", userID)("email", userEmail);
  json("nbf", notValidBefore)("exp", expirationTime)("iat", issuedAtTime)("iss", issuer)("aud", audience);
}

std::string UserSignInToken::ToString() const {
  return "userName " + userName + "\nuserEmail " + userEmail + "\nuserID " + userID + "\nnotValidBefore " +
         notValidBefore.ToString() + "\nexpirationTime " + expirationTime.ToString() + "\nissuedAtTime " +
         issuedAtTime.ToString();
}

bool GameUserDataSO::GetRawUserToken(std::string& rawUserToken) const {
  rawUserToken = rawToken();
  return isUserSignedIn();
}

void GameUserDataSO::SetSingInProvider(Provider provider) {
  _signInProvider = provider;
  SaveDataToMemory();
}

bool GameUserDataSO::UpdateUserToken(const std::string& raw) {
  UserSignInToken token(raw);
  if (!token.isValid() || !token.isUserSignedIn()) {
    auto word = [](bool value) { return value ? "True" : "False"; };
    Log::Error(StringUtils::Fill("User Token Is Not Valid: IsValid: {0}, IsSignedIn {1}",
                                 {word(token.isValid()), word(token.isUserSignedIn())}));
    SignUserOut();
    return false;
  }
  _userToken = token;
  SaveDataToMemory();
  CallBack_OnUserChanged.Raise(this);
  return true;
}

void GameUserDataSO::SignUserOut() {
  ResetData();
  SaveDataToMemory();
  CallBack_OnUserChanged.Raise(this);
}

// Perhaps only the clock is ahead: the stored sign-in stays for a start at which it isn't.
void GameUserDataSO::UpdateUserState() {
  if (std::exchange(_signUserOutOnNextStartUp, false)) return SignUserOut();
  if (isUserSignedIn()) return;
  ResetData();
  CallBack_OnUserChanged.Raise(this);
}

void GameUserDataSO::SaveDataToMemory() {
  JsonFields token;
  _userToken.JsonForm(token);
  Data record = Data::Object();
  record.Set("_userToken", token.Written());
  record.Set("_signUserOutOnNextStartUp", _signUserOutOnNextStartUp);
  record.Set("_signInProvider", static_cast<int>(_signInProvider));
  Preferences::SetSecret(UserDataPrefID, record.ToText());
  Preferences::Save();
}

void GameUserDataSO::LoadDataFromMemory() {
  ResetData();
  std::string text = Preferences::GetSecret(UserDataPrefID);
  if (text.empty()) return;
  try {
    Data record = Data::Parse(text, UserDataPrefID);
    JsonFields token(record["_userToken"]), rest(record);
    _userToken.JsonForm(token);
    rest("_signUserOutOnNextStartUp", _signUserOutOnNextStartUp)("_signInProvider", _signInProvider);
  } catch (const std::exception& error) {
    Log::Error(std::string("Unable To Load User Data from Memory, Error: ") + error.what());
  }
}

}  // namespace lumo
