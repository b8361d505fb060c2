/*
 * Holds a quest's person in a pose at a prop and lets him go on command. The action instantiates
 * the prop and hands it the quest, which restores the saved state, subscribes to the commands and
 * starts a delayed first command. The person becomes known through a message he sends himself, and
 * from then on hold can attach him to the prop. Whether he may still be attached is kept in
 * isActive, which letGo clears.
 */
#include "game/quests/scene_blocks/npc_state_decorator.h"

#include "engine/animation/animator.h"
#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/characters/base_movement_controller.h"
#include "game/core/place_saving/location_data.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "quest_runtime/quest.h"

REGISTER(NpcStateDecorator)
REGISTER(InstantiateResourceNpcStateDecoratorAction)

namespace {

constexpr const char* kLie = "SET_LYING";
constexpr const char* kStandTied = "SET_STAND_TIED";
constexpr const char* kStopPose = "SET_DECORATOR_STOP";
constexpr const char* kFreeForGood = "SET_DECORATOR_DISABLED";
constexpr const char* kFreeAndForget = "SET_DECORATOR_DESTROYED";
constexpr const char* kHereIAm = "NPC_INSTANCE";

constexpr const char* LyingTrigger = "Lying";
constexpr const char* StandTiedTrigger = "StandTied";
constexpr const char* StopTrigger = "Stop";

constexpr double kSecondsUntilHeIsThere = 1;

}  // namespace

void NpcStateDecorator::onCreate() {
  // A reference set in the prop wins; the search only fills an empty one.
  if (!decoratorAnimator) decoratorAnimator = object().find<Animator>();
}

void NpcStateDecorator::SetQuestReference(QuestRuntime::Quest* owner, std::string id, std::string decoratedNpcID,
                                          std::string actionMessage) {
  quest = owner;
  decoratorID = std::move(id);
  decorated_NPC_ID = std::move(decoratedNpcID);
  // With no quest or no saved tag, isActive keeps the value set in the prop. A record that can't
  // be read is logged and leaves it the same way.
  if (const std::string saved = quest ? quest->tag(decoratorID) : ""; !saved.empty()) {
    try {
      isActive = fromJson<NPC_decorator_questSO>(saved).isActive;
    } catch (const RecordError& fault) {
      logError("What the quest {} knows of {} can't be read: {}", quest->id, decoratorID, fault.what());
    }
  }

  // The commands are filtered by the prop's own id, the message below by the person's id, so
  // several props can use the same command words without answering for each other.
  for (const char* command : {kLie, kStandTied, kStopPose, kFreeForGood, kFreeAndForget})
    QuestRuntime::listen(this, command, decoratorID);
  QuestRuntime::listen(this, kHereIAm, decorated_NPC_ID);
  start(begin(std::move(actionMessage)));
}

Routine NpcStateDecorator::begin(std::string actionMessage) {
  co_await seconds(kSecondsUntilHeIsThere);
  QuestRuntime::sendComposite(this, "GET_STATE:" + decorated_NPC_ID);
  // Obeyed right after the request with no further wait: hold attaches the person only if
  // bindedNPC is set by then, and otherwise just poses the prop.
  obey(actionMessage);
}

void NpcStateDecorator::OnMessage(const QuestRuntime::Message& message) {
  if (message.text != kHereIAm) return obey(message.text);
  // A sender of another type is ignored, and an earlier binding stays.
  if (auto* person = message.sender.as<FollowerCharacterController>()) bindedNPC = person;
}

void NpcStateDecorator::obey(const std::string& command) {
  if (command == kLie) {
    hold(LyingTrigger);
  } else if (command == kStandTied) {
    hold(StandTiedTrigger);
  } else if (command == kStopPose) {
    if (decoratorAnimator) decoratorAnimator->setTrigger(StopTrigger);
  } else if (command == kFreeForGood) {
    if (decoratorAnimator) decoratorAnimator->setEnabled(false);
    letGo();
    // The tag stays, with a default record in it, and the next SetQuestReference takes isActive
    // from that record.
    if (quest) quest->setTag(decoratorID, toJson(NPC_decorator_questSO{}));
  } else if (command == kFreeAndForget) {
    letGo();
    // With the tag gone, the next SetQuestReference finds nothing saved and isActive keeps the
    // prop's own value.
    if (quest) quest->tags.erase(decoratorID);
  }
}

void NpcStateDecorator::hold(const char* pose) {
  // This guards only the attaching. A prop that has let go, or has nobody bound, still plays the
  // pose on its own animator below.
  if (isActive && bindedNPC) {
    Object& person = bindedNPC->object();
    person.setParent(&object());
    if (auto* legs = bindedNPC->MovementController())
      legs->TeleportTo((NpcPosition ? *NpcPosition : object()).position());
    // His own animator is off while the prop's animator sets the pose; letGo switches it on again.
    if (auto* own = person.find<Animator>()) own->setEnabled(false);
  }
  if (!decoratorAnimator) return;
  // The reset comes before the trigger, so that each pose begins from the animator's initial state
  // and not from the previous pose.
  decoratorAnimator->rebind();
  decoratorAnimator->setTrigger(pose);
}

void NpcStateDecorator::letGo() {
  // Cleared before the check for a person, so that somebody who is bound later isn't attached by a
  // following hold.
  isActive = false;
  if (!bindedNPC) return;
  bindedNPC->object().setParent(nullptr);
  if (auto* own = bindedNPC->object().find<Animator>()) own->setEnabled(true);
}

void NpcStateDecorator::OnDecoratorDisabled() {
  letGo();
  // The tag isn't touched on this way out; only the two freeing commands change it.
  QuestRuntime::sendComposite(this, "ON_DECORATOR_DISABLED:" + decoratorID);
}

void InstantiateResourceNpcStateDecoratorAction::run(QuestRuntime::Quest& quest) {
  if (!prefab) return;
  // Inactive objects are searched too, so the prop can be placed below a part of the scene that is
  // still switched off.
  Object* parent = m_locationTransform.empty() ? nullptr : findObject(m_locationTransform, Inactive::Include);
  auto* decorator = instantiate(*prefab, parent).find<NpcStateDecorator>();
  // Without a parent the prop gets no quest, and so neither subscriptions nor a first command.
  if (parent && decorator) decorator->SetQuestReference(&quest, decorator_ID, decorated_Npc_ID, decorator_Action);
}
