#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/timeline.h"
#include "engine/audio/sound.h"

// How the camera looks at something: its heading, how steeply it looks down, and how many metres the picture is high.
using CameraView = Vector3;

// What an actor does during a shot.
struct Act {
  Ref<Object> who;
  Ref<Object> goesTo;  // in a straight line, and he is there when the shot ends
  Ref<Object> faces;
  std::string plays;  // a state of his animator

  FIELDS(who, goesTo, faces, plays)
};

// One look of the camera. What it leaves out of `at` and `view` stays as the shot before has left it.
struct Shot {
  float seconds = 3;
  Ref<Object> at;
  Ref<Object> pansTo;
  float height = 1;  // above the thing's foot
  std::optional<CameraView> view;
  std::optional<CameraView> driftsTo;

  // These happen when it begins.
  std::string line;  // "<Jill>Story/Toll_Radio"
  std::vector<Act> acts;
  std::vector<Ref<Object>> shows, hides;
  Ref<Sound> sound;
  std::string sends;

  FIELDS(seconds, at, pansTo, height, view, driftsTo, line, acts, shows, hides, sound, sends)
};

// A cutscene, written as its shots one after the other. Whoever skips it finds everything as its end leaves it. Then
// its object hides itself, with all the actors below it; where one of them has played the survivor, he stands in that
// one's place.
class ShotTrack : public TimelineTrack {
 public:
  void onCreate() override;
  void onFrame() override;

  float end() const override;
  void begin() override;
  void go(double from, double to) override;
  void finish() override;

  std::vector<Shot> shots;
  int number = 0;  // by which the statistics know it, if they want to

  FIELDS(shots, number)

 private:
  // Where something stood when the shot began.
  struct Walk {
    Ref<Object> who, to;
    Vector3 from;
  };

  void open(const Shot& shot, bool isSeen);
  void direct(const Act& act, float seconds);
  void show(const Shot& shot, float part);
  void endWalks();
  void hideHeroBehindActor();
  void hide(const Object& thing);

  Ref<Object> watched_;
  CameraView view_{315, 35, 8};
  std::vector<Walk> walks_;
  Ref<Object> standIn_;
  std::vector<Ref<Component>> hidden_;
};
