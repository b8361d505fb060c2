/*
 * Gives the small popups their button actions: two end the run, the update one opening the store
 * page first, and one destroys its object.
 */
#include "game/ui/popups/small_popups.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/platform/device.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/ui/popups/outside_links.h"

REGISTER(TempUpdatePopup)
REGISTER(Need_lvl_popup)
REGISTER(Dialog)
REGISTER(closedemo)

void TempUpdatePopup::OnUpdateButton() {
  openLink(outsideLinks().storePage);
  Run::current().quit();
}

// The leading :: in the call reaches the engine's function; without it the name would mean this
// method.
void Need_lvl_popup::destroy() {
  ::destroy(&object());
}

void closedemo::CloseDemo() {
  Run::current().quit();
}
