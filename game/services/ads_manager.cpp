/*
 * Starts the advert service when License reports tracking as resolved, whatever the answer, and
 * tells whether an advert is ready; the first instance outlives its scene, later ones destroy
 * themselves.
 */
#include "game/services/ads_manager.h"

#include "engine/core/scene.h"
#include "engine/platform/services.h"
#include "game/start/license.h"

REGISTER(MakerKit::Sdk::AdsManager)

namespace MakerKit::Sdk {

void AdsManager::onCreate() {
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object());
  License::e_onTrackingResolved.add(this, &AdsManager::begin);
}

void AdsManager::begin(bool) {
  services().adverts->initialise();
  begun_ = true;
}

bool AdsManager::Ready() {
  return Instance && Instance->begun_ && services().adverts->isReady();
}

}  // namespace MakerKit::Sdk
