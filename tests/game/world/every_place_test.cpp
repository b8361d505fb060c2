/*
 * Sends the hero through all that locations() lists, has him use whatever he can get to, and
 * checks that nothing is dead, locked for good or out of reach. explore makes passes over the
 * usable things until one brings no success; use presses the button and waits for a sign of life,
 * and dealWithWindow then works the window that has opened. Codes are forgotten from place to
 * place, while kinds already tried and items found are kept for the whole test. Other tests build
 * on the walk or the same helpers to check dying, landing, traps and the worth of guarded loot.
 */
#include <regex>
#include <set>

#include "engine/physics/collider.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/translation.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_ui.h"
#include "game/environment/minigames/mini_game_window.h"
#include "game/events/bosses/boss_fight.h"
#include "game/events/houses/raid_house.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/save/location_saver.h"
#include "game/npcs/deals/deal_popups.h"
#include "game/scripts/doors.h"
#include "game/scripts/widget_tweaks.h"
#include "game/ui/hud/status.h"
#include "game/ui/world/bubbles.h"
#include "game/world/actions/message_actions.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/door_object.h"
#include "game/world/interaction/explosives.h"
#include "game/world/interaction/npc_objects.h"
#include "game/world/interaction/sealed_container_object.h"
#include "game/world/mechanisms/card_access_ui.h"
#include "game/world/mechanisms/transport_trigger.h"
#include "game/world/traps/hazards.h"
#include "game/world/traps/lazers.h"
#include "game/world/traps/trap_damage.h"
#include "tests/game/world/visitor_test.h"
#include "tests/long_run.h"

namespace {

using Corvane::Inventory::RepairUI;
using Corvane::Inventory::TransportTrigger;
using Framework::General::UI::isOpen;
using Framework::Inventory::CardAccessUI;

constexpr double kLongestWork = 15;
constexpr double kLongestPauseOfTraps = 40;  // where several take turns

// Uses all that he can get to, and opens locks only with what he has found and read in the same place.
class EveryPlace : public VisitorTest {
 protected:
  void explore(const std::string& location) {
    go(location);
    settleIn();
    // Exits are switched off once he has arrived, or walking across one would carry him off in the
    // middle of the search.
    LocationExit::IsWork = false;
    // Bag and codes are emptied together, so nothing brought from the last place can open a lock
    // here.
    Inventory::RemoveAllItemsInventory(false);
    codes.clear();
    // Breaking into a house has tests of its own.
    if (RaidHouse::Instance) RaidHouse::Instance->object().setActive(false);
    // So has the village chief, who is silent without a season.
    if (Object* chief = findObject("VillageChief")) chief->setActive(false);
    for (const auto* shortcut : findEvery<ShortCut_TaunCity>()) {
      // The target lies one unit behind the shortcut, against its forward direction, moved to the
      // nearest walkable ground.
      stepTo(*navigation().nearest(shortcut->object().position() - shortcut->object().forward(), 1));
      pass(1);
    }

    // Some doors are bolted on the other side, to which there has to be another way.
    for (const auto* bolt : findEvery<OpenDoorTrigger>()) {
      stepTo(bolt->object().position());
      pass(1);
    }

    // Things may be destroyed while others are used. A Ref to one that is gone tests as false.
    std::vector<Ref<InteractionObject>> done;
    // Asks afresh each time, leaving out what is done and any scattered thing whose kind has been
    // tried.
    const auto open = [&] {
      auto things = usableThings();
      std::erase_if(things, [&](const auto& thing) { return std::ranges::count(done, thing) || isKnown(*thing); });
      return things;
    };
    // The exchange reads the flag and clears it, and any success sets it again, since a new key or
    // code may open what was refused before. A door that fails in the first pass can open in the
    // second once a note has been read; a pass without success ends the loop. Each success adds to
    // done, which keeps it from running forever.
    for (bool goesOn = true; std::exchange(goesOn, false);) {
      for (const auto& thing : open()) {
        // The list was drawn up before this pass, so a thing may since have vanished, been used up
        // or become known through another of its kind.
        if (!thing || !thing->canInteract || isKnown(*thing)) continue;
        tidyBag();
        if (!stepUpTo(*thing) || !use(*thing)) continue;
        done.push_back(thing);
        goesOn = true;
      }
    }
    // What is left over has been refused in a whole pass. Scattered things are forgiven, the rest
    // are faults.
    for (const auto& thing : open()) {
      if (!isScattered(*thing)) faults.push_back(describe(*thing) + " can't be reached or opened");
    }
    for (const auto* door : findEvery<DoorObject>()) {
      // Doors with a boss fight below them may stay shut.
      if (!door->IsOpen() && !door->object().find<BossFight>()) faults.push_back(describe(*door) + " stays shut");
    }
  }

  // False where a lock has to wait for its key.
  bool use(InteractionObject& used) {
    // Using a thing may destroy it. The Ref tells whether it is still there, and the name is put
    // together now because it may be needed for a fault afterwards.
    const Ref<InteractionObject> thing = &used;
    const std::string name = describe(used);
    // Contents are noted before any return below, so loot counts as found even in a box that is
    // then skipped as one of many.
    if (const auto* box = used.object().find<BoxTrigger>()) {
      for (const auto& item : box->items()) {
        if (item) found.insert(item->ID());
      }
    }
    const auto* cage = dynamic_cast<QuestInteractionObject*>(&used);
    // False leaves it for a later pass, when the instrument may have turned up.
    if (cage && cage->requiredInstrument && !Inventory::GetItemCountLike(*cage->requiredInstrument, false))
      return false;
    // Of boxes and of what grows, one of each kind is tried.
    const bool isOneOfMany = used.object().find<BoxTrigger>() || used.needsInstrument() || isScattered(used);
    // insert says whether the kind is new. For one already tried the answer is true, which counts
    // it as done without touching it; a thing with no kind is never skipped.
    if (isOneOfMany && !kindOf(used).empty() && !knownKinds.insert(kindOf(used)).second) return true;

    // Listening starts before the button is pressed, so an early event is not missed.
    Texts& heard = overhear({"NPC_PLAYER_INTERACTED", "StartInteraction"});
    // A raider who has nothing for him says so on the status line, and so do some things.
    const bool speaksInALine = dynamic_cast<RaiderObject*>(&used) || dynamic_cast<TalkRaiderObject*>(&used) ||
                               used.object().find<ShowCloudMessageOnApplyInteraction>();
    Translation& line = *Status::Instance->QuestMessageText;
    // The line is emptied first, or words left there by the last thing would pass for an answer
    // from this one.
    line.setParameter("value", "");
    const auto hasSpoken = [&] {
      return used.object().findBelow<ChatBubble>() ||
             (speaksInALine && !localisation().filled("{[value]}", line.parameters()).empty());
    };
    const auto* lamps = used.object().find<OnOffObjectsButton>();
    const bool wereOn = lamps && lamps->state;
    const auto hasAnswered = [&] {
      if (thing && lamps && lamps->state != wereOn) return true;
      // The test for a vanished thing comes first: it counts as an answer and keeps the later ones
      // from touching an object that is gone.
      return !thing || !thing->canInteract || MenuExit::isAnyOpen() || !heard.empty() || hasSpoken();
    };
    const auto rests = [] { return hero().isSitting || hero().isSunbathing; };
    hero().Interact();
    // Looks again after each step and stops at the first sign, so 15 is spent only on things that
    // stay silent.
    for (double waited = 0; waited < kLongestWork && !hasAnswered() && !rests(); waited += kStep) pass(kStep);
    if (!hasAnswered() && !rests()) faults.push_back(name + " does nothing");
    hero().StopInteract();
    // He has to get up again before he can walk to the next thing.
    if (hero().isSunbathing) hero().StopSunbathing();
    hero().StopSitting();

    // A blown-up car needs its interaction time on top. If it is already gone, the cast gives null
    // and only the 0.3 remains.
    pass(0.3 + (dynamic_cast<CarBlastObject*>(thing.get()) ? thing->InteractionTime : 0));
    const bool isDealtWith = dealWithWindow();
    closeWindows();
    // Waits up to four seconds for his legs to come free, so the next walk does not start in the
    // middle of a movement.
    happensWithin(4, [] { return legs().State != State::Interacting; });
    return isDealtWith;
  }

  bool dealWithWindow() {
    if (isOpen<CardAccessUI>()) {
      // A green one lies in the place itself, and the story pays with the others.
      using enum ItemName;
      for (const ItemName colour : {CardAccess_Yellow, CardAccess_Red, CardAccess_Black}) carry(colour, 1);
      // Green is tried too, though it is not handed out above: it works only if he has found it
      // here. A card was right when the press closes the window.
      for (const ItemName colour : {CardAccess_Green, CardAccess_Yellow, CardAccess_Red, CardAccess_Black}) {
        if (Item* card = Inventory::FindItemInventory(colour)) CardAccessUI::Instance->SendTapped(*card);
        if (press("OpenButton") && !isOpen<CardAccessUI>()) return true;
      }
      return false;
    }
    if (press("LogIn") || shownButton("RightWord")) return workTerminal();
    // The game is won outright, and there is no return here because a keypad or another window may
    // be up afterwards.
    if (auto* game = findFirst<Minigames::MiniGameWindow>(); game && game->isPlayed()) game->WinMiniGame();
    // Each code read so far is tried until one fits. With none, the answer is false and the lock
    // is tried again after more has been read.
    if (shownButton("Key14")) return std::ranges::any_of(codes, [this](const auto& code) { return type(code); });
    if (auto* lock = findFirst<NpcPasswordPopupContoller>())
      return std::ranges::any_of(codes, [lock](const auto& word) { return say(*lock, word); });
    if (isOpen<RepairUI>()) {
      for (const auto& [part, amount] : RepairUI::Instance->currentBlueprint->requiredItems) {
        // The parts are given to him, so a repair never fails for want of them. Whether the rare
        // ones can be found at all is checked separately in the first test.
        carry(static_cast<ItemName>(part->ID()), amount);
      }
      RepairUI::Instance->Repair();
      return true;
    }
    if (Item* note = Inventory::FindItemInventory(ItemName::Resources_TornMapHalf)) note->Use();
    const std::string words = screen();
    // Takes four digits in a row or a capital followed by small letters. "Code 4071 for Raven"
    // gives Code, 4071 and Raven; ordinary words get in as well, but they are merely refused by
    // the lock.
    static const std::regex kCode(R"(\d{4}|[A-Z][a-z]+)");
    codes.insert(std::sregex_token_iterator(words.begin(), words.end(), kCode), {});
    return true;
  }

  // Finds the password, and does the first thing on the menu.
  bool workTerminal() {
    press("RightWord");
    pass(2.2);
    // Without a menu entry to press, the terminal counts as not dealt with and is tried again in a
    // later pass.
    const bool hasMenu = press("ToggleDoorPrefab(Clone)");
    pass(2);
    return hasMenu;
  }

  static bool say(NpcPasswordPopupContoller& lock, const std::string& word) {
    lock.passwordInputField->setText(word);
    lock.OnConfirm();
    // The lock shows its wrong-word sign when it refuses, so no sign means it has opened.
    return !lock.wrongWord->active();
  }

  bool type(const std::string& code) {
    // Words are gathered along with numbers, and a keypad has no use for them.
    if (!std::isdigit(code.front())) return false;
    // Zero sits on Key10 and the other digits on the key of their own number. 4071 presses Key4,
    // Key10, Key7 and Key1, then Key14 to confirm.
    for (const char digit : code) press(digit == '0' ? "Key10" : fmt::format("Key{}", digit));
    press("Key14");
    return !shownButton("Key14")->isInteractive();
  }

  void tidyBag() {
    for (const auto& item : Inventory::GetItemInventory()) {
      // Noted before it is thrown away, since the bag is cleared again and again. The green card
      // and the mount stay, because something here may still need them.
      found.insert(item->ID());
      const bool isKey = item->Is(ItemName::CardAccess_Green) || item->Is(ItemName::Weapons_Mount);
      if (!isKey) item->itemCollection->RemoveItem(item->ID(), item->currentStackSize);
    }
    // Tools went out with the rest and are handed to him anew.
    takeTools();
  }

  static std::string kindOf(const InteractionObject& thing) {
    const auto* saving = thing.object().find<LocationSavingObject>();
    // Empty for a thing without a saving object.
    return saving ? saving->namePrefab : "";
  }
  // What a spawn table has put somewhere may lie behind a lock, or in a thicket.
  static bool isScattered(const InteractionObject& thing) {
    const auto* saving = thing.object().find<LocationSavingObject>();
    return saving && !saving->isStatic;
  }
  bool isKnown(const InteractionObject& thing) const {
    // Only scattered things count as known. One that belongs to the place stays on the list until
    // it has been dealt with.
    return isScattered(thing) && knownKinds.contains(kindOf(thing));
  }

  static std::string describe(const InteractionObject& thing) {
    return fmt::format("{}: {} at {:.1f} {:.1f}", scenes().active().name(), thing.object().name(),
                       thing.GetPosition().x, thing.GetPosition().z);
  }

  // Wherever he can come, and beside all that he can use there.
  std::vector<Vector3> whereHeCanDie() {
    std::vector<Vector3> spots;
    // A point counts only if there is ground within reach of it that he can get to, so points off
    // the map simply drop out.
    const auto add = [&](Vector3 point, float reach) {
      const auto ground = navigation().nearest(point, reach);
      if (ground && canGetTo(*ground)) spots.push_back(*ground);
    };
    for (const auto* thing : findEvery<InteractionObject>()) add(thing->GetObjectPoint().position(), 1);
    // Twenty throws over a square of 160 a side reach the open ground between the things.
    for (int tries = 0; tries < 20; ++tries) add({luck.between(-80, 80), 0, luck.between(-80, 80)}, 3);
    return spots;
  }

  // Answers how many bags lie there. He wakes somewhere else.
  std::size_t dieWhereverHeCan() {
    const auto spots = whereHeCanDie();
    give(ItemName::Food_Bananas);
    for (const Vector3 spot : spots) {
      hero().navAgent->warp(spot);
      // A bag is left at each spot without his dying there. Only the last death is real and adds
      // one more, so 12 spots make 13 bags.
      LocationManager::Instance->CreateHeroCorpse();
    }
    hero().Die();
    advance(2);
    Status::Instance->ResurrectPlayer();
    arrive();
    closeWindows();  // somebody may have news for him
    return spots.size() + 1;
  }

  // A fixed seed gives the same points in each run, so a failure can be repeated.
  Random luck{7};
  std::set<std::string> codes;
  std::set<std::string> knownKinds;
  std::set<uint32_t> found;
};

TEST_F(EveryPlace, AllThatCanBeUsedDoesSomethingAndEveryLockHasItsKey) {
  beginWith();
  GameManager::Instance->SetLVL(5);  // barriers are too much for a beginner
  for (const std::string& location : locations()) explore(location);
  // Faults are reported after the last place, each as a failure of its own, so one bad door does
  // not hide the others.
  for (const std::string& fault : faults) ADD_FAILURE() << fault;

  // No bench makes these, and no repair may hang on luck.
  using enum ItemName;
  for (const ItemName part : {Resources_SteelDogAnchor, Resources_BoatEngine, Resources_ATVEngine, Resources_ATVWheel,
                              Resources_ATVGasTank, Resources_SteeringWheelATV, Resources_ATVSuspension,
                              Resources_ATVExhaust, Resources_SparkPlug, Resources_Paint}) {
    // Checked after the whole journey, because a part may lie in any one of the places.
    EXPECT_TRUE(found.contains(static_cast<uint32_t>(part))) << textOf(part) << " lies nowhere";
  }
}

TEST_F(EveryPlace, WhoeverDiesThereCanWalkOnAndBackToHisBag) {
  beginWith();
  GameManager::Instance->SetLVL(5);
  for (const std::string& location : locations()) {
    explore(location);
    const std::size_t dropped = dieWhereverHeCan();
    const Vector3 woke = place();
    // Pushes him along one axis and then the other, 0.3 each, in case a wall blocks one of them.
    for (const float heading : {0, 1}) tilt(heading, 1 - heading, 0.3);
    EXPECT_GT(distance(place(), woke), 0.2f) << "after " << location << " he can't walk on";

    // When it has been filled anew, and in long runs as he has left it, too.
    for (const bool isRenewed : shortOrLong(std::vector{true}, {false, true})) {
      // He goes to the bare scene first, so that the place is left and saved before its save is
      // cleared and it is loaded again. In long runs the place as he left it has to come first,
      // since clearing would wipe that out.
      go(kBareScene);
      if (isRenewed) LocationSaver::ClearSave(GameManager::ConvertToSceneName(location));
      go(location);
      settleIn();
      // Twice, since closing one window may bring up the next.
      for (int news = 0; news < 2; ++news) {
        pass(1);
        closeWindows();  // time stands still behind them
      }
      tellQuests(nullptr, "ArenaGates:Open");  // Johnny lets in whoever comes for his bag
      pass(1);
      if (RaidHouse::Instance) RaidHouse::Instance->object().setActive(false);
      const auto bags = findEvery<DroppedBag>();
      // The number must match exactly, so a lost bag shows as well as a doubled one.
      EXPECT_EQ(bags.size(), dropped) << location;
      for (const auto* bag : bags) {
        const Vector3 spot = bag->object().position();
        const auto ground = navigation().nearest(spot, 1);
        EXPECT_TRUE(ground && canGetTo(*ground))
            << location << (isRenewed ? ", renewed: " : ": ") << spot.x << ", " << spot.z << " is out of reach";
      }
    }
  }
}

// So is his bag, if he dies beside his boat.
TEST_F(EveryPlace, WhoeverLandsThereIsWithinReachOnFoot) {
  beginWith();
  for (const auto& built : {Stored::kBoatRepaired, Stored::kATVRepaired}) built.set(1);
  for (const std::string& location : locations()) {
    for (const Transport vehicle : {Transport::Boat, Transport::ATV}) {
      GameManager::Instance->SaveTravelTransport(
          vehicle, vehicle == Transport::Boat ? TransportTrigger::kBoat : TransportTrigger::kATV);
      go(location);
      // Not every place has a landing for both vehicles. Where he does not arrive by one, there is
      // nothing to check.
      if (!Hero::IsArriving) continue;
      const std::string landing = location + " by " + textOf(vehicle);
      // Dying during the arrival must have no effect. His health is filled up again before the
      // landing goes on.
      hero().Die();
      EXPECT_FALSE(hero().IsDying) << landing;
      GameManager::Instance->SaveHP(100, true);
      settleIn();
      float farthest = 0;
      // All four directions are tried and the farthest counts, because water or the vehicle may
      // block some of them.
      for (const auto& [x, y] : {std::pair{0, 1}, {1, 0}, {0, -1}, {-1, 0}}) {
        tilt(x, y, 0.3);
        farthest = std::max(farthest, distance(place(), entrance));
      }
      EXPECT_GT(farthest, 0.2f) << landing;
      const Object* onFoot = LocationSettings::Instance->PlayerSpawnPosition;
      NavigationPath way;
      // Where there is no starting point for walkers this passes; otherwise a complete path must
      // join it to where he landed.
      EXPECT_TRUE(!onFoot || (navigation().findPath(onFoot->position(), place(), way) && way.complete())) << landing;
    }
  }
}

TEST_F(EveryPlace, WhoeverStandsInATrapIsHurt) {
  beginWith();
  for (const std::string& location : locations()) {
    go(location);
    settleIn();
    // All traps are gathered before he steps into the first. One that has gone by its turn is
    // skipped below, as is one without a collider to stand in.
    std::vector<Ref<HeroArea>> traps;
    for (auto* trap : findEvery<TrapZone>()) traps.emplace_back(trap);
    for (auto* trap : findEvery<Hazard>()) traps.emplace_back(trap);
    for (auto* trap : findEvery<LazerBarrier>()) traps.emplace_back(trap);
    for (const auto& trap : traps) {
      const auto* zone = trap ? trap->object().find<Collider>() : nullptr;
      if (!zone) continue;
      // Both the stored and the present health are set, so harm from the last trap can't pass for
      // harm from this one.
      GameManager::Instance->SaveHP(100, true);
      hero().Health = 100;
      stepTo(zone->bounds().centre.atHeight(0));
      // Ends with the first loss of health, so the full 40 is spent only on a trap that does
      // nothing.
      for (double waited = 0; waited < kLongestPauseOfTraps && hero().Health == 100; waited += 0.1) pass(0.1);
      EXPECT_LT(hero().Health, 100) << location << ": " << trap->object().name();
    }
  }
}

TEST_F(EveryPlace, InPlacesOfTheStoryWhateverIsLockedOrGuardedIsWorthTheWork) {
  beginWith();
  std::set<SceneName> seen;
  int hardWon = 0;
  const auto expectWorth = [&](const BoxTrigger& box) {
    ++hardWon;
    EXPECT_TRUE(isWorthTheWork(box)) << scenes().active().name() << ": " << box.object().name();
  };
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) {
      // A place that several steps share is visited once, at the level of the chapter that names
      // it first.
      if (!seen.insert(step.place).second) continue;
      GameManager::Instance->SetLVL(chapter.level);
      go(textOf(step.place));
      entrance = place();
      for (const auto* box : findEvery<ContainerObject>()) {
        // Only boxes that draw their own loot from a table are judged.
        if (!box->GenerateLoot || !box->object().find<InventoryItemPercentageLootGenerator>()) continue;
        const auto ground = navigation().nearest(box->GetPosition(), box->MaximumInteractionDistance);
        const auto guards = std::ranges::count_if(findEvery<EnemyCharacterController>(), [&](const auto* enemy) {
          // Enemies that can do harm and stand within 4 of the box are counted. One alone does not
          // make it guarded; it takes two.
          return enemy->HitDamage > 0 && distance(enemy->object().position(), box->GetPosition()) < 4;
        });
        const bool isLocked = !box->canInteract || dynamic_cast<const PasswordContainerObject*>(box);
        // Any one of these makes a box hard won: a lock or password, two guards, no ground close
        // enough, or no way to that ground.
        if (isLocked || guards > 1 || !ground || !canGetTo(*ground)) expectWorth(*box->boxTrigger);
      }
      for (auto* seal : findEvery<SealedContainerObject>()) {
        // Opened directly, without tool or blast, since only the chest inside is of interest here.
        seal->Unseal();
        expectWorth(*seal->SealedChest->boxTrigger);
      }
    }
  }
  // Guards against a test that passes because its conditions no longer match anything.
  EXPECT_GT(hardWon, 40);
}

}  // namespace
