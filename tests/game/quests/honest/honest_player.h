#pragma once

#include <map>
#include <set>

#include "game/core/names/short_names.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/game/whole_game/referee.h"

class SlamAttack;
class BuildingItem;
class InteractionObject;
class LocationExit;

// Somebody who plays with nothing but what he finds. He walks every metre, waits out every bench and journey, and hears
// everybody out. He is no artist: he steps out of marks but never sneaks, and wears what he is given.
class HonestPlayer : public HeroTest {
 public:
  using Things = std::map<ItemName, int>;
  using Blueprint = CraftingBlueprint;

  // Ends whatever he was about. Whoever catches it calls `riseAgain`.
  struct Death {};
  // The same when he has strayed through an exit and has come back in, the game was closed, or he is distracted.
  struct Interruption {};
  struct LockedIn : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  // What the play has cost so far.
  struct Costs {
    double seconds = 0, atBenches = 0, reading = 0;
    int trips = 0, energy = 0, fights = 0, wounds = 0, deaths = 0;
  };

  // His body (honest_player.cpp). Everything that can't be done throws, and tells why.
  void live(double seconds);
  void walkTo(Vector3 goal, float stopAt);
  void use(InteractionObject& thing);
  void use(const std::string& name);
  void loot(Object& container);
  void lootAllOf(Object& container);  // and leaves something cheaper behind, if he has to
  void fight(BaseCharacterController& enemy);
  void dress();
  void putOn(ItemName gear);
  void dressFromHisBox();  // at home, where he has nothing on
  void travelTo(const std::string& scene);
  void leave();
  void rideAway(const std::string& vehicle);  // on something that goes elsewhere by itself
  void closeWindows();
  void riseAgain(bool fetchesBag);

  // His plans (honest_player_crafts.cpp).
  // Into the bag: from his boxes and the mail, or gathered, crafted and smelted wherever that is done.
  void obtain(const Things& wanted);
  bool canObtain(ItemName item, int amount);
  void make(ItemName item);  // one more, whatever he has
  // Pays for a piece of building, or sets up furniture that he obtains first.
  void build(const std::string& blueprint, int i, int j);
  void setUp(const std::string& furniture);        // on floors of its own
  void setUpAsGift(const std::string& furniture);  // unless it stands, or is beyond his level
  void layFloor(int i, int j);
  static bool hasFloor(int i, int j);
  void clearRubble();
  void makeRoom(uint32_t slots);
  void gather(ItemName resource);  // one tree, rock or bush
  static int carried(ItemName item);
  int owned(ItemName item);  // also what he wears, and what lies at home or in the mail

  // What gets into him (honest_player_whims.cpp).
  static bool fall();  // on the map nobody can
  void loseEverything();
  void throwAwayAStack();
  void stowEverything();
  void hoardRubbish();
  void meddleWith(ItemName furniture);  // pockets it, moves it, tears it down or lets it go to ruin
  void abandonAll();
  void comeBackAfter(std::chrono::minutes absence);
  void goHomeFor(std::chrono::minutes rest);
  void tidyUp();   // empties every box of the place, and takes along whatever can be taken
  void putAway();  // in his box at home, all but what he wears, eats and heals himself with, and empty furniture, too
  static void receive(const Things& gift);  // by mail

  static bool stands(ItemName furniture) { return built(furniture) != nullptr; }
  static InteractionObject* findThing(const std::string& name);
  static InteractionObject& thingCalled(const std::string& name);
  static std::string fileOf(const std::string& scene);  // one scene is not called like its `SceneName`
  static std::string here() { return scenes().active().name(); }

  // With ASHMOOR_DIARY in the environment he tells what he does, and what he carries then.
  void note(std::string_view deed) const;

  std::function<void()> whenSpokenTo, whenRisen, afterEachMoment;
  std::string wantedErrand;  // he takes no other
  std::string password;      // for whoever asks for one
  Costs costs;
  double mostSeconds = 0;        // he gives up when `costs.seconds` is beyond it
  bool hasAllDay = false;        // hours on the road, or of rest before it, don't try his patience
  double distractedAt = kNever;  // and from then on he drops whatever he is about
  bool stepsAside = true;        // out of marks; who doesn't just goes on striking
  Random mood;
  Referee referee;

  static constexpr double kNever = std::numeric_limits<double>::max();

 protected:
  void answerTalk();

 private:
  // So many runs of a recipe, by hand or at a bench.
  struct Job {
    Blueprint* blueprint;
    ItemName bench;
    int times;
  };
  struct Plan {
    Things lacking, used;
    std::vector<Job> jobs;
  };

  void pass(double seconds);

  // What comes to him (honest_player_callers.cpp).
  void see(double seconds);
  void lookAt(double seconds);
  void hearOut();
  void answerPopups();

  void lookAfterHimself();
  bool consume(const KnownStat& stat, bool savesEnergy = true);
  static bool isMarked(Vector3 spot);
  void stepOutOfMarks();
  void stepOutOf(const SlamAttack& slam);
  static bool isRefuge(Vector3 spot, bool shoves = false);
  static Vector3 nearestRefuge();
  static int healthOfEnemies();
  static void steer(Vector3 way);
  static bool isBeyondHim(BaseCharacterController& enemy);
  bool isThrownAt(BaseCharacterController& enemy);
  BaseCharacterController* attacker() const;
  bool stepUpTo(InteractionObject& thing);
  void changeFloorsFor(Vector3 goal, int mostStairs = 2);

  void walkOutThrough(const LocationExit& exit);
  void travelOnMapTo(const std::string& scene);

  static std::optional<Job> recipeFor(ItemName item);
  static std::optional<ItemName> toolFor(const InteractionObject& thing);
  void obtainToo(const Things& wanted);
  void addTo(Plan& plan, ItemName item, int amount, int depth = 0);
  void fetch(ItemName item, int amount);
  bool isKept(const Item& item) const;
  void carryOut(const Job& job);
  void craft(const Job& job);
  void work(const Job& job);
  static BoxTrigger& homeBox();
  static const BuildingItem* built(ItemName furniture);
  static void takeUpEmptyBoxes();

  bool isLeaving_ = false;
  int retreats_ = 0;                    // from blows that he saw coming, since he last landed one
  Things atHome_;                       // in the box there, as he last saw it
  std::vector<std::string> furnished_;  // each piece keeps the spot that he has first given it
  std::set<ItemName> needed_;
  Ref<Blueprint> making_;
  std::map<ItemName, size_t> timesInVain_;  // that he has looked for it where it is found
  std::vector<Ref<InteractionObject>> givenUp_;
  Vector3 goal_;
  std::map<std::string, std::vector<Vector3>> beyondExits_;  // goals whose shortest way has led him out of the place
};
