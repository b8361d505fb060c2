/*
 * Puts what the player owns and has done into lines of text, which EarlierGame gathers and
 * SavedGames compares with those stored beside each old game. The functions append to the caller's
 * list and leave the game as it is. They read the running game through its global instances and
 * the loaded objects, so a game must have begun, and what is found depends on where the player is.
 * The wording is part of the stored data: change a word here and the old lines count as missing.
 */
#pragma once

#include <fmt/format.h>

#include "game/building/model/building_item.h"
#include "game/building/model/building_model.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/crafting/perks/perks.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_record.h"
#include "game/store/store_saver.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest.h"

// All that a survivor would miss, told by names and numbers: no text and no look of the game is in it.
namespace WhatHeHas {

using Lines = std::vector<std::string>;

// Wear, mending and modifications are named when there are any, so a plain stack of three reads "3
// Resources_Wood", and a single thing with durability 40 reads "1", its name and "worn 40".
inline std::string stack(const InventoryItemBase& item) {
  const auto record = Corvane::Inventory::ItemRecord::of(&item, 0);
  std::string line = fmt::format("{} {}", record.amount, textOf(static_cast<ItemName>(record.ID)));
  if (record.durability != 0) line += fmt::format(" worn {}", record.durability);
  if (record.repair != 0) line += fmt::format(" mended {}", record.repair);
  if (!record.weaponMods.empty()) line += " with " + Corvane::Inventory::modificationsText(record.weaponMods);
  return line;
}

// In his bag and pockets, on him, in his boxes and at his benches, as far as they are loaded.
inline void tellOfThings(Lines& lines) {
  // Empty slots are null and give no line, and the slot's number is not told, so things may change
  // places within their owner without a difference.
  const auto tell = [&](const std::string& owner, const auto& items) {
    for (const auto& item : items) {
      if (item) lines.push_back("in " + owner + ": " + stack(*item));
    }
  };
  // Inactive objects are searched too, so that a collection counts even while its object is
  // switched off.
  for (const auto* collection : findEvery<Framework::Inventory::ItemCollectionBase>(Inactive::Include)) {
    if (!collection->useReferences) tell(collection->collectionName, collection->AllItems());
  }
  // A box is told if its trigger sits on the same object as the saver. Its unique name goes into
  // the line, so a thing that has wandered into another box shows up as missing from the first.
  for (const auto* saver : findEvery<Corvane::Inventory::ObjectSaverLoader>(Inactive::Include)) {
    if (const auto* box = saver->object().find<BoxTrigger>()) tell(box->uniqueName(), box->items());
  }
}

inline void tellOfNumbers(Lines& lines) {
  const GameManager& game = *GameManager::Instance;
  // All go through float and are rounded to whole numbers, so 249.6 gold reads "gold 250". The two
  // arena credits are summed, as are the fuel of boat and ATV; a shift from one to the other
  // leaves the line unchanged.
  const std::pair<const char*, float> numbers[] = {{"level", game.LVL()},
                                                   {"experience", game.Experience()},
                                                   {"gold", game.gold()},
                                                   {"points", game.points()},
                                                   {"skill points", game.skill_points()},
                                                   {"reputation", game.Reputation()},
                                                   {"caps", game.Cap()},
                                                   {"credits", game.Credit()},
                                                   {"arena credits", game.ArenaCredit() + game.ArenaCredit2()},
                                                   {"drones", game.reanimator()},
                                                   {"fuel", game.fuelBoat() + game.fuelATV()},
                                                   {"health", game.HP()}};
  for (const auto& [name, number] : numbers) lines.push_back(fmt::format("{} {:.0f}", name, number));
}

inline void tellOfHome(Lines& lines) {
  // Angle and durability are rounded, so that tiny differences after loading do not count. Two
  // equal pieces give two equal lines, and losing one of them is still noticed.
  for (const auto& piece : GameManager::Instance->BuildingDataModel->GetAllBuildingItems()) {
    lines.push_back(fmt::format("built {} as {} turned {:.0f}, good for {:.0f}", piece->Key(), piece->uniqueName,
                                piece->rotateAngle, piece->durability));
  }
}

inline void tellOfMail(Lines& lines) {
  // Unlike stack(), this names wear and mending even when they are zero. An absent value reads
  // like a zero, so a letter without durability or repair says "worn 0 mended 0".
  for (const auto& mail : GameSaver::storeSaver->mails) {
    lines.push_back(fmt::format("by mail: {} {} worn {} mended {} with {}", mail->count,
                                textOf(static_cast<ItemName>(mail->idItem)), mail->durability.value_or(0),
                                mail->repair.value_or(0), mail->modList.value_or("")));
  }
}

inline void tellOfJournal(Lines& lines) {
  for (const QuestRuntime::Quest* quest : playerJournal()->quests()) {
    lines.push_back("quest " + quest->id + " " + textOf(quest->state()));
    // A quest that is not active is told by its state alone; its steps and counters no longer
    // matter.
    if (quest->state() != QuestRuntime::QuestState::Active) continue;
    for (const auto& node : quest->nodes) {
      // Inactive steps, like counters at zero below, are left out. A step that a newer version
      // adds therefore makes no line until it is reached.
      if (node.state() != QuestRuntime::NodeState::Inactive)
        lines.push_back("step " + quest->id + "/" + node.id + " " + textOf(node.state()));
    }
    for (const auto& counter : quest->counters) {
      if (counter.value() != 0)
        lines.push_back(fmt::format("count {}/{} {}", quest->id, counter.name, counter.value()));
    }
  }
}

inline void tellOfSkills(Lines& lines) {
  // Plans with zero points are told as well, since being in the map is already something that
  // could be lost.
  for (const auto& [id, points] : GameManager::Instance->blueprintPoints)
    lines.push_back(fmt::format("plan {} {}", id, points));
  for (const int id : GameManager::Instance->foundingBlueprints) lines.push_back(fmt::format("found plan {}", id));
  for (const auto group : membersOf<Perks::PerkGroup>()) {
    for (const PerkData* perk : Perks::Instance->perksOf(group)) {
      // Rank 0 counts as something he has; a perk with a negative rank gives no line.
      if (perk->rank >= 0) lines.push_back(fmt::format("perk {} {}", perk->nameKey, perk->rank));
    }
  }
}

}  // namespace WhatHeHas
