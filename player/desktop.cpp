/*
 * Fills the global services, device and web with what a desktop offers, all in the constructor.
 * The destructor closes only the sound device; the other hooks stay in place.
 */
#include "player/desktop.h"

#include <SDL.h>

#include "engine/audio/sound_device.h"
#include "engine/platform/device.h"
#include "engine/platform/services.h"
#include "engine/storage/files.h"
#include "engine/web/web.h"
#include "game/core/machine_clock.h"
#include "player/advert_window.h"
#include "player/toast.h"

namespace {

// Takes the first locale, which SDL lists as the most preferred: "de" with the country "AT"
// becomes "de_AT". The name is copied before the list is freed, since the strings belong to it.
SystemLanguage preferredLanguage() {
  SDL_Locale* locales = SDL_GetPreferredLocales();
  if (!locales || !locales->language) return SystemLanguage::English;
  std::string name = locales->language;
  if (locales->country) name += std::string("_") + locales->country;
  SDL_free(locales);
  return languageOfLocale(name);
}

}  // namespace

Desktop::Desktop() {
  time().trust(trustedTime(MachineMoment::now()));
  openSoundDevice();
  web().network = &machineHasNetwork;
  services().folder = dataFolder();
  services().adverts = std::make_shared<AdvertsOnScreen>();
  device().language = preferredLanguage();
  // SDL gives 0 for an unknown rate; displayRate then keeps its value.
  if (SDL_DisplayMode display; SDL_GetCurrentDisplayMode(0, &display) == 0 && display.refresh_rate > 0) {
    device().displayRate = display.refresh_rate;
  }
  device().showToast = &showToastOnScreen;
  device().openLink = [](const std::string& link) { SDL_OpenURL(link.c_str()); };
}

Desktop::~Desktop() {
  closeSoundDevice();
}
