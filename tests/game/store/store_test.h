#pragma once

#include <map>

#include "engine/core/calendar.h"
#include "engine/widgets/controls/control.h"
#include "game/core/saving/game_saver.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/payment/purchaser.h"
#include "game/store/store.h"
#include "game/store/store_saver.h"
#include "player/tour/billing_stand_in.h"
#include "tests/location_test.h"

// The store in a running game, with or without somebody who takes money.
class StoreTest : public LocationTest {
 protected:
  static constexpr int kMinute = 60, kHour = 3600, kWholeDay = 86400;

  // The same store again after a restart, with the orders that it has taken.
  void beginWithBilling() {
    auto attached = std::make_shared<BillingStandIn>();
    if (billing) attached->orders = billing->orders, attached->answer = billing->answer;
    services().billing = billing = attached;
    beginWith();
  }

  static Store& store() { return *Store::Instance; }
  static GameManager& game() { return *GameManager::Instance; }
  static std::map<ItemName, int> mailed() {
    std::map<ItemName, int> all;
    for (const auto& mail : GameSaver::storeSaver->mails) all[static_cast<ItemName>(mail->idItem)] += mail->count;
    return all;
  }

  static bool isShown(std::string_view path) { return findObject(path); }
  void tap(std::string_view path) {
    Object* widget = findObject(path);
    ASSERT_TRUE(widget) << path;
    if (auto* toggle = widget->find<Toggle>()) toggle->setOn(true);
    if (auto* button = widget->find<Button>(); button && button->isInteractive()) button->tap();
    frame();
  }
  void later(int seconds) {
    run().clock.setWall(run().clock.wall() + std::chrono::seconds(seconds));
    frame();
  }

  // A new game that is saved in a file. `pullThePlug` keeps what lies there at that moment, and `startAgain` begins the
  // next run with that, whatever the game has written since.
  void playOnDisk() {
    restart([&] {
      openStoredSettings({});
      std::filesystem::remove_all(scratch());
      std::filesystem::create_directories(folderOfLife(lives_ = 0));
      openStoredSettings(folderOfLife(0) / "game");
    });
  }
  void pullThePlug() {
    if (!std::filesystem::exists(folderOfLife(lives_ + 1)))
      std::filesystem::copy(folderOfLife(lives_), folderOfLife(lives_ + 1));
  }
  void startAgain() {
    pullThePlug();
    restart([&] { openStoredSettings(folderOfLife(++lives_) / "game"); });
  }

  std::shared_ptr<BillingStandIn> billing;

 private:
  std::filesystem::path folderOfLife(int life) const { return scratch() / std::to_string(life); }

  int lives_ = 0;
};
