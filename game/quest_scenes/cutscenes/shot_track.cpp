/*
 * Plays a cutscene from a list of shots whenever the timeline moves on. begin() hides the hero and
 * the quest signs, go() opens each shot the step has reached and moves its picture, and finish()
 * gives back the visuals, the music and the camera. What the camera looks at is kept in `watched_`
 * and `view_`, which a shot hands on to the next, so shots have to be opened and shown in order. A
 * jump over several shots still goes through them one by one, without their words and sounds.
 */
#include "game/quest_scenes/cutscenes/shot_track.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/looks/model.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_loader.h"
#include "game/locations/map_marker.h"
#include "game/quest_scenes/cutscenes/actor_hero_for_timeline_clothing.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quest_scenes/hero_placing.h"
#include "game/services/game_analitics_manager.h"

REGISTER(ShotTrack)

namespace {

constexpr float kSecondsBackToHero = 0.7f;

// The point is taken at the actor's own height, so he turns without tilting. Closer than a
// centimetre there is no direction worth turning to.
void turnTowards(Object& actor, const Object& thing) {
  const Vector3 point = thing.position().atHeight(actor.position().y);
  if (distance(point, actor.position()) > 0.01f) actor.lookAt(point);
}

void setPace(const Object& actor, float metresPerSecond) {
  if (auto* animator = actor.findBelow<Animator>()) animator->setValue("Speed", metresPerSecond);
}

// The lens stays the player's own, so that nothing jumps when the camera goes back to him.
void aimCamera(Vector3 point, CameraView view) {
  CameraController* camera = CameraController::Instance;
  if (!camera) return;
  const Rotation turned = Rotation::fromEuler({view.y, view.x, 0});
  // Half the picture's height over the tangent of half the lens angle: 8 metres high at 60 degrees
  // puts the camera 4 / 0.577, about 6.9 metres, away.
  const float away = view.z / 2 / std::tan(toRadians(camera->FOV / 2));
  // Following has to be off, or the camera would go after its usual target instead of staying
  // where it is put.
  camera->isFollowTarget = false;
  camera->watched = point;
  camera->object().setRotation(turned);
  camera->object().setPosition(point - turned.forward() * away);
}

}  // namespace

void ShotTrack::onCreate() {
  if (auto* player = object().findAbove<TimelinePlayer>(Inactive::Include))
    player->ended.add(this, [player] { player->object().setActive(false); });
}

// Adds up in the same order as go(), so that the last shot stops at exactly this time.
float ShotTrack::end() const {
  float seconds = 0;
  for (const Shot& shot : shots) seconds += shot.seconds;
  return seconds;
}

// Behind the loading screen it waits at its first moment, or nobody would see how it begins.
void ShotTrack::onFrame() {
  auto* player = object().findAbove<TimelinePlayer>();
  if (player && CutSceneManager::isAboutToBegin(*player) && !LocationLoader::isCovering()) player->resume();
}

void ShotTrack::begin() {
  CutSceneManager::playingScene = object().findAbove<TimelinePlayer>();
  // onFrame() lets it go on when the loading screen has gone.
  if (LocationLoader::isCovering()) CutSceneManager::playingScene->pause();
  CutSceneManager::_scene_number = number;
  if (number != 0 && GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->Cutscene(number, "Start");
  // A first shot without `at` looks at the hero.
  watched_ = heroObject();
  TimelineAudioSettingsSignalReceiver::SetMuteMusic(true);
  hideHeroBehindActor();
  for (const MapMarker* sign : findEvery<MapMarker>()) {
    if (sign->markerSprite == "quest_mark") hide(sign->object());
  }
}

void ShotTrack::hideHeroBehindActor() {
  const auto* actor = object().findBelow<ActorHeroForTimelineClothing>();
  if (!actor || !heroObject()) return;
  standIn_ = &actor->object();
  hide(*heroObject());
}

void ShotTrack::hide(const Object& thing) {
  for (Visual* visual : thing.findAllBelow<Visual>()) {
    // What was already off is not noted, so finish() does not switch it on.
    if (!visual->isEnabled()) continue;
    visual->setEnabled(false);
    hidden_.emplace_back(visual);
  }
}

void ShotTrack::go(double from, double to) {
  float start = 0;
  for (const Shot& shot : shots) {
    const float stop = start + shot.seconds;
    // With shots of 3 and 2 seconds, a step from 2.9 to 3.1 shows the first at part 1, then opens
    // the second and shows it at 0.05. A jump from 1 to 5 opens the second too, but unseen. The
    // shot at 0 opens only when `from` is below 0.
    if (start > from && start <= to) open(shot, to < stop);
    if (start <= to && stop > from) show(shot, clamp01((static_cast<float>(to) - start) / shot.seconds));
    start = stop;
  }
}

void ShotTrack::open(const Shot& shot, bool isSeen) {
  // Comes before the new acts, or the old walkers would be moved again by the new shot's part.
  endWalks();
  if (shot.at) watched_ = shot.at;
  view_ = shot.view.value_or(view_);
  // Done before showing, so a thing named in both lists ends up shown.
  setShown(shot.hides, false);
  setShown(shot.shows, true);
  for (const Act& act : shot.acts) direct(act, shot.seconds);
  if (!shot.sends.empty()) tellQuests(this, shot.sends);
  // Everything above changes the scene or the quests and must happen even when the shot is
  // skipped.
  if (!isSeen) return;
  if (CutSceneManager::Instance) CutSceneManager::Instance->say(shot.line);
  // The ears stay with the survivor, however far the view goes.
  if (const SoundListener* ears = AudioListenerController::listener) playSoundAt(shot.sound, ears->object().position());
}

void ShotTrack::direct(const Act& act, float seconds) {
  if (!act.who) return;
  if (auto* animator = act.who->findBelow<Animator>(); animator && !act.plays.empty()) animator->play(act.plays);
  // `faces` wins over the goal, so someone can walk one way and look another.
  if (const Object* seen = act.faces ? act.faces : act.goesTo) turnTowards(*act.who, *seen);
  if (!act.goesTo) return;
  walks_.push_back({act.who, act.goesTo, act.who->position()});
  // The pace matches the ground covered: 6 metres in a shot of 3 seconds give a speed of 2.
  setPace(*act.who, distance(act.who->position(), act.goesTo->position()) / seconds);
}

void ShotTrack::show(const Shot& shot, float part) {
  for (const Walk& walk : walks_) {
    if (walk.who && walk.to) walk.who->setPosition(lerp(walk.from, walk.to->position(), part));
  }
  if (!watched_) return;
  const float eased = smoothStep(0, 1, part);
  const Vector3 foot = lerp(watched_->position(), (shot.pansTo ? shot.pansTo : watched_)->position(), eased);
  aimCamera(foot + kUp * shot.height, lerp(view_, shot.driftsTo.value_or(view_), eased));
  // The start of the pan and drift must stay put until the shot is over; then their ends become
  // what the next shot inherits.
  if (part < 1) return;
  if (shot.pansTo) watched_ = shot.pansTo;
  view_ = shot.driftsTo.value_or(view_);
}

void ShotTrack::endWalks() {
  for (const Walk& walk : std::exchange(walks_, {})) {
    if (walk.who) setPace(*walk.who, 0);
  }
}

void ShotTrack::finish() {
  endWalks();
  TimelineAudioSettingsSignalReceiver::SetMuteMusic(false);
  for (const auto& visual : std::exchange(hidden_, {})) {
    if (visual) visual->setEnabled(true);
  }
  // One that is broken off leaves him where he was.
  const Object* actor = std::exchange(standIn_, nullptr);
  // The actor has to be active still, so this must come before the `ended` handler in onCreate()
  // hides the cutscene with all below it.
  if (actor && actor->activeInScene() && heroObject()) {
    putHeroOn(*actor, nullptr);
    heroObject()->setRotation(actor->rotation());
  }
  CameraController* camera = CameraController::Instance;
  if (!camera) return;
  camera->watched.reset();
  camera->SetNormalMode(kSecondsBackToHero);
}
