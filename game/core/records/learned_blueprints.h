#pragma once

#include <string>
#include <vector>

#include "engine/core/dictionary.h"

// The blueprints that the survivor has learned with points, and those that he has found in the world.
class LearnedBlueprints {
 public:
  void AddBlueprintPoints(int id, int points);  // a blueprint that is learned already stays as it is
  void ClearBlueprintPoints();
  bool WasLearnedFoundingBlueprint(int id) const;
  void AddSpecialBlueprint(int id);
  int countLearnable(int category, int level) const;  // −1: in all categories

  Dictionary<std::string, int> blueprintPoints;
  std::vector<int> foundingBlueprints;
  float costResetPoints = 5;

 protected:
  void readBlueprints();
};
