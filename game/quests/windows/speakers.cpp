/*
 * Finds the term of a speaker's name and shows his face, fading in when he speaks and shaded while
 * he listens. speaker_ names whose face is up, and is empty after clear().
 */
#include "game/quests/windows/speakers.h"

#include "engine/localisation/localisation.h"
#include "game/quest_scenes/dialogue_models_npc.h"

REGISTER(SpeakerPicture)

namespace {

constexpr float kOpacityOfGhosts = 0.5f;
constexpr float kSecondsOfComing = 0.2f;
constexpr Colour kShade{0.5f, 0.5f, 0.52f, 1};

}  // namespace

std::string nameTermOf(const std::string& speaker) {
  const std::string plain = "NPCs/" + speaker, coloured = plain + "NameColor";
  // The coloured term is preferred, and the plain one serves where it has no text.
  return localisation().textOr(coloured, "").empty() ? plain : coloured;
}

bool isSurvivor(const std::string& speaker) {
  return speaker == textOf(TypeCharacter::Hero);
}

void SpeakerPicture::showSpeaking(const std::string& speaker, bool isGhost) {
  // Another speaker starts from nothing and fades in, while the same one keeps his face and
  // opacity. If the new one has no model, the picture stays empty.
  if (speaker != speaker_) clear();
  DialogueModelsNPC* stage = DialogueModelsNPC::Instance;
  const auto character = parseEnum<TypeCharacter>(speaker);
  if (!stage || !character || !stage->ShowModelNPC(*character)) return;

  if (speaker_.empty()) setFace(stage->face());
  speaker_ = speaker;
  // Takes away the shade that showListening() may have left.
  setTint({});
  fadeTo(isGhost ? kOpacityOfGhosts : 1, kSecondsOfComing);
}

void SpeakerPicture::showListening() {
  setTint(kShade);
}

void SpeakerPicture::clear() {
  speaker_.clear();
  setFace(nullptr);
  // Stopped before the opacity is set, or a fade under way could bring the picture back.
  stopRoutines();
  setAlpha(0);
}

void SpeakerPicture::onDisable() {
  FacePicture::onDisable();
  clear();
}
