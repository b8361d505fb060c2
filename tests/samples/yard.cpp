/*
 * Brings the yard to life frame by frame: the survivor walks by stick or tap with the camera
 * behind him, the hunter chases and claws, the door counts its visitors, and the day moves sun,
 * air and lamps. Walking goes through the navigation agent, whose velocity then drives the
 * animator. Attacks come back the other way: the hunter sets a trigger, and its operations Hit and
 * AttackCompleted must be called later to land the blow and to allow the next one.
 */
#include "tests/samples/yard.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/clock.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/platform/input.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/light.h"
#include "engine/widgets/controls/pointer.h"
#include "game/core/if_present.h"

REGISTER(YardSurvivor)
REGISTER(YardHunter)
REGISTER(YardDoor)
REGISTER(YardDay)

namespace {

constexpr float kTapReach = 3;  // from the tapped point to the nearest ground
constexpr float kMoving = 0.15f;
constexpr float kCameraEase = 5;
constexpr float kHighestSun = 62;  // degrees above the horizon
constexpr float kDawn = 5, kDusk = 21;
constexpr float kEarshot = 18;

void sound(const Component& from, const char* name, float volume = 1) {
  playSoundAt(loadAsset<Sound>(name), from.object().position(), volume, loadAsset<MixerGroup>("sounds/effects"),
              kEarshot);
}

}  // namespace

void YardSurvivor::onStart() {
  agent_ = object().find<Agent>();
  animator_ = object().find<Animator>();
  // The distance set up in the scene is the one that onLateFrame keeps.
  if (camera) cameraOffset_ = camera->position() - object().position();
}

void YardSurvivor::onFrame() {
  agent_->speed = runSpeed;
  // The stick goes before the tap: while it is pushed, new taps are not looked at.
  if (!walkByStick()) walkToTap();
  const float pace = agent_->velocity().length();
  animator_->setFlag("Moving", pace > kMoving);
  animator_->setValue("Velocity Z", pace / runSpeed);
  setShown(mark, agent_->hasPath());
}

bool YardSurvivor::walkByStick() {
  const Vector3 stick{input().axis("Horizontal"), 0, input().axis("Vertical")};
  if (stick.length() < 0.1f) return false;
  // Up on the stick is away from the viewer.
  const Vector3 way = Rotation::fromEuler({0, camera ? camera->rotation().euler().y : 0, 0}) * stick;
  // Otherwise the agent would go on towards the tapped point against the stick.
  if (agent_->hasPath()) agent_->resetPath();
  // The length of the stick counts: pushed halfway, he goes at 1.8 of 3.6, and onFrame, which
  // reads this velocity next, gives the animator 0.5.
  agent_->setVelocity(way * runSpeed);
  agent_->move(way * (runSpeed * time().delta()));
  object().setRotation(
      turnTowards(object().rotation(), Rotation::looking(way), agent_->turnSpeed * 2 * time().delta()));
  return true;
}

void YardSurvivor::walkToTap() {
  const auto& touches = input().touches();
  if (touches.empty() || touches.front().phase != Touch::Phase::Began || !mainCamera()) return;
  if (pointers().isOverWidget()) return;
  const Ray ray = mainCamera()->rayThroughScreen(touches.front().position);
  // The tap is first met with a level plane at the survivor's height, then moved to the nearest
  // ground one can walk on. A tap at the sky or too far from such ground changes nothing.
  const auto distance = ray.distanceToPlane(object().position(), kUp);
  const auto ground = distance ? navigation().nearest(ray.at(*distance), kTapReach) : std::nullopt;
  if (!ground) return;
  agent_->setDestination(*ground);
  if (mark) mark->setPosition(*ground);
}

void YardSurvivor::OnStepFootTemp() {
  sound(*this, "sounds/step_ground", 0.6f);
}

void YardSurvivor::onLateFrame() {
  if (!camera) return;
  const Vector3 wanted = object().position() + cameraOffset_;
  // Covers a share of what is left: at 0.02 seconds a frame that is a tenth, so the camera slows
  // as it arrives.
  camera->setPosition(lerp(camera->position(), wanted, kCameraEase * time().delta()));
}

void YardHunter::onStart() {
  agent_ = object().find<Agent>();
  animator_ = object().find<Animator>();
}

void YardHunter::onFrame() {
  if (!prey) return;
  const Vector3 way = prey->position() - object().position();
  const bool near = way.length() < reach;
  // Must come before hunting_ is renewed, as the old value tells that the prey has only now come
  // into sight.
  if (way.length() <= sight && !hunting_) sound(*this, "sounds/zombie_groan");
  hunting_ = way.length() <= sight;
  if (near || clawing_ || !hunting_) {
    agent_->resetPath();
  } else {
    agent_->setDestination(prey->position());
  }
  if (near)
    object().setRotation(turnTowards(object().rotation(), Rotation::looking(way.atHeight(0)), 360 * time().delta()));
  if (near && !clawing_) {
    // Stays set until AttackCompleted, which keeps the hunter in place and the trigger from being
    // set again in each frame.
    clawing_ = true;
    animator_->setTrigger("Attack1Trigger");
    sound(*this, "sounds/zombie_attack", 0.8f);
  }
  animator_->setFlag("Moving", agent_->velocity().length() > kMoving);
}

void YardHunter::Hit() {
  // The prey may have moved since the claw was raised, so the distance is measured anew, with half
  // as much reach again: 1.65 for a reach of 1.1.
  if (!prey || distance(prey->position(), object().position()) > reach * 1.5f) return;
  ++hits;
  sound(*this, "sounds/hit_flesh");
  sound(*this, "sounds/hurt");
  if (auto* animator = prey->find<Animator>()) animator->setTrigger("HitTrigger");
}

void YardHunter::OnStepFootTemp() {
  sound(*this, "sounds/step_ground", 0.35f);
}

void YardDoor::onAreaEnter(Collider& other) {
  if (!other.object().find<Agent>()) return;
  // Only the first guest opens the door; those who follow are just counted.
  if (++guests > 1) return;
  sound(*this, "sounds/door_open");
  object().findBelow<Animator>()->setFlag("OpenDoor", true);
}

void YardDoor::onAreaExit(Collider& other) {
  // The order matters: things without an agent were never counted, so they must return before the
  // count goes down. Of two guests, the first to leave brings it to 1 and the door stays open.
  if (!other.object().find<Agent>() || --guests > 0) return;
  sound(*this, "sounds/door_close", 0.7f);
  object().findBelow<Animator>()->setFlag("OpenDoor", false);
}

void YardDay::onFrame() {
  hour = wrap(hour + hoursPerSecond * time().delta(), 24);
  if (stages.empty() || !sun) return;

  // Between the last stage and the next one, round midnight too.
  std::size_t next = 0;
  while (next < stages.size() && stages[next].hour <= hour) ++next;
  // With stages at 6, 12 and 20 and the hour at 23, next is 3, so from is 20 and to is 6. The
  // length is 10 hours, of which 3 have passed, and part is 0.3. This needs the stages sorted by
  // hour.
  const Stage& from = stages[(next + stages.size() - 1) % stages.size()];
  const Stage& to = stages[next % stages.size()];
  const float length = wrap(to.hour - from.hour, 24);
  // A single stage is both from and to, which makes the length 0; its colours then hold all day.
  const float part = length > 0 ? wrap(hour - from.hour, 24) / length : 0;

  // By night it is the moon, which stands still.
  const bool day = hour > kDawn && hour < kDusk;
  const float way = day ? (hour - kDawn) / (kDusk - kDawn) : 0.35f;
  // At 13 way is 0.5, so the sun stands at its 62 degrees. Near dawn and dusk it is held at 12, so
  // that the light never falls quite level.
  const float height = day ? std::max(12.0f, kHighestSun * std::sin(kPi * way)) : 50;
  sun->object().setRotation(Rotation::fromEuler({height, -80 + 160 * way, 0}));
  sun->colour = lerp(from.sun, to.sun, part);
  sun->intensity = mix(from.sunlight, to.sunlight, part);
  air().ambient = lerp(from.ambient, to.ambient, part);
  air().fogColour = air().sky = lerp(from.fog, to.fog, part);
  // The lamps burn from 19 until 6:30, overlapping the daylight at both ends.
  const bool dark = hour < kDawn + 1.5f || hour > kDusk - 2;
  for (const auto& lamp : lamps) setShown(lamp, dark);
}
