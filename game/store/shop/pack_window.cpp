/*
 * Puts a pack's name, description and picture into whichever parts the window has. The ID is
 * stored first because data() looks the pack up by it.
 */
#include "game/store/shop/pack_window.h"

#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/store/catalogue/store_packs.h"

REGISTER(PackWindow)

void PackWindow::open(const std::string& idShort) {
  ID = idShort;
  showTerm(packName, data().namePack);
  showTerm(packDescription, data().description);
  if (packIcon) packIcon->setSprite(data().icon);
  object().setActive(true);
}

const PackData& PackWindow::data() const {
  return StorePacks::contents(ID);
}
