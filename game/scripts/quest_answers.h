#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

class WeatherType;

// What a scene does when a quest sends a message.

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

// Beside a sky: a quest calls for this weather, and it lasts for a while. "ChangeWeather:Clear" names another one,
// which is there at once. Whoever sees a place for the first time sees it in clear weather.
class WeatherHelper : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr const char* kClearUp = "ChangeWeather:Clear";

  void OnMessage(const QuestRuntime::Message& message) override;

  Ref<WeatherType> Weather;
  int WeatherDuration = 0;  // minutes

  void onStart() override;

  FIELDS(Weather, WeatherDuration)

 private:
  void clearUp(const std::string& weather);
  void changeWeather();
  void lastAWhile();
  Routine goOnAfterwards();

  RoutineHandle end_;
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

// The container that the sea has brought. A quest opens it, and it stays open until its beach is made anew.
class SeaGifts_OpenContainer : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message& message) override;

  void onStart() override;
  void onDisable() override { unlisten(this); }

  std::string stringKey = "SeaGifts_OpenContainer";  // the message, and the stored value

  FIELDS(stringKey)
};
