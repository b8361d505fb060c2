#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// What the maker can change about the bar without a new version.
struct BarData {
  float CostMultiplier = 1;

  FIELDS(CostMultiplier)
};

struct ServerData {
  static inline PerRun<::BarData> BarData;
};

// Fetches that once in a run. Until it has come, and whenever it makes no sense, prices are the plain ones.
class GetServerData : public Component {
 public:
  void LoadJsonData();

  std::string url;  // of "serverVars.json"; an empty one is not asked

  void onStart() override { LoadJsonData(); }

  FIELDS(url)

 private:
  Routine download();
};
