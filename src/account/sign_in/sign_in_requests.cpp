#include "account/sign_in/sign_in_requests.h"

namespace lumo {

REGISTER_TYPE(TokenRequestData)
REGISTER_TYPE(TokenTransferData)
REGISTER_TYPE(DeleteAccountDataSO)
REGISTER_TYPE(ManualSignInPostDataSO)

// A server in trouble may answer with any JSON. Taken for an empty token, that would sign the parent out.
bool TokenRequestData::ValidateDeserializedData() {
  return !error && !token.empty() && RequestResponseData().RequestStatus == RequestStatus::Success;
}

void TokenRequestData::ResetData() {
  token.clear();
  error = false;
}

ManualSignInPostDataSO::ErrorsDict ManualSignInPostDataSO::Errors() const {
  auto text = [this](std::string_view name) { return _errors[name].AsText(); };
  return {text("Username"), text("Password"), text("")};
}

void ManualSignInPostDataSO::ResetData() {
  _isDataLoadSuccessfull = _error = false;
  _token.clear();
  _errors = {};
}

// Words with single dots between them.
static bool IsDotAtom(std::string_view text) {
  auto fits = [](char c) {
    auto byte = static_cast<unsigned char>(c);
    return byte > 127 || std::isalnum(byte) || std::string_view(".!#$%&'*+-/=?^_`{|}~").find(c) != std::string::npos;
  };
  return !text.empty() && std::ranges::all_of(text, fits) && text.front() != '.' && text.back() != '.' &&
         text.find("..") == std::string::npos;
}

// Any text between two marks, in which a backslash lets such a mark pass.
static bool IsEnclosed(std::string_view text, char open, char close) {
  if (!text.starts_with(open)) return false;
  size_t at = 1;
  while (at < text.size() && text[at] != close) at += text[at] == '\\' ? 2 : 1;
  return at + 1 == text.size();
}

// As RFC 5322 has it: local@domain, alone or as Name <local@domain>.
bool UserCredential::IsEmailValid() const {
  std::string_view address = Email;
  while (address.starts_with(' ')) address.remove_prefix(1);
  while (address.ends_with(' ')) address.remove_suffix(1);
  if (size_t open = address.rfind('<'); open != std::string::npos && address.ends_with('>'))
    address = address.substr(open + 1, address.size() - open - 2);
  size_t at = address.rfind('@');
  if (at == std::string::npos) return false;
  std::string_view local = address.substr(0, at), domain = address.substr(at + 1);
  return (IsDotAtom(local) || IsEnclosed(local, '"', '"')) && (IsDotAtom(domain) || IsEnclosed(domain, '[', ']'));
}

std::string UserCredential::GetJsonData() const {
  Data body = Data::Object();
  body.Set("username", Email);
  body.Set("password", Password);
  body.Set("HasPassword", HasPassword);
  return body.ToText();
}

std::string UserCredential::ToString() const {
  return "Email: " + Email + ", HasPassword: " + (HasPassword ? "True" : "False");
}

}  // namespace lumo
