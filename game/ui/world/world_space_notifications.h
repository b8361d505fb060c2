#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/maths/colour.h"

class Label;

ENUM(NotificationType, EnemyDamage, Heal, HeroDamage, Text)

// How one kind of notification looks, and how many seconds it stays.
struct WorldNotificationPreferences {
  ::NotificationType NotificationType = ::NotificationType::Text;
  Colour NotificationColor;
  float DefaultNotificationDuration = 0;

  FIELDS(NotificationType, NotificationColor, DefaultNotificationDuration)
};

// One number or word in the air. It rises from where it was shown, and fades.
class WorldNotificationController : public Component {
 public:
  void Show(const std::string& notificationText, Vector3 globalPoistion,
            const WorldNotificationPreferences& preferences);
  void UpdatePosition();
  static Vector3 RandomShift();  // so that a burst of them can be read
  float width() const;           // in metres

  Ref<Label> TextField;
  Vector3 shiftSpeed{0, 0.3f, 0};

  FIELDS(TextField, shiftSpeed)

 private:
  float showTime = 0;
  float showTimer = 0;
  Colour startColor;
};

// Shows damage, healing and misses where they happen. It keeps its notifications for the next blow, and stays through
// all scenes.
class WorldSpaceNotifications : public Component {
 public:
  static inline PerRun<Ref<WorldSpaceNotifications>> Instance;
  static constexpr int startCount = 50;

  // It stays where it was shown, also when the one it is about walks on. Without a time of its own, its kind says how
  // long.
  static void ShowNotification(const std::string& notificationText, Vector3 globalPoistion,
                               const Object* followTransform, NotificationType notificationType, float showTime = -1);

  void onCreate() override;
  void onFrame() override;

  Ref<WorldNotificationController> notificationTemplate;
  std::vector<WorldNotificationPreferences> NotificationPreferences;

  FIELDS(notificationTemplate, NotificationPreferences)

 private:
  WorldNotificationController& freeNotification();
  WorldNotificationController& makeNotification();
  // To where it hides none of the others.
  void moveAside(WorldNotificationController& latest);

  std::vector<Ref<WorldNotificationController>> notificationsPoolList;
};
