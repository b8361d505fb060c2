#include "game/tutorials/arrow_to_marks.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/building/ways_at_home.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/scene_files.h"
#include "game/locations/location_exit.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/tutorials/pointer_handler.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/journal.h"

REGISTER(ArrowToMarks)

using QuestRuntime::QuestState;

namespace {

constexpr float kSecondsBetweenLooks = 0.3f;
constexpr float kBesideMark = 3;
constexpr float kWithinReach = 1.3f;
constexpr float kEndOfWay = 0.5f;
constexpr float kFarFromMark = 12;
constexpr float kSecondsAstray = 15;
constexpr float kFartherThanAStep = 2;  // from one look to the next: no one who is marked walks so fast

float metresFromHero(Vector3 point) {
  return (point - heroObject()->position()).atHeight(0).length();
}

// So near that the use button means it and not what stands on the way, or as near as he can come.
bool isBefore(Vector3 mark) {
  const float left = metresFromHero(mark);
  if (left > kBesideMark || left < kWithinReach) return left < kWithinReach;
  const OpenedDoors doors;  // behind a wall of his own he still has to go round to the door
  NavigationPath way;
  navigation().findPath(heroObject()->position(), navigation().nearest(mark, kBesideMark).value_or(mark), way);
  return way.corners.empty() || metresFromHero(way.corners.back()) < kEndOfWay;
}

// The bag that he has lost is what its task waits for, though no exclamation mark stands over it.
std::vector<StepMark> marksHere() {
  std::vector<StepMark> marks = stepMarksHere();
  const std::string task = TrackQuestGroup::followedQuest();
  if (!HeroLootManager::leadsToBag(task)) return marks;
  for (const DroppedBag* bag : findEvery<DroppedBag>()) marks.push_back({task, bag->object().position()});
  return marks;
}

// What a place has laid on messages may lead to a step that is over. But while he is after his lost bag, for which the
// tracker counts the seconds, the story only waits.
void silenceOthers(const PointerHandler& arrow, bool isOnHisWay) {
  const bool isAfterBag = HeroLootManager::leadsToBag(TrackQuestGroup::followedQuest());
  for (PointerHandler* other : findEvery<PointerHandler>()) {
    if (other == &arrow) continue;
    other->isUnseen = isAfterBag;
    if (isOnHisWay && !isAfterBag) other->leavePath();
  }
}

}  // namespace

void ArrowToMarks::onStart() {
  finished_ = ledIn(QuestState::Successful);
  start(lead());
}

// In the others he has learnt to read the small map.
bool ArrowToMarks::isLedIn(const QuestRuntime::Quest& quest) const {
  return quest.hasLabel("WithArrow") || (quest.hasLabel("Side") && survivorLevel() < newcomerUntil);
}

std::vector<std::string> ArrowToMarks::ledIn(QuestState state) const {
  std::vector<std::string> ids;
  if (!playerJournal()) return ids;
  for (const QuestRuntime::Quest* quest : playerJournal()->quests()) {
    if (quest->state() == state && isLedIn(*quest)) ids.push_back(quest->id);
  }
  return ids;
}

// What the tracker tells him may need no mark, or go on elsewhere: an arrow to something else would only mislead him.
bool ArrowToMarks::isToldSomethingElse() {
  if (!TrackQuestGroup::followedQuest().empty()) return true;
  return std::ranges::any_of(playerJournal()->quests(), [](const QuestRuntime::Quest* quest) {
    return quest->state() == QuestState::Active && TrackQuestGroup::isFollowed(quest->id) &&
           goesOnHere(quest->id).value_or(true);
  });
}

std::optional<StepMark> ArrowToMarks::nextMark(const std::vector<StepMark>& marks) const {
  const auto rank = [](const StepMark& mark) {
    return std::pair(!TrackQuestGroup::isFollowed(mark.quest()), metresFromHero(mark.place));
  };
  std::optional<StepMark> next;
  for (const StepMark& mark : marks) {
    if (isLedIn(*playerQuest(mark.quest())) && (!next || rank(mark) < rank(*next))) next = mark;
  }
  if (next && !TrackQuestGroup::isFollowed(next->quest()) && isToldSomethingElse()) return std::nullopt;
  return next;
}

// From home he goes when he likes, and from elsewhere when no other quest has a step there, also one without a mark, as
// for a bag in the cave below. Whoever has been led here goes on to where the next step is.
std::optional<StepMark> ArrowToMarks::wayOut(bool hasLed) const {
  // Who takes up his own bag has finished nothing.
  const auto isNew = [this](const std::string& quest) {
    return !std::ranges::count(finished_, quest) && !HeroLootManager::leadsToBag(quest);
  };
  const auto isElsewhere = [](const std::string& quest) {
    return TrackQuestGroup::isFollowed(quest) && goesOnHere(quest) == false;
  };
  const bool isDone = std::ranges::any_of(ledIn(QuestState::Successful), isNew) ||
                      (hasLed && std::ranges::any_of(ledIn(QuestState::Active), isElsewhere));
  const bool isToldOfThisPlace = goesOnHere(TrackQuestGroup::followedQuest()).value_or(false);
  if (object().scene()->name() == SceneFiles::kHome || !isDone || isToldOfThisPlace) return std::nullopt;
  std::optional<StepMark> nearest;
  for (const LocationExit* exit : findEvery<LocationExit>()) {
    const Vector3 place = exit->object().position();
    if (!exit->GotoSubScene && (!nearest || metresFromHero(place) < metresFromHero(nearest->place)))
      nearest = {"the way out", place};
  }
  return nearest;
}

// Once he has stood before the mark of a step, he knows where it is, until he has been far from it for a while, or it
// stands elsewhere: over the next tree, when he has felled the first.
Routine ArrowToMarks::lead() {
  auto* arrow = object().findBelow<PointerHandler>();
  Object& goal = createObject("Goal", &object());
  StepMark reached;
  float astray = 0;
  bool hasLed = false;
  for (; arrow; co_await seconds(kSecondsBetweenLooks)) {
    std::optional<StepMark> mark;
    if (heroObject() && (!ledIn(QuestState::Active).empty() || ledIn(QuestState::Successful) != finished_)) {
      const std::vector<StepMark> marks = marksHere();
      mark = marks.empty() ? wayOut(hasLed) : nextMark(marks);
      hasLed |= mark && !marks.empty();
      const auto where = std::ranges::find_if(marks, [&](const StepMark& other) {
        return other.step == reached.step && distance(other.place, reached.place) < kFartherThanAStep;
      });
      if (!marks.empty()) reached = where == marks.end() ? StepMark() : *where;
    }
    if (mark && isBefore(mark->place)) reached = *mark;
    const bool isAstray = mark && mark->step == reached.step && metresFromHero(mark->place) > kFarFromMark;
    astray = isAstray ? astray + kSecondsBetweenLooks : 0;
    if (astray >= kSecondsAstray) reached = {};
    const bool isOnHisWay = mark && mark->step != reached.step;
    if (isOnHisWay) goal.setPosition(mark->place);
    arrow->ToSwitchPointer(isOnHisWay ? &goal : nullptr);
    silenceOthers(*arrow, isOnHisWay);
  }
}
