/*
 * Puts the thing that a running errand asks for into something the survivor can search in the
 * current scene. After the scene is ready and a short wait, spawn() finds the trader's running
 * errand or the ferryman's running loads and passes each to hideThingOf, which draws a container
 * or a living enemy at random. The box's owner saves the find, and the message sent afterwards is
 * what the quest's node remembers it by.
 */
#include "game/quests/givers/quest_item_spawners.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/saving/saved_game.h"
#include "game/locations/location_settings.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/givers/fetch_tags.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/open_boxes.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/library.h"

REGISTER(QuestItemsSpawner)
REGISTER(TraderQuestsItemsSpawner)
REGISTER(JohnnyForkBoat2WayItemsSpawner)

namespace {

constexpr float kSecondsUntilHidden = 3;  // by then boxes and enemies have drawn their own loot
constexpr const char* kSpawnItem = "SpawnItem";

// Something that can be searched, and who saves it.
struct Box {
  BoxTrigger* boxTrigger;
  ISaveable* owner;
};

// Never one that he can't open.
std::vector<Box> whatCanBeSearched() {
  std::vector<ContainerObject*> containers = boxesOfThePlace();
  std::erase_if(containers, [](const ContainerObject* box) { return !box->boxTrigger->isLoot || !box->canInteract; });
  preferOpenOnes(containers);
  std::vector<Box> boxes;
  for (ContainerObject* container : containers) boxes.push_back({container->boxTrigger, container});
  if (!LocationSettings::Instance) return boxes;
  // An enemy saves his own pockets, so he is the owner here; the dead and those without a box are
  // left out.
  for (const auto& character : LocationSettings::Instance->EnemyBaseControllers) {
    auto* enemy = dynamic_cast<EnemyCharacterController*>(character.get());
    if (enemy && enemy->boxTrigger && !enemy->isDead()) boxes.push_back({enemy->boxTrigger, enemy});
  }
  return boxes;
}

bool isHiddenAlready(const QuestRuntime::Quest& errand) {
  // A quest that lacks this node never counts as hidden already.
  const QuestRuntime::Node* mark = errand.node(kSpawnItem);
  return mark && mark->state() == QuestRuntime::NodeState::True && isRestoredLocation();
}

}  // namespace

Routine QuestItemsSpawner::awaitPlace() {
  co_await locationIsReady(0);
  co_await seconds(kSecondsUntilHidden);
  spawn();
}

void QuestItemsSpawner::hideThingOf(const QuestRuntime::Quest& errand, const std::string& report) {
  const int item = FetchTags::itemOf(errand);
  if (item < 0 || errand.tag(FetchTags::kPlace) != scenes().active().name() || isHiddenAlready(errand)) return;
  const std::vector<Box> boxes = whatCanBeSearched();
  if (boxes.empty()) return logError("Item quest Adventurer not added!");

  const Box box = dice().pick(boxes);
  // A missing or unreadable amount becomes 1, and so does 0 or -2, while 3 stays 3; the cast to
  // unsigned below relies on that lower bound.
  const int amount = std::max(fromText<int>(errand.tag(FetchTags::kAmount)).value_or(1), 1);
  box.boxTrigger->AddItem(static_cast<uint32_t>(item), static_cast<uint32_t>(amount), 0);
  box.boxTrigger->SearchingForQuestItem();
  box.owner->Save();
  tellQuests(this, report);
  SavedGame::askForSave();
  const Vector3 spot = box.boxTrigger->object().position();
  logInfo("Add item quest Adventurer {} position ({:.1f}, {:.1f}, {:.1f})", item, spot.x, spot.y, spot.z);
}

void TraderQuestsItemsSpawner::spawn() {
  const TraderQuestsGiverBaseController* trader = nullptr;
  if (traderNameKey == "Adventurer") trader = AdventurerGiverController::Instance;
  if (traderNameKey == "Larson") trader = LarsonGiverController::Instance;
  // errand() is asked rather than GetCurrentTraderQuest(), which may answer with the steel
  // brackets quest, whose item is a price to pay and not a thing to find.
  if (const QuestRuntime::Quest* errand = trader ? trader->errand() : nullptr) hideThingOf(*errand, kSpawnItem);
}

void JohnnyForkBoat2WayItemsSpawner::spawn() {
  if (!questDatabase) return;
  for (const auto& load : questDatabase->quests) {
    // The id in front tells the loads apart, since several may run at once; each draws its own
    // box, and two may land in the same one.
    if (isQuestActive(load->id)) hideThingOf(*playerQuest(load->id), load->id + ":" + kSpawnItem);
  }
}
