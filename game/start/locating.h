#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Finds out in which country the player is. Analytics run in few countries only; payments and the game server want to
// know it too.
class Locating : public Component {
 public:
  static inline PerRun<bool> IsLocated;                                  // with or without a country
  static inline PerRun<bool> IsForbiddenCountry;                         // for analytics
  static inline PerRun<std::string> LocatingCountry{"ConnectionError"};  // two letters, once it is known

  static bool IsEuropeanCountry();
  static void SetIsForbiddenTrue();
  static void SetInstanceNull();

  void onCreate() override;

  std::string address;  // of a service that answers with JSON; empty: nobody is asked
  std::vector<std::string> _allowedCountries{"US", "DE", "FR", "JO", "CA", "AU", "GB", "UA", "BE", "IE", "ES", "AT"};

  FIELDS(address, _allowedCountries)

 private:
  Routine locate();
  void take(const std::string& answer);
};
