/*
 * Translates between quest messages and the state of the game. One table pairs message texts with
 * methods: onEnable listens for each text in it, and OnMessage calls the method that belongs to
 * the text. Most answers set stored values or pass the wish on to QuestsController, if there is
 * one. In the other direction, a loaded scene is announced to the quests, and the death of the
 * last enemy leads to a KilledAll message, which messageKilledAllSent holds to one until a new
 * enemy or scene clears it.
 */
#include "game/quests/mrs_giver_control.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/core/names/quest_names.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/place_debts.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/member_named.h"
#include "game/quests/quest_values.h"
#include "game/services/game_analitics_manager.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

REGISTER(MrsGiverControl)

using QuestRuntime::QuestState;

namespace {

constexpr float kSecondsToKilledAll = 1;
constexpr double kSecondsAfterDialogue = 5;
constexpr float kSecondsAfterAnswer = 2;

}  // namespace

// A new message needs just a line here, because the same table serves for listening and for
// answering.
const std::vector<MrsGiverControl::Answer>& MrsGiverControl::answers() {
  static const std::vector<Answer> all = {{QuestRuntime::kStateChanged, &MrsGiverControl::onQuestChanged},
                                          {"StartDialogueWithPlayer", &MrsGiverControl::onDialogue},
                                          {"LocationsEvents", &MrsGiverControl::onLocationEvent},
                                          {"QuestEnemyDead", &MrsGiverControl::onEnemyDead},
                                          {QuestMessages::kEnemyAdded, &MrsGiverControl::onEnemyAdded},
                                          {"EnemyDead", &MrsGiverControl::onEnemyDead},
                                          {QuestMessages::kTrainingNeed, &MrsGiverControl::onTrainingAnswer},
                                          {QuestMessages::kBlockScene, &MrsGiverControl::onBlockScene},
                                          {"UnblockScene", &MrsGiverControl::onUnblockScene},
                                          {kGiveQuest, &MrsGiverControl::onQuestGiven},
                                          {kLaunchQuest, &MrsGiverControl::onQuestLaunched},
                                          {"RepairBridgeMessage", &MrsGiverControl::onBridgeWanted},
                                          {"StartNewMainQuest", &MrsGiverControl::onMainQuestWanted}};
  return all;
}

void MrsGiverControl::onEnable() {
  for (const auto& [text, answer] : answers()) QuestRuntime::listen(this, text);
  scenes().sceneLoaded.add(this, &MrsGiverControl::onSceneLoaded);
}

void MrsGiverControl::onDisable() {
  QuestRuntime::unlisten(this);
  scenes().sceneLoaded.remove(this);
}

void MrsGiverControl::OnMessage(const Message& message) {
  for (const auto& [text, answer] : answers()) {
    if (message.text == text) (this->*answer)(message);
  }
}

void MrsGiverControl::onSceneLoaded(Scene& scene) {
  QuestRuntime::send(this, "Location", scene.name());
  // The new scene has its own enemies, so it may report its own clearing.
  messageKilledAllSent = false;
}

// Whoever quits after a kill may hear of it somewhere else, where it clears nothing.
void MrsGiverControl::onEnemyDead(const Message& message) {
  // The place is the first value if the message has values, and its parameter otherwise; two
  // different messages of a death lead here.
  const std::string where = message.values.empty() ? message.parameter : message.value();
  if (where != scenes().active().name()) return;
  const LocationSettings* location = LocationSettings::Instance;
  // Explosive things are in the same list as the enemies, but one left standing must not keep the
  // place from being cleared.
  const auto lives = [](BaseCharacterController* enemy) { return enemy && !enemy->isDead() && !isExplosive(enemy); };
  // An empty list also counts as cleared, whereas a scene without location settings reports
  // nothing.
  if (location && std::ranges::none_of(location->EnemyBaseControllers, lives)) SendKilledAll();
}

void MrsGiverControl::SendKilledAll() {
  const auto scene = parseEnum<SceneName>(scenes().active().name());
  // The exchange comes first and sets the flag in any case, so two deaths in quick succession
  // still lead to one message.
  if (std::exchange(messageKilledAllSent, true) || !scene) return;
  logInfo("KilledAll {}", textOf(*scene));
  // The message is left with PlaceDebts with a delay of one second instead of being sent from
  // here; its text is KilledAll, a colon and the scene's name.
  PlaceDebts::owe(this, "KilledAll:" + textOf(*scene), kSecondsToKilledAll);
}

void MrsGiverControl::onDialogue(const Message&) {
  callLater(this, &MrsGiverControl::CheckQuests, kSecondsAfterDialogue);
}

void MrsGiverControl::CheckQuests() {
  if (QuestsController::Instance) QuestsController::Instance->CheckRunQuest();
}

void MrsGiverControl::SpawnLocationEvent(const std::string& nameScene) {
  Stored::kLocationsEvents.set(nameScene);
}

void MrsGiverControl::onBlockScene(const Message& message) {
  // The name must match letter for letter. With an unknown one, both stored values stay as they
  // are.
  const auto scene = memberNamed<SceneName>(message.parameter);
  if (!scene) return;
  Stored::kBlockedSceneName.set(textOf(*scene));
  Stored::kNameNextScene.set(textOf(*scene));
}

void MrsGiverControl::onUnblockScene(const Message&) {
  // This undoes both halves of onBlockScene: no scene is blocked, and the next one is the map
  // again.
  Stored::kBlockedSceneName.set("");
  Stored::kNameNextScene.set(textOf(SceneName::MapScene));
}

void MrsGiverControl::onTrainingAnswer(const Message& message) {
  // Whatever is not the word for yes counts as a refusal, which also sets the two tutorial values
  // below.
  const bool isWanted = message.parameter == QuestMessages::kYes;
  Stored::kFlagTrainingNeed.set(isWanted);
  if (!isWanted) {
    SettingsExtension::SetBool("NewTutorialOffsetRick", true);
    Stored::kNewTutorial.set(true);
  }
  if (QuestsController::Instance) QuestsController::Instance->CheckRunQuestInvoke(kSecondsAfterAnswer);
}

void MrsGiverControl::onQuestGiven(const Message& message) {
  if (QuestsController::Instance) QuestsController::Instance->AddQuest(QuestRuntime::findQuest(message.parameter));
}

void MrsGiverControl::onQuestLaunched(const Message& message) {
  if (QuestsController::Instance) QuestsController::Instance->LaunchQuest(message.parameter, 0);
}

void MrsGiverControl::onBridgeWanted(const Message&) {
  QuestsController* quests = QuestsController::Instance;
  // The bridge quest is added only if the controller finds none under that id, so repeated
  // messages don't add it twice.
  if (quests && quests->questDatabase && !quests->GetActualQuest(QuestIds::kRepairBridge))
    quests->AddQuest(quests->questDatabase->questNamed(QuestIds::kRepairBridge));
}

void MrsGiverControl::onMainQuestWanted(const Message&) {
  if (QuestsController* quests = QuestsController::Instance) quests->ChoiseQuest(quests->mainQuestsList);
}

void MrsGiverControl::onQuestChanged(const Message& message) {
  const auto scene = parseEnum<SceneName>(scenes().active().name());
  const std::string& id = message.parameter;
  // The first value names a node when the change is of a node; only changes of a quest as a whole
  // go further, and none in Init or MainMenu.
  const bool isOfNode = !message.value(0).empty();
  if (!scene || scene == SceneName::Init || scene == SceneName::MainMenu || isOfNode || id.empty()) return;

  // A text that is no state gives an empty optional, which equals none of the states below, so
  // nothing is done for it.
  const auto state = parseEnum<QuestState>(message.value(1));
  const bool hasEnded = state == QuestState::Successful || state == QuestState::Failed;
  if (GameAnaliticsManager* analytics = GameAnaliticsManager::Instance) {
    if (state == QuestState::Active) analytics->HalvardQuestStart(id);
    if (hasEnded) analytics->HalvardQuestFinish(id, message.value(1));
  }
  // However he has left the bunker, the game does not begin there again.
  if (hasEnded && id == QuestIds::kBunkerTutorial) Stored::kFlagTutorial.set(false);
  // A quest that is put back to waiting gives up its entry just like one that has ended; an active
  // one keeps it.
  if (hasEnded || state == QuestState::WaitingToStart) QuestsController::RemoveSceneQuestListFromBlockSave(id);
}
