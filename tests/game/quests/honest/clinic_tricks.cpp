// The floors of the clinic lie far apart, and only its doors and stairs lead from one to the other.

#include "game/core/player/the_hero.h"
#include "tests/game/quests/honest/story_player.h"

namespace Clinic {
namespace {

constexpr float kWardsBegin = 30, kCabinBegins = 90;  // to the east of the yard

float eastOfYard() {
  return heroObject()->position().x;
}

void goThrough(StoryPlayer& he, const char* door) {
  he.walkTo(findObject(door)->position(), 0.1f);
  he.live(3);
}

void goBelow(StoryPlayer& he) {
  he.setOutFor("HospitalTutorial");
  if (eastOfYard() < kWardsBegin) goThrough(he, "Front door");
  if (eastOfYard() > kCabinBegins) goThrough(he, "Stairs down");
}

void goAboard(StoryPlayer& he) {
  he.setOutFor("HospitalTutorial");
  if (eastOfYard() < kWardsBegin) goThrough(he, "Front door");
  if (eastOfYard() < kCabinBegins) goThrough(he, "Stairs up");
}

void takeSlide(StoryPlayer& he) {
  he.setOutFor("HospitalTutorial");
  if (eastOfYard() > kCabinBegins) return goThrough(he, "Emergency exit");
  eastOfYard() > kWardsBegin ? goThrough(he, "Reception door") : goThrough(he, "On the paving");
}

const Lessons::Trick tricks[] = {{"goBelow", &goBelow}, {"goAboard", &goAboard}, {"takeSlide", &takeSlide}};

}  // namespace
}  // namespace Clinic
