#pragma once

#include "engine/animation/clip_stage.h"
#include "engine/animation/state_machine.h"

// Plays a state machine on its object. It runs the same without a picture: states change, clips take their time and
// call their operations. A figure is drawn in the pose that `poses` tells.
class Animator : public Component {
 public:
  // What a figure does right now: clips with their shares, the lower layers first.
  struct Pose {
    const std::string* clip;
    float part;    // of the clip, 0 to 1
    float weight;  // over what comes before it
    int layer;
  };

  Ref<StateMachine> machine;  // another one takes over the parameters that it knows, too
  float speed = 1;
  bool realTime = false;  // moves on while the game stands still, as widgets always do
  bool rootMotion = false;
  bool runsOutOfSight = true;

  // Parameters by name or by its hash. Those that the machine doesn't have are left out.
  bool has(NameHash parameter);
  bool flag(NameHash parameter) { return value(parameter) != 0; }
  int number(NameHash parameter) { return static_cast<int>(value(parameter)); }
  float value(NameHash parameter);
  void setFlag(NameHash parameter, bool on) { setValue(parameter, on ? 1 : 0); }
  void setNumber(NameHash parameter, int number) { setValue(parameter, static_cast<float>(number)); }
  void setValue(NameHash parameter, float value);
  // A trigger stays set until a change of state uses it up.
  void setTrigger(NameHash parameter) { setValue(parameter, 1); }
  void resetTrigger(NameHash parameter) { setValue(parameter, 0); }
  void resetTriggers();

  // Goes to a state at once, without blending, also when it is the current one.
  void play(NameHash state, int layer = 0, float fromPart = 0);
  // Begins anew: every layer in its first state, every parameter at its first value.
  void rebind();

  // The state that a layer is in, or is on its way to; none without a machine.
  const AnimationState* state(int layer = 0);
  // Its speed, with everything that multiplies it; below 0 it runs backwards.
  float stateSpeed(int layer = 0);
  float stateProgress(int layer = 0);  // in lengths of its clip: 1.5 is the middle of the second round
  bool isChanging(int layer = 0);      // from one state to another
  std::vector<const Clip*> clips(int layer = 0);
  std::vector<Pose> poses();

  // For clip calls, buttons and timeline signals.
  void raise(std::string flag) { setFlag(flag, true); }
  void lower(std::string flag) { setFlag(flag, false); }
  void trigger(std::string name) { setTrigger(name); }
  void show(std::string state) { play(state); }

  void onEnable() override;
  void onDisable() override;

  // Every running animator, once a frame after the routines.
  static void advanceAll();

  FIELDS(machine, speed, realTime, rootMotion, runsOutOfSight)
  OPERATIONS(raise, lower, trigger, show, rebind)

 private:
  struct Playing {
    const AnimationState* state;
    PlayingClip clip;
    double blend = 0;  // seconds until it has taken over from those before it
    double since = 0;
    bool interrupted = false;  // it fades without its calls; one that runs out by itself still makes them

    float weight() const { return since >= blend ? 1 : static_cast<float>(since / blend); }
  };
  using Layer = std::vector<Playing>;  // the last one is current, the others fade

  bool followsRealTime() const;
  bool prepare();
  const Playing* current(int layer);
  void begin(int layer);
  float speedOf(const AnimationState& state) const;

  void advance(double seconds);
  void advance(int layer, double seconds, std::vector<const ClipCall*>& calls);
  void playOn(Layer& playing, double seconds, std::vector<const ClipCall*>& calls);
  const Transition* nextWay(int layer, double within, double& moment) const;
  double momentOf(const Transition& way, const Playing& playing) const;
  void take(const Transition& way, int layer);
  void moveObjects();

  Ref<StateMachine> prepared_;
  std::vector<float> values_;
  std::vector<Layer> layers_;
  ClipStage stage_;
};
