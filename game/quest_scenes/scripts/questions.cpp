// What a row can ask.

#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/characters/base_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/names/tags.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_enums.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/quest_scenes/scripts/quest_script.h"
#include "game/quest_scenes/scripts/verbs.h"
#include "game/quests/belongings.h"
#include "quest_runtime/quest.h"

namespace QuestScripts {

namespace {

using QuestRuntime::NodeState;
using QuestRuntime::QuestState;

// A node that the quest lacks is in no state at all.
bool isActive(const QuestScript& script, const Operand& step) {
  const QuestRuntime::Node* node = script.nodeCalled(step.name);
  return node && node->state() == NodeState::Active;
}

// Earlier versions of the game have finished some quests in other steps: then he is past all that there are now.
bool isPast(const QuestScript& script, const Operand& step) {
  // Finds the step's node through the script; the node also leads to its quest, so no separate
  // lookup is needed.
  const QuestRuntime::Node* node = script.nodeCalled(step.name);
  // Two cases share this return: a step that the quest lacks gives a null pointer and so false, a
  // finished one gives a non-null pointer and so true.
  if (!node || node->state() == NodeState::True) return node;
  // Reached only by nodes that are not True. Such a step counts as past when its quest is
  // Successful and not one of the quest's nodes is True; a single True node is enough to make the
  // states of the nodes decide again.
  return node->quest().state() == QuestState::Successful &&
         std::ranges::count(node->quest().nodes, NodeState::True, &QuestRuntime::Node::state) == 0;
}

// Being Inactive is not enough: in a successful quest without any True node an Inactive step
// counts as past, and without the isPast check it would be before and past at once.
bool isBefore(const QuestScript& script, const Operand& step) {
  const QuestRuntime::Node* node = script.nodeCalled(step.name);
  return node && node->state() == NodeState::Inactive && !isPast(script, step);
}

// The state is a template argument so that each instance has the plain signature that the table of
// verbs stores. A quest that the player lacks is in neither state, so "active" and "successful"
// both fail for it.
template <QuestState state>
bool isQuestIn(const QuestScript&, const Operand& id) {
  const QuestRuntime::Quest* quest = playerQuest(id.name);
  return quest && quest->state() == state;
}

bool isMissing(const QuestScript&, const Operand& id) {
  return !playerQuest(id.name);
}

bool isTaken(const QuestScript& script, const Operand& id) {
  return !isMissing(script, id);
}

// Asks about the quest in the script's own QuestID. "missing" and "taken" are no quest states but
// tell whether the player has the quest at all, so they are handled first and must match exactly;
// the name of a real state may be written in any case.
bool isOwnQuestIn(const QuestScript& script, const Operand& state) {
  const QuestRuntime::Quest* quest = playerQuest(script.questId());
  if (!quest) return state.name == "missing";
  return state.name == "taken" || equalsIgnoringCase(textOf(quest->state()), state.name);
}

// Asks for exactly the wanted number, not for at least that many. The part that stepCalled returns
// as the node is used here as the name of a counter. A quest without that counter counts as 0, so
// a wanted 0 holds for it, but a quest that the player lacks fails even for 0.
bool counts(const QuestScript& script, const Operand& wanted) {
  const auto [id, name] = script.stepCalled(wanted.name);
  const QuestRuntime::Quest* quest = playerQuest(id);
  const QuestRuntime::Counter* counter = quest ? quest->counter(name) : nullptr;
  return quest && (counter ? counter->value() : 0) == wanted.value.whole;
}

// The least level arrives as text, because the reader turns a number into text. Text that is no
// number gives 0. Without a GameManager the test fails whatever the level.
bool hasLevel(const QuestScript&, const Operand& level) {
  return GameManager::Instance && GameManager::Instance->LVL() >= fromText<int>(level.name).value_or(0);
}

bool hasQuality(const QuestScript&, const Operand& least) {
  return qualityLevel() >= fromText<int>(least.name).value_or(0);
}

// One body for the three ways of counting, chosen by the template argument. Wanting 3 holds with 3
// or 4 and fails with 2. The dereference relies on the reader, which refuses a row whose record of
// items names an unknown item, so use this only with Takes::Items.
template <int64_t (*count)(ItemName)>
bool hasSome(const QuestScript&, const Operand& wanted) {
  return count(*parseEnum<ItemName>(wanted.name)) >= wanted.value.whole;
}

// Takes plain texts, whose names the reader does not check against the items, so an unknown one is
// caught here and simply fails. Otherwise each equipment place is looked at until one holds the
// item; empty places are passed over.
bool wears(const QuestScript&, const Operand& clothes) {
  const auto item = parseEnum<ItemName>(clothes.name);
  return item && std::ranges::any_of(membersOf<EquipmentName>(), [&](EquipmentName place) {
           const auto* worn = InventoryManager::GetCurrentEquippableItem(place, 0);
           return worn && static_cast<ItemName>(worn->ID()) == *item;
         });
}

// An exact match: a stored 2 does not satisfy a wanted 1.
bool isStored(const QuestScript&, const Operand& wanted) {
  return PlayerPrefsExtend::GetInt(wanted.name) == wanted.value.whole;
}

// Compares the text of the converted scene name, not the raw name of the scene, and the match is
// case-sensitive. The scene is the one that the script's object is in.
bool standsIn(const QuestScript& script, const Operand& scene) {
  return textOf(GameManager::ConvertToSceneName(script.object().scene()->name())) == scene.name;
}

bool hasArrivedBy(const QuestScript&, const Operand& vehicle) {
  return GameManager::Instance && textOf(GameManager::Instance->travelTransport) == vehicle.name;
}

// Only "new" and "restored" can match; any other word fails, as does a place without a
// LocationManager.
bool isPlace(const QuestScript&, const Operand& age) {
  return LocationManager::Instance && age.name == (LocationManager::Instance->isNew ? "new" : "restored");
}

// A name that finds no object fails like a hidden object does, so a row cannot tell the two apart.
bool isThere(const QuestScript& script, const Operand& name) {
  const Object* thing = script.objectCalled(name.name);
  return thing && thing->activeInScene();
}

// Holds for the player's tag alone; any other name fails, whoever is sneaking.
bool sneaks(const QuestScript&, const Operand& who) {
  return who.name == Tags::kPlayer && isHeroSneaking();
}

// "none": nobody of the place's enemies lives.
bool areEnemies(const QuestScript&, const Operand& left) {
  // The list may contain null entries; they count as nobody, like the dead.
  const auto lives = [](BaseCharacterController* enemy) { return enemy && !enemy->isDead(); };
  // Without LocationSettings nobody is left, so "none" holds in such a scene and "some" fails.
  const bool isAnyLeft =
      LocationSettings::Instance && std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, lives);
  return left.name == (isAnyLeft ? "some" : "none");
}

// Ties each word to the shape of its operands and to the function that checks one operand. The
// shape decides two things elsewhere: what the reader accepts, and how RowPlayer::timesHeld
// combines several operands, where Items and Values need all to hold and the other shapes need
// one. RowPlayer also looks for "during" by its name, so renaming it here would end its repeating.
constexpr Verb kTests[] = {{"during", Takes::Steps, Role::Test, &isActive},
                           {"past", Takes::Steps, Role::Test, &isPast},
                           {"before", Takes::Steps, Role::Test, &isBefore},
                           {"quest", Takes::States, Role::Test, &isOwnQuestIn},
                           {"missing", Takes::Quests, Role::Test, &isMissing},
                           {"taken", Takes::Quests, Role::Test, &isTaken},
                           {"active", Takes::Quests, Role::Test, &isQuestIn<QuestState::Active>},
                           {"successful", Takes::Quests, Role::Test, &isQuestIn<QuestState::Successful>},
                           {"counts", Takes::Values, Role::Test, &counts},
                           {"level", Takes::Number, Role::Test, &hasLevel},
                           {"quality", Takes::Number, Role::Test, &hasQuality},
                           {"carries", Takes::Items, Role::Test, &hasSome<countOnHim>},
                           {"mailed", Takes::Items, Role::Test, &hasSome<countInMail>},
                           {"owns", Takes::Items, Role::Test, &hasSome<countOwned>},
                           {"wears", Takes::Texts, Role::Test, &wears},
                           {"stored", Takes::Values, Role::Test, &isStored},
                           {"scene", Takes::Texts, Role::Test, &standsIn},
                           {"arrived", Takes::Texts, Role::Test, &hasArrivedBy},
                           {"place", Takes::Texts, Role::Test, &isPlace},
                           {"enemies", Takes::Texts, Role::Test, &areEnemies},
                           {"shown", Takes::Objects, Role::Test, &isThere},
                           {"sneaks", Takes::Texts, Role::Test, &sneaks}};

}  // namespace

// The span points into the constant table, so pointers to its verbs stay valid in the words that
// keep them.
std::span<const Verb> testVerbs() {
  return kTests;
}

}  // namespace QuestScripts
