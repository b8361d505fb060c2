#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/events/arena/arena_configuration.h"
#include "quest_runtime/messages.h"

class Animator;
class SoundSource;

// A gate of an arena. Every gate begins open.
class ArenaGates : public Component {
 public:
  void OpenGate() { swing(true); }
  void CloseGate() { swing(false); }

  void onStart() override;

  Ref<SoundSource> audioSource;
  Ref<Object> additionalObstacle;  // there while it is shut
  bool gateOpened = true;

  FIELDS(audioSource, additionalObstacle, gateOpened)
  OPERATIONS(OpenGate, CloseGate)

 private:
  void swing(bool open);
  void show(bool open);

  Ref<Animator> animator;
};

namespace Arena {

// Shuts the outer gate, which faces the ring, a moment after the survivor has arrived.
class ArenaGateController : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message& message) override;
  void onStart() override;

  Ref<ArenaGates> arenaGates;

  FIELDS(arenaGates)

 private:
  void shutUnlessHeIsInside();
};

// A trap of the ring, with what is there while it is on and what while it is off. It begins off.
class ArenaTrap : public Component {
 public:
  void SetState(bool isOn);

  void onStart() override;

  TypeTrap typeTrap = TypeTrap::None;
  std::vector<Ref<Object>> trapsObjectOnlineArray, trapsObjectOfflineArray;

  FIELDS(typeTrap, trapsObjectOnlineArray, trapsObjectOfflineArray)
};

}  // namespace Arena
