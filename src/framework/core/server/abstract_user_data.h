#pragma once

#include "framework/core/time_utils.h"

namespace lumo {

// The signed-in parent.
class AbstractUserData : public DataAsset {
  FIELDS(DataAsset)
  virtual bool isUserSignedIn() const = 0;
  virtual std::string userEmail() const = 0;
  virtual std::string userName() const = 0;
  virtual std::string userID() const = 0;
  virtual std::string rawToken() const = 0;  // as the server gave it
  virtual STimeSpan tokenExpiresIn() const = 0;
  // Gives the token in every case; true while somebody is signed in and the token holds.
  virtual bool GetRawUserToken(std::string& rawUserToken) const = 0;
};

}  // namespace lumo
