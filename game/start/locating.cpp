/*
 * Asks a web service for the player's country and switches analytics off where they are not
 * allowed. locate reads the answer through take, which sets the country and the flags; if no
 * country came out, analytics are forbidden. The result lies in static members, and IsLocated
 * becomes true in either case, so that whoever waits for it can go on.
 */
#include "game/start/locating.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/web/web.h"
#include "game/services/game_analitics_manager.h"

REGISTER(Locating)

namespace {

constexpr std::string_view kEuropeanCountries[] = {
    "DE", "FR", "GB", "BE", "IE", "ES", "AT", "IT", "NL", "PT", "SE", "DK", "NO", "FI", "PL", "CZ", "HU", "SK",
    "SI", "HR", "RO", "BG", "GR", "CY", "MT", "LU", "EE", "LV", "LT", "CH", "IS", "LI", "MC", "AD", "SM", "VA"};

// What the service answers.
struct Country {
  std::string city;
  std::string region;
  std::string country;
  std::string postal;
  std::string timezone;

  FIELDS(city, region, country, postal, timezone)
};

}  // namespace

bool Locating::IsEuropeanCountry() {
  return std::ranges::find(kEuropeanCountries, std::string_view(LocatingCountry)) != std::end(kEuropeanCountries);
}

void Locating::SetIsForbiddenTrue() {
  IsForbiddenCountry = true;
  SetInstanceNull();
}

void Locating::SetInstanceNull() {
  if (IsForbiddenCountry) GameAnaliticsManager::Instance = nullptr;
}

void Locating::onCreate() {
  start(locate());
}

// Without a country there are no analytics.
Routine Locating::locate() {
  if (!address.empty()) {
    const WebAnswer answer = co_await web().get(address);
    // Only a failed connection is left out here. Any other answer goes to take, which turns away
    // what it cannot read.
    if (answer.error() != WebError::Connection) take(answer.body());
  }
  if (!IsLocated) SetIsForbiddenTrue();
  IsLocated = true;
}

void Locating::take(const std::string& answer) {
  Country found;
  try {
    found = fromJson<Country>(answer);
  } catch (const RecordError& fault) {
    return logWarning("The player's country can't be read: {}", fault.what());
  }
  logInfo("Country Locating : {} | {} | {} | {} | {} ", found.city, found.region, found.country, found.postal,
          found.timezone);
  LocatingCountry = found.country;
  // This is not the list of IsEuropeanCountry: "PL" is European, but not among the default allowed
  // countries.
  IsForbiddenCountry = std::ranges::find(_allowedCountries, found.country) == _allowedCountries.end();
  IsLocated = true;
  SetInstanceNull();
}
