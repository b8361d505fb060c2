/*
 * Opens the address set in the scene when its object is tapped; link_script also logs it.
 */
#include "game/core/scene_scripts/open_link.h"

#include "engine/core/log.h"
#include "engine/platform/device.h"

REGISTER(OpenLink)
REGISTER(link_script)

void OpenLink::onTap(PointerEvent&) {
  openLink(urlAndroid);
}

void link_script::onTap(PointerEvent&) {
  logInfo("Open link {}", urlDefault);
  openLink(urlDefault);
}
