#pragma once

#include <string>
#include <vector>

// The journal of somebody who has just come to a step, and has nothing else to show for it.
struct StoryMoment {
  std::string step() const { return quest + "/" + node; }

  std::string quest, node;
  std::string journal;  // for `Journal::restore`
};

// Every step through which that quest leads, after all that the player's journal holds now. Nobody hears of it.
std::vector<StoryMoment> momentsOf(const std::string& quest);
