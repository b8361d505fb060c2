/*
 * Waits for the license to be accepted, then asks for the notification permission, at most once as
 * a stored flag remembers, and reports the consent to analytics each time.
 */
#include "game/start/init_canvases.h"

#include "engine/core/log.h"
#include "engine/platform/services.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/services/game_analitics_manager.h"
#include "game/start/license.h"

REGISTER(InitCanvases)

namespace {

constexpr const char* kPermission = "android.permission.POST_NOTIFICATIONS";

}  // namespace

void InitCanvases::onCreate() {
  License::e_onLicenseAccepted.add(this, &InitCanvases::OnLicenseAccepted);
}

void InitCanvases::OnLicenseAccepted() {
  logInfo("InitCanvases - лицензия принята");
  if (storedSettings().getInt(PlayerPrefsExtend::kNotificationsAskedKey) == 0) {
    if (!services().permissions->isGranted(kPermission)) services().permissions->ask({kPermission}, [](bool) {});
    // Set without waiting for the answer, and also when the permission was already there, so a
    // refusal is not followed by another question.
    storedSettings().setInt(PlayerPrefsExtend::kNotificationsAskedKey, 1);
    PlayerPrefsExtend::Save();
  }
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->LicenseAgreement("Agree");
}
