/*
 * Keeps one character model at a time below its own object and swaps it when another character
 * speaks.
 */
#include "game/quest_scenes/dialogue_models_npc.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/faces/face.h"

REGISTER(DialogueModelsNPC)

void DialogueModelsNPC::onCreate() {
  // The first one stays in charge; a second only logs.
  if (Instance) return logError("DialogueModelsNPC must be singletion!");
  Instance = this;
}

bool DialogueModelsNPC::ShowModelNPC(TypeCharacter typeCharacter) {
  if (modelNPC && typeCharacter == curentTypeCharacter) {
    modelNPC->setActive(true);
    return true;
  }

  // The old model goes before the new one is looked up, so a character without a model does not
  // speak with another's face.
  if (modelNPC) destroyNow(modelNPC);
  Object* stored = loadTemplate("DialogueModels/" + textOf(typeCharacter));
  if (!stored) {
    logInfo("tried to instantate model {}. but it does not exist", textOf(typeCharacter));
    return false;
  }
  modelNPC = &instantiate(*stored, &object());
  curentTypeCharacter = typeCharacter;
  return true;
}

Face* DialogueModelsNPC::face() const {
  return modelNPC ? modelNPC->find<Face>() : nullptr;
}
