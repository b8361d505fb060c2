#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/type_character.h"

class Face;

// Holds the face of whoever speaks in a talk. Each character has his in `templates/DialogueModels/`.
class DialogueModelsNPC : public Component {
 public:
  static inline PerRun<Ref<DialogueModelsNPC>> Instance;

  // In place of the one who stood there. False for a character without a model.
  bool ShowModelNPC(TypeCharacter typeCharacter);
  Face* face() const;

  void onCreate() override;

 private:
  TypeCharacter curentTypeCharacter = TypeCharacter::None;
  Ref<Object> modelNPC;
};
