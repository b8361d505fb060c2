#pragma once

#include <deque>
#include <map>

#include "game/building/model/cell.h"
#include "game/core/interaction/interaction_object.h"
#include "tests/game/characters/hero/hero_test.h"

// Plays the whole game, story and all, without any sense: he taps and drags whatever he sees and presses any key,
// whether the game is loading, talking or waiting for an answer. Like a tour he is spared the long ways: he is given
// things and levels, is put beside what he uses, and skips steps of quests.
class RandomPlayer : public HeroTest {
 protected:
  RandomPlayer();
  ~RandomPlayer() override;

  // A new game that is saved in a file.
  void beginNewGame(int seed, int level);
  void doSomething();
  // As a sensible player would: he waits, listens and closes what is open, and has to be able to go on then.
  void findWayOut();
  void visit(const std::string& scene);
  void getThere();  // some push their ATV the last stretch
  void use(InteractionObject& thing);
  void tap(Object& widget);
  static std::vector<std::string> allPlaces();

  // Each starts the game again, and comes back as soon as its first place begins to load.
  void quit(const std::function<void()>& meanwhile = {});
  void kill();

  void pass(double seconds);
  void note(const std::string& deed);
  void fault(const std::string& what);
  std::string story() const;  // the faults, and what led to the first

  static bool isInPlace();                  // alive, and not on the map or between two scenes
  static bool isReady();                    // and nothing is open
  void receive(ItemName kind, int amount);  // into the bag, or by mail
  void build(const std::string& name);
  void growUp(int levels);
  void takeOnQuest();
  void throwAwayRubbish();
  void buildHouse(Cell corner);  // with a door, steps and what stands in it; now and then without a way in
  void buildFence();             // up to one round the whole lot
  Cell somewhereToBuild();

  virtual bool isDear(ItemName) const { return false; }
  virtual void onReceived(ItemName, int) {}
  virtual void beforePlaceLoads() {}
  virtual void beforeTimePasses() {}

  Random chance;
  std::vector<std::string> faults;
  // Who sets his clock back is told what that has mended.
  bool (*isFault)(std::string_view error) = [](std::string_view error) { return error != "Offer times was fixed."; };
  int givenAway = 0;  // of what is dear to him, by his own hand

 private:
  void launch();
  Object* somethingToTouch();
  void dragTo(Vector2 from, Vector2 to, std::optional<MouseButton> button = {});
  bool put(const std::string& name, Cell cell);
  void wallIn(Footprint lot, const std::string& wall, const std::string& door);
  void press(Key key, double seconds);
  bool canGoOn();
  int countDearAtHand() const;

  // His deeds.
  void tapSomething();
  void tapAnywhere();
  void dragSomething();
  void sayHowMany();
  void moveAll();
  void pressSomeKey();
  void goBack();
  void walk();
  void useSomething();
  void fight();
  void getHurt();
  void leave();
  void travel();
  void chooseOnMap();
  void openSomething();
  void findSomething();
  void findWhatIsShown();
  void buildSomething();
  void skipStepOfQuest();
  void changeClock();
  void lookAway();
  void wait();

  std::filesystem::path folder_;
  std::shared_ptr<Billing> billing_ = std::make_shared<Billing>();  // some can buy things, with play money
  std::map<std::string, int> tapsOn_;
  int fingersDown_ = 0;
  std::optional<int> dearAtHand_;  // while somebody may get some of it
  std::deque<std::string> lastDeeds_;
};
