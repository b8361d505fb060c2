#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Animator;
class Particles;

// What makes traps flare and move. None of it hurts by itself: a zone on the same object or below does that.

// Strikes for a while and rests for a while, for ever. It begins with the stroke.
class TimedTrap : public Component {
 public:
  void onEnable() override { cycle_ = start(cycle()); }
  void onDisable() override { cycle_.stop(); }

  float tTrapEnabled = 2;
  float tTrapDisabled = 3;

  FIELDS(tTrapEnabled, tTrapDisabled)

 protected:
  virtual void setStriking(bool striking) = 0;

 private:
  Routine cycle();

  RoutineHandle cycle_;
};

// Shoots darts while it strikes.
class DartTrapController : public TimedTrap {
 public:
  Ref<Object> ParticlesContainer;

  FIELDS(ParticlesContainer)

 protected:
  void setStriking(bool striking) override;
};

// Spits fire, and lights the room with it.
class FireTrapController : public DartTrapController {
 public:
  Ref<Object> FireLight;

  FIELDS(FireLight)

 protected:
  void setStriking(bool striking) override;
};

// With a light that its clips flicker.
class Bunker_FireTrapController : public DartTrapController {
 public:
  Ref<Object> FireLight;
  Ref<Animator> animator;

  FIELDS(FireLight, animator)

 protected:
  void setStriking(bool striking) override;
};

// Its zone rides on the spikes.
class SpikeTrapController : public TimedTrap {
 protected:
  void setStriking(bool striking) override;
};

// A laser beam that comes and goes.
class TimeLizerController : public TimedTrap {
 public:
  Ref<Object> Lazer;

  FIELDS(Lazer)

 protected:
  void setStriking(bool striking) override;
};

// A fence of beams that sweeps a corridor: high on its way there, so that one can duck under it, and low on its way
// back.
class MovingLazerController : public Component {
 public:
  struct Beam {
    Ref<Object> LazerObject;
    float TargetLazerLength = 0;
    float DefaultLazerLength = 0;

    FIELDS(LazerObject, TargetLazerLength, DefaultLazerLength)
  };

  void SwapLazerState();  // its clip calls it at each turn

  void onEnable() override;

  std::vector<Beam> Lazers;
  Ref<Object> DamageActivator;
  float MovingSpeed = 1;

  FIELDS(Lazers, DamageActivator, MovingSpeed)
  OPERATIONS(SwapLazerState)
};

// A point where a moving trap turns, and those it may go on to.
struct TrapMovePoint {
  Ref<Object> Point;
  std::vector<int> LinkedPointsIndex;

  FIELDS(Point, LinkedPointsIndex)
};

// Marks the object that holds such points.
class TrapMovePoints : public Component {};

// A blade that wanders from point to point.
class RotatingTrapController : public Component {
 public:
  void SetStopTrap(bool stop) { isStopped_ = stop; }
  void RestartTrapMove() { SetStopTrap(false); }
  void SetMovePoints(std::vector<TrapMovePoint> pointsInfo);

  void onEnable() override { beginAnywhere(); }
  void onFrame() override;

  float speed = 5;  // seconds from one point to the next
  std::vector<TrapMovePoint> MovePoints;

  FIELDS(speed, MovePoints)
  OPERATIONS(SetStopTrap, RestartTrapMove)

 private:
  void beginAnywhere();
  void leave(int point);
  bool isPoint(int index) const;

  int from_ = -1;
  int to_ = -1;
  float time = 0;  // of the way between them, 0 to 1
  bool isStopped_ = false;
};

// A charge that a quest sets off.
class ExplosionTrapController : public Component {
 public:
  void ExplodeTrap();

  void onStart() override;

  std::string message;  // the quests hear it with ":Exploded" behind
  Ref<Particles> exlodeParticle;
  Ref<Object> marker;
  Ref<Object> markerAOE;
  Ref<Object> explodeCollider;
  std::vector<Ref<Object>> ObjectsNormal;
  std::vector<Ref<Object>> ObjectsExploded;

  FIELDS(message, exlodeParticle, marker, markerAOE, explodeCollider, ObjectsNormal, ObjectsExploded)
  OPERATIONS(ExplodeTrap)
};
