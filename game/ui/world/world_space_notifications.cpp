#include "game/ui/world/world_space_notifications.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/label.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"

REGISTER(WorldNotificationController)
REGISTER(WorldSpaceNotifications)

namespace {

constexpr Vector2 kLargestShift{0.5f, 0.25f};

}  // namespace

Vector3 WorldNotificationController::RandomShift() {
  return {dice().between(-kLargestShift.x, kLargestShift.x), dice().between(-kLargestShift.y, kLargestShift.y), 0};
}

void WorldNotificationController::Show(const std::string& notificationText, Vector3 globalPoistion,
                                       const WorldNotificationPreferences& preferences) {
  startColor = preferences.NotificationColor;
  showTime = preferences.DefaultNotificationDuration;
  showTimer = 0;
  TextField->setText(notificationText);
  TextField->setColour(startColor);
  object().setPosition(globalPoistion + RandomShift());
  object().setActive(true);
}

void WorldNotificationController::UpdatePosition() {
  showTimer += time().delta();
  if (showTimer >= showTime || !mainCamera()) return object().setActive(false);
  object().setPosition(object().position() + shiftSpeed * time().delta());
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

  WorldNotificationPreferences preferences = *style;
  if (showTime > 0) preferences.DefaultNotificationDuration = showTime;
  Instance->freeNotification().Show(notificationText, globalPoistion, preferences);
}

WorldNotificationController& WorldSpaceNotifications::freeNotification() {
  for (WorldNotificationController* notification : notificationsPoolList) {
    if (!notification->object().active()) return *notification;
  }
  return makeNotification();
}

WorldNotificationController& WorldSpaceNotifications::makeNotification() {
  WorldNotificationController& made = instantiate(*notificationTemplate, &object());
  made.object().setActive(false);
  notificationsPoolList.emplace_back(&made);
  return made;
}
