/*
 * Reads house plans as content assets and finds them by a path made of a prefix, a house number
 * and a step. The listed folders share one reader, which fills the plan inside a StepFile.
 */
#include "game/events/houses/step_file.h"

#include "engine/content/content.h"

namespace Neighbor {

namespace {

struct StepFile : Asset {
  Location plan;
};

std::unique_ptr<Referable> readStepFile(const std::string& file, const ContentValue& from) {
  auto step = std::make_unique<StepFile>();
  ContentReader(file).read(step->plan, from);
  return step;
}

const ContentFolder kPlanFolders[] = {{"Neighbor/", &readStepFile},
                                      {"NeighborBuildingsFromRaiders/", &readStepFile},
                                      {"PrisonLocations/", &readStepFile},
                                      {"AbandonedBuilding/", &readStepFile}};

}  // namespace

std::string NeighborLocationFileHelper::pathOf(const std::string& path, int number, int step) {
  // For kRaiderPlans, 7 and 0 this gives "NeighborBuildingsFromRaiders/Building7/Step0".
  return path + std::to_string(number) + "/Step" + std::to_string(step);
}

const Location* NeighborLocationFileHelper::GetLocationFile(const std::string& path, int number, int step) {
  const auto* file = loadAsset<StepFile>(pathOf(path, number, step));
  // The pointer leads into the loaded asset; the plan is not copied.
  return file ? &file->plan : nullptr;
}

}  // namespace Neighbor
