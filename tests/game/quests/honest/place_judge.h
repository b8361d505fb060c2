#pragma once

#include <functional>

#include "tests/game/quests/honest/story_moments.h"
#include "tests/game/quests/honest/story_player.h"

// Walks into the places of a step with nothing but its journal, finds them new, and judges what he could do there. He
// does none of it. Nothing hurts him, and cutscenes and talks are over at once.
class PlaceJudge : public StoryPlayer {
 protected:
  void beginToJudge();
  // What that step lacks, one line for each; none, if it can be finished.
  std::vector<std::string> lacksOf(const StoryMoment& moment);
  // The same for whoever stands in the place that was judged last, and has just done the step before it.
  std::vector<std::string> lacksAfter(const StoryMoment& before, const StoryMoment& moment);
  // And for whoever is given the quest there.
  std::vector<std::string> lacksOfGift(const StoryMoment& first, const std::string& scene);
  const std::string& placeJudged() const { return entered_; }
  // The boxes of that place with the journal as it is, and whether he can come to each; none where he can't go.
  std::map<std::string, bool> boxesIn(const std::string& scene);
  void putJournalAside();  // for another one

 private:
  using Message = QuestRuntime::Message;
  using Judge = std::function<std::string(Object&)>;

  // Getting there. Each answers whether he has.
  bool enter(const std::string& scene);
  bool enterFrom(const std::string& outside, const std::string& scene);
  bool stay(const std::string& scene);  // also, whether he could leave
  bool lookRound(const std::string& scene);
  void settle(double seconds) override;
  bool isOnMap(const std::string& scene);
  bool isStill() const;  // at that step
  void doStep(const StoryMoment& moment);
  std::vector<std::string> whatStillOffersItself(const StoryMoment& done) const;
  static bool isAwaited(const Message& news);

  // Moving about, from where he has arrived.
  bool comesTo(Vector3 goal, const std::function<bool()>& isThere) const;
  bool comesNear(Vector3 goal) const;
  bool passes(const LocationExit& exit) const;

  // What is in his way, in words; empty, if nothing is.
  std::string whyNotUsed(Object& thing);
  std::string whatComesAndGoesBeside(const Object& thing);
  std::string whyNotReached(Object& thing) const;
  static std::string whyNone(const std::string& name, const std::vector<Object*>& things, const Judge& whyNot);
  std::string whyNotHad(ItemName kind, int amount);
  std::string whyNotFollowed(const StoryAtlas::Lead& lead, int relays);
  std::string whyNotBroughtAbout(const Message& wanted, int relays = 0);
  std::string whyNotFoundAt(const Object& mark);
  std::string whyNobodyDies(const std::string& who) const;
  bool liesHere(ItemName kind);
  bool isGivenAgain(ItemName kind) const;

  // Of a whole step. Each complains of what it lacks.
  bool followLesson();
  void awaitCondition(const QuestRuntime::Condition& condition);
  void await(const Message& wanted);
  void awaitFromGame(const Message& wanted, const std::vector<const Object*>& marks);
  void awaitThing(const std::vector<ItemName>& kinds);
  void complain(const std::string& lack) { lacks_.push_back(lack); }

  std::vector<std::string> judgeStep();
  std::vector<std::string> judgeFromHere(const StoryMoment& moment);

  const StoryMoment* moment_ = nullptr;
  std::map<std::string, std::set<std::string>> seenBeside_;  // what he is to use, in that step
  bool remainsHere_ = false;                                 // what other places lack is none of his concern
  std::vector<std::string> lacks_;
  std::string entered_;
  std::set<std::string> seenOnMap_;  // with this journal
  Vector3 arrival_;
};
