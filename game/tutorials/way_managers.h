#pragma once

#include "engine/core/component.h"
#include "game/core/interaction/hero_area.h"
#include "game/core/saving/stored_value.h"
#include "quest_runtime/messages.h"

// Some places have more than one way through them. Each way is an object with its barriers, gaps and goods, and a
// manager lets one of them be there.
class WayManager : public Component {
 public:
  int EventIntForeWay = 0;

  FIELDS(EventIntForeWay)

 protected:
  using Ways = std::vector<Ref<Object>>;

  // A number that belongs to none changes nothing.
  static void showOnly(const Ways& ways, int number);
};

// Drawn at the first visit, and anew once the map has renewed the bunker.
class MilitaryBunkerWayManager : public WayManager {
 public:
  static constexpr StoredValue<int> kWay{"MilitaryBunkerWay"};  // from 1

  void onCreate() override;

  Ref<Object> RedWay, YellowWay, GreenWay;

  FIELDS(RedWay, YellowWay, GreenWay)
};

// Quests say which way leads through the laboratory.
class CargoLabWayManager : public WayManager, public QuestRuntime::MessageListener {
 public:
  void ChangeWay(int number);

  void onCreate() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  Ref<Object> RedWay, YellowWay, GreenWay;

  FIELDS(RedWay, YellowWay, GreenWay)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
};

// Around the freighter no two visits are alike.
class Cargo_Ship_Outside_WayManager : public WayManager {
 public:
  void onCreate() override;

  Ref<Object> RedWay, GreenWay, BlackWay, WhiteWay, OrangeWay, PinkWay;

  FIELDS(RedWay, GreenWay, BlackWay, WhiteWay, OrangeWay, PinkWay)
};

// Around the wreck the scene has decided.
class Fly_point_Outside_WayManager : public WayManager {
 public:
  void onCreate() override { showOnly({RedWay, GreenWay, OrangeWay}, EventIntForeWay); }

  Ref<Object> RedWay, GreenWay, OrangeWay;

  FIELDS(RedWay, GreenWay, OrangeWay)
};

// The way into the laboratory. Quests open it, and it stays open until the place is renewed.
class EnterToLabManager : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr StoredValue<bool> kIsOpen{"ShowLabEnter"};  // the quests' message is called the same

  void ShowEnter();

  void onStart() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  Ref<Object> EnterObstracles;
  Ref<Object> MapMarker;

  FIELDS(EnterObstracles, MapMarker)
  OPERATIONS(ShowEnter)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  Routine openAgain();
};

// Clears a box away once he has come to the end of a way.
class OffBoxInWayEnd : public HeroArea {
 public:
  Ref<Object> OffBox;

  FIELDS(OffBox)

 private:
  void heroEntered() override;
};
