/*
 * Checks that the dates in a saved game are moved back when a clock that ran ahead is put right.
 * One test loads real saved games and searches the raw settings for dates that still lie too far
 * ahead. Another begins many timed matters under a wrong clock, restarts under the right one and
 * compares the seconds left, in several time zones. The last ones take single cases: a bag whose
 * time would be over, a damaged date, and a correction that came from the server.
 */
#include "game/core/saving/saved_dates.h"

#include <fstream>
#include <regex>
#include <sstream>

#include "game/core/game_clock.h"
#include "game/core/player/boosts.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/share_manager.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/global_map/classic/passing_place.h"
#include "game/global_map/classic/threats.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/global_map/timed/dynamic_locations_save.h"
#include "game/global_map/timed/tornado_marker.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/npcs/shops/advert_gold.h"
#include "game/npcs/slot_machine/slot_machine.h"
#include "game/quests/givers/npc_quest_controller.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/services/data_player_perfs.h"
#include "game/store/boxes/lucky_box.h"
#include "game/store/boxes/prize_wheel.h"
#include "quest_runtime/journal.h"
#include "tests/location_test.h"
#include "tests/time_zone.h"

namespace {

using std::chrono::days;

// What needs no help: seasons are those of the calendar, a new day begins by itself, offers of the store compare their
// two dates, visits are only counted, a boss who was left alone heals later, and a terminal is locked for seconds.
constexpr const char* kJudgedElsewhere[] = {"BP_",       "DailyTasks_DateEnd", "timeAddedToShop", "timeLastBought",
                                            "vizitTime", "LocationSave_",      "Terminal_"};

// What reads like a date and lies more than a month ahead, with its key.
std::set<std::string> datesOutOfReach() {
  // Stamps are ten digits that start with 17, 18 or 19 and stand alone, so a part of a longer
  // number doesn't match. Ticks must fill the whole text.
  static const std::regex kStamp("\\b1[789][0-9]{8}\\b"), kTicks("^-?[0-9]{18,19}$"),
      kText("[0-9]+/[0-9]+/20[0-9]+ [0-9:]+ [AP]M");
  // Honest dates may lie some days ahead, so only those beyond 30 days are suspicious.
  const int64_t inAMonth = currentDate() + 30 * kSecondsInDay;
  std::set<std::string> found;
  // Goes through the matches of one form in a text. The caller supplies the conversion to seconds,
  // because a stamp, ticks and a written date are read differently.
  const auto look = [&](const std::string& key, const std::string& text, const std::regex& form, auto secondsOf) {
    for (std::sregex_iterator date(text.begin(), text.end(), form), end; date != end; ++date) {
      const std::string before = date->prefix().str();
      // The key and up to 30 characters before the date name its place. A known name may therefore
      // be the key itself or a field inside a record. The minimum keeps the start within shorter
      // texts.
      const std::string place = key + ": " + before.substr(before.size() - std::min<std::size_t>(before.size(), 30));
      const auto isHere = [&](const char* known) { return place.find(known) != std::string::npos; };
      if (secondsOf(date->str()) > inAMonth && std::ranges::none_of(kJudgedElsewhere, isHere)) found.insert(place);
    }
  };
  for (const std::string& key : storedSettings().keysOf<int32_t>())
    look(key, toText(storedSettings().getInt(key)), kStamp, [](const auto& text) { return *fromText<int64_t>(text); });
  // Texts are searched for all three forms, since a record may hold stamps and written dates among
  // other fields. A stamp can be read without a check because its form admits only ten digits.
  for (const std::string& key : storedSettings().keysOf<std::string>()) {
    const std::string text = storedSettings().getText(key);
    look(key, text, kStamp, [](const auto& stamp) { return *fromText<int64_t>(stamp); });
    for (const auto* form : {&kText, &kTicks})
      look(key, text, *form, [](const auto& date) { return dateFromRecord(date).value_or(DateTime()).unixSeconds(); });
  }
  return found;
}

// Whoever stores another date reads here that it isn't listed with the others.
TEST_F(GameTest, NoDateOfASavedGameStaysOutOfReachOnceAWrongClockWasPutRight) {
  for (const auto& file : std::filesystem::directory_iterator(contentFolder() / "../tests/saved/games")) {
    if (file.path().extension() != ".save") continue;
    const auto text = (std::stringstream() << std::ifstream(file.path()).rdbuf()).str();
    const auto game = SaveToCloud::DataPlayerPerfs::CreateFromXML(text).value();
    // The saved game is written into the store as part of the restart, so that the new run begins
    // with it.
    restart([&] { ASSERT_TRUE(game.RewritePlayerPerfs()); });
    // Today is now 90 days before the game was saved. A date from the day of saving that was not
    // moved lies 90 days ahead, well over the limit of 30, and is found.
    time().setWall(Clock::WallTime(std::chrono::seconds(game.timeOfSave)) - days(90));
    putSavedDatesRight();
    EXPECT_EQ(datesOutOfReach(), std::set<std::string>()) << file.path().filename();
  }
}

// Something that began while the clock ran ahead, and how many seconds it has left.
struct Matter {
  const char* name;
  // Empty where an earlier entry has already begun the matter: Jill's pause follows from her
  // errand, and the place from the event. The order of the list therefore matters.
  std::function<void()> begin;
  // Asked once in each run. The raiders' deal has no time to tell and answers just 1 or 0.
  std::function<double()> secondsLeft;
};

constexpr const char* kEvent = "Event_DroneHunt";
constexpr const char* kLine = "VavoVizudozLineQuests";

const GlobalMap::StaticMapLocationConfiguration& village() {
  return *loadAsset<GlobalMap::StaticMapLocationConfiguration>("map/locations/AbandonedMinersVillage");
}

// A missing date counts as no time left, which the test reports as a matter that never began.
double secondsUntil(const std::optional<DateTime>& date) {
  return date ? (*date - trustedLocalNow()).totalSeconds() : 0;
}

// The list is made once and outlives the restart, so the functions look up each Instance when they
// are called and don't keep one from the first run.
const std::vector<Matter>& matters() {
  using namespace Corvane::Inventory;
  using RaiderEventSystem::RaiderEventManager;
  static const Classic::PassingPlace& plane = Classic::PassingPlace::named("Plane crash");
  static const std::vector<Matter> all{
      {"an errand of Jill's", [] { AdventurerGiverController::Instance->GenerateQuest(); },
       [] {
         const auto* errand = AdventurerGiverController::Instance->errand();
         return errand ? QuestsController::Instance->GetTimeLeft(errand->id) : 0;
       }},
      {"Jill's pause", [] {}, [] { return secondsUntil(storedDate("AdventurerQuestNext")); }},
      {"an offer of Jill's",
       [] {
         playerJournal()->add(loadAsset<QuestRuntime::Quest>("quests/Main_MeetJill"));
         ShareManager::Instance->CreateShare();
       },
       [] { return ShareManager::Instance->CurrentShareDatEnd() - currentDate(); }},
      {"Vavo's line",
       [] {
         PlayerPrefsExtend::SetString(kLine, "VavoVizudozQuest_ReliableWharf");
         // Written by hand under the line's own key with this ending, which is where
         // GetQuestLaunchDate() finds it.
         PlayerPrefsExtend::SetString(std::string(kLine) + "_LaunchDate",
                                      toText(trustedLocalNow() + TimeSpan::ofSeconds(250)));
       },
       [] { return secondsUntil(NPC_QuestController::GetQuestLaunchDate(kLine)); }},
      {"the medic's supplies", [] { AlchimistQuestController::Instance->Alerts(TypeCharacter::Medic); },
       [] { return AlchimistQuestController::Instance->TimeLeft(); }},
      {"an event", [] { QuestsController::Instance->SpawnLocationEvent(kEvent); },
       [] { return QuestsController::Instance->GetTimeLeft(kEvent); }},
      {"its place", [] {},
       [] {
         // The place belongs to the event begun just before. Without one there is no time left.
         const auto save = GlobalMap::SaveSystem::GlobalMapSaver::GetSave();
         return save.locations.empty() ? 0 : save.locations.front().deathTime - currentDate();
       }},
      {"the raiders' deal", [] { RaiderEventManager::Instance->Raiders_AcceptOffer(); },
       [] { return RaiderEventManager::Instance->IsActive() ? 1 : 0; }},
      {"the tornado", [] { TornadoMarker::SetTornadoAppearTime(trustedLocalNow() + TimeSpan::ofDays(5)); },
       [] { return secondsUntil(TornadoMarker::TornadoAppearTime()); }},
      {"a place's rest", [] { village().scheduleRenewal(); }, [] { return village().renewalDate() - currentDate(); }},
      {"his bag",
       [] {
         // The end is given in UTC, while other entries use local time. In a zone other than UTC,
         // mixing them up would shift the result by hours.
         HeroLootManager::noteBag(SceneName::Hospital, trustedUtcNow() + TimeSpan::ofSeconds(1100), "Bag");
         HeroLootManager::Instance->GenerateQuest();
       },
       [] { return HeroLootManager::Instance->endOfBagIn(SceneName::Hospital) - currentDate(); }},
      {"a stimulant",
       [] {
         Boost::of(Boost::Speed).saveStrength(10);
         Boost::of(Boost::Speed).saveEnd(currentDate() + 900);
       },
       [] { return Boost::of(Boost::Speed).end - currentDate(); }},
      {"a plane on the older map", [] { plane.appearAt({}); }, [] { return plane.secondsLeft(); }},
      {"the horde there", [] { Classic::Horde::leave(false); },
       [] { return Classic::Horde::secondsLeft().value_or(0); }},
      {"a thief there", [] { Classic::Theft::threaten(); }, [] { return Classic::Theft::secondsLeft().value_or(0); }},
      {"the slot machine", [] { SlotMachine().spinForFree(1); }, [] { return SlotMachine::secondsUntilFreeSpin(1); }},
      {"gold for adverts", [] { AdvertGold::GiveReward4Ads(); }, [] { return AdvertGold::secondsOfPause(); }},
      {"work at a desk",
       [] { PlayerPrefsExtend::SetString("Desk 1_AssemblyLine_0", fmt::format("num=0&ID=2&dat={}", currentDate())); },
       [] { return ObjectSaverLoader::AssemblyOf("Desk 1", 0)->dat + 600 - currentDate(); }},
      {"adverts at benches",
       [] {
         // Watches adverts until the pause begins. The bound of nine ends the loop even if it
         // doesn't, and the zero seconds left then fail the test.
         for (int watched = 0; !AdvertPause::isOn() && watched < 9; ++watched) AdvertPause::count();
       },
       [] { return AdvertPause::secondsLeft(); }},
      {"the wheel", [] { PrizeWheel::beginWait(); }, [] { return PrizeWheel::secondsToWait(); }},
      {"the box of adverts", [] { LuckyBox::countAdvert(); }, [] { return LuckyBox::secondsToWait(); }},
  };
  return all;
}

// Players live in all of them.
class InEveryZone : public LocationTest, public testing::WithParamInterface<const char*> {
  // As a member it keeps the zone in force for the whole body of the test.
  const TimeZone zone_{GetParam()};
};

// In this notation the sign is reversed: PST8 is eight hours behind UTC and JST-9 nine hours
// ahead. Confusing local time with UTC gives an error of whole hours, far more than the 30 seconds
// allowed below.
INSTANTIATE_TEST_SUITE_P(Zones, InEveryZone, testing::Values("PST8", "UTC0", "CET-1", "JST-9"));

TEST_P(InEveryZone, WhatBeganWhileTheClockRanAheadGoesOnOnceItWasPutRight) {
  hasStory = true;
  // The clock is moved before the game begins, so whatever is begun now gets a date 300 days
  // ahead.
  time().setWall(time().wall() + days(300));
  begin("MapScene");
  std::vector<double> left;
  for (const Matter& matter : matters()) matter.begin();
  advance(1);
  // The time is read only after every matter has begun and a second has passed, so what one of
  // them does to another is already included.
  for (const Matter& matter : matters()) left.push_back(matter.secondsLeft());
  GameManager::Instance->SetEnergy(50);

  restart();
  // The clock goes back between the two runs, so it is the next start that has to notice it. No
  // repair is called by hand here.
  time().setWall(time().wall() - days(300));
  begin("MapScene");
  for (std::size_t place = 0; place < left.size(); ++place) {
    // Without this check a matter that never began would pass, with zero left in both runs.
    EXPECT_GT(left[place], 0) << matters()[place].name;
    // A date that was not moved would be off by 300 days, or 25920000 seconds. The 30 allowed
    // cover the time that the runs themselves take.
    EXPECT_NEAR(matters()[place].secondsLeft(), left[place], 30) << matters()[place].name;
  }
  // The jump back must not cost the survivor energy.
  EXPECT_GE(GameManager::Instance->Energy(), 50);
}

// Earlier versions have left the dates of both as they were.
TEST_P(InEveryZone, ABagIsStillThereAfterTwoWrongClocks) {
  const int end = currentDate() + 50 * kSecondsInHour;
  // The last save claims to be 100 hours ahead, the bag's end only 50. Moving the end back by the
  // full 100 would put it 50 hours into the past, and the bag would be lost. It gets one hour from
  // now instead.
  PlayerPrefsExtend::SetInt("TimeLastSaveDevice", currentDate() + 100 * kSecondsInHour);
  PlayerPrefsExtend::SetString("LocationSaveNonRemove_Hospital", fmt::format(R"({{"timeExpired":{}}})", end));
  // The same end is kept in three places, as seconds, as a date inside a record and as the note of
  // the bag. All three must agree after the repair.
  PlayerPrefsExtend::SetString("Save1",
                               fmt::format(R"({{"TimeExpiredDelete":"{}"}})", toText(DateTime::ofUnixSeconds(end))));
  HeroLootManager::noteBag(SceneName::Hospital, DateTime::ofUnixSeconds(end), "Bag");
  putSavedDatesRight();
  const std::string bag = PlayerPrefsExtend::GetString("LocationSaveNonRemove_Hospital");
  EXPECT_EQ(bag, fmt::format(R"({{"timeExpired":{}}})", currentDate() + kSecondsInHour));
  const DateTime anHourOn = DateTime::ofUnixSeconds(currentDate() + kSecondsInHour);
  EXPECT_EQ(PlayerPrefsExtend::GetString("Save1"), fmt::format(R"({{"TimeExpiredDelete":"{}"}})", toText(anHourOn)));
  EXPECT_EQ(PlayerPrefsExtend::GetString("HeroLoot_TimeExpiredLoot"), toText(anHourOn));
}

TEST_F(GameTest, ADamagedDateOfAnotherMillenniumTakesNoOtherOutOfTime) {
  // If the error of the clock were judged by the furthest date, this one would drag the others
  // back by thousands of years.
  PlayerPrefsExtend::SetString("TimeAtHome", toText(DateTime(9000, 1, 1)));
  PlayerPrefsExtend::SetString("LuckyBoxTimer", toText(trustedUtcNow() + TimeSpan::ofDays(3)));
  // The last save is only a minute ahead, so the true correction is small, and the box's timer
  // must stay in the present.
  PlayerPrefsExtend::SetInt("TimeLastSaveDevice", currentDate() + 60);
  putSavedDatesRight();
  EXPECT_GE(fromText<DateTime>(PlayerPrefsExtend::GetString("LuckyBoxTimer"))->year(), 2025);
  EXPECT_GT(PlayerPrefsExtend::GetInt("TimeLastSaveDevice"), 0);
  // The mark of the last save may not remain ahead of the clock, or the next start would find the
  // clock wrong again.
  EXPECT_LE(PlayerPrefsExtend::GetInt("TimeLastSaveDevice"), currentDate());
}

// It had told that one to go back by as much.
TEST_F(GameTest, WhatTheServerSaidOfTheWrongClockIsNotHeldAgainstTheRightOne) {
  PlayerPrefsExtend::SetInt("TimeLastSaveDevice", currentDate() + 300 * kSecondsInDay);
  // The server's correction for a clock 300 days ahead, in seconds.
  PlayerPrefsExtend::SetInt("IncrementTime", -300 * kSecondsInDay);
  // Creating the manager is enough here: it meets a last save 300 days ahead of the present clock.
  createObject("GameManager").add<GameManager>();
  const auto& shares = createObject("Shares").add<Corvane::Inventory::ShareManager>();
  // If the old correction still applied, the global date would lie 300 days before today.
  EXPECT_EQ(shares.CurrentDateGlobal(), currentDate());
}

}  // namespace
