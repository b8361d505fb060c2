#pragma once

#include <vector>

#include "engine/core/reflection.h"

ENUM(Wave, Noise, Sine, Triangle, Saw, Square, Crackle)

// One ingredient of a sound: a wave that swells and fades, and filters that shape it. Lists are curves over the tone's
// time, their keys spread evenly; a single number holds all the way.
struct Tone {
  Wave wave = Wave::Noise;
  float at = 0;  // seconds from the sound's start
  float seconds = 0.2f;
  float volume = 1;                  // of its loudest moment
  std::vector<float> pitch = {440};  // in Hz; of crackle, how many a second
  std::vector<float> chord = {1};    // sounds together at these multiples of the pitch
  float wobble = 0;                  // how far the pitch sways, as a part of it
  float wobblePace = 6;              // times a second

  float attack = 0.002f;     // until it is at its loudest
  float fade = 0;            // it then loses two thirds of its volume every so many seconds; 0 keeps it
  std::vector<float> swell;  // multiplies the volume

  std::vector<float> below;  // lets through what lies below these frequencies
  std::vector<float> above;  // and above these
  std::vector<float> rings;  // frequencies at which it resonates, like a throat, a box or a bell
  float ringing = 8;         // how narrow and long that is
  float grit = 0;            // distortion

  FIELDS(wave, at, seconds, volume, pitch, chord, wobble, wobblePace, attack, fade, swell, below, above, rings, ringing,
         grit)
};

constexpr int kSampleRate = 44100;

// Adds the tone to the samples, from its own start on. The seed decides its noise.
void addTone(const Tone& tone, unsigned seed, std::vector<float>& samples);

// Lets the samples sound in a room: `amount` of them comes back from walls that are about so many metres away.
void addRoom(float amount, float metres, std::vector<float>& samples);
