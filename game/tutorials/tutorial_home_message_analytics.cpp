/*
 * Turns story messages into custom analytics events. One table pairs each message with an event, a
 * key and a value; enabling the component listens for the message of each row, and an arriving
 * message is looked up in the same table. A new stage therefore needs only a new row.
 */
#include "game/tutorials/tutorial_home_message_analytics.h"

#include <algorithm>

#include "engine/core/run.h"
#include "game/services/game_analitics_manager.h"

REGISTER(TutorialHomeMessageAnalytics)

namespace {

struct Stage {
  const char* message;
  const char* event;
  const char* key;
  const char* value;
};

constexpr const char *kHome = "Home_tutorial", *kArrival = "Arrival-ProtectionHome";
constexpr const char *kCache = "New_Main_CacheOfTheDeadSergeant", *kCDS = "CDS";

// For example, HiddenDoorOpened is sent as the event New_Main_CacheOfTheDeadSergeant with CDS set
// to Openedthesecretroom. The lookup stops at the first match, so a message can stand for one
// stage only.
constexpr Stage kStages[] = {{"ArrivedAtHome", kHome, kArrival, "1StartDialog"},
                             {"MakanaMoveMessage", kHome, kArrival, "2StartDialogGirl"},
                             {"HouseWasFound", kHome, kArrival, "3ArrivedHome"},
                             {"SupewNewTutorialResourcesFound", kHome, kArrival, "4OpenedBoat"},
                             {"LianaHome", kHome, kArrival, "5CraftAxe"},
                             {"HouseWasCleared", kHome, kArrival, "6BrokeThickets"},
                             {"TutorialArmorLooted", kHome, kArrival, "7TookWeapon"},
                             {"Sergeant_ReachedCave", kCache, kCDS, "Reachedthecave"},
                             {"KarstKaveRockExploded", kCache, kCDS, "blewup"},
                             {"ArrivedToKarstCave", kCache, kCDS, "Enteredthecave"},
                             {"RickStaff_Opened", kCache, kCDS, "Openedthequestchest"},
                             {"HiddenDoorOpened", kCache, kCDS, "Openedthesecretroom"},
                             {"KarstSpawn", kCache, kCDS, "Exitcave"},
                             {"RickSergeantCache", kCache, kCDS, "Killedcadavers"},
                             {"ArrivedHomeSergeant", kCache, kCDS, "Reachedhome"}};

}  // namespace

void TutorialHomeMessageAnalytics::onEnable() {
  for (const Stage& stage : kStages) QuestRuntime::listen(this, stage.message);
}

void TutorialHomeMessageAnalytics::OnMessage(const QuestRuntime::Message& message) {
  const auto* stage = std::ranges::find(kStages, message.text, &Stage::message);
  // A message that is not in the table, or that comes before the manager exists, is dropped.
  // Nothing remembers what was sent, so a repeated message is counted again.
  if (stage != std::end(kStages) && GameAnaliticsManager::Instance)
    GameAnaliticsManager::Instance->EnyCustomEvent(stage->event, 0, {{stage->key, stage->value}});
}
