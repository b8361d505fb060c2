/*
 * Decides which quest comes next while he is at home and what keeps an event out of a scene.
 * checkHome() goes from the tutorial to the first event and then to the main story, and stops at
 * the first of these that is running or can begin. Which tutorial applies is read from stored
 * values, and a repair that is not needed is marked as done before the list is used. The quests
 * themselves are begun and looked up through the journal. On creation the controller also loads
 * the scenes that quests still hold.
 */
#include "game/quests/controller/mini_quests_controller.h"

#include "engine/core/log.h"
#include "game/building/model/building_model.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_exit.h"
#include "game/quests/stolen_goods/events_return_stolen_controller.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

REGISTER(MiniQuestsController)

namespace {

constexpr StoredValue<bool> kFirstEventSpawned{"MiniQuestsSpawnFirstEvent"};
constexpr int kVersionOfHomeTutorial = 4;
constexpr const char* kFirstEvent = "New_Main_08_FallPoint";
constexpr const char* kOpenedCraftQuests = "Main_adv_DavaZivOruraru_I";
constexpr const char* kRepairCarpentry = "NewMain_RepairCarpentry";
constexpr const char* kOldCarpentry = "Carpentry Workbench 1575639518537";
constexpr float kDurabilityOfSoundCarpentry = 162;
constexpr const char* kBadSignal = "BadSignal";

// A durability of 161 needs repair, 162 does not. The first bench of that name decides; without a
// building model or such a bench there is nothing to repair.
bool needsCarpentryRepair() {
  const auto& base = GameManager::Instance->BuildingDataModel;
  if (!base) return false;
  for (const auto& piece : base->GetBuiltFurniture()) {
    if (piece->uniqueName == kOldCarpentry) return piece->durability < kDurabilityOfSoundCarpentry;
  }
  return false;
}

}  // namespace

// The held scenes are loaded here, so that quests which let go of a scene or claim one find the
// stored list and do not write over it.
void MiniQuestsController::onCreate() {
  Instance = this;
  LoadBlockedSaveSeneQuestList();
}

bool MiniQuestsController::isEntryClaimed(SceneName sceneName) {
  const auto& stolen = EventsReturnStolenController::Instance;
  return stolen && stolen->CheckQuestState(sceneName);
}

// True only when a quest of the tutorial has just begun. False covers everything else, even when
// the first event was spawned or a story quest was chosen.
bool MiniQuestsController::checkHome() {
  const Quests starting = firstQuestsOf(listOfHisTutorial());
  // One quest at a time: while a first quest is running, no other is looked for.
  if (isAnyActive(starting)) return false;
  const Quest* next = nextOf(starting);
  // The first event belongs to the new tutorial and comes when that has no quest left to offer.
  // The stored mark is set along with it, so it is spawned only once.
  if (!next && Stored::kNewTutorial.get() && !kFirstEventSpawned.get()) {
    kFirstEventSpawned.set(true);
    SpawnLocationEvent(kFirstEvent);
    return false;
  }
  // While the first event's quest is running, neither the tutorial nor the story goes on.
  if (isQuestActive(kFirstEvent)) return false;
  if (next) {
    logInfo("Start quest {}", next->id);
    begin(next);
    return true;
  }

  // The story waits until he has been out once.
  if (LocationExit::kIsHomeLocationFirstExit.get() || ChoiseQuest(mainQuestsList)) return false;
  if (GetActualQuest(kOpenedCraftQuests)) continueCraftQuests();
  return false;
}

const std::vector<QuestOption>& MiniQuestsController::listOfHisTutorial() {
  // The order of the questions matters: the version or the flag of the home tutorial wins over the
  // other mark, and only when neither is set does kNewTutorial decide between the remaining two
  // lists.
  if (Stored::kTutorialVersion.get() == kVersionOfHomeTutorial || Stored::kFlagTutorialHome.get())
    return startingQuestsNewHomeList;
  if (!Stored::kNewTutorial.get()) {
    logInfo("Old Tutorial!");
    return startingQuestsList;
  }
  // Comes before the list is handed out, so that the search for the next quest already sees an
  // unneeded repair as done.
  CheckRepairCarpentry();
  logInfo("New Tutorial!");
  return startingQuestsNewList;
}

// Nobody is asked to repair a bench that is sound, or gone.
void MiniQuestsController::CheckRepairCarpentry() {
  for (const QuestOption& option : startingQuestsNewList) {
    // A quest already in the journal is not touched. With the bench at 170 the repair is entered
    // as successful without having run; at 100 it stays open, to be offered in its turn.
    if (option.quest->id == kRepairCarpentry && !GetActualQuest(option.quest) && !needsCarpentryRepair())
      questJournal->add(option.quest)->setState(QuestRuntime::QuestState::Successful);
  }
}

// Whoever has reached the second island without this quest gets it now.
bool MiniQuestsController::FixBadSignal() {
  // Either sign is enough, the repaired bridge or his present location. The result is true only
  // when the quest was begun by this call, so a second call gives false.
  const bool isAcross = Stored::kBridgeRepaired.get() == 1 || Stored::kCurrentLocation.get() == "SmugglersCove";
  return isAcross && !GetActualQuest(kBadSignal) && questDatabase && begin(questDatabase->questNamed(kBadSignal));
}

bool MiniQuestsController::isKeptOut(const ScenesNameEvent& event) const {
  if (event.nameScene == SceneName::_Unknow) return false;
  // A notice keeps every event out of its scene. The story keeps out only events that wait for no
  // quest; one with a startAfterQuestID may come even to a scene the story holds.
  return isHeldByNotice(event.nameScene) || (event.startAfterQuestID.empty() && isHeldByStory(event.nameScene));
}
