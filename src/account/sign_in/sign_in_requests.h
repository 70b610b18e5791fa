#pragma once

#include "framework/core/server/base_request_data.h"

// What is sent to the account server, and what it answers. The request layer adds the parent's token.

namespace lumo {

// A new token for one that soon expires.
class TokenRequestData : public BaseRequestData {
  FIELDS(BaseRequestData)
  std::string token;
  bool error = false;

  void JsonForm(JsonFields& json) override { json("token", token)("error", error); }
  bool ValidateDeserializedData() override;
  void ResetData() override;
};

// This edition's token for the sister edition's.
class TokenTransferData : public TokenRequestData {};

// Only the status of the answer counts.
class DeleteAccountDataSO : public BaseRequestData {
 public:
  void JsonForm(JsonFields&) override {}
  bool TryDeserializeJsonFromServer(const JsonText&) override { return true; }
  bool ValidateDeserializedData() override { return true; }
  void ResetData() override {}
};

class ManualSignInPostDataSO : public BaseRequestData {
 public:
  struct ErrorsDict {
    std::string UsernameRelatedError, PasswordRelatedError, GeneralError;
  };
  const std::string& Token() const { return _token; }
  bool HasError() const { return _error; }
  ErrorsDict Errors() const;

  void JsonForm(JsonFields& json) override { json("errors", _errors)("token", _token)("error", _error); }
  bool ValidateDeserializedData() override { return true; }
  void ResetData() override;

 private:
  Data _errors;
  std::string _token;
  bool _error = false;
};

// What a parent typed.
struct UserCredential {
  std::string Email, Password;
  bool HasPassword = false;  // the form asks for one

  bool IsEmailValid() const;
  bool IsPasswordValid() const { return HasPassword && !Password.empty(); }
  bool IsValid() const { return IsEmailValid() && (!HasPassword || IsPasswordValid()); }
  std::string GetJsonData() const;
  std::string ToString() const;  // without the password
};

}  // namespace lumo
