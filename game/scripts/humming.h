#pragma once

#include <vector>

#include "engine/core/component.h"

class SoundSource;

// What keeps a place humming.

// A fan in the bunker's wall, which turns and hums until it is stopped.
class Fan_Bunker : public Component {
 public:
  void StartWork();
  void StopWork();

  void onStart() override { StartWork(); }

  OPERATIONS(StartWork, StopWork)
};

// The home's generator is heard while it has fuel.
class GeneratorSoundController : public Component {
 public:
  void onStart() override;

 private:
  void check();
};

// The sea swells up together with the music of its coast.
class SeaMusicManager : public Component {
 public:
  void onCreate() override;
  void onFrame() override;

  std::vector<Ref<SoundSource>> seaPoints;

  FIELDS(seaPoints)
};

// Lifts its sounds from the ground to where the camera will pass, and puts them among the effects.
class SetAudioSourse : public Component {
 public:
  void onStart() override;
};
