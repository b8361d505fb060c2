#pragma once

#include <string>
#include <vector>

#include "game/core/interaction/hero_area.h"
#include "quest_runtime/messages.h"

class DoorObject;
class PortalLightController;
class WeatherType;

// Small scripts by which single scenes answer a message, an area or their own start.

// Shows some things on one message, and hides some on another.
class ActivateAndDeactivateObjectOnMessage : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message& message) override;

  std::string MessageForActivate;
  std::string MessageForDeActivate;
  std::vector<Ref<Object>> ObjectsForActivate;
  std::vector<Ref<Object>> ObjectsForDeActivate;

  void onEnable() override;
  void onDisable() override { unlisten(this); }

  FIELDS(MessageForActivate, MessageForDeActivate, ObjectsForActivate, ObjectsForDeActivate)
};

// A place about which the survivor has something to say, once.
class BunkerBubbleComputer : public HeroArea {
 public:
  std::string Bubble;

  FIELDS(Bubble)

 protected:
  void heroEntered() override;
};

// The door above this area can only be used once he has stood here: from inside.
class OpenDoorTrigger : public HeroArea {
 public:
  Ref<PortalLightController> lightLamp;  // turns green

  void onStart() override;

  FIELDS(lightLamp)

 protected:
  void heroEntered() override;

 private:
  Ref<DoorObject> door;
};

// Starts its particles when the loading screen has gone.
class ActivateParticle : public Component {
 public:
  void onCreate() override;
};

// Below ground the survivor carries his own light, and there is no day.
class UndegroundHeroLightControll : public Component {
 public:
  void onStart() override;
};

// Beside a sky: a quest calls for this weather, and it lasts for a while.
class WeatherHelper : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message&) override { start(changeWeather()); }

  Ref<WeatherType> Weather;
  int WeatherDuration = 0;  // minutes

  void onStart() override { listen(this, "ChangeWeather"); }

  FIELDS(Weather, WeatherDuration)

 private:
  Routine changeWeather();
};

// While the mad scientist's event lasts, another door and a terminal stand in place of the usual door.
class MadScientistHelper : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message& message) override;

  Ref<Object> StandartDoor;
  Ref<Object> EventDoor;
  Ref<Object> Terminal;
  Ref<Object> ExclamatorySigh;
  std::string saveName = "MadScientistState";
  std::string enableTerminal = "EnableTerminal";
  std::string doorOpen = "FriendGrave_DoorOpen";

  void onStart() override;

  FIELDS(StandartDoor, EventDoor, Terminal, ExclamatorySigh, saveName, enableTerminal, doorOpen)

 private:
  Routine restore();
  bool showTerminal();
};
