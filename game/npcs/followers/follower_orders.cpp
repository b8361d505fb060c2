// What a follower does on his quest's word.
#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/place_debts.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/follower_movement_controller.h"
#include "game/npcs/followers/follower_props.h"
#include "game/quest_scenes/npc_events.h"

namespace {

using CharacterState = BaseMovementController::CharacterState;

// walkTo asks to come within 0.5 of the goal but accepts 0.65 as arrival, so that stopping
// slightly short still counts.
constexpr float kNearThePoint = 0.5f, kSlackAtThePoint = 0.15f;
constexpr float kReachOfGroundAtThePoint = 2;
constexpr double kSecondsBetweenLooks = 0.1;

// Whoever leads the survivor waits for him, and goes on when he has caught up.
constexpr float kLeftBehind = 6, kCaughtUp = 2.5f, kHeroAtThePoint = 4;

constexpr float kOnTheSeat = 0.1f;
constexpr float kSecondsToTurnRound = 0.3f;
constexpr int kWaysToIdle = 5;

bool flagOf(const QuestRuntime::Message& order) {
  // An order without a number reads as false, the same as 0.
  return order.number().value_or(0) != 0;
}

float flatDistance(Vector3 one, Vector3 other) {
  return distance(one.atHeight(0), other.atHeight(0));
}

}  // namespace

struct FollowerCharacterController::Order {
  enum class Standing {
    Stays,   // whatever he was told before still holds
    Ends,    // it is forgotten
    Begins,  // this order takes its place
  };

  const char* text;
  Standing standing;
  void (*obey)(FollowerCharacterController& he, const Message& order);
};

// The table is built once and shared by all followers, so its functions capture nothing and get
// the follower as an argument. Both listenToOrders and OnMessage work from it, and a new order
// needs only a new row here.
const std::vector<FollowerCharacterController::Order>& FollowerCharacterController::orders() {
  using He = FollowerCharacterController&;
  using Told = const Message&;
  using enum Order::Standing;
  using enum FollowerControlState;
  static const std::vector<Order> kOrders = {
      // Who leads him, and where to.
      {NpcEvents::SET_NPC_CONTROL_STATE_GENERAL, Ends, [](He he, Told) { he.FollowerState = General; }},
      {NpcEvents::SET_NPC_CONTROL_STATE_QUESTGRAPH, Ends,
       [](He he, Told) {
         // If the quest already leads him nothing is stopped, and a walk under way goes on.
         if (he.FollowerState != QuestGraph) he.handToQuest();
       }},
      {NpcEvents::SET_NPC_FOLLOW_MAIN_CHARACTER, Begins,
       [](He he, Told) {
         he.FollowerState = General;
         he.StartFollowMainCharacter();
       }},
      {NpcEvents::SET_NPC_STOP, Ends,
       [](He he, Told) {
         // This has no effect on his movements while the quest leads him; only a follower in the
         // General state is stopped.
         if (he.FollowerState == General) he.StopFollowMainCharacter();
       }},
      {NpcEvents::SET_NPC_MOVE_TO_POINT, Begins, [](He he, Told order) { he.goToPoint(order, false); }},
      {NpcEvents::SET_NPC_MOVE_TO_POINT_NEAR_HERO, Begins, [](He he, Told order) { he.goToPoint(order, true); }},
      {NpcEvents::SET_NPC_PATROLL, Begins, [](He he, Told order) { he.patrol(order); }},
      {NpcEvents::SET_NPC_TELEPORT_TO_POINT, Ends,
       [](He he, Told order) {
         if (const Object* point = findObject(order.value())) he.movementController->TeleportTo(point->position());
       }},

      // How he bears himself.
      {NpcEvents::SET_NPC_SITTING, Begins, [](He he, Told order) { he.sitDown(order, false); }},
      {NpcEvents::SET_NPC_SUNBATHING, Begins, [](He he, Told order) { he.sitDown(order, true); }},
      {NpcEvents::SET_NPC_STOP_SITTING, Ends, [](He he, Told) { he.StopSittingSunbathing(); }},
      {NpcEvents::SET_NPC_STOP_SUNBATHING, Ends, [](He he, Told) { he.StopSittingSunbathing(); }},
      {NpcEvents::SET_NPC_SNEAK, Stays, [](He he, Told) { he.movementController->Sneak(true); }},
      {NpcEvents::SET_NPC_STOP_SNEAK, Stays, [](He he, Told) { he.movementController->Sneak(false); }},
      {NpcEvents::NPC_CHANGE_OF_CLOTHES, Stays,
       [](He he, Told order) {
         if (auto* clothes = he.object().find<FollowerCharacterChangeOfClothes>())
           clothes->ChangeSet(order.number().value_or(0));
       }},
      {NpcEvents::SET_EXCLAMATION_SIGN, Stays,
       [](He he, Told order) { setShown(he.ExclamationSignObject, flagOf(order)); }},
      {NpcEvents::SET_NPC_INTERACTABLE, Stays, [](He he, Told order) { he.setInteractable(flagOf(order)); }},

      // Life and death. Deal 0 is the price of his revival.
      {NpcEvents::SET_NPC_TARGETABLE, Stays,
       [](He he, Told order) {
         he.TargetableFromMessage = flagOf(order);
         flagOf(order) ? he.EnableAsTarget() : he.DisableAsTarget();
       }},
      {NpcEvents::SET_DEATH_STATE, Stays,
       [](He he, Told order) {
         he.DeathState = flagOf(order) ? FollowerDeathState::Injured : FollowerDeathState::Dead;
       }},
      {NpcEvents::SET_RAGDOLL_ENABLED, Stays, [](He he, Told order) { he.UseRagdollOnDeath = flagOf(order); }},
      {NpcEvents::SET_NPC_DEAD, Ends, [](He he, Told) { he.Die(); }},
      {NpcEvents::NPC_REANIMATE, Stays, [](He he, Told) { he.Reanimate(); }},
      {NpcEvents::MESSAGE_NpcDealComplete, Stays,
       [](He he, Told deal) {
         // A message without a number does not count as deal 0, because an empty optional is not
         // equal to 0.
         if (deal.number() == 0) he.Reanimate();
       }},
      {NpcEvents::GET_NPC_STATE, Stays, [](He he, Told) { he.tellState(); }},

      // His record, which is written after every order anyway.
      {NpcEvents::SAVE_NPC_DATA, Stays, [](He, Told) {}},
      {NpcEvents::CLEAR_SAVE_NPC_DATA, Stays, [](He he, Told) { he.Remove(); }},
      {NpcEvents::DESPAWN_NPC, Stays, [](He he, Told order) { he.leaveAfter(order); }},
      {NpcEvents::DESTROY_NPC, Stays, [](He he, Told order) {
         he.Remove();
         he.leaveAfter(order);
       }}};
  return kOrders;
}

void FollowerCharacterController::listenToOrders() {
  // Dropping the old subscriptions first lets this run again without hearing an order twice.
  QuestRuntime::unlisten(this);
  for (const Order& order : orders()) QuestRuntime::listen(this, order.text, npcID);
}

// Finds the row for the message and ignores texts that are not in the table or that are meant for
// another npcID. An order that Ends clears latestCommandMessage before it is obeyed, one that
// Begins is stored after it, and one that Stays leaves the stored order alone. NpcUI also calls
// this directly, so its buttons take the same path as quest messages.
void FollowerCharacterController::OnMessage(const Message& message) {
  const auto order = std::ranges::find(orders(), message.text, &Order::text);
  if (message.parameter != npcID || order == orders().end()) return;
  if (order->standing == Order::Standing::Ends) latestCommandMessage = {};
  order->obey(*this, message);
  if (order->standing == Order::Standing::Begins) latestCommandMessage = message;
  Save();
}

void FollowerCharacterController::tellState() {
  const char* fallen = DeathState == FollowerDeathState::Injured ? NpcEvents::NPC_INJURED : NpcEvents::NPC_DIED;
  report(isDied ? fallen : NpcEvents::NPC_ALIVE);
  report(NpcEvents::NPC_INSTANCE);
}

void FollowerCharacterController::leaveAfter(const Message& order) {
  // A missing or negative number counts as 0, so -5 gives no delay.
  destroy(&object(), std::max(order.number().value_or(0), 0));
}

void FollowerCharacterController::EnableAsTarget() {
  EnabledAsTarget = true;
  LocationSettings* location = LocationSettings::Instance;
  // StartFollowMainCharacter comes here each time it succeeds, so the list is searched first to
  // keep him from being entered twice. Without a location only the flag is set.
  if (location && !std::ranges::count(location->AlliesBaseControllers, this, &Ref<BaseCharacterController>::get))
    location->AlliesBaseControllers.emplace_back(this);
}

void FollowerCharacterController::DisableAsTarget() {
  EnabledAsTarget = false;
  if (LocationSettings* location = LocationSettings::Instance)
    std::erase_if(location->AlliesBaseControllers, [this](const auto& ally) { return ally.get() == this; });
}

// Ends whatever he was doing, and gets him off his seat.
void FollowerCharacterController::standStill() {
  // The errand is stopped before the flags are reset, so that it cannot go on steering him.
  // FollowerState, latestCommandMessage and the list of allies are left to the callers.
  errand_.stop();
  IsFollowingMainCharacter = false;
  enemy = nullptr;
  setShown(WeaponMountTransform, true);
  for (const char* pose : {"Interacting", "Sitting", "Sunbathing"}) animator->setFlag(pose, false);
  beAtEase();
}

void FollowerCharacterController::StartFollowMainCharacter() {
  if (!object().activeInScene() || isDied) return;
  // standStill clears IsFollowingMainCharacter, so it has to come before the flag is set.
  standStill();
  IsFollowingMainCharacter = true;
  EnableAsTarget();
  errand_ = start(StartFollowCharacter());
}

void FollowerCharacterController::StopFollowMainCharacter() {
  standStill();
  DisableAsTarget();
}

void FollowerCharacterController::handToQuest() {
  // This also takes him off the list of allies; he is back on it only after EnableAsTarget runs
  // again.
  StopFollowMainCharacter();
  FollowerState = FollowerControlState::QuestGraph;
}

void FollowerCharacterController::goToPoint(const Message& order, bool leadsHero) {
  handToQuest();
  // The point is kept in a field so that MoveToPointNearHero can later start the same walk again.
  // If no object has that name, walkTo ends without a report.
  Movement_Run_TargetPoint = findObject(order.value());
  errand_ = start(walkTo(Movement_Run_TargetPoint, leadsHero));
}

void FollowerCharacterController::MoveToPointNearHero() {
  // In contrast to goToPoint, this leaves FollowerState and the list of allies as they are.
  standStill();
  errand_ = start(walkTo(Movement_Run_TargetPoint, true));
}

// He keeps trying: a door that is shut now may be opened, and whoever has fallen may get up.
Routine FollowerCharacterController::walkTo(Ref<Object> point, bool leadsHero) {
  // The first frame is waited out so that OnMessage can store the order. If he were already at the
  // point, the clearing below could otherwise come before the storing, and a finished order would
  // remain.
  co_await nextFrame();
  for (; point; co_await seconds(kSecondsBetweenLooks)) {
    const Vector3 here = object().position();
    // The point may hang above or beside walkable ground, so the nearest ground within 2 is the
    // goal, or the point itself if there is none.
    const Vector3 goal = navigation().nearest(point->position(), kReachOfGroundAtThePoint).value_or(point->position());
    // In this loop continue still runs the pause of 0.1 s, so a fallen follower keeps his errand
    // and takes it up again once isDied is false.
    if (isDied) continue;
    if (flatDistance(here, goal) <= kNearThePoint + kSlackAtThePoint) break;

    const Object* hero = leadsHero ? heroObject() : nullptr;
    const float gap = hero ? distance(here, hero->position()) : 0;
    const float herosWay = hero ? distance(goal, hero->position()) : 0;
    // Once the hero is within 4 of the goal, or there is no hero, leading ends for the rest of
    // this walk: from then on hero is null, herosWay is 0, and he goes straight on.
    leadsHero = herosWay >= kHeroAtThePoint;
    // The two limits keep him from stopping and starting at every step. With the hero 7 away he
    // stops, at 4 he still stands, and at 2.5 he walks on; if he was walking, a gap of 4 does not
    // stop him. He also walks when the hero is nearer to the goal, say 10 from it against his own
    // 12.
    if (!leadsHero || gap <= kCaughtUp || herosWay < distance(here, goal)) {
      approach(goal, kNearThePoint);
    } else if (gap >= kLeftBehind) {
      movementController->SetIdle();
    }
  }
  if (!point) co_return;

  // The order is cleared and saved before the report goes out. A new order given in reply is
  // stored in the same field, and clearing afterwards would wipe it.
  movementController->SetIdle();
  latestCommandMessage = {};
  Save();
  // The answer may be his next order, which ends this one.
  PlaceDebts::owe(this, fmt::format("{}:{}:{}", NpcEvents::MOVEMENT_REACH_POINT, npcID, point->name()), 0);
}

void FollowerCharacterController::patrol(const Message& order) {
  handToQuest();
  std::vector<Vector3> patrolPoints;
  for (const std::string& name : order.values.empty() ? std::vector<std::string>() : order.values.front().texts()) {
    // Names that are not found are left out, which moves the numbers of the points after them.
    if (const Object* point = findObject(name)) patrolPoints.push_back(point->position());
  }
  // A resumed starting point is used once and goes before the one in the order. With 3 resumed and
  // 1 in the order he starts at 3, and the next patrol that is told to start at 1 does so.
  const int resumed = std::exchange(patrolStartingPoint, 0);
  movementController->StartPatrol(patrolPoints, resumed != 0 ? resumed : order.number(1).value_or(0));
}

void FollowerCharacterController::sitDown(const Message& order, bool sunbathes) {
  // Either way he gets up and his errand ends, but only a General follower also leaves the list of
  // allies. FollowerState itself does not change, and a dead one gets no new errand.
  FollowerState == FollowerControlState::General ? StopFollowMainCharacter() : standStill();
  if (!isDied) errand_ = start(takeSeat(order.values.empty() ? nullptr : findObject(order.value()), sunbathes));
}

Routine FollowerCharacterController::takeSeat(Ref<Object> seat, bool sunbathes) {
  co_await nextFrame();
  // The walk ends within 0.5 of the seat or as soon as MoveTo returns false, and he then sits down
  // where he is. Without a seat he does so at once.
  while (seat && flatDistance(object().position(), seat->position()) > kNearThePoint &&
         movementController->MoveTo(seat->position(), kOnTheSeat)) {
    co_await seconds(kSecondsBetweenLooks);
  }
  movementController->SetIdle();

  if (const Object* view = seat ? seat->child("LookAtPoint") : nullptr) {
    const Rotation from = object().rotation();
    // Dropping the height keeps him upright even when the thing to look at is higher or lower than
    // he is.
    const Rotation to = Rotation::looking((view->position() - object().position()).atHeight(0).normalised());
    for (float turned = 0; turned < kSecondsToTurnRound; co_await nextFrame()) {
      turned += time().delta();
      // The turn takes 0.3 s at any frame rate. The clamp catches the last frame: 0.32 s turned
      // would give about 1.07 and is cut to 1, which is exactly the final rotation.
      object().setRotation(slerp(from, to, clamp01(turned / kSecondsToTurnRound)));
    }
  }

  // standStill undoes this: it shows the weapon again and clears the three flags.
  setShown(WeaponMountTransform, false);
  animator->setFlag("Interacting", true);
  animator->setFlag(sunbathes ? NameHash("Sunbathing") : NameHash("Sitting"), true);
  animator->setTrigger(sunbathes ? NameHash("SunbathingTrigger") : NameHash("SitTrigger"));
  // Between two chairs there may be the only way to the table.
  movementController->keepSeat();
  // OnMessage saved when the order came, before he had walked here and sat down, so his record is
  // written again.
  Save();
}

void FollowerCharacterController::StopSittingSunbathing() {
  latestCommandMessage = {};
  // A follower who walks after the hero was already taken off his seat by
  // StartFollowMainCharacter, and standStill here would end his following.
  if (!IsFollowingMainCharacter) standStill();
}

void FollowerCharacterController::SetUntied() {
  StopSittingSunbathing();
  FollowerState = FollowerControlState::QuestGraph;
}

void FollowerCharacterController::IdleCompleted() {
  // While he does something else, or the animator is still blending, no new idle clip is chosen.
  if (movementController->State != CharacterState::Idle || animator->isChanging()) return;
  animator->setNumber("Idle", dice().below(0, kWaysToIdle));
  animator->setTrigger("IdleChangeTrigger");
}
