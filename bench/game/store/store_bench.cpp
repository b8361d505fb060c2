/*
 * Measures two costs of the shop: opening its offer page with the view-all flag on, and the frames
 * that pass while it stays closed, next to frames without it. Both begin with a bare game that has
 * already run ten frames untimed. A frame here also draws the widgets, so drawing is part of both
 * results.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/widgets/canvas.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/store.h"
#include "player/tour/billing_stand_in.h"

namespace {

// A shop that sells everything, and no place around it.
class BareStore : public BareRun {
 public:
  explicit BareStore(bool hasStore = true) {
    services().billing = std::make_shared<BillingStandIn>();
    addManagers();
    if (hasStore) instantiate(*loadTemplate("UI/StoreMain"));
    instantiate(*loadAsset<Corvane::Inventory::InventoryMain>("InventoryMain")).areaAffector->setActive(false);
    for (int frames = 0; frames < 10; ++frames) frame();
  }

  void frame() {
    run_->frame(1.0 / 60);
    drawWidgets(&picture_);
  }

 private:
  unsigned picture_ = 0;
};

// Its fullest page: every rung of every offer.
void TheShopOpensWithItsMostCards(benchmark::State& state) {
  BareStore game;
  OfferController::Instance->offerViewAllInStore = true;
  for (auto _ : state) {
    Store::Instance->OpenShop("", Store::OFFER_INDEX_TAB);
    game.frame();
    // Hidden again within the measured round; otherwise the next OpenShop would meet a page that
    // is still open.
    Store::Instance->mainMenuStore->setActive(false);
  }
}
BENCHMARK(TheShopOpensWithItsMostCards)->Unit(benchmark::kMillisecond);

void AFrameWithoutAndWithTheClosedShop(benchmark::State& state) {
  BareStore game(state.range(0) == 1);
  for (auto _ : state) game.frame();
}
BENCHMARK(AFrameWithoutAndWithTheClosedShop)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
