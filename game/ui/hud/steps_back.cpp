/*
 * Fades a part of the HUD after a quiet time and brings it back when it is needed. In each frame
 * onFrame asks isNeeded, which either resets the quiet time or lets it grow, and turns that time
 * into an opacity. isNeeded tries the cheap reasons first and only ten times a second walks the
 * objects below, comparing a number made from what they show with the one from the last walk.
 * Fights, lessons and the first days are asked of the hero, the HUD and the quests.
 */
#include "game/ui/hud/steps_back.h"

#include <algorithm>
#include <array>
#include <functional>

#include "engine/animation/clip_player.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/platform/input.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/widget_group.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/names/map_scenes.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/ui/hud/status.h"

REGISTER(StepsBack)

namespace {

constexpr float kQuietSeconds = 8, kSecondsOfFading = 1.5f;
constexpr float kFaintest = 0.15f, kFaintestOfUse = 0.5f;
constexpr float kSecondsUntilNextLook = 0.1f;
constexpr float kReachOfMouse = 24;  // pixels

// One sign is enough: he strikes, somebody hunts him, or the target panel is up.
bool isFighting() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const bool strikes = hero && hero->movementController->State == BaseMovementController::CharacterState::Attacking;
  return strikes || (hero && hero->HuntingEnemiesCount > 0) ||
         (Status::Instance && Status::Instance->IsEnemyTargetVisible());
}

bool isWalking() {
  using enum BaseMovementController::CharacterState;
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  return hero && (hero->movementController->State == Moving || hero->movementController->State == Sneaking);
}

// A lesson speaks of parts of the HUD, and nobody looks for a key that he can hardly see.
bool isLearning() {
  // The tutorial counts as a lesson throughout, even between two hints.
  if (isQuestActive(QuestIds::kBunkerTutorial)) return true;
  const Status* hud = Status::Instance;
  if (!hud) return false;
  const std::array hints{hud->InteractionTutorial, hud->BagTutorial,      hud->QuestTutorial, hud->JoysticTutorial,
                         hud->CraftTutorial,       hud->BuildingTutorial, hud->AutoTutorial,  hud->MailTutorial,
                         hud->AttackTutorial,      hud->SneakTutorial};
  // Asks whether the hint is active in the scene, so one under a hidden parent does not count.
  return std::ranges::any_of(hints, [](const Ref<Object>& hint) { return hint && hint->activeInScene(); });
}

}  // namespace

void StepsBack::onFrame() {
  // isNeeded has to run before the lines below, as it also refreshes isNewcomer_.
  quiet_ = isNeeded() ? 0 : quiet_ + time().realDelta();
  // Zero until 8 seconds have passed, 1 from 9.5 on. At 8.75 it is 0.5, and with a faintest of
  // 0.15 and full strength the opacity is 0.575.
  const float faded = clamp01((quiet_ - kQuietSeconds) / kSecondsOfFading);
  // A thumb has to find it, and so has a newcomer.
  const float faintest = input().isTouchScreen() || isNewcomer_ ? kFaintestOfUse : kFaintest;
  object().find<WidgetGroup>()->setOpacity(strength * mix(1.0f, faintest, faded));
}

bool StepsBack::isNeeded() {
  if (SceneFiles::isMap(object().scene()->name())) return true;
  if (isFighting() || (showsTheWay && isWalking()) || (lit && lit->isRunning())) return true;
  const Area reach = needRectangle(object()).worldArea().grown(kReachOfMouse);
  // The mouse counts already 24 pixels outside the part, so it is back before the pointer reaches
  // it.
  if (!input().isTouchScreen() && reach.contains(input().mousePosition())) return true;

  untilNextLook_ -= time().realDelta();
  // Between two looks a change goes unnoticed for at most about a tenth of a second; the quiet
  // time simply runs on.
  if (untilNextLook_ > 0) return false;
  untilNextLook_ = kSecondsUntilNextLook;
  isNewcomer_ = areHisFirstDays();
  std::size_t looks = 0;
  const bool blinks = look(object(), looks);
  // The exchange stands first, so the new number is stored whatever the other reasons say. Placed
  // later, it could be skipped and the same change would be found twice.
  return std::exchange(looks_, looks) != looks || blinks || isLearning();
}

// Walks the tree and mixes what it finds into looks. The factor makes the order count: 2 then 5
// gives 67, 5 then 2 gives 157.
bool StepsBack::look(const Object& object, std::size_t& looks) const {
  const auto note = [&](std::size_t part) { looks = looks * 31 + part; };
  if (const auto* label = object.find<Label>()) note(std::hash<std::string>()(label->text()));
  if (const auto* image = object.find<Image>()) note(std::hash<std::string>()(image->sprite()) + image->isEnabled());
  const auto* clip = object.find<ClipPlayer>();
  // A running clip counts by itself, since it may move or tint things without changing a text or a
  // sprite.
  bool blinks = clip && clip->isPlaying();
  for (const auto& child : object.children()) {
    // Noted for ignored children too: their appearing or vanishing is a change, only what goes on
    // inside them is not.
    note(child->active());
    if (child->active() && std::ranges::find(ignores, child, &Ref<Object>::get) == ignores.end())
      blinks |= look(*child, looks);
  }
  return blinks;
}
