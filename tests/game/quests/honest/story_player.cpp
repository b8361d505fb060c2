/*
 * Plays quests to their end, guided by what the tracker shows and by the lessons. beginAt()
 * prepares the start of a chapter; playUntil() and playSideQuest() then give each quest to play(),
 * which lets a little time pass and calls takeStep() again and again until the quest is over.
 * Trouble arrives there as exceptions: after a death he rises on the next turn, after an
 * interruption he tries again, and other errors fail the test if he is stuck or out of time. The
 * costs serve as the clock for all of it.
 */
#include "tests/game/quests/honest/story_player.h"

#include <fmt/format.h>

#include "game/core/player/player_quests.h"
#include "game/global_map/classic/threats.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_settings.h"
#include "game/quests/actions/game_conditions.h"
#include "game/quests/mrs_giver_control.h"
#include "game/quests/story/chapter_start.h"
#include "game/quests/story/chapters.h"
#include "player/tour/billing_stand_in.h"
#include "tests/game/quests/story_so_far.h"

namespace {

constexpr double kMinute = 60;
// Timers, scripts and people on their way get so long to move a quest on by themselves.
constexpr double kSecondsOfPatience = 40;

}  // namespace

void StoryPlayer::wakeUp() {
  hasStory = hasNewDays = true;
  services().billing = std::make_shared<BillingStandIn>();  // so that he is made offers
  // The camp's parcel may have gone to the mail.
  whenRisen = [this] {
    for (const auto& [item, amount] : chapterAtLevel(GameManager::Instance->LVL()).parcel) {
      if (owned(item) >= amount) obtain({{item, amount}});
      dress();
    }
    // He asks for just as many as he owns already, so nothing new has to be found for this.
    for (const ItemName gift : {ItemName::Heal_Adrenaline, ItemName::Heal_DisinfectantBandages})
      obtain({{gift, owned(gift)}});
    if (!hero().currentInventoryWeapon) dressFromHisBox();
  };
}

void StoryPlayer::beginAt(const std::string& chapter) {
  wakeUp();
  const bool isFirst = chapter == "01";
  Stored::kFlagTutorial.set(isFirst);
  Stored::kFlagTutorialHome.set(isFirst);
  begin(isFirst ? "Military_bunker" : "Home");
  // The first chapter starts with the tutorial and has no past to make up for, so all that follows
  // is for later ones.
  if (isFirst) return;
  beginChapter(chapter);

  // What the story has had him build so far comes with a friend's help.
  mostSeconds = kNever;
  std::set<std::string> furniture;
  for (const Quest* quest : playerJournal()->quests()) {
    if (!isQuestSuccessful(quest->id)) continue;
    for (const Node& node : quest->nodes) {
      for (const auto& condition : node.conditions) {
        if (const auto* piece = condition.as<BuildingCounterQuestCondition>()) furniture.insert(piece->itemName);
      }
    }
  }
  for (const std::string& blueprint : furniture) setUpAsGift(blueprint);
  Lessons::perform(*this, "before " + chapter);
  // The horde has been on its way since yesterday.
  const Clock::WallTime now = time().wall();
  // The horde is taken up under a clock set back by 1420 minutes, 20 short of a day, and then the
  // clock is put right again. Without the second step everything after it would happen yesterday.
  time().setWall(now - std::chrono::minutes(23 * 60 + 40));
  Classic::Horde::takeUp();
  time().setWall(now);
  // Has to come last, so that none of the preparations count as costs of the story.
  costs = {};
}

// Finds the active node whose last tracker line is the one shown last for the whole quest. If none
// matches, the bare quest id comes back, and takeStep() reads that as a tracker without a next
// step. If two nodes share the line, the first is taken.
std::string StoryPlayer::stepOf(const Quest& quest) {
  const auto lastOf = [](const QuestRuntime::Contents& lines) {
    return lines.empty() ? "" : lines.back().as<QuestRuntime::BodyContent>()->text.raw();
  };
  const std::string shown = lastOf(quest.contents(QuestRuntime::Category::Hud));
  for (const Node& node : quest.nodes) {
    const auto* texts = node.texts.find(QuestRuntime::NodeState::Active);
    if (node.state() != QuestRuntime::NodeState::Active || !texts || shown.empty()) continue;
    if (lastOf(texts->of(QuestRuntime::Category::Hud)) == shown) return quest.id + "/" + node.id;
  }
  return quest.id;
}

void StoryPlayer::playUntil(const std::string& last, double mostMinutesEach) {
  while (mainQuest() && mainQuest()->id != last && !HasFatalFailure()) {
    const std::string id = mainQuest()->id;
    // Between two main quests there may be none for a while. That ends his turn only if last is
    // empty; otherwise he lives on until the next one comes. The quest named last isn't played
    // itself.
    play(id, mostMinutesEach, [&] { return mainQuest() ? mainQuest()->id != id : last.empty(); });
  }
}

void StoryPlayer::playSideQuest(const std::string& id, double mostMinutes) {
  wantedErrand = id;
  play(id, mostMinutes, [&] { return isQuestSuccessful(id); });
  wantedErrand.clear();
}

void StoryPlayer::play(const std::string& id, double mostMinutes, const std::function<bool()>& isOver) {
  const Costs before = costs;
  const auto step = [&] { return isQuestActive(id) ? stepOf(*playerQuest(id)) : id; };
  mostSeconds = costs.seconds + mostMinutes * kMinute;
  helplessSince_ = kNever;
  // A death in the very moment of success still has to be followed by a rise, so the loop doesn't
  // end while he is dead.
  for (bool isDead = false; isDead || !isOver();) {
    try {
      if (costs.seconds >= distractedAt && !isDead) {
        // Cleared before he gives in, so that a whim that ends in an exception isn't begun again
        // on the next turn.
        distractedAt = kNever;
        giveInToAWhim();
      }
      if (std::exchange(isDead, false)) riseAgain(true);
      if (here() == "MapScene") travelTo("Home");
      live(1);
      // A quest may be done before isOver() agrees, as when the next one hasn't come yet. Then he
      // just lets time pass.
      if (isOver() || isQuestSuccessful(id)) continue;
      // The hook, if there is one, runs once for each step and takes the place of takeStep() on
      // that turn.
      beforeEachStep&& begun_.insert(step()).second ? beforeEachStep() : takeStep(id);
    } catch (const Death&) {
      isDead = true;
      ASSERT_LE(costs.deaths - before.deaths, mostDeaths) << step() << " is too hard for him";
    } catch (const Interruption&) {
    } catch (const std::exception& stuck) {
      // What he no longer needs may be gone already, and between two places nothing is there.
      const bool isSomewhere = LocationSettings::Instance.get();
      // An error is forgiven if the step has changed since takeStep() noted it, or if no location
      // is loaded. Past the deadline none is.
      if ((step() == step_ && isSomewhere) || costs.seconds > mostSeconds) FAIL() << step() << ": " << stuck.what();
    }
  }
  report(id, before);
}

// A step that the tracker does not show is none that a player could take.
void StoryPlayer::takeStep(const std::string& id) {
  const bool hasIt = isQuestActive(id);
  const std::string step = hasIt ? stepOf(*playerQuest(id)) : id;
  note(step);
  if (std::exchange(step_, step) != step) tried_.clear();
  const bool isShown = step != id;
  // A lesson goes before his own wits. While the tracker shows nothing, neither is tried; a quest
  // he doesn't have yet needs a lesson of its own or somebody who gives it.
  const bool isBusy =
      hasIt ? isShown && (Lessons::perform(*this, step) || workOut(*playerQuest(id)))
            : Lessons::perform(*this, id) || bringAbout({.text = MrsGiverControl::kGiveQuest, .parameter = id}, id);
  // The minimum keeps the moment when he first was helpless, and anything he can do resets it.
  // Helpless since second 100, he still waits at 130 and gives up at 140.
  helplessSince_ = isBusy ? kNever : std::min(helplessSince_, costs.seconds);
  if (isBusy || costs.seconds - helplessSince_ < kSecondsOfPatience) return;
  throw std::runtime_error(!hasIt    ? "he does not know who gives it"
                           : isShown ? "he does not know what to do in " + here()
                                     : "the tracker shows no next step");
}

void StoryPlayer::report(const std::string& quest, const Costs& before) const {
  fmt::print(
      "{:26} {:4.1f} min ({:.1f} at benches, {:.1f} reading), {} trips, {} energy, {} wounds, {} deaths; level {}, "
      "health {}, food {}, water {}\n",
      quest, (costs.seconds - before.seconds) / kMinute, (costs.atBenches - before.atBenches) / kMinute,
      (costs.reading - before.reading) / kMinute, costs.trips - before.trips, costs.energy - before.energy,
      costs.wounds - before.wounds, costs.deaths - before.deaths, GameManager::Instance->LVL(), statHP.value(),
      statHunger.value(), statWater.value());
}

void StoryPlayer::setOutFor(const std::string& scene) {
  // Whoever is there already neither dresses nor sets off onceThere.
  if (here() == fileOf(scene)) return;
  dress();
  if (!hero().currentInventoryWeapon && here() != "Military_bunker") obtain({{ItemName::Weapons_BoneAx, 1}});
  travelTo(scene);
  if (onceThere) onceThere();
}

void StoryPlayer::visit(const std::string& scene, const std::string& thing) {
  setOutFor(scene);
  use(thing);
}

bool StoryPlayer::mayGoTo(const std::string& scene) {
  return GameManager::Instance->LVL() >= GlobalSettingsLocations::settingOf(*parseEnum<SceneName>(scene))->minLVL;
}

void StoryPlayer::lookRound() {
  const char* place = std::array{"LevelJungleEasy", "Flooded_Village", "LevelRocksEasy", "AbandonedMinersVillage",
                                 "Final_boss_fight_on_the_bridge"}[mood.below(0, 5)];
  // If his level is too low for the place, he stays where he is.
  if (mayGoTo(place)) travelTo(place);
  // Late in the story he has errands of his own.
  if (here() == "Flooded_Village" && findThing("Owen")) use("Owen");
}

void StoryPlayer::giveInToAWhim() {
  using enum ItemName;
  using std::chrono::hours;
  closeWindows();
  tried_.clear();  // it may have kept him from the last one
  // Drawn anew at each call, so whoever meddles twice may do so at two different benches.
  const auto anyBench = [this] {
    return std::array{Furniture_CarpentryWorkbench, Furniture_StoneWorkbench, Furniture_MeltingPlant,
                      Furniture_Bonfire}[mood.below(0, 4)];
  };
  const std::pair<const char*, std::function<void()>> whims[] = {
      {"falls", [] { fall(); }},
      {"loses everything", [&] { loseEverything(); }},
      {"throws something away", [&] { throwAwayAStack(), throwAwayAStack(); }},
      // A journey that he has begun ends where it was going, and only the next one at home.
      {"stows everything", [&] { travelTo("Home"), stowEverything(); }},
      {"hoards rubbish", [&] { hoardRubbish(); }},
      {"meddles with a bench", [&] { meddleWith(anyBench()), meddleWith(anyBench()); }},
      {"abandons all he can", [&] { abandonAll(); }},
      {"stays away for a month", [&] { comeBackAfter(hours(30 * 24)); }},
      {"sets the clock back", [&] { comeBackAfter(hours(-50)); }},
      {"looks round", [&] { lookRound(); }},
      {"runs ahead", [&] { Lessons::perform(*this, "running ahead"); }}};
  // The bound follows the length of the list, but the order counts as well: moving a whim changes
  // what the same draw brings.
  const auto& [name, whim] = whims[mood.below(0, static_cast<int>(std::size(whims)))];
  note(fmt::format("on a whim he {}", name));
  // Nobody gives in to a whim from inside a cage.
  try {
    // Only being locked in is swallowed here. A death or any other error goes on to play(), which
    // calls this inside its own try.
    whim();
  } catch (const LockedIn&) {
  }
}
