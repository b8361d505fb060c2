/*
 * Checks the path of mail from sending through the saved record to the bag. MailTest works on the
 * running store's mail box and saver, and takes things either through the lines on screen or with
 * StoreMailBox::take(). The last test uses StoreSaver objects of its own, which share nothing but
 * the text stored under one settings key: one saves, the other loads. Restarts and reloads are
 * there to show that mail and bag still agree afterwards.
 */
#include "engine/text/strings.h"
#include "game/core/saving/game_saver.h"
#include "game/inventory/items/item_record.h"
#include "game/store/mail_item.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"
#include "tests/game/ui/hud_test.h"

namespace {

constexpr int kDay = 86400;

class MailTest : public HudTest {
 protected:
  static StoreMailBox& box() { return *Store::Instance->mailBoxData; }
  static StoreSaver& saver() { return *GameSaver::storeSaver; }
  static void send(ItemName item, int number, const std::vector<int>& parts = {}) {
    box().NewMailItem(static_cast<int>(item), number, true, parts);
  }
  // Looks the line up anew at each call, so no pointer is kept across a take. The store must be
  // open, since back() needs at least one line.
  static MailItem& lastLine() { return *findEvery<MailItem>().back(); }
  // Moves the wall clock and runs no frame, so what depends on the time must be called or played
  // afterwards.
  void later(int seconds) { run().clock.setWall(run().clock.wall() + std::chrono::seconds(seconds)); }
};

TEST_F(MailTest, ATapTakesOneStackAndWhatFindsNoRoomStays) {
  const int stack = static_cast<int>(make(ItemName::Heal_Bandages)->maxStackSize);
  // Exactly what fills the bag: with stacks of 5 and 10 empty slots it would be 50. The 5 bandages
  // sent on top can then find no room.
  const int room = stack * static_cast<int>(Bag::GetCountEmptySlotsInventory());
  send(ItemName::Heal_Bandages, room);
  send(ItemName::Heal_Bandages, 5);
  // The two sends join in one line of bandages, and the free lines make up the rest.
  EXPECT_EQ(hud().ShopCounter->text(), "3");

  hud().OnStore();
  lastLine().takeItem();
  EXPECT_EQ(Bag::GetItemCount(ItemName::Heal_Bandages, false), stack);
  EXPECT_FALSE(lastLine().message->active());
  // One stack goes with each tap, so the taps must outnumber the slots left. The surplus ones
  // bring up the message and must leave the 5 untouched.
  for (int taps = 0; taps < 12; ++taps) lastLine().takeItem();
  EXPECT_TRUE(lastLine().message->active());
  EXPECT_EQ(lastLine().number->text(), "X5");
  EXPECT_EQ(lastLine().message->find<Label>()->text(), "No room in the bag");
  GameManager::SetDoRestartHeroAfterDeath(true);
  lastLine().takeItem();
  EXPECT_EQ(lastLine().message->find<Label>()->text(), "Not for the dead");
  // The flag is static and would make later takes fail as well.
  GameManager::SetDoRestartHeroAfterDeath(false);

  frame();
  restart();
  beginWith();
  // Bag and mail together must hold exactly what was sent: the full room and 5 more.
  EXPECT_EQ(Bag::GetItemCount(ItemName::Heal_Bandages, false), room);
  ASSERT_EQ(saver().mails.size(), 1u);
  EXPECT_EQ(saver().mails[0]->count, 5);
}

TEST_F(MailTest, AWeaponArrivesWithItsPartsAndApartFromAPlainOne) {
  const auto& kinds = ItemManager::database()->items;
  // The list of kinds may hold null, so each entry is tested before it is read.
  const auto* gun = *std::ranges::find_if(kinds, [](auto* kind) { return kind && !kind->WeaponModifications.empty(); });
  const WeaponModification part = gun->WeaponModifications[0].WeaponMod;
  send(ItemName(gun->ID()), 1);
  send(ItemName(gun->ID()), 1, {static_cast<int>(part)});
  // The same gun with and without a part must not join in one line, or the part would be lost or
  // doubled.
  ASSERT_EQ(saver().mails.size(), 2u);

  hud().OnStore();
  lastLine().takeItem();
  ASSERT_TRUE(Bag::Find(gun->ID(), false));
  EXPECT_EQ(Bag::Find(gun->ID(), false)->InstalledWeaponModifications(), std::vector{part});
  // The part belongs to the gun in the bag. The kind in the database is shared by later guns and
  // must stay plain.
  EXPECT_TRUE(gun->InstalledWeaponModifications().empty());
  EXPECT_EQ(hud().ShopCounter->text(), "3");
}

TEST_F(MailTest, FreeMailComesADayAfterItWasTakenOrHasGone) {
  DataMailItemFree& water = *saver().freeWater;
  // Moves the clock, lets the box hand out free mail, and gives the water's count, or 0 when its
  // line is not in the mail.
  const auto countAfter = [&](int seconds) {
    later(seconds);
    box().GiveFree();
    return std::ranges::count(saver().GetMails(), saver().freeWater) ? water.count : 0;
  };
  // Taken in the very second in which it came.
  water.timeReceived = GameManager::CurrentDate();
  StoreMailBox::take(water);
  EXPECT_EQ(countAfter(0), 0);
  // The day runs from the taking: nothing after 86399 seconds, 3 again one second later.
  EXPECT_EQ(countAfter(kDay - 1), 0);
  EXPECT_EQ(countAfter(1), 3);

  // Water left lying is not filled up. It keeps its 2 for five days less a second, goes with the
  // next second, and comes back as 3 a day after that.
  water.count = 2;
  EXPECT_EQ(countAfter(0), 2);
  EXPECT_EQ(countAfter(5 * kDay - 1), 2);
  EXPECT_EQ(countAfter(1), 0);
  EXPECT_EQ(countAfter(kDay), 3);
}

TEST_F(MailTest, AWornThingComesBackAsItWasAndNotAsTheNewOneBesideIt) {
  send(ItemName::Weapons_Bat, 1);
  box().sendBack({static_cast<int>(ItemName::Weapons_Bat), 0, 1, 17, 2, {}});
  // Durability 17 and repair 2 must pass through the stored text, and the worn bat must not take
  // on the state of the new one.
  saver().Save();
  saver().Load();
  for (const auto& mail : saver().mails) StoreMailBox::take(*mail);
  std::vector<std::pair<int, int>> states;
  for (const auto& bat : Bag::GetItemInventory()) states.emplace_back(bat->durability(), bat->repair);
  EXPECT_EQ(states, (std::vector<std::pair<int, int>>{{0, 0}, {17, 2}}));
}

TEST_F(GameTest, TheStoresRecordKeepsAllItHoldsAndADamagedOneIsPutAside) {
  StoreSaver first;
  EXPECT_FALSE(first.Load());
  first.AddMail(5, 1, {3, 7});
  // A count of 0 leaves no line, so one mail is expected after loading.
  first.AddMail(6, 0, {});
  first.AddLootBoxNumber("Store_pack_1", 2);
  // Quotes and angle brackets would break the surrounding XML if they were not escaped.
  first.offers["Offer"] = R"({"a":"<1>"})";
  first.freeFood->timeTaken = 77;
  first.Save();

  StoreSaver second;
  EXPECT_TRUE(second.Load());
  ASSERT_EQ(second.mails.size(), 1u);
  EXPECT_EQ(second.mails[0]->modList, "3,7");
  EXPECT_EQ(second.offers.at("Offer"), first.offers.at("Offer"));
  EXPECT_EQ(std::pair(second.freeFood->idItem, second.freeFood->timeTaken), std::pair(10, 77));
  // 2 - 2 = 0, and a number of zero removes the entry instead of keeping an empty one.
  EXPECT_EQ(second.AddLootBoxNumber("Store_pack_1", -2), 0);
  EXPECT_TRUE(second.lootBoxes.empty());

  // The second saver has emptied its boxes in memory only, so this text still holds the two boxes
  // that the cases below expect.
  const std::string sound = PlayerPrefsExtend::GetString(StoreSaver::keySavingPP);
  second.AddMail(99999, 1, {});
  second.Save();
  EXPECT_TRUE(second.Load());
  EXPECT_EQ(second.mails.size(), 1u) << "an item that there is not";
  EXPECT_TRUE(storedSettings().has("StoreSaveKey.unreadable1"));

  // What was bought stays, unless nothing can be read at all.
  int aside = 1;
  // A renamed tag and a count that is no number spoil a part, and the boxes survive. Text that
  // breaks off leaves nothing to read.
  for (const auto& [text, boxes] : {std::pair<std::string, int>{replaced(sound, "mails", "letters"), 2},
                                    {replaced(sound, "<count>1<", "<count>one<"), 2},
                                    {std::string("<DataStoreSaver><mails>"), 0}}) {
    PlayerPrefsExtend::SetString(StoreSaver::keySavingPP, text);
    second.Load();
    EXPECT_EQ(second.GetLootBoxNumber("Store_pack_1"), boxes) << text;
    // The two free lines are there however little could be read.
    EXPECT_EQ(second.GetMails().size(), 2u);
    EXPECT_TRUE(storedSettings().has(fmt::format("{}.unreadable{}", StoreSaver::keySavingPP, ++aside)));
  }
}

}  // namespace
