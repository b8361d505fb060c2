#pragma once

#include <string>
#include <vector>

#include "engine/maths/vector3.h"

// An exclamation mark in this place over what a step of the story waits for.
struct StepMark {
  std::string quest() const { return step.substr(0, step.find('/')); }

  std::string step;
  Vector3 place;
};

// Without those over what is only on offer.
std::vector<StepMark> stepMarksHere();
