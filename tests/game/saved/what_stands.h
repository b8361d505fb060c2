/*
 * Tells the state of a loaded place as sorted lines of text, one for each object that some saver
 * looks after, so that tests can compare a place with how it was left. here() collects the
 * objects, of() heads the line with name and rounded spot, and a short-lived WhatStands gathers
 * the facts by asking the object for one component after another. What an object lacks adds
 * nothing, so the same steps serve a crate, a door or an enemy. Words and order of the facts must
 * stay as they are, since stored lines are compared with them letter by letter.
 */
#pragma once

#include <fmt/format.h>

#include <set>

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/devices/signal_jammer.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/people/quest_character_controller.h"
#include "game/characters/people/quest_npc_controller.h"
#include "game/characters/people/survivor_character_controller.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/events/houses/noise_controller.h"
#include "game/events/houses/raid_building_object.h"
#include "game/events/houses/raid_enemy_spawner.h"
#include "game/locations/save/saver_loader_interest_place.h"
#include "game/locations/scripts/roofs.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/npc_movement_controller.h"
#include "game/quest_scenes/open_door_script.h"
#include "game/world/boxes/box_saver.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/door_object.h"
#include "game/world/interaction/quest_objects.h"
#include "game/world/interaction/repair_object.h"
#include "game/world/interaction/sealed_container_object.h"
#include "game/world/scripts/passages.h"

// What a player could notice of each thing in this place that outlives his visit, whatever its record says.
class WhatStands {
 public:
  // "Crate at 0 5: usable, searched, holds 3 Resources_Wood", in the order of the alphabet.
  static std::vector<std::string> here() {
    // An object with two of these savers is found twice but told once. The set is ordered by
    // address, which differs from run to run, hence the sorting of the finished lines.
    std::set<const Object*> kept;
    const auto add = [&](const auto& savers) {
      for (const Component* saver : savers) kept.insert(&saver->object());
    };
    add(findEvery<LocationSavingObject>());
    add(findEvery<FollowerCharacterController>());
    // Some have a document of their own.
    add(findEvery<BreakableRaidObject>());
    add(findEvery<Corvane::Inventory::BoxSaver>());
    std::vector<std::string> things;
    for (const Object* thing : kept) things.push_back(of(*thing));
    std::ranges::sort(things);
    return things;
  }

 private:
  static std::string of(const Object& thing) {
    // Whoever can walk has gone on a few steps by the time he is seen.
    const auto* legs = thing.find<Agent>();
    const auto* stroller = thing.find<NpcMovementController>();
    // Either kind of legs is enough: an enabled agent, or a movement controller in any state but
    // idle.
    const bool walks = (legs && legs->isEnabled()) ||
                       (stroller && stroller->currMovmentState != NpcMovementController::MovmentState::Idle);
    // Walkers are placed on a grid of ten, the rest on whole numbers. An x of 23.4 is told as 20
    // for a walker (2.34 rounds to 2, times 10) and as 23 for a thing that stands. Height is left
    // out.
    const float step = walks ? 10 : 1;
    const Vector3 spot = thing.position() / step;
    return fmt::format("{} at {:.0f} {:.0f}:{}", thing.name(), std::round(spot.x) * step, std::round(spot.z) * step,
                       WhatStands(thing).facts_);
  }

  // The order of these calls is the order of the facts in the line. What the boxes hold comes
  // last.
  explicit WhatStands(const Object& thing) : thing_(thing) {
    tellOfUse();
    tellOfBodies();
    tellOfRaids();
    tellOfWays();
    // Both sides of the comparison below may be null: a thing without a LocationSavingObject tells
    // the boxes that have none above them either.
    for (const auto* box : thing.findAllBelow<BoxTrigger>(Inactive::Include)) {
      // What lies in a thing of its own is told there.
      if (box->object().findAbove<LocationSavingObject>(Inactive::Include) != thing.find<LocationSavingObject>())
        continue;
      for (const auto& item : box->items()) {
        if (!item) continue;
        const auto kind = static_cast<ItemName>(item->ID());
        say(true, "holds {} {}", item->currentStackSize, textOf(kind));
        // What a living stranger has on is drawn from the same pieces each time, and worn anew.
        const auto* stranger = thing.find<SurvivorCharacterController>();
        // Durability 0 is not mentioned. For a stranger it is told once he is dead, for then his
        // things are no longer drawn anew.
        say(item->durability() != 0 && (!stranger || stranger->isDie), "worn {}", item->durability());
      }
    }
  }

  template <class... Values>
  void say(bool isSo, fmt::format_string<Values...> fact, Values&&... values) {
    // The first fact follows a space and later ones a comma, giving "Crate at 0 5: usable,
    // searched". The values are worked out by the caller even when `isSo` is false, so a pointer
    // that may be null has to be checked in the arguments too.
    if (isSo) facts_ += (facts_.empty() ? " " : ", ") + fmt::format(fact, std::forward<Values>(values)...);
  }

  template <class Part, class Tell>
  void with(Tell tell) {
    // Looks at the thing itself and not at its children; without such a part, `tell` is not
    // called.
    if (const auto* part = thing_.find<Part>()) tell(*part);
  }

  void tellOfUse() {
    with<InteractionObject>([&](const auto& use) { say(use.canInteract, "usable"); });
    // Goes by isUnsearched(), so a container that has no box trigger is told as searched.
    with<ContainerObject>([&](const auto& chest) { say(!isUnsearched(chest), "searched"); });
    with<SealedContainerObject>([&](const auto& seal) { say(seal.isSealed, "sealed"); });
    with<BushObject>([&](const auto& bush) { say(isShown(bush.BerryObject), "in fruit"); });
    with<RepairObject>([&](const auto& broken) {
      say(broken.isRepaired, "repaired");
      say(broken.IsOptionSelected, "asks for {}", static_cast<int>(broken.repairOptionsID));
    });
    with<CageIneractionObject>([&](const auto& cage) { say(isShown(cage.doorObstacle), "shut"); });
  }

  void tellOfBodies() {
    // Health below zero reads as 0: a body at -15 and one at 0 are equally dead. SavedGames looks
    // for this fact right after the colon when it strips the spots of the living.
    with<BaseCharacterController>([&](const auto& body) { say(true, "health {}", std::max(body.Health, 0)); });
    with<EnemyCharacterController>([&](const auto& enemy) {
      // Standing after the health it reads ", dead", the very text by which SavedGames knows whose
      // spot to keep.
      say(enemy.isDie, "dead");
      say(!enemy.QuestName.empty(), "of {}", enemy.QuestName);
    });
    with<EnemyMovementController>([&](const auto& legs) { say(true, "sees {:.0f} m", legs.SearchRange); });
    with<SurvivorCharacterController>([&](const auto& one) {
      say(true, "wears {} {} {} {}, armed with {}", one.HeadID, one.BodyID, one.LegsID, one.BootsID, one.WeaponID);
    });
    with<LootCharacterController>([&](const auto& body) {
      // The pockets are a separate object that may be missing. They count if they are shown and
      // can be used, whether or not anything is in them.
      const auto* pockets = body.LootContainer ? body.LootContainer->template find<ContainerObject>() : nullptr;
      say(pockets && isShown(body.LootContainer) && pockets->canInteract, "can be searched");
    });
    with<QuestCharacterController>([&](const auto& friendly) {
      say(friendly.isDied, "dead");
      say(true, "equipped with {}", friendly.itemEqupNum);
    });
    with<FollowerCharacterController>([&](const auto& companion) {
      // The word "follows" is also what SavedGames matches to ignore where a companion stands.
      say(companion.IsFollowingMainCharacter, "follows him");
      say(companion.isDied, "fallen");
      const InventoryItemBase* weapon = companion.inventoryWeapon;
      // The checks inside the arguments are needed, as these are worked out even for a companion
      // without a weapon.
      say(weapon, "armed with {} worn {}", weapon ? textOf(static_cast<ItemName>(weapon->ID())) : "",
          weapon ? weapon->durability() : 0);
    });
    with<NpcMovementController>([&](const auto& legs) { say(true, "{}", textOf(legs.currMovmentState)); });
    with<BreakableDevice>([&](const auto& device) { say(device.isBroken, "broken"); });
    // For this and the next two, "whole" means that the object for the unbroken state is still
    // shown. A broken one is known by the missing word.
    with<ExplodingDeviceCharacterController>([&](const auto& drum) { say(isShown(drum.objectSolidState), "whole"); });
    with<StationaryDeviceCharacterController>([&](const auto& mast) { say(isShown(mast.BreakingStateOff), "whole"); });
    with<SignalJammerDamageController>([&](const auto& jammer) { say(isShown(jammer.BreakingStateOff), "whole"); });
  }

  void tellOfRaids() {
    with<BreakableRaidObject>([&](const auto& piece) { say(piece.IsBroken(), "broken"); });
    with<RaidBuildingObject>([&](const auto& wall) { say(true, "carries {}", fmt::join(wall.RoofObjects, " ")); });
    with<RaidBenchObject>([&](const auto& bench) {
      // A bench with no container attached says nothing, just like one that has not been searched
      // yet.
      say(bench._lootInteractionObject && !isUnsearched(*bench._lootInteractionObject), "searched");
    });
    with<Noise::NoiseController>(
        [&](const auto& meter) { say(true, "noise {} after {} waves", meter.noiseLevel, meter.activatedWaves); });
    with<RaidEnemySpawnerBehaviour>([&](const auto& gate) { say(true, "{} wait", gate.waiting()); });
  }

  void tellOfWays() {
    with<DoorObject>([&](const auto& door) {
      say(door.IsOpen(), "open");
      // Told apart from "open", so that a door which opens but still blocks the way makes a
      // different line.
      say(door.MeshObstracle && door.MeshObstracle->isEnabled(), "in the way");
    });
    with<OpenDoorScript>([&](const auto& door) { say(door.CanInteract, "open"); });
    with<ShortCut_TaunCity>([&](const auto& way) { say(way.IsOpen(), "open"); });
    with<TaunCity_RoofHide>([&](const auto& roof) { say(roof.IsOpen, "open"); });
    with<SaverLoaderInterestPlace>([&](const auto& camp) { say(!camp.QuestName.empty(), "of {}", camp.QuestName); });
  }

  // A part that is not set counts as hidden, so callers need no check of their own.
  static bool isShown(const Ref<Object>& part) { return part && part->active(); }
  // Three things must hold: not yet checked, a box trigger present, and its first check still to
  // come. If one fails, the chest counts as searched.
  static bool isUnsearched(const ContainerObject& chest) {
    return !chest.IsCheked && chest.boxTrigger && chest.boxTrigger->FirstCheck;
  }

  // Held by reference, which suffices because the WhatStands made in of() is gone before that
  // function returns.
  const Object& thing_;
  std::string facts_;
};
