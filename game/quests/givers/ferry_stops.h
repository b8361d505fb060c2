#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

// Whether Johnny lies at the survivor's pier today: while the two have business with each other, and every other day
// for as long as the survivor has no boat of his own.
class JohnnyForkBoat2WayController : public Component {
 public:
  static constexpr const char* questID_OptionalJohnnyBoat2Way = "Optional_JohnnyBoat2Way";
  static constexpr const char* QuestGiverID = "Johnny";

  static bool IsQuestItem(uint32_t id);  // one of his running quests asks for it

  void onStart() override;

  std::string questID_RiftGuardian = "Main_RiftGuardian";
  std::string questID_Optional1 = "Optional_InventoryControl";
  std::string questID_Optional2 = "Optional_TopOfEvolution";
  std::vector<Ref<Object>> objectsOn;
  int minLVLBegin = 24;
  Ref<Object> ashore;  // where he sets his passenger down

  FIELDS(questID_RiftGuardian, questID_Optional1, questID_Optional2, objectsOn, minLVLBegin, ashore)

 private:
  bool isNeeded() const;
};

// Johnny in the smugglers' cove, for whoever came with him, has trips left, or has no bridge to walk home by.
class JohnnyBoad2WayController2Isle : public Component, public QuestRuntime::MessageListener {
 public:
  void onStart() override;
  void onEnable() override;
  void onDisable() override { unlisten(this); }

  Ref<Object> boatTemplate;
  Ref<Object> pointSpawn;
  Ref<Object> ashore;

  FIELDS(boatTemplate, pointSpawn, ashore)

 private:
  void OnMessage(const QuestRuntime::Message&) override;
};
