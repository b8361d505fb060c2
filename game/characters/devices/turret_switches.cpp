/*
 * Shows a station's turrets after a successful quest, and swaps armed turrets for disarmed ones
 * when their switches are thrown. What was done earlier is read from the place's data at the start
 * and from the quest two seconds later; what happens now arrives as messages while the component
 * is enabled. Both ways end in Post::shutDown(), so a turret looks the same whichever way it was
 * shut down.
 */
#include "game/characters/devices/turret_switches.h"

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "game/characters/base_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/locations/location_manager.h"
#include "quest_runtime/quest.h"

using QuestRuntime::NodeState;
using QuestRuntime::QuestState;

REGISTER(StationTurrelController)
REGISTER(TurretSwitcherController)

namespace {

constexpr float kSecondsUntilQuestIsAsked = 2;
constexpr const char* kSwitchesOn = "GBR_TurnOnSwitches";

}  // namespace

void StationTurrelController::onStart() {
  const QuestRuntime::Quest* quest = playerQuest(QuestID);
  if (quest && quest->state() == QuestState::Successful) Turrels->setActive(true);
}

// One turret with its switch.
struct TurretSwitcherController::Post {
  // For the first post this gives "Switch1Deactivated_Message".
  std::string message() const { return node + "Deactivated_Message"; }

  void shutDown() const {
    // A wreck stays where it is, with what can be found in it.
    auto* gun = armed ? armed->find<BaseCharacterController>() : nullptr;
    const bool isWreck = gun && gun->isDead();
    // Of the two figures one is shown and the other hidden: a wreck keeps its armed figure, a
    // working gun gives way to the disarmed one.
    setShown(armed, isWreck);
    setShown(interactor, false);
    setShown(disarmed, !isWreck);
    if (auto* animator = lever ? lever->find<Animator>() : nullptr) animator->play("TurnOffSwitcher");
  }

  std::string node;
  Object* armed;
  Object* disarmed;
  Object* interactor;
  Object* lever;
};

std::vector<TurretSwitcherController::Post> TurretSwitcherController::posts() const {
  // The node name serves as the quest's node, as the start of the message and as the end of the
  // saved key, so changing it touches all three.
  return {{"Switch1", Turret1_Combat_, Turret1_Deactivated, SwitcherInteractor1, Switcher1},
          {"Switch2", Turret2_Combat, Turret2_Deactivated, SwitcherInteractor2, Switcher2}};
}

std::string TurretSwitcherController::keyOf(const Post& post) const {
  // An object called "Gate" gets "GateSwitch1"; under a new name it would no longer find what it
  // has stored.
  return object().name() + post.node;
}

void TurretSwitcherController::onStart() {
  for (const Post& post : posts()) {
    // The key's presence alone decides; the stored word is not looked at.
    if (LocationManager::Instance && LocationManager::Instance->HasAdditionalData(keyOf(post))) post.shutDown();
  }
  callLater(this, &TurretSwitcherController::QuestController, kSecondsUntilQuestIsAsked);
}

void TurretSwitcherController::onEnable() {
  for (const Post& post : posts()) QuestRuntime::listen(this, post.message());
  QuestRuntime::listen(this, kSwitchesOn);
}

void TurretSwitcherController::QuestController() {
  const QuestRuntime::Quest* quest = playerQuest(QuestID);
  if (!quest) return;
  if (quest->state() == QuestState::Successful) destroy(&object());

  const QuestRuntime::Node* talk = quest->node("FirstDialogue");
  for (const Post& post : posts()) {
    // This comes before the step is asked, so that a finished step can still hide the armed turret
    // again.
    if (talk && talk->state() != NodeState::True) setShown(post.armed, true);
    const QuestRuntime::Node* step = quest->node(post.node);
    if (step && step->state() == NodeState::True) post.shutDown();
    if (!step || step->state() != NodeState::Active) continue;
    setShown(post.armed, true);
    setShown(post.interactor, true);
  }
}

void TurretSwitcherController::OnMessage(const QuestRuntime::Message& message) {
  for (const Post& post : posts()) {
    // This message is meant for both posts, so it is handled before the others are sorted out by
    // name.
    if (message.text == kSwitchesOn) setShown(post.interactor, true);
    if (message.text != post.message()) continue;
    post.shutDown();
    // With a quest its node already holds the state, and QuestController() reads it from there;
    // only without one does onStart() need this key.
    if (QuestID.empty() && GameSaver::locationSaver) LocationManager::Instance->SetAdditionalData(keyOf(post), "off");
  }
}
