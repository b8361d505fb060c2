/*
 * Carries out what quests do in the loaded scene: placing copies of templates, sending people on
 * patrol, moving the hero and driving cutscenes. The placing actions share one run, which finds
 * the template and the spot, makes the copy and passes it to furnish, where subclasses fill
 * containers, save them or hand a follower his settings. If the template or the spot is missing, a
 * warning is logged and nothing is placed.
 */
#include "game/quests/actions/place_actions.h"

#include "engine/animation/timeline.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/physics.h"
#include "engine/widgets/controls/joystick.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/people/quest_npc_controller.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/i_saveable.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/locations/loot_generator_settings.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/world/boxes/loot_generators.h"
#include "quest_runtime/journal.h"

REGISTER(InstantiateResourcePrefabQuestAction)
REGISTER(InstantiateResourceContainerPrefabQuestAction)
REGISTER(InstantiateResourceLootCollectionPrefabQuestAction)
REGISTER(InstantiateResourceTierBaseContainerQuestAction)
REGISTER(InstantiateResourceTierBaseSealedContainerQuestAction)
REGISTER(InstantiateTierBaseContainerQuestAction)
REGISTER(InstantiateContainerPrefabQuestAction)
REGISTER(InstantiateResourceNpcQuestAction)
REGISTER(SetNpcPatrolPointsQuestAction)
REGISTER(SetNpcPatrollingQuestAction)
REGISTER(SetHeroPositionQuestAction)
REGISTER(PlayableDirectorQuestAction)

using QuestRuntime::Quest;

namespace {

constexpr float kReachOfGround = 2;

Object* objectNamed(const std::string& name, const Quest& quest) {
  // The name is filled from the quest before the search, while the warning shows it as it was
  // written in the action.
  Object* found = findObject(filled(name, quest), Inactive::Include);
  if (!found) logWarning("The quest {} finds no {}", quest.id, name);
  return found;
}

// A sealed container has its chest below the seal.
void fill(Object& container, LootGeneratorSettings* table) {
  auto* lootGen = container.findBelow<InventoryItemPercentageLootGenerator>();
  if (!lootGen) return;
  // The table must be set before the loot is generated. A container without this kind of generator
  // is left as it is.
  lootGen->GeneratorSettings = table;
  lootGen->GenerateLoot();
}

LootGeneratorSettings* tableOfHisTier(const LootLevelDependingSettings& tables) {
  // Only an exact match of the tier counts, and the first one wins. There is no falling back to a
  // neighbouring tier: the result is then null.
  const auto found = std::ranges::find(tables.Loot, GameManager::Instance->Tier(), &LootLevelDepending::QuestTier);
  return found == tables.Loot.end() ? nullptr : found->Generator.get();
}

void saveInLocation(Object& container) {
  // The id is assigned before the save. Both parts are optional, and an object that lacks one
  // skips that step.
  if (auto* saving = container.find<LocationSavingObject>()) saving->AssingID();
  if (auto* saved = container.find<ISaveable>()) saved->Save();
}

}  // namespace

void InstantiateResourcePrefabQuestAction::run(Quest& quest) {
  // A prefab set on the action wins, and the path is loaded only without one.
  Object* stored = prefab ? prefab.get() : loadTemplate(filled(resourcePath, quest));
  if (!stored) return logWarning("The quest {} finds no template {}", quest.id, resourcePath);
  if (const Object* spot = objectNamed(m_locationTransform, quest))
    furnish(instantiate(*stored, spot->position(), spot->rotation()), quest);
}

void InstantiateResourceContainerPrefabQuestAction::furnish(Object& copy, Quest&) {
  fill(copy, lootTable);
}

void InstantiateResourceLootCollectionPrefabQuestAction::furnish(Object& copy, Quest& quest) {
  if (auto* lootGen = copy.findBelow<Corvane::Inventory::InventoryItemLootCollectionGenerator>()) {
    // The key goes in before generating, and the save below comes last so that it is made with the
    // loot already there.
    lootGen->lootCollectionKey = filled(lootCollectionKey, quest);
    lootGen->GenerateLoot();
  }
  saveInLocation(copy);
}

void InstantiateResourceTierBaseContainerQuestAction::furnish(Object& copy, Quest&) {
  LootGeneratorSettings* table = _lootTables ? tableOfHisTier(*_lootTables) : nullptr;
  // The copy already stands on its spot here, so without a table it stays there, neither filled
  // nor saved.
  if (!table) return logError("Empty loot settings. Check action");
  fill(copy, table);
  saveInLocation(copy);
}

void InstantiateResourceNpcQuestAction::furnish(Object& copy, Quest& quest) {
  // The id is filled in on a copy, so the action keeps its unfilled text and can fill it afresh on
  // another run.
  FollowerSettings settings = follower;
  settings.npc_ID = filled(follower.npc_ID, quest);
  if (auto* person = copy.find<FollowerCharacterController>()) person->SetQuestReference(quest, settings);
}

void SetNpcPatrolPointsQuestAction::run(Quest& quest) {
  Quest_NpcController::SetPatrolPointsExecuteAction(quest.id, filled(npc, quest), startPatrolling, points);
}

void SetNpcPatrollingQuestAction::run(Quest& quest) {
  // This goes out as a message through the quest's journal, while the patrol points above are
  // given by a direct call.
  QuestRuntime::send(quest.journal(), "SET_PATROLLING", filled(npc_ID, quest), patrolPointsList);
}

void SetHeroPositionQuestAction::run(Quest& quest) {
  const Object* spot = objectNamed(m_locationTransform, quest);
  if (!spot || !PlayerMainCharacterController::Instance) return;
  Object& hero = PlayerMainCharacterController::Instance->object();
  // Only a hero who hangs under a parent is detached and then kept across scenes. One without a
  // parent skips both steps.
  if (hero.parent()) {
    hero.setParent(nullptr);
    keepAcrossScenes(hero);
  }
  // Puts him on the nearest walkable point within reach of the marker, or exactly on the marker if
  // there is none.
  hero.setPosition(navigation().nearest(spot->position(), kReachOfGround).value_or(spot->position()));
  // He looks at the target's position taken at his own height, so he turns without tilting: a
  // target at height 5 is looked at as if at 1 when he stands at 1. This reads his new position,
  // so it must follow the move.
  if (const Object* seen = m_Look_At.empty() ? nullptr : objectNamed(m_Look_At, quest))
    hero.lookAt(seen->position().atHeight(hero.position().y));
  // Comes last so that physics takes over the new place and direction at once.
  physics().sync();
}

void PlayableDirectorQuestAction::run(Quest& quest) {
  // The sticks are let go before the lookup, so this happens even if the object or its cutscene is
  // not found.
  for (Joystick* stick : findEvery<Joystick>()) stick->release();
  const Object* holder = objectNamed(m_gameObjectName, quest);
  if (!holder) return;
  auto* cutscene = holder->find<TimelinePlayer>();
  if (!cutscene) return logWarning("{} has no cutscene for the quest {}", holder->name(), quest.id);
  // The action's value is the index here, so the order must match the enum: Stop is 2 and picks
  // stop. A new value in the enum needs its own entry, or the index runs past the end.
  constexpr void (TimelinePlayer::*kDeeds[])() = {&TimelinePlayer::play, &TimelinePlayer::pause, &TimelinePlayer::stop,
                                                  &TimelinePlayer::resume};
  (cutscene->*kDeeds[static_cast<int>(m_action)])();
}
