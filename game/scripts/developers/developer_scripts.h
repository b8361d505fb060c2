#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/names/type_character.h"

class Button;
class Material;
class Visual;

namespace QuestRuntime {
class Quest;
}

// What developers put into a scene to try something out or to mark it. None of it takes part in normal play.

// Lets everybody say the same line, to see each name and portrait.
class TestDialogueModels : public Component {
 public:
  Routine ShowMessages(float delay);

  std::string messageStr = "Hello!";
  std::vector<TypeCharacter> typeCharactersList;  // empty: everybody

  FIELDS(messageStr, typeCharactersList)
  OPERATIONS(ShowMessages)
};

// Begins a quest from its start, whatever the journal holds of it.
class TestStartQuest : public Component {
 public:
  void StartQuest();

  Ref<QuestRuntime::Quest> _quest;

  FIELDS(_quest)
  OPERATIONS(StartQuest)
};

// Puts a copy of something here, with fresh loot in it.
class TestSpawnPrefab : public Component {
 public:
  void Spawn();

  Ref<Object> original;

  FIELDS(original)
  OPERATIONS(Spawn)
};

// Kills the character on its object.
class Kill : public Component {
 public:
  void onFrame() override;

  bool kill = false;

  FIELDS(kill)
};

// A quest message written down for later.
class TestSendMessageInQuestGraph : public Component {
 public:
  std::string Message;
  std::string Parameter;
  std::string Value;
  int countSend = 0;

  FIELDS(Message, Parameter, Value, countSend)
};

// Marks a place to put the survivor at.
class TestMoveHeroHere : public Component {};

// Marks a place that is to be seen while the scene is made.
class DrawGizmoSphere : public Component {
 public:
  bool drawSphere = false;

  FIELDS(drawSphere)
};

// Mixes two materials on a model, to see what lies between them.
class Test : public Component {
 public:
  void onStart() override;
  void onFrame() override;

  Ref<Material> material1, material2;
  float duration = 2;
  Ref<Visual> rend;
  float Lerp = 0.5f;

  FIELDS(material1, material2, duration, rend, Lerp)
};

// Keeps a button for developers out of sight.
class DebugButtonController : public Component {
 public:
  void onStart() override;
  void onDestroy() override;

  Ref<Button> DebugButton;

  FIELDS(DebugButton)
};

// Keeps anything else for developers out of sight.
class HideCheat : public Component {
 public:
  void onEnable() override;

  Ref<Object> _object;

  FIELDS(_object)
};

// Opens the log inside the game.
class ReporterButton : public HideCheat {
 public:
  void OpenReporter();

  Ref<Object> reporterObject;  // the canvas, or part of one, on which the log lies

  FIELDS(reporterObject)
  OPERATIONS(OpenReporter)
};
