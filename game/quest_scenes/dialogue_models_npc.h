#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/type_character.h"

class Camera;
class Texture;

// The stage far below the world on which whoever speaks in a talk stands before a camera. Each character has a model in
// `templates/DialogueModels/`.
class DialogueModelsNPC : public Component {
 public:
  static inline PerRun<Ref<DialogueModelsNPC>> Instance;

  // In place of the one who stood there. False for a character without a model.
  bool ShowModelNPC(TypeCharacter typeCharacter);
  // From now on the camera draws into that picture; the one before keeps what it showed last.
  void filmInto(Texture& picture, float degreesTurned);
  void dropCurtain();

  void onCreate() override;

  Ref<Object> studio;  // the camera and its lamps, which cost only while somebody speaks
  Ref<Camera> eye;

  FIELDS(studio, eye)

 private:
  TypeCharacter curentTypeCharacter = TypeCharacter::None;
  Ref<Object> modelNPC;
};
