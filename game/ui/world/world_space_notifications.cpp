/*
 * Lets numbers and words rise from places in the world and fade. A request finds the style of its
 * kind, takes an inactive notification from the pool, shows it and then moves it to where it
 * covers no other, if there is such a place. The manager's frame drives the active ones, and each
 * deactivates itself when its time is up, which frees it for reuse. The manager's root is kept
 * across scenes, and the pool with it.
 */
#include "game/ui/world/world_space_notifications.h"

#include <algorithm>
#include <cmath>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/label.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"

REGISTER(WorldNotificationController)
REGISTER(WorldSpaceNotifications)

namespace {

constexpr Vector2 kLargestShift{0.5f, 0.25f};
constexpr float kLineHeight = 0.55f;  // in metres
constexpr int kHighestStack = 4;

// How far apart two places are for the one who looks at them.
Vector2 seenBetween(const Camera& camera, Vector3 one, Vector3 other) {
  // Only the parts along the camera's right and up count; a difference in depth is left out, since
  // it does not part two texts on the screen.
  const Vector3 way = one - other;
  return {dot(way, camera.object().right()), dot(way, camera.object().up())};
}

}  // namespace

Vector3 WorldNotificationController::RandomShift() {
  return {dice().between(-kLargestShift.x, kLargestShift.x), dice().between(-kLargestShift.y, kLargestShift.y), 0};
}

void WorldNotificationController::Show(const std::string& notificationText, Vector3 globalPoistion,
                                       const WorldNotificationPreferences& preferences) {
  startColor = preferences.NotificationColor;
  showTime = preferences.DefaultNotificationDuration;
  // Notifications are used again, so the time of the last showing must be cleared.
  showTimer = 0;
  TextField->setText(notificationText);
  TextField->setColour(startColor);
  object().setPosition(globalPoistion + RandomShift());
  object().setActive(true);
}

float WorldNotificationController::width() const {
  return TextField->wantedWidth() * object().localScale().x;
}

void WorldNotificationController::UpdatePosition() {
  showTimer += time().delta();
  // This also guards the division below: with a showTime of zero the method has returned before
  // it.
  if (showTimer >= showTime || !mainCamera()) return object().setActive(false);
  object().setPosition(object().position() + shiftSpeed * time().delta());
  // After 0.5 of 2 seconds, three quarters of the first alpha are left.
  TextField->setAlpha(startColor.a * (1 - showTimer / showTime));
}

void WorldSpaceNotifications::onCreate() {
  Instance = this;
  keepAcrossScenes(object().root());
  for (int made = 0; made < startCount; ++made) makeNotification();
}

void WorldSpaceNotifications::onFrame() {
  for (WorldNotificationController* notification : notificationsPoolList) {
    if (notification->object().active()) notification->UpdatePosition();
  }
}

void WorldSpaceNotifications::ShowNotification(const std::string& notificationText, Vector3 globalPoistion,
                                               const Object*, NotificationType notificationType, float showTime) {
  // Nobody counts blows in a film.
  if (!Instance || CutSceneManager::isShowing()) return;
  const auto& styles = Instance->NotificationPreferences;
  const auto style = std::ranges::find(styles, notificationType, &WorldNotificationPreferences::NotificationType);
  if (style == styles.end()) return;

  // A copy, so that a time given for one notification does not change the style for those that
  // follow.
  WorldNotificationPreferences preferences = *style;
  if (showTime > 0) preferences.DefaultNotificationDuration = showTime;
  WorldNotificationController& shown = Instance->freeNotification();
  // moveAside reads the text's width and starts from its position, so Show must come first.
  shown.Show(notificationText, globalPoistion, preferences);
  Instance->moveAside(shown);
}

void WorldSpaceNotifications::moveAside(WorldNotificationController& latest) {
  if (!mainCamera()) return;
  const Object& camera = mainCamera()->object();
  const auto isFree = [&](Vector3 place) {
    return std::ranges::none_of(notificationsPoolList, [&](const WorldNotificationController* other) {
      if (other == &latest || !other->object().active()) return false;
      const Vector2 apart = seenBetween(*mainCamera(), place, other->object().position());
      // Two texts overlap when they are too close both ways. With widths of 1 and 0.6 metres,
      // centres 0.8 apart sideways are enough, whatever their height.
      return std::abs(apart.x) < (latest.width() + other->width()) / 2 && std::abs(apart.y) < kLineHeight;
    });
  };

  // All of them rise alike, so whoever has room at first keeps it.
  const Vector3 wanted = latest.object().position();
  // Tries the middle, the right and the left of each line before the next line up, twelve places
  // in all and at most 1.65 metres above the wanted one. If none is free, the text stays where it
  // was and overlaps.
  for (int line = 0; line < kHighestStack; ++line) {
    for (const float side : {0.0f, 1.0f, -1.0f}) {
      const Vector3 place =
          wanted + camera.up() * (kLineHeight * static_cast<float>(line)) + camera.right() * (side * latest.width());
      if (isFree(place)) return latest.object().setPosition(place);
    }
  }
}

WorldNotificationController& WorldSpaceNotifications::freeNotification() {
  for (WorldNotificationController* notification : notificationsPoolList) {
    if (!notification->object().active()) return *notification;
  }
  // A burst that finds all of them busy makes the pool larger, and the new one stays in it. The
  // returned notification is still inactive, so it counts as free until it is shown.
  return makeNotification();
}

WorldNotificationController& WorldSpaceNotifications::makeNotification() {
  WorldNotificationController& made = instantiate(*notificationTemplate, &object());
  made.object().setActive(false);
  notificationsPoolList.emplace_back(&made);
  return made;
}
