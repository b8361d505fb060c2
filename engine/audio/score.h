#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// A piece of music as instruments and bars. content/sounds/README.md tells how one is written.
struct Score {
  struct Mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  struct Note {
    float at = 0;  // in seconds
    float seconds = 0;
    int key = 60;  // the middle C, in semitones
    int force = 80;
  };

  struct Voice {
    std::string name;
    int instrument = 0;  // its number in the sound font; `kDrums` for the whole kit
    float volume = 0.8f;
    float side = 0;   // −1 left, 1 right
    float rings = 0;  // beats that its notes sound on
    std::vector<Note> notes;
    int bars = 0;
  };
  static constexpr int kDrums = -1;

  // Throws Mistake, with the number of the line.
  static Score read(std::string_view text);

  float barSeconds() const { return static_cast<float>(beats) * 60 / tempo; }
  float seconds() const;
  // Left and right in turn. It goes round: what still sounds at its end sounds over its start. Empty where the machine
  // lacks the instruments.
  std::vector<float> play() const;

  float tempo = 80;  // beats a minute
  int beats = 4;     // in a bar
  float room = 0.6f;
  std::vector<Voice> voices;
};
