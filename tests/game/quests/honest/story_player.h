#pragma once

#include "quest_runtime/quest.h"
#include "tests/game/quests/honest/honest_player.h"
#include "tests/game/quests/honest/story_atlas.h"

// Somebody who does what the tracker says. He works out a step from what its node waits for and from the marks in the
// places; only where that is not enough a lesson in tests/story/ tells him.
class StoryPlayer : public HonestPlayer {
 public:
  using Quest = QuestRuntime::Quest;
  using Node = QuestRuntime::Node;

  // Playing (story_player.cpp).
  void wakeUp();  // before any game begins
  void beginAt(const std::string& chapter);
  // Until that quest is his task; without one, to the end.
  void playUntil(const std::string& last, double mostMinutesEach);
  void playSideQuest(const std::string& id, double mostMinutes);
  // The quest and the node whose text the tracker shows: "Main_Camp/Owen".
  static std::string stepOf(const Quest& quest);

  // Deeds that lessons and tricks are made of.
  void setOutFor(const std::string& scene);  // armed
  void visit(const std::string& scene, const std::string& thing);
  void more(ItemName item, int amount) { obtain({{item, carried(item) + amount}}); }
  bool hunt(const std::string& kindOrWave);  // the nearest; any, without a name
  static bool mayGoTo(const std::string& scene);

  std::function<void()> beforeEachStep;  // once for each
  std::function<void()> onceThere;       // wherever a step has led him
  int mostDeaths = 100;                  // in one quest

 private:
  void play(const std::string& id, double mostMinutes, const std::function<bool()>& isOver);
  void takeStep(const std::string& id);
  void giveInToAWhim();
  void lookRound();
  void report(const std::string& quest, const Costs& before) const;

  // Working it out (story_player_reading.cpp). Each answers whether he has found something to do.
  bool workOut(const Quest& quest);
  bool meet(const Node& node);
  bool meet(const QuestRuntime::Condition& condition, const Node& node);
  bool gatherUp(const std::vector<ItemName>& kinds, int amount, const Node& node);
  bool bringAbout(const QuestRuntime::Message& wanted, const std::string& step, int relays = 0);
  bool doWhatItNames(const QuestRuntime::Message& wanted, const std::string& step);
  bool follow(const StoryAtlas::Lead& lead, const std::string& step, int relays);
  bool followMark(const std::string& step);
  bool raiseTheFallen();
  bool goToPlaceOf(const std::string& step);
  void comeAnewTo(const std::string& scene);

  std::set<std::string> begun_;
  std::string step_;
  std::vector<Ref<InteractionObject>> tried_;  // under its marks
  double helplessSince_ = kNever;
};

// What a package has written down for him in tests/story/; content/quests/AUTHORS.md tells how.
namespace Lessons {

// What stands behind the colon of that heading; none when no file has it.
const std::vector<std::string>* about(const std::string& heading);
bool perform(StoryPlayer& he, const std::string& heading);

// A deed that takes code, for lessons to call by its name: `const Lessons::Trick mend("mendBridge", &mendBridge);`
struct Trick {
  Trick(const std::string& name, void (*deed)(StoryPlayer& he));
};

}  // namespace Lessons
