#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

// Who comes back to a location finds letters at some of these points.
class LetterSpawnController : public Component {
 public:
  void SpawnLetter();

  std::vector<Ref<Object>> LetterSpawnPoints;
  int LetterSpawnCount = 0;
  Ref<Object> LetterPrefab;  // left out: a plain letter

  void onStart() override;

  FIELDS(LetterSpawnPoints, LetterSpawnCount, LetterPrefab)
};

// A letter that is there once a quest has spoken of it.
class LetterSpawner : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message&) override;

  std::string QuestMessage;
  Ref<Object> letter;

  void onEnable() override { listen(this, QuestMessage); }
  void onDisable() override { unlisten(this); }

  FIELDS(QuestMessage, letter)
};
