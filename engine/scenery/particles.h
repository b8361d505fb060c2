#pragma once

#include <optional>

#include "engine/maths/random.h"
#include "engine/scenery/visual.h"

// One spark, drop or puff.
struct Particle {
  Vector3 position;  // as seen from the object, or in the world
  Vector3 velocity;
  Vector3 angles;  // how it is turned; only the last one counts for particles that face the camera
  float spin = 0;  // degrees a second about the last axis
  float size = 0.1f;
  float age = 0;
  float life = 1;
  Colour colour;

  float partOfLife() const { return life > 0 ? clamp01(age / life) : 1; }
};

// What a single particle can be given when the game emits it itself; the rest is as the system has it.
struct ParticleStart {
  std::optional<Vector3> position;
  std::optional<Vector3> angles;
  std::optional<Vector3> velocity;
  std::optional<float> size;
  std::optional<float> life;
};

// Smoke, blood, sparks, footprints: many small pictures that are born, move and fade. It plays by itself when it is
// switched on, unless told otherwise, and lives without a window too. A change of `emits` stops new ones only.
class Particles : public Visual {
 public:
  void play();
  // No new ones; those alive run out. With all below it.
  void stop();
  void clear();
  // Until the last particle is gone.
  bool isPlaying() const { return playing_; }
  void emit(int count);
  void emit(const ParticleStart& start);
  const std::vector<Particle>& living() const { return living_; }

  bool playsAtOnce = true;
  bool emits = true;
  float duration = 5;  // of one round
  bool loops = true;
  float delay = 0;
  float perSecond = 10;
  int burst = 0;  // at the start of each round
  int most = 200;

  Vector2 life{1, 1};  // these pairs are the least and the most that chance gives
  Vector2 speed{1, 1};
  Vector2 size{0.1f, 0.1f};
  Vector2 spin;
  float cone = 25;    // how far they stray from the forward axis, in degrees; 180 is everywhere
  Vector3 volume;     // of the box they are born in
  float gravity = 0;  // in metres a second, every second, downwards
  float drag = 0;     // the part of its speed that a particle loses every second
  Colour startColour;
  Colour endColour{1, 1, 1, 0};
  float growth = 1;      // size at the end, compared to the start
  bool inWorld = false;  // they stay where they were born when the object moves
  bool facesCamera = true;
  float streak = 0;  // drawn as long as the way of so many seconds: rain
  std::string sprite = "soft";
  bool glows = false;  // adds its light to the picture instead of covering it

  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;
  Bounds localBounds() const override;

  FIELDS(playsAtOnce, emits, duration, loops, delay, perSecond, burst, most, life, speed, size, spin, cone, volume,
         gravity, drag, startColour, endColour, growth, inWorld, facesCamera, streak, sprite, glows)
  OPERATIONS(play, stop, clear)

 private:
  void emitDue(float seconds);
  void move(float seconds);

  bool playing_ = false;
  bool stopping_ = false;
  float time_ = 0;  // since the start, the delay included
  float due_ = 0;   // particles, in parts
  std::vector<Particle> living_;
  Random chance_;  // its own, so that no draw of the game depends on smoke
};
