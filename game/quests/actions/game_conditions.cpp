/*
 * Decides from messages and from the state of the world whether quest conditions are met. Most
 * conditions first subscribe to what may change their answer and then compare at once, so that
 * what is already true counts without any news. The two that wait for a message also accept an
 * arrival that was told before they started. The one for enemies and goods looks a single time and
 * listens to nothing. Those for items leave the start to BagCondition and only add their own news
 * and their own way of counting.
 */
#include "game/quests/actions/game_conditions.h"

#include "game/building/model/building_model.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/game_manager.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/quests/quest_utilities.h"
#include "game/world/interaction/pick_up_object.h"
#include "game/world/interaction/resource_objects.h"
#include "quest_runtime/journal.h"

REGISTER(LocationRelatedQuestCondition)
REGISTER(ContinuousMessageQuestCondition)
REGISTER(QuestNPCCondition)
REGISTER(PlaceHoldsQuestCondition)
REGISTER(BuildingCounterQuestCondition)
REGISTER(FrameworkInventoryItemsQuestCondition)
REGISTER(FrameworkInventoryHomeItemQuestCondition)

using QuestRuntime::Message;
using QuestRuntime::Node;
using QuestRuntime::Quest;

namespace {

constexpr const char* kArrived = "LocationManagerLoaded";
const std::string kStateTag = "NPCState_";
constexpr int kFewSteps = 4;  // in cells of the home

BuildingModel* home() {
  return GameManager::Instance ? GameManager::Instance->BuildingDataModel.get() : nullptr;
}

// What can't be interacted with yields nothing. A struck resource with a LootCount of 3, a bush
// with 2 items and one thing to pick up make 6.
int yieldOf(const InteractionObject* thing) {
  if (!thing || !thing->canInteract) return 0;
  if (const auto* struck = dynamic_cast<const StruckResource*>(thing)) return static_cast<int>(struck->LootCount);
  if (const auto* bush = dynamic_cast<const BushObject*>(thing)) return static_cast<int>(bush->itemCount);
  return dynamic_cast<const PickUpObject*>(thing) ? 1 : 0;
}

// Each place tells of his arrival once, and a quest that begins there has missed it. A node that repeats takes it once.
bool hasFoundHimThere(const QuestRuntime::MessageCondition& awaited, const Quest& quest, const Node& node,
                      bool& hasBegun) {
  // The exchange stands first so that the first start is noted whatever follows. On a repeating
  // node that start still passes, and later ones are turned away.
  const bool isRepeated = std::exchange(hasBegun, true) && node.repeat;
  if (awaited.message != kArrived || awaited.value || isRepeated) return false;
  // Only a quest's first nodes can have missed the arrival this way; a later node waits for the
  // next one.
  if (std::ranges::count(quest.firstNodes(), node.id) == 0) return false;
  const LocationManager* location = LocationManager::Instance;
  // Until the place has told of the arrival, the message itself is still to come and will be heard
  // in the ordinary way.
  return location && location->hasToldOfArrival &&
         filled(awaited.parameter, quest) == textOf(GameManager::GetActiveSceneName());
}

}  // namespace

void LocationRelatedQuestCondition::prepare(const Quest&, const QuestRuntime::Fault& fault) {
  if (m_parameter == SceneName::_Unknow) fault("a scene is needed");
  // The typed fields are copied into those of the base, which hasFoundHimThere reads, so this has
  // to run before start.
  message = textOf(m_message);
  parameter = textOf(m_parameter);
  value = m_value;
}

void LocationRelatedQuestCondition::start(Quest& quest, Node& node) {
  MessageCondition::start(quest, node);
  if (hasFoundHimThere(*this, quest, node, hasBegun_)) setMet(true);
}

void ContinuousMessageQuestCondition::start(Quest& quest, Node& node) {
  MessageCondition::start(quest, node);
  if (hasFoundHimThere(*this, quest, node, hasBegun_)) setMet(true);
}

void ContinuousMessageQuestCondition::OnMessage(const Message& heard) {
  if (!matches(heard)) return;
  // The Ref is checked again when the call comes, as the condition may be gone by then.
  QuestRuntime::afterDelivery([self = Ref<ContinuousMessageQuestCondition>(this)] {
    if (self) self->setMet(true);
  });
}

// Pairs each message with the state that it proves. ReanimationMethod picks which of the two
// messages about reanimation counts; the other isn't listened to.
std::vector<std::pair<const char*, QuestNPCState>> QuestNPCCondition::news() const {
  return {{"NPC_ALIVE", QuestNPCState::Alive},
          {"NPC_DIED", QuestNPCState::Dead},
          {"NPC_INJURED", QuestNPCState::Injured},
          {ReanimationMethod == Reanimation::OnReanimate ? "NPC_REANIMATED" : "NPC_REANIMATE_COMPLETED",
           QuestNPCState::Alive}};
}

void QuestNPCCondition::start(Quest& quest, Node&) {
  // Listening comes before asking, so that an answer sent at once isn't missed.
  for (const auto& [text, state] : news()) QuestRuntime::listen(this, text);
  for (const QuestNPC& person : m_NPC_List) QuestRuntime::send(quest.journal(), "GET_STATE", person.id);
  compare();
}

void QuestNPCCondition::OnMessage(const Message& heard) {
  if (std::ranges::count(m_NPC_List, heard.parameter, &QuestNPC::id) == 0) return;
  for (const auto& [text, state] : news()) {
    // The state is kept as a tag of the quest, such as "NPCState_" and the id with the value
    // "Dead", and compare reads it from there.
    if (heard.text == text) holder().setTag(kStateTag + heard.parameter, textOf(state));
  }
  compare();
}

void QuestNPCCondition::compare() {
  // An empty list is met at once, and a person whose state is NotSpecified never holds it back.
  setMet(std::ranges::all_of(m_NPC_List, [&](const QuestNPC& person) {
    return person.state == QuestNPCState::NotSpecified || holder().tag(kStateTag + person.id) == textOf(person.state);
  }));
}

void PlaceHoldsQuestCondition::start(Quest&, Node&) {
  const LocationSettings* place = LocationSettings::Instance;
  if (!place) return;
  int yield = 0;
  for (const auto& thing : place->Interactables) yield += yieldOf(thing);
  const auto lives = [](const auto& one) {
    auto* enemy = dynamic_cast<EnemyCharacterController*>(one.get());
    return enemy && !enemy->isDead();
  };
  // Both have to be reached. With the defaults of 0 any place will do, but without a place nothing
  // is set at all.
  setMet(std::ranges::count_if(place->EnemyBaseControllers, lives) >= enemies && yield >= goods);
}

void BuildingCounterQuestCondition::start(Quest&, Node&) {
  QuestRuntime::listen(this, "PlaceBuildingItem");
  // Added here and removed in stop, so the two have to stay in step.
  if (BuildingModel* base = home()) base->changed.add(this, &BuildingCounterQuestCondition::noticeLoss);
  compare();
}

void BuildingCounterQuestCondition::stop() {
  if (BuildingModel* base = home()) base->changed.remove(this);
}

// What is new counts only once its placing is complete.
void BuildingCounterQuestCondition::noticeLoss() {
  if (isMet()) compare();
}

void BuildingCounterQuestCondition::compare() {
  const BuildingModel* base = home();
  const auto isNear = [this](const BuildingItem& piece) {
    // Anything but two numbers in `near` means anywhere. Otherwise the larger of both distances
    // counts: around cell 10, 10 the piece at 14, 6 is near, and the one at 15, 10 is not.
    return near.size() != 2 || std::max(std::abs(piece.cellI - near[0]), std::abs(piece.cellJ - near[1])) <= kFewSteps;
  };
  const auto isWanted = [&](const auto& piece) {
    return piece->blueprintName == itemName && !piece->isRuined() && isNear(*piece);
  };
  // Without a home it is unmet, even where itemMin is 0.
  setMet(base && std::ranges::count_if(base->GetAllBuildingItems(), isWanted) >= itemMin);
}

void FrameworkInventoryItemsQuestCondition::start(Quest& quest, Node& node) {
  // Forgets the last sum, so that each start tells the current one again, even if it is 0.
  told_.reset();
  BagCondition::start(quest, node);
}

void FrameworkInventoryItemsQuestCondition::compare() {
  const int sum = static_cast<int>(countCarried(m_itemsName));
  // The sum is noted before it is sent, so a comparison set off by the message finds it already
  // told. Sums of 3, 3 and 5 send two messages.
  if (std::exchange(told_, sum) != sum) QuestRuntime::send(holder().journal(), "PutInBag", "Item", sum);
  setMetBy(static_cast<float>(sum), m_mode, m_requiredValue);
}

// The boxes can't be counted while the home is loading, and one may be torn down with all that is in it.
void FrameworkInventoryHomeItemQuestCondition::start(Quest& quest, Node& node) {
  for (const char* news : {kArrived, "BuildingRemoved"}) QuestRuntime::listen(this, news);
  BagCondition::start(quest, node);
}

void FrameworkInventoryHomeItemQuestCondition::compare() {
  const uint32_t owned = QuestUtilities::GetItemCount(static_cast<uint32_t>(m_itemName), true);
  setMetBy(static_cast<float>(owned), m_mode, m_requiredValue);
}
