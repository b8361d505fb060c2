/*
 * Holds small helpers that developers put on objects to try out talks, quests, loot, deaths,
 * materials and the log. Some act when an operation is called, others on start, on enabling or on
 * each frame. They share no state with each other, so each can be used alone.
 */
#include "game/scripts/developers/developer_scripts.h"

#include "engine/core/scene.h"
#include "engine/maths/scalar.h"
#include "engine/scenery/visual.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/plain_window.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/quests/quest_utilities.h"
#include "game/scripts/developers/log_viewer.h"
#include "game/world/boxes/loot_generators.h"
#include "quest_runtime/journal.h"

REGISTER(TestDialogueModels)
REGISTER(TestStartQuest)
REGISTER(TestSpawnPrefab)
REGISTER(Kill)
REGISTER(TestSendMessageInQuestGraph)
REGISTER(TestMoveHeroHere)
REGISTER(DrawGizmoSphere)
REGISTER(Test)
REGISTER(DebugButtonController)
REGISTER(HideCheat)
REGISTER(ReporterButton)

namespace {

constexpr const char* kGreeting = "Hello!";
constexpr int kDeadlyDamage = 1000;

// Takes null, so that a caller can hand over a lookup that may have found nothing.
void kill(BaseCharacterController* character) {
  if (character) character->TakeDamage(kDeadlyDamage, DamageType::None, true, false, 0);
}

}  // namespace

Routine TestDialogueModels::ShowMessages(float delay) {
  co_await endOfFrame();
  co_await seconds(delay);
  const std::string said = messageStr.empty() ? kGreeting : messageStr;
  std::vector<std::string> lines;
  for (const TypeCharacter who : typeCharactersList.empty() ? membersOf<TypeCharacter>() : typeCharactersList) {
    lines.push_back("<" + textOf(who) + ">  " + said);
  }
  QuestUtilities::ShowAllert(lines);
}

void TestStartQuest::StartQuest() {
  auto* journal = playerJournal();
  if (!journal || !_quest) return;
  // Taking the old entry out first lets the quest begin anew, instead of going on from the
  // progress the journal holds.
  journal->remove(_quest->id);
  journal->add(_quest)->setState(QuestRuntime::QuestState::Active);
}

void TestSpawnPrefab::Spawn() {
  if (!original) return;
  Object& copy = instantiate(*original, &object());
  // The copy is a child of this object, so a local position of zero puts it exactly here, wherever
  // the original stood.
  copy.setLocalPosition({});
  for (auto* loot : copy.findAllBelow<InventoryItemPercentageLootGenerator>()) loot->GenerateLoot();
}

// The member `kill` hides the function of the same name, hence the `::` in front of both calls.
// The object may carry either controller, both or none.
void Kill::onFrame() {
  if (!kill) return;
  ::kill(object().find<PlayerMainCharacterController>());
  ::kill(object().find<EnemyCharacterController>());
  // Makes the field work like a push button: setting it once deals the damage once, not on each
  // frame.
  kill = false;
}

void Test::onStart() {
  if (rend && material1) rend->materials = {material1};
}

void Test::onFrame() {
  // Only the visual's own material is written to. The two given ones are just read, so each frame
  // mixes from the same ends and not from its last result.
  Material* seen = rend && material1 && material2 ? rend->ownMaterial() : nullptr;
  if (!seen) return;
  // The names come from `material1` alone, so a value that only `material2` has is not mixed in.
  // With `Lerp` at 0.25, a 2 and a 6 give 3.
  for (const auto& [name, from] : material1->numbers) seen->set(name, mix(from, material2->number(name), Lerp));
  for (const auto& [name, from] : material1->vectors) {
    const Vector4 to = material2->vector(name);
    seen->set(name, Vector4{mix(from.x, to.x, Lerp), mix(from.y, to.y, Lerp), mix(from.z, to.z, Lerp),
                            mix(from.w, to.w, Lerp)});
  }
}

void DebugButtonController::onStart() {
  setShown(DebugButton, false);
}

void DebugButtonController::onDestroy() {
  if (DebugButton) DebugButton->tapped.clear();
}

void HideCheat::onEnable() {
  setShown(_object, false);
}

void ReporterButton::OpenReporter() {
  if (!reporterObject) return;
  reporterObject->setActive(true);
  // Inactive viewers are searched too, because `LogViewer::Close` only switches the object off.
  // Otherwise a closed viewer would be missed and a second one made.
  auto* viewer = reporterObject->findBelow<LogViewer>(Inactive::Include);
  if (!viewer) viewer = &makeWindow<LogViewer>(*reporterObject);
  viewer->object().setActive(true);
}
