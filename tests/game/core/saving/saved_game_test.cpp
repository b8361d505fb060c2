/*
 * Checks that the game found on disk is one consistent moment, even after a kill in the middle of
 * writing, and that damaged records are put aside instead of being lost. Random deeds change the
 * game, and one line of text sums up what memory holds, so moments compare as strings. For the
 * kill tests a forked child plays on a settings file and sends such lines through a pipe; the
 * parent kills it and compares the next child's first line with them. The other tests restart the
 * game within one process.
 */
#include "game/core/saving/saved_game.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "engine/core/log.h"
#include "engine/text/strings.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/survivor/hp_manager.h"
#include "game/inventory/windows/box_ui.h"
#include "game/services/data_player_perfs.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/damage.h"
#include "tests/full_disk.h"
#include "tests/location_test.h"
#include "tests/long_run.h"

namespace {

namespace fs = std::filesystem;
using namespace Framework::Inventory;

constexpr ItemName kThings[] = {ItemName::Resources_Bamboo, ItemName::Food_Bananas, ItemName::Heal_Bandages,
                                ItemName::Weapons_Ax};

// A survivor beside a chest, with a quest that counts his deeds.
class SavedGameTest : public LocationTest {
 protected:
  SavedGameTest() {
    content("quests/Deeds.json", R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }],
      "counters": [{ "name": "Done", "max": 1000000, "messages": [{ "message": "Deed" }] }] })");
  }

  void play() {
    beginWith(R"({ "template": "World/Box_Crate", "name": "Chest", "position": [0, 0, 1],
                   "BoxTrigger": { "isLoot": false } })");
    auto& journal = *QuestRuntime::Journal::find("Player");
    // A quest that came back with the saved game is left alone, so that its counter goes on from
    // the stored value.
    if (!journal.quest("Deeds"))
      journal.add(QuestRuntime::findQuest("Deeds"))->setState(QuestRuntime::QuestState::Active);
  }

  static InventoryUI& bag() { return *findFirst<InventoryUI>(Inactive::Include); }
  static BoxTrigger& chest() { return *findObject("Chest")->find<BoxTrigger>(); }
  static TriggerBase& lid() { return *chest().object().find<TriggerBase>(); }

  // Each deed changes several things that are saved in different records.
  static void doSomething(Random& chance) {
    const auto things = bag().AllItems();
    InventoryItemBase* some = things.empty() ? nullptr : chance.pick(things).get();
    const int deed = chance.below(0, 8);
    if (deed <= 1) {
      auto* found = ItemRecord{.ID = static_cast<int>(kThings[chance.index(std::size(kThings))])}.create();
      // A thing that found no room is in no collection, so its object is destroyed here; otherwise
      // it would stay behind in the scene.
      if (!InventoryManager::AddItem(found)) destroyNow(&found->object());
    }
    if (deed == 2) lid().Toggle();
    if (deed == 3 && lid().isUsed()) BoxUI::Instance->TakeAll();
    if (deed == 4 && lid().isUsed()) BoxUI::Instance->GiveAll();
    if (deed == 5 && some && !lid().isUsed()) some->Use();
    if (deed == 6 && some) InventoryManager::RemoveItem(some->ID(), 1, false);
    if (deed == 7) GameManager::Instance->SaveInventory();
    // Gold and the quest counter go up with every deed, even when the deed had nothing to act on.
    // Successive moments therefore differ, and a save that mixed two of them would show numbers
    // that do not belong together.
    GameManager::Instance->SaveGold(GameManager::Instance->gold() + 1);
    QuestRuntime::send(nullptr, "Deed");
  }

  // What he has and has done, as memory holds it. Stacks may close up when they are loaded, so only sums count.
  static std::string moment() {
    // Amounts are added up by ID in a sorted map, so neither the order of slots nor the split into
    // stacks shows: stacks of 3 and 2 of the thing with ID 7 give the single entry "5x7".
    const auto sums = [](const ItemCollectionBase::Items& items) {
      std::map<uint32_t, uint32_t> amounts;
      for (const InventoryItemBase* item : items) {
        if (item) amounts[item->ID()] += item->currentStackSize;
      }
      std::string text;
      for (const auto& [id, amount] : amounts) text += fmt::format(" {}x{}", amount, id);
      return text;
    };
    // While the lid is open the chest's things are counted in the box window, otherwise in the
    // chest itself.
    return fmt::format("gold {}, deeds {}, bag{}, pockets{}, worn{}, chest{}", GameManager::Instance->gold(),
                       QuestRuntime::Journal::find("Player")->quest("Deeds")->counter("Done")->value(),
                       sums(bag().AllItems()), sums(findFirst<SkillbarUI>(Inactive::Include)->AllItems()),
                       sums(findFirst<CharacterUI>(Inactive::Include)->AllItems()),
                       sums(lid().isUsed() ? BoxUI::Instance->AllItems() : chest().items()));
  }

  // Tells what it finds, then each moment that is about to be saved.
  [[noreturn]] void playUntilKilled(const fs::path& file, int report, std::uint64_t seed) {
    setLogListener([](LogLevel, std::string_view) {});
    // Every third game finds the disk full at first.
    std::optional<FullDisk> full;
    restart([&] {
      if (seed % 3 == 0) full.emplace();
      openStoredSettings(file);
    });
    play();
    full.reset();
    const auto tell = [report] {
      const std::string line = moment() + "\n";
      // Writes straight to the pipe without a buffer in the process, so a line once told outlives
      // SIGKILL. On failure _exit ends the child without running the exit handlers it inherited
      // from the test program.
      if (write(report, line.data(), line.size()) < 0) _exit(1);
    };
    // The first visit is written before anything is compared with it.
    run().focus(false);
    run().focus(true);
    tell();
    SavedGame::Writing.add(&bag(), tell, SavedGame::kGather + 1);
    for (Random chance(seed);;) {
      doSomething(chance);
      if (chance.happens(0.5f)) frame();
      if (chance.happens(0.1f)) run().focus(false), run().focus(true);
      if (chance.happens(0.05f)) run().pause(true), run().pause(false);
    }
  }

  // The lines that a game has told before it was killed.
  std::vector<std::string> killedGame(const fs::path& file, std::uint64_t seed) {
    int pipeEnds[2];
    if (pipe(pipeEnds) != 0) throw std::runtime_error("there is no pipe");
    const pid_t game = fork();
    if (game == 0) playUntilKilled(file, pipeEnds[1], seed);
    // The parent gives up its own copy of the writing end. With it open, read would not report the
    // end of the pipe after the child's death, and the loops below would hang.
    close(pipeEnds[1]);

    std::string told;
    char piece[4096];
    const auto hear = [&] {
      const auto count = read(pipeEnds[0], piece, sizeof piece);
      told.append(piece, std::max<ssize_t>(count, 0));
      return count > 0;
    };
    // Waits for the first whole line, so that the kill does not come before the loaded moment is
    // known. The random delay of up to 30 milliseconds then spreads the kills over the play that
    // follows.
    while (told.find('\n') == told.npos && hear()) {
    }
    std::this_thread::sleep_for(std::chrono::microseconds(Random(seed).below(0, 30000)));
    kill(game, SIGKILL);
    while (hear()) {
    }
    close(pipeEnds[0]);
    int end = 0;
    waitpid(game, &end, 0);
    EXPECT_TRUE(WIFSIGNALED(end) && WTERMSIG(end) == SIGKILL) << "the game has ended by itself";
    // The last piece is whatever follows the last line break: nothing, or a line that the kill cut
    // short. It is dropped, so a game that told no whole line gives an empty list.
    auto lines = split(told, "\n");
    lines.pop_back();
    return lines;
  }
};

class KilledGameTest : public SavedGameTest, public testing::WithParamInterface<int> {};

TEST_P(KilledGameTest, WhatIsOnTheDiskIsAlwaysOneMoment) {
  const fs::path folder = fs::path(testing::TempDir()) / fmt::format("killed_{}_{}", getpid(), GetParam());
  fs::create_directories(folder);
  std::vector<std::string> before;
  std::set<std::string> different;
  const int kills = shortOrLong(25, 250);
  for (int round = 0; round < kills; ++round) {
    // All rounds share one settings file, so each child goes on from what the killed one left. The
    // seed offered differs by parameter and round: parameter 2 in round 4 gives 2005.
    const auto told = killedGame(folder / "settings.db", seedOr(GetParam() * 1000 + round + 1));
    ASSERT_FALSE(told.empty());
    different.insert(told.front());
    // The last save that was begun has either arrived whole, or not at all.
    if (before.size() == 1 || (before.size() > 1 && told.front() != before.end()[-2])) {
      // A line is told just before its save is written. If the last game told A, B and C, the next
      // one may start with B, when the save of C was cut off, or with C, when it was complete.
      // After a single line no later save was begun, so that very moment must be there.
      ASSERT_EQ(told.front(), before.back()) << "after " << round << " kills";
    }
    before = told;
  }
  EXPECT_GT(std::ssize(different), kills / 4) << "nothing is saved at all";
  fs::remove_all(folder);
}
INSTANTIATE_TEST_SUITE_P(Players, KilledGameTest, testing::Range(0, 8));

TEST_F(SavedGameTest, MemoryNeverWritesOverAGameThatWasPutBackOrWiped) {
  play();
  const std::string atFirst = moment();
  const auto copy = SaveToCloud::DataPlayerPerfs::CreateCurrentState(true);
  Random chance;
  const auto playOn = [&] {
    for (int deed = 0; deed < 30; ++deed) doSomething(chance), frame();
  };
  playOn();
  // The copy goes back into the stored settings while memory still holds the later game. Playing
  // on must not write that memory over it, so after the restart the first moment is there again.
  ASSERT_TRUE(copy.RewritePlayerPerfs());
  playOn();
  restart();
  play();
  EXPECT_EQ(moment(), atFirst);

  PlayerPrefsExtend::DeleteAll();
  playOn();
  restart();
  EXPECT_FALSE(storedSettings().has("Collection_Inventory"));
  EXPECT_FALSE(storedSettings().has("Gold"));
}

TEST_F(SavedGameTest, ARecordThatLacksAPartIsKeptAside) {
  play();
  // The bananas and the running regenerator see to it that the records harmed below hold an
  // "amount" and an "increment".
  InventoryManager::AddItem(ItemRecord{.ID = static_cast<int>(ItemName::Food_Bananas), .amount = 3}.create());
  Corvane::Inventory::HPManager::Instance->StartHealthRegenerator(23, 15, 1000);
  std::map<std::string, StoredSettings::Value> sound;
  restart([&] { sound = allStoredValues(); });

  const std::pair<std::string, const char*> parts[] = {{"LocationSave_Clean_scene", "itemsList"},
                                                       {"Save1", "Player"},
                                                       {"Save1", "staticQuestIds"},
                                                       {"Collection_Inventory", "amount"},
                                                       {"HealthRegenerators", "increment"}};
  for (const auto& [key, part] : parts) {
    restart([&] {
      storedSettings().clear();
      // Every round starts from the same sound values and renames one part, so harm from one round
      // does not reach the next.
      for (const auto& [name, value] : sound) storedSettings().set(name, value);
      storedSettings().setText(key, replaced(storedSettings().getText(key), part, "unknown"));
    });
    play();
    EXPECT_TRUE(storedSettings().has(key + ".unreadable1")) << key << " without " << part;
  }
}

class DamagedGameTest : public SavedGameTest, public testing::WithParamInterface<int> {};

TEST_P(DamagedGameTest, EveryRecordIsKeptAsideOrHarmless) {
  Random chance(seedOr(GetParam() + 1));
  play();
  for (int deed = 0; deed < 80; ++deed) doSomething(chance), frame();
  std::map<std::string, StoredSettings::Value> sound;
  restart([&] { sound = allStoredValues(); });

  std::vector<std::string> failures;
  setLogListener([&](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error && wasThrown(line)) failures.emplace_back(line);
  });
  for (int round = 0; round < shortOrLong(20, 300) && failures.empty(); ++round) {
    std::map<std::string, StoredSettings::Value> harmed;
    restart([&] { harmed = storeDamaged(sound, chance, round); });
    play();

    // A record that holds things and is plainly none any more is never lost unseen.
    for (const auto& [key, value] : harmed) {
      const bool holdsThings = key.starts_with("Collection_") || key.starts_with("LocationSave") || key == "Save1";
      const bool isPlainlyNone = value.index() != sound[key].index() || value == StoredSettings::Value("what?");
      if (holdsThings && isPlainlyNone) {
        EXPECT_TRUE(storedSettings().has(key + ".unreadable1")) << key;
      }
    }

    // Whatever has become of the old game, it goes on and is saved.
    if (!findObject("Chest")) continue;
    for (int deed = 0; deed < 10; ++deed) doSomething(chance), frame();
    // With the old record removed, finding it after the loss of focus proves that the game was
    // written anew. A hero who is to start over after his death is accepted without it.
    storedSettings().remove("Collection_Inventory");
    run().focus(false);
    EXPECT_TRUE(storedSettings().has("Collection_Inventory") || GameManager::DoRestartHeroAfterDeath());
  }
  // The listener refers to the local list of failures, so it must be gone before the list is.
  setLogListener(nullptr);
  EXPECT_EQ(failures, std::vector<std::string>());
}
INSTANTIATE_TEST_SUITE_P(Mishaps, DamagedGameTest, testing::Range(0, 8));

}  // namespace
