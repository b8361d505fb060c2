#pragma once

#include <string>

#include "engine/faces/face_picture.h"

// Who speaks in a talk is named by the marker of his text: "<Owen>", a member of `TypeCharacter`.

// The term of his name, in his colour; of the plain one where he has no colour.
std::string nameTermOf(const std::string& speaker);
bool isSurvivor(const std::string& speaker);

// The place at one side of a talk where somebody stands. He comes and goes softly.
class SpeakerPicture : public FacePicture {
 public:
  void showSpeaking(const std::string& speaker, bool isGhost);
  // Somebody else has the word: he stays as he was seen last, in the shade.
  void showListening();
  void clear();
  const std::string& speaker() const { return speaker_; }  // empty while nobody stands there

  void onDisable() override;

 private:
  std::string speaker_;
};
