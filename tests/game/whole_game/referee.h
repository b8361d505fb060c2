#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

// Watches over a game that asks one thing of its player at a time: notes whatever comes up by itself while something
// else has him, and whatever goes on during a cutscene.
class Referee {
 public:
  void watch();  // after each frame

  std::vector<std::string> fouls;  // "SeasonNewsPopup during Box"
  std::set<std::string> seen;

 private:
  enum class Kind { Fight, Window, Talk, Uninvited, Cutscene };
  using Things = std::map<std::string, Kind>;

  static Things whatHasHim();

  Things before_;
  struct Suspect {
    std::string newcomer, one;
    double since;
  };
  std::vector<Suspect> suspects_;
};
