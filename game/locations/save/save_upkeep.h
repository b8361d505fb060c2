#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

namespace GlobalMap {
class StaticMapLocationConfiguration;
}

// Renews those of its places whose time has come, when it starts.
class ResetLocations : public Component {
 public:
  std::vector<Ref<GlobalMap::StaticMapLocationConfiguration>> locationArray;

  void onStart() override;

  FIELDS(locationArray)
};

// When its quest says so, the location forgets this object. It stays for the rest of the visit.
class ObjectSaveCleaner : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr const char* MESSAGE_ClearObjectSave = "MESSAGE_ClearObjectSave";

  void OnMessage(const QuestRuntime::Message& message) override;

  std::string questID;

  void onEnable() override { listen(this, MESSAGE_ClearObjectSave); }
  void onDisable() override { unlisten(this); }

  FIELDS(questID)
};

// In a bunker of several floors the survivor is reanimated on the one where he was last.
class SaveFloorPosition : public Component {
 public:
  std::vector<Ref<Object>> PlayerFloorSpawnPosition;  // from floor 1 on

  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  FIELDS(PlayerFloorSpawnPosition)

 private:
  void onAnotherFloor();
};
