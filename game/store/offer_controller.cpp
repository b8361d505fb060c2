/*
 * Finds the parent for popups and dims the background while popups are open. onFrame follows
 * CountActivePopup, and starts the quests' events once the dimming has faded out.
 */
#include "game/store/offer_controller.h"

#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/widget_group.h"
#include "game/core/game_manager.h"
#include "game/core/not_built.h"

REGISTER(OfferController)

namespace {

constexpr float kFadePerSecond = 4;
constexpr const char* kOwnCanvas = "Popups";
constexpr int kOrderOfOwnCanvas = 70;

}  // namespace

// Works without an Instance, too. A canvas created here is found by its name at the next call, so
// there is only one.
Object& OfferController::popupParent() {
  if (Instance && Instance->transformParent) return *Instance->transformParent;
  if (Object* canvas = findObject(kOwnCanvas)) return *canvas;
  Object& canvas = createObject(kOwnCanvas);
  canvas.add<Canvas>().setOrder(kOrderOfOwnCanvas);
  return canvas;
}

void OfferController::onFrame() {
  const float wanted = CountActivePopup >= 1 ? 1 : 0;
  // At rest nothing is done, so the call at the end of a fade-out is made once and not in every
  // frame.
  if (dimmed_ == wanted || !backgroundOfferParent) return;
  // At 4 per second a full fade takes a quarter of a second.
  dimmed_ = moveTowards(dimmed_, wanted, kFadePerSecond * time().realDelta());
  backgroundOfferParent->setEnabled(dimmed_ > 0);
  backgroundOfferParent->object().find<WidgetGroup>()->setOpacity(dimmed_);
  if (dimmed_ == 0 && GameManager::Instance) GameManager::Instance->StartEventsQuests();
}

bool OfferController::ActivateOffersOnEnterGlobalMap() {
  notBuilt("OfferController::ActivateOffersOnEnterGlobalMap");
  return false;
}

bool OfferController::ActivateOffersOnEnterHome() {
  notBuilt("OfferController::ActivateOffersOnEnterHome");
  return false;
}

std::vector<Offer*> OfferController::GetActiveOffers() const {
  notBuilt("OfferController::GetActiveOffers");
  return {};
}
