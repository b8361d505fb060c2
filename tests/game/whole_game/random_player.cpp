/*
 * Plays the game as a random person would, through touches, keys and direct calls, and collects
 * what goes wrong. A game begins with beginNewGame, which leads to launch; after that doSomething
 * draws one deed after another from a weighted table. Time moves only through pass, which also
 * counts the precious items that leave his hands. Deeds go through note into a short story, which
 * stops at the first fault. Everything random comes from one seeded source. When the game asks to
 * quit, pass merely stops, and its callers bring about the restart.
 */
#include "tests/game/whole_game/random_player.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/core/log.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/platform/window.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/rectangle.h"
#include "game/building/building_assistant.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/hero/experience_levels.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/names/map_scenes.h"
#include "game/core/windows/ui_window.h"
#include "game/events/radio/raider_ui.h"
#include "game/events/raider_event/raider_share_loot_ui.h"
#include "game/global_map/hud/location_marker.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/npcs/exchanges/scavenger_ui.h"
#include "game/npcs/followers/npc_ui.h"
#include "game/quests/callboard/callboard_controller.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "player/tour/billing_stand_in.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/windows/alert_window.h"

namespace {

namespace fs = std::filesystem;

using Corvane::Inventory::NpcUI;
using Corvane::Inventory::RaiderShareLootUI;
using Corvane::Inventory::RaiderUI;
using Corvane::Inventory::ScavengerUI;
using Framework::General::UI::isOpen;

// A power of two, so adding up steps is exact and a wait of 0.5 is 8 frames.
constexpr double kStep = 1.0 / 16;
constexpr double kSecondsOfStart = 3;
constexpr double kSecondsToGetOut = 90, kSecondsToArrive = 30;
constexpr float kLoadingsPerSecond = 2;
constexpr std::size_t kDeedsRemembered = 40;
constexpr std::size_t kLongestRowOfButtons = 10;
// Quests whose ids agree in nine letters are akin. For "Side_" four letters after the prefix still
// matter, for "Event_" three, and for "Optional_" none, so those are all akin to one another.
constexpr std::size_t kLettersOfKind = 9;
constexpr Vector2 kScreen{1280, 720};
constexpr Key kKeys[] = {Key::Escape, Key::Escape, Key::Space, Key::Enter, Key::Shift, Key::Digit1, Key::Digit2,
                         Key::Digit3, Key::B,      Key::C,     Key::E,     Key::I,     Key::I,      Key::J,
                         Key::M,      Key::O,      Key::P,     Key::R,     Key::T};

Vector2 middleOf(const Object& widget) {
  return widget.find<Rectangle>()->worldArea().centre();
}

bool canBeTouched(const Object& widget) {
  const Vector2 point = middleOf(widget);
  if (point.x < 0 || point.y < 0 || point.x > kScreen.x || point.y > kScreen.y) return false;
  // Only the topmost widget at the middle counts, and it has to belong to the given one. So a
  // button under another window cannot be touched, although it still listens.
  const auto under = widgetsAt(point);
  return !under.empty() && under.front()->object().isBelow(widget);
}

// All that hears of the pointer, whether it is covered or not.
std::vector<Object*> listeningWidgets() {
  std::vector<Object*> found;
  const auto listens = [](Component* part) { return part->isRunning() && componentAs<PointerListener>(part); };
  for (Rectangle* widget : findEvery<Rectangle>()) {
    if (std::ranges::any_of(widget->object().components(), listens)) found.push_back(&widget->object());
  }
  return found;
}

// The entries of a list are all alike.
const std::string& kindOf(const Object& widget) {
  // With more than ten siblings the name of the parent stands for them all: taps on any of forty
  // slots then count as taps on one kind, and a long list does not look like forty things still to
  // be tried.
  const bool isInList = widget.parent() && widget.parent()->children().size() > kLongestRowOfButtons;
  return (isInList ? *widget.parent() : widget).name();
}

bool isFilledSlot(const Object* widget) {
  const auto* slot = widget->find<ItemCollectionSlot>();
  return slot && slot->item();
}

bool isBuilding() {
  return BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode;
}

bool isOnMap() {
  return !LocationLoader::isChangingScene() && SceneFiles::isMap(scenes().active().name());
}

// The view is with him, his buttons are there, and no popup that is gone dims the world.
bool seesWhatHeDoes() {
  const CameraController* camera = CameraController::Instance;
  return camera && camera->isEnabled() && camera->isFollowTarget && Status::Instance &&
         Status::Instance->objectUI->active() && OfferController::CountActivePopup == 0;
}

void putHeroNear(Vector3 point, float metres) {
  Agent& legs = *PlayerMainCharacterController::Instance->navAgent;
  // He stays where he is if there is no ground within reach of the point or if his agent is not
  // running.
  if (const auto spot = navigation().nearest(point, metres); spot && legs.isRunning()) legs.warp(*spot);
}

}  // namespace

// The process id keeps apart the stored games of tests that run at the same time.
RandomPlayer::RandomPlayer() : folder_(fs::path(testing::TempDir()) / fmt::format("random_player_{}", getpid())) {
  hasStory = true;
  fs::create_directories(folder_);
}

RandomPlayer::~RandomPlayer() {
  // The listener set in launch holds a pointer to this player, so it has to go before he does. The
  // settings are closed next, and only then is their folder removed.
  setLogListener({});
  openStoredSettings({});
  fs::remove_all(folder_);
}

void RandomPlayer::beginNewGame(int seed, int level) {
  chance = Random(seed);
  // The settings are opened while the old game has ended and the new one has not yet begun, so
  // neither works with the other's.
  restart([&] { openStoredSettings(folder_ / "settings.db"); });
  SettingsExtension::SetBool("LicenseAgree", true);
  WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  // A player with a level always gets the billing; a beginner gets it half of the time. For the
  // former no lot is drawn, so the same seed goes on differently for the two.
  if (level > 0 || chance.happens(0.5f)) billing_ = std::make_shared<BillingStandIn>();
  if (level > 0) Stored::kLevel.set(level);
  // Only a beginner can start in the tutorial, one time in five.
  Stored::kFlagTutorial.set(level == 0 && chance.happens(0.2f));
  // Some begin with what it takes days to repair.
  if (chance.happens(0.5f)) {
    for (const auto& repaired : {Stored::kBridgeRepaired, Stored::kPierRepaired, Stored::kBoatRepaired,
                                 Stored::kATVRepaired, Stored::kWatermillRepaired, Stored::kFishingSpiderRepaired})
      repaired.set(1);
  }
  launch();
}

void RandomPlayer::launch() {
  setLogListener([this](LogLevel level, std::string_view line) {
    // Not every logged error is a fault; isFault has the last word on the line.
    if (level == LogLevel::Error && isFault(line)) fault(std::string(line));
  });
  run().dice = chance.fresh();
  services().folder = folder_ / "services";
  services().billing = billing_;
  // What the services have stored is thrown away at each launch, while settings.db beside it is
  // kept. So the game goes on after quit and kill, but with fresh services.
  fs::remove_all(services().folder);
  setWindowSize(kScreen);
  input().setTouchScreen(chance.happens(0.5f));
  scenes().load("Init");
  // The game counts as started once there is a LocationLoader. After three seconds he begins to
  // tap, as a question may hold it up, and after ninety it is given up with an exception, since
  // nothing else here could go on without a loader.
  for (; !LocationLoader::Instance; pass(kStep)) {
    if (time().realNow() > kSecondsToGetOut) throw std::runtime_error("the game does not start\n" + story());
    // quit launches the game again by itself, so this call has nothing left to do when it comes
    // back.
    if (run().isQuitting()) return quit();
    if (time().realNow() > kSecondsOfStart) tapSomething();  // it asks him something
  }
  LocationLoader::Instance->_sliderSpeed = kLoadingsPerSecond;
  LocationLoader::PreviousSceneUnloaded.add([this](Scene&) { beforePlaceLoads(); });
  // Called by hand once for the place that is loading now; from then on each unloading of a scene
  // brings it about.
  beforePlaceLoads();
}

void RandomPlayer::quit(const std::function<void()>& meanwhile) {
  note("quits");
  restart(meanwhile);
  launch();
}

// Whatever the game writes while it ends goes nowhere.
void RandomPlayer::kill() {
  note("is killed");
  // Silenced before the game ends, as errors on the way down are not to be faults. launch sets the
  // proper listener again.
  setLogListener([](LogLevel, std::string_view) {});
  // With no file open, nothing written from here on reaches settings.db. It is opened again inside
  // restart, in the state in which it was when he was killed.
  openStoredSettings({});
  restart([&] { openStoredSettings(folder_ / "settings.db"); });
  launch();
}

void RandomPlayer::pass(double seconds) {
  // A quit only ends the loop here. Restarting in the middle of a deed would take away the objects
  // that the caller still works with, so the restart is left to places such as doSomething and
  // findWayOut.
  for (; seconds > 0 && !run().isQuitting(); seconds -= kStep) {
    run().frame(kStep);
    // He may throw away what he is asked about, and some take whatever he lays out for them.
    const auto* question = Inventory::instance ? Inventory::instance->confirmationDialog.get() : nullptr;
    const bool mayGiveAway = (question && question->window().isVisible()) || isOpen<ScavengerUI>() ||
                             isOpen<RaiderUI>() || isOpen<RaiderShareLootUI>() || isOpen<NpcUI>();
    // Counting goes through all collections, so it is done only while he may give something away
    // and for one step after that.
    const int atHand = mayGiveAway || dearAtHand_ ? countDearAtHand() : 0;
    // Only losses add up: from 5 to 3 adds 2, and from 3 to 5 adds nothing. In the first step
    // there is nothing to compare with, so 0 less what he has now gives 0 as well.
    givenAway += std::max(dearAtHand_.value_or(0) - atHand, 0);
    dearAtHand_ = mayGiveAway ? std::optional(atHand) : std::nullopt;
  }
}

int RandomPlayer::countDearAtHand() const {
  std::set<const Item*> counted;
  int count = 0;
  for (const ItemCollectionBase* place : findEvery<ItemCollectionBase>(Inactive::Include)) {
    for (const auto& item : place->AllItems()) {
      // An item may turn up in more than one collection; the set sees to it that its stack is
      // counted once.
      if (item && isDear(static_cast<ItemName>(item->ID())) && counted.insert(item).second)
        count += static_cast<int>(item->currentStackSize);
    }
  }
  return count;
}

void RandomPlayer::note(const std::string& deed) {
  // The story ends at the first fault, so the last deeds in it are those that led there and not
  // what came later.
  if (!faults.empty()) return;
  lastDeeds_.push_back(fmt::format("{:.1f} {}{}: {}", time().realNow(), scenes().active().name(),
                                   LocationLoader::isChangingScene() ? ", loading" : "", deed));
  if (std::getenv("ASHMOOR_TELL")) fmt::print(stderr, "{}\n", lastDeeds_.back());
  if (lastDeeds_.size() > kDeedsRemembered) lastDeeds_.pop_front();
}

void RandomPlayer::fault(const std::string& what) {
  // An error that is logged in each frame becomes one fault and not hundreds.
  if (std::ranges::count(faults, what) == 0) faults.push_back(what);
}

std::string RandomPlayer::story() const {
  return fmt::format("{}\nFAULT {}", fmt::join(lastDeeds_, "\n"), fmt::join(faults, "\nFAULT "));
}

bool RandomPlayer::isInPlace() {
  // He must be there, alive and done with arriving. An open window does not matter here; isReady
  // asks for that in addition.
  return !LocationLoader::isChangingScene() && LocationSettings::Instance && Hero::Instance && hero().isRunning() &&
         !hero().IsDying && !Hero::IsArriving;
}

bool RandomPlayer::isReady() {
  return isInPlace() && !MenuExit::isAnyOpen() && !isBuilding();
}

void RandomPlayer::doSomething() {
  struct Deed {
    // Each deed has two weights, one for when he stands ready in a place and one for anything
    // else, such as windows, the map or loading.
    void (RandomPlayer::*play)();
    int inTheOpen, elsewhere;  // how often
  };
  using P = RandomPlayer;
  static constexpr Deed kDeeds[] = {{&P::tapSomething, 14, 100}, {&P::tapAnywhere, 2, 6},
                                    {&P::dragSomething, 2, 30},  {&P::moveAll, 0, 6},
                                    {&P::pressSomeKey, 14, 10},  {&P::walk, 5, 2},
                                    {&P::useSomething, 30, 0},   {&P::fight, 4, 0},
                                    {&P::getHurt, 1, 1},         {&P::leave, 3, 1},
                                    {&P::travel, 4, 12},         {&P::chooseOnMap, 0, 12},
                                    {&P::openSomething, 3, 6},   {&P::findSomething, 10, 2},
                                    {&P::buildSomething, 8, 0},  {&P::takeOnQuest, 1, 0},
                                    {&P::skipStepOfQuest, 3, 1}, {&P::changeClock, 2, 1},
                                    {&P::lookAway, 1, 1},        {&P::wait, 2, 3},
                                    {&P::goBack, 0, 10},         {&P::findWhatIsShown, 0, 6},
                                    {&P::throwAwayRubbish, 5, 0}};
  std::vector<void (RandomPlayer::*)()> lots;
  if (LocationLoader::isCovering() && chance.happens(0.3f)) LocationLoader::Instance->skipPause();
  const bool isInTheOpen = isReady() && !LocationLoader::isCovering();
  // A deed goes into the lots as often as its weight says. In the open there are 114 lots, 30 of
  // them useSomething, about 26 in 100; elsewhere 100 of 210 are tapSomething. A weight of 0 also
  // protects: useSomething and fight read LocationSettings without asking whether it exists, which
  // only being in the open ensures.
  for (const Deed& deed : kDeeds) lots.insert(lots.end(), isInTheOpen ? deed.inTheOpen : deed.elsewhere, deed.play);
  (this->*chance.pick(lots))();
  pass(chance.happens(0.6f) ? kStep : chance.between(0, 0.6f));
  // Done last, when the deed has returned and holds on to nothing of the old game.
  if (run().isQuitting()) quit();
}

// Of a few he takes the one that he knows least.
Object* RandomPlayer::somethingToTouch() {
  // Going through the widgets in random order, he compares up to 1 to 8 that he can touch and
  // keeps the one whose kind has the fewest taps so far. If four are compared with 3, 0, 5 and 0
  // taps, the second wins, as a tie does not replace the earlier one.
  auto widgets = listeningWidgets();
  chance.shuffle(widgets);
  Object* newest = nullptr;
  int compared = chance.whole(1, 8);
  for (Object* widget : widgets) {
    // Empty slots are many and mostly do nothing, so nine in ten are passed over without counting
    // as compared.
    if (widget->find<ItemCollectionSlot>() && !isFilledSlot(widget) && chance.happens(0.9f)) continue;
    // Quit would end the game too often, so it is considered only one time in twenty.
    if (!canBeTouched(*widget) || (widget->name() == "Quit" && chance.happens(0.95f))) continue;
    if (!newest || tapsOn_[kindOf(*widget)] < tapsOn_[kindOf(*newest)]) newest = widget;
    if (--compared == 0) break;
  }
  // Counted when chosen, whatever the caller then does with it.
  if (newest) ++tapsOn_[kindOf(*newest)];
  return newest;
}

void RandomPlayer::tap(Object& widget) {
  note(fmt::format("taps {}/{}", widget.parent() ? widget.parent()->name() : "", widget.name()));
  // A tap is a drag that ends where it began.
  dragTo(middleOf(widget), middleOf(widget));
}

void RandomPlayer::dragTo(Vector2 from, Vector2 to, std::optional<MouseButton> chosen) {
  // The number of fingers already down serves as the number of the new one, so a touch made during
  // another does not get mixed up with it.
  const int finger = fingersDown_++;
  const bool byFinger = input().isTouchScreen();
  const MouseButton button = chosen.value_or(chance.happens(0.03f) ? MouseButton::Right : MouseButton::Left);
  const auto move = [&](Vector2 point) { byFinger ? input().moveTouch(finger, point) : input().moveMouse(point); };
  // The press of a mouse button carries no point, so the pointer has to be there first; a touch
  // brings its own.
  if (!byFinger) move(from);
  byFinger ? input().beginTouch(finger, from) : input().pressMouse(button);
  pass(kStep);
  // Halfway and then all the way, with a frame after each, so that the game sees a movement and
  // not just a leap. A tap moves nowhere.
  for (const float part : {0.5f, 1.0f}) {
    if (from == to) break;
    move(lerp(from, to, part));
    pass(kStep);
  }

  // His other hand does not rest meanwhile.
  if (finger == 0 && chance.happens(from == to ? 0.05f : 0.3f)) {
    // Only the first finger gets here, so the deeds within deeds end at the second. With a mouse
    // there is one pointer, and he presses a key instead.
    note("and meanwhile");
    !byFinger ? pressSomeKey() : chance.happens(0.5f) ? tapSomething() : dragSomething();
  }
  if (chance.happens(0.02f)) pass(1);
  byFinger ? input().endTouch(finger, chance.happens(0.02f)) : input().releaseMouse(button);
  --fingersDown_;
  pass(kStep);
}

void RandomPlayer::press(Key key, double seconds) {
  input().pressKey(key);
  pass(seconds);
  input().releaseKey(key);
}

void RandomPlayer::tapSomething() {
  // The first tap may close the window with the widget in it. The Ref shows that, and the second
  // tap follows only if the widget is still there and active.
  const Ref<Object> widget = somethingToTouch();
  if (widget) tap(*widget);
  if (widget && widget->activeInScene() && chance.happens(isFilledSlot(widget) ? 0.4f : 0.1f)) tap(*widget);
}

void RandomPlayer::tapAnywhere() {
  const auto somewhere = [&] { return Vector2(chance.part() * kScreen.x, chance.part() * kScreen.y); };
  const Vector2 from = somewhere(), to = chance.happens(0.7f) ? from : somewhere();
  note(fmt::format("{} at {:.0f} {:.0f}", from == to ? "taps" : "drags", from.x, from.y));
  dragTo(from, to);
}

// A whole stack to a free slot or in exchange for another; with the right button he parts it.
void RandomPlayer::dragSomething() {
  auto widgets = listeningWidgets();
  // Slots that are covered or off the screen are dropped here, so the pointer will really meet the
  // slot at the start of the drag.
  std::erase_if(widgets, [](Object* widget) { return !widget->find<ItemCollectionSlot>() || !canBeTouched(*widget); });
  auto filled = widgets;
  std::erase_if(filled, std::not_fn(isFilledSlot));
  const Object* from = chance.pick(filled);
  // Mostly to a slot: in 3 of 10 such cases to a filled one, which makes him exchange or stack,
  // otherwise to any. One drag in ten goes to something else altogether.
  const Object* to = chance.happens(0.1f) ? somethingToTouch() : chance.pick(chance.happens(0.3f) ? filled : widgets);
  if (!from || !to) return;
  // Parting a stack needs the right button, which a touch screen does not have.
  const bool parts = !input().isTouchScreen() && chance.happens(0.3f);
  note(fmt::format("drags {}{} from {} to {}", parts ? "some " : "", from->find<ItemCollectionSlot>()->item()->name(),
                   from->name(), to->name()));
  dragTo(middleOf(*from), middleOf(*to), parts ? MouseButton::Right : MouseButton::Left);
  if (parts) sayHowMany();
}

void RandomPlayer::sayHowMany() {
  auto* question = Inventory::instance ? Inventory::instance->unstackDialog.get() : nullptr;
  // Now and then the question is left open, so that whatever comes next meets it there.
  if (!question || !question->window().isVisible() || chance.happens(0.1f)) return;
  question->amountSlider->setPart(chance.part());
  const Ref<Button> answer = question->yesButton;
  if (canBeTouched(answer->object())) tap(answer->object());
}

// Whatever a window moves by one tap.
void RandomPlayer::moveAll() {
  auto buttons = listeningWidgets();
  // The buttons are known only by the end of their names, so one that is renamed would no longer
  // be pressed here.
  std::erase_if(buttons,
                [](Object* widget) { return !widget->name().ends_with("AllButton") || !canBeTouched(*widget); });
  if (Object* button = chance.pick(buttons)) tap(*button);
}

void RandomPlayer::pressSomeKey() {
  const Key key = kKeys[chance.index(std::size(kKeys))];
  note("presses " + textOf(key));
  press(key, kStep);
}

void RandomPlayer::goBack() {
  note("goes back");
  press(Key::Escape, kStep);
}

void RandomPlayer::walk() {
  note("walks");
  press(chance.pick(std::vector{Key::W, Key::A, Key::S, Key::D}), chance.between(0, 2));
}

void RandomPlayer::useSomething() {
  // Trees are many, and have little that could go wrong.
  auto things = LocationSettings::Instance->Interactables;
  // Seven times in ten only chests are left to choose from. The list is a copy, so erasing from it
  // takes nothing from the location.
  const bool wantsChest = chance.happens(0.7f);
  std::erase_if(things, [&](const auto& thing) {
    return !thing || !thing->canInteract || (wantsChest && thing->interactionType != InteractionType::Chest);
  });
  if (InteractionObject* thing = chance.pick(things)) use(*thing);
}

void RandomPlayer::use(InteractionObject& thing) {
  note("uses " + thing.object().name());
  // He stands 0.7 metres from the thing in a random direction, or on the nearest ground within 2
  // metres of that point, so he comes at it from different sides.
  const Vector3 aside = Rotation::about(kUp, chance.between(0, 360)) * Vector3(0, 0, 0.7f);
  putHeroNear(thing.GetObjectPoint().position() + aside, 2);
  pass(3 * kStep);
  // The key is held for a random time: some uses are broken off early and others go on to their
  // end.
  press(Key::E, chance.between(0.1f, 2.5f));
}

void RandomPlayer::fight() {
  const BaseCharacterController* enemy = chance.pick(LocationSettings::Instance->EnemyBaseControllers);
  if (!enemy) return;
  note("fights " + enemy->object().name());
  putHeroNear(enemy->object().position() + Vector3(1, 0, 0), 2);
  press(Key::Space, chance.between(1, 6));
}

void RandomPlayer::getHurt() {
  // While the game is to start him anew after a death, another blow would only get in the way of
  // that.
  if (GameManager::DoRestartHeroAfterDeath() || !Hero::Instance) return;
  if (chance.happens(0.5f)) {
    note("starves");
    // With no food left and a single point of health, what happens next is left to the game; the
    // other half of the cases takes his health at once.
    statHunger.set(0, true);
    return statHP.set(1, true);
  }
  note("dies");
  statHP.set(0, true);
}

// Whatever is open stays so.
void RandomPlayer::leave() {
  const LocationExit* exit = isInPlace() && !hero().isDead() ? chance.pick(findEvery<LocationExit>()) : nullptr;
  // While time stands still or runs slowly he stays. Otherwise he is only put beside the exit, and
  // going through it is left to the game.
  if (!exit || time().scale() < 1) return;
  note("leaves by " + exit->object().name());
  putHeroNear(exit->object().position(), 3);
}

std::vector<std::string> RandomPlayer::allPlaces() {
  std::vector<std::string> places;
  for (const auto& [scene, file] : GameManager::Scenes()) {
    // Only scenes that have settings and whose file is there can be visited, and the bare scene is
    // left out. What is returned are the names of files, which is what go and LoadScene are given.
    if (GlobalSettingsLocations::settingOf(scene) && scenes().source()->has(file) && file != kBareScene)
      places.push_back(file);
  }
  return places;
}

void RandomPlayer::visit(const std::string& scene) {
  findWayOut();
  note("visits " + scene);
  Stored::kFlagTutorial.set(false);
  go(scene);
}

void RandomPlayer::getThere() {
  // Gives up after 30 seconds without a fault, so whoever needs him in place has to ask isInPlace
  // afterwards.
  for (double waited = 0; waited < kSecondsToArrive && !isInPlace(); waited += 0.3) {
    if (findFirst<QuestRuntime::AlertWindow>()) press(Key::Space, kStep);  // somebody may speak to him meanwhile
    pass(0.3);
  }
}

void RandomPlayer::travel() {
  if (MenuExit::isAnyOpen() || !(isReady() || isOnMap()) || Stored::kFlagTutorial.get()) return;
  const std::string place = chance.happens(0.4f) ? "Home" : chance.pick(allPlaces());
  note("is taken to " + place);
  GameManager::Instance->LoadScene(place);
}

// Also a place that lies beside the screen.
void RandomPlayer::chooseOnMap() {
  LocationMarker* marker = isOnMap() && !MenuExit::isAnyOpen() ? chance.pick(findEvery<LocationMarker>()) : nullptr;
  if (!marker) return;
  note("chooses " + marker->object().name());
  marker->OnPointerClick();
}

// What a button of the HUD or the map opens, and the notice board at home.
void RandomPlayer::openSomething() {
  if (MenuExit::isAnyOpen() || !(isReady() || isOnMap())) return;
  std::vector<std::pair<const char*, std::function<void()>>> doors{
      {"the journal", [] { QuestRuntime::Journal::find(QuestRuntime::kPlayer)->showWindow(); }},
      {"the shop", [] { Store::Instance->OpenStore(""); }}};
  // The season, the daily reward and the notice board are not there everywhere, so each is offered
  // only if it exists; the first two of the list always are, and the choice below is never made
  // from nothing.
  if (BattlePassController::Instance)
    doors.emplace_back("the season", [] { BattlePassController::Instance->ShowUI(); });
  if (auto* rewards = DailyRewardSystem::DailyRewardController::Instance.get(); rewards && isOnMap())
    doors.emplace_back("the daily reward", [rewards] { rewards->Show(); });
  if (auto* board = CallboardController::Instance.get())
    doors.emplace_back("the notice board", [board] { board->Show(); });
  const auto& [name, open] = doors[chance.index(doors.size())];
  note(std::string("opens ") + name);
  open();
}

void RandomPlayer::receive(ItemName kind, int amount) {
  note(fmt::format("receives {} {}", amount, textOf(kind)));
  // Reported before it is known where the things will go, since bag and mail count alike as
  // received.
  onReceived(kind, amount);
  const int id = static_cast<int>(kind);
  auto* item = ItemRecord{.ID = id, .amount = static_cast<uint32_t>(amount)}.create();
  // One time in ten the things go by mail although there would be room. Where the bag does take
  // them, the item belongs to it and must not be touched again.
  if (chance.happens(0.9f) && Inventory::CanAddItem(*item) && Inventory::AddItem(item)) return;
  // The bag has not taken this item, so it is destroyed and the same amount is posted instead.
  // Leaving out either step would double the things or lose them.
  destroyNow(&item->object());
  Store::Instance->mailBoxData->NewMailItem(id, amount);
}

// Whatever he has open goes on meanwhile.
void RandomPlayer::growUp(int levels) {
  GameManager& game = *GameManager::Instance;
  // The need is asked for anew at each turn, because it depends on the level just reached. It is
  // rounded up, as a fraction less would leave him just below the next one.
  for (; levels > 0; --levels) game.AddExperience(roundedUp(ExperienceLevels::need(game.LVL())));
  game.AddExperience(chance.whole(1, 3000));
  note(fmt::format("is of level {}", game.LVL()));
}

// Besides those that he has, and rather one of the same kind.
void RandomPlayer::takeOnQuest() {
  if (!isInPlace()) return;
  QuestRuntime::Journal& journal = *QuestRuntime::Journal::find(QuestRuntime::kPlayer);
  std::vector<std::string> open, akin, all;
  for (const QuestRuntime::Quest* quest : journal.quests()) {
    if (quest->state() == QuestRuntime::QuestState::Active) open.push_back(quest->id);
  }
  for (const std::string& file : ContentFiles::ofTheGame()->all()) {
    const std::string id = fs::path(file).stem();
    const bool isBeside = id.starts_with("Side_") || id.starts_with("Optional_") || id.starts_with("Event_");
    // Only quests beside the main story are considered, and only those that the journal does not
    // have yet, in whatever state.
    if (!file.starts_with("quests/") || !isBeside || journal.quest(id)) continue;
    all.push_back(id);
    const std::string_view kind = std::string_view(id).substr(0, kLettersOfKind);
    if (std::ranges::any_of(open, [&](const std::string& other) { return other.starts_with(kind); }))
      akin.push_back(id);
  }
  // If he has nothing akin he takes any, and three times in ten he does so anyway. With nothing
  // left to take, no quest is found and the deed ends.
  const std::string id = chance.pick(akin.empty() || chance.happens(0.3f) ? all : akin);
  const QuestRuntime::Quest* quest = QuestRuntime::findQuest(id);
  if (!quest || !QuestsController::Instance) return;
  note("takes on " + id);
  QuestsController::Instance->AddQuest(quest);
}

// Anything at all, what some recipe takes or makes, or money and experience.
void RandomPlayer::findSomething() {
  if (!isInPlace()) return;
  // One time in five he gets money and experience. Of the other 80 in 100, 30 percent bring any
  // item at all, which makes 24, and the remaining 56 follow a recipe.
  if (chance.happens(0.2f)) {
    note("gets rich and wise");
    GameManager::Instance->SaveGold(GameManager::Instance->gold() + 50);
    GameManager::Instance->SetReanimator(chance.whole(0, 2));
    for (const Transport vehicle : {Transport::ATV, Transport::Boat}) GameManager::Instance->ChangeFuel(vehicle, 20);
    statHP.set(100, true);
    return growUp(chance.below(0, 3));
  }
  if (const Item* kind = chance.happens(0.3f) ? chance.pick(ItemManager::database()->items) : nullptr)
    return receive(static_cast<ItemName>(kind->ID()), 1);
  const auto* category = chance.pick(ItemManager::database()->craftingCategories);
  const auto* recipe = category ? chance.pick(category->blueprints) : nullptr;
  if (!recipe) return;
  // Up to three times the amount in the recipe, but not more than one stack: 20 wanted, tripled,
  // with stacks of 50 gives 50.
  for (const auto& [kind, amount] : chance.happens(0.5f) ? recipe->requiredItems : recipe->resultItems) {
    receive(static_cast<ItemName>(kind->ID()),
            static_cast<int>(std::min(amount * chance.whole(1, 3), kind->maxStackSize)));
  }
}

void RandomPlayer::findWhatIsShown() {
  if (!isInPlace()) return;
  std::vector<const Item*> shown;
  for (const ItemCollectionSlot* slot : findEvery<ItemCollectionSlot>()) {
    // An item without a collection lies in nobody's bag: the slot only pictures it, say as a
    // price. Its kind is looked up in the database, so that he receives his own and not the one
    // shown.
    if (slot->item() && !slot->item()->itemCollection)
      shown.push_back(ItemManager::database()->item(int64_t{slot->item()->ID()}));
  }
  chance.shuffle(shown);
  // At most four kinds, but a whole stack of each.
  shown.resize(std::min<std::size_t>(shown.size(), 4));
  for (const Item* kind : shown) receive(static_cast<ItemName>(kind->ID()), static_cast<int>(kind->maxStackSize));
}

// A full bag makes the rest of the game short.
void RandomPlayer::throwAwayRubbish() {
  if (!isReady() || Inventory::GetCountEmptySlotsInventory() > 2) return;
  note("makes room");
  for (const auto& item : Inventory::GetItemInventory()) {
    // Precious things are kept, or the count of what he has would no longer add up. Three in ten
    // of the others stay as well.
    if (item && !isDear(static_cast<ItemName>(item->ID())) && chance.happens(0.7f))
      item->itemCollection->RemoveUnits(*item, item->currentStackSize);
  }
}

void RandomPlayer::buildSomething() {
  if (!BuildingAssistant::Instance) return;
  const std::vector<std::string> usual{"Box", "Bonfire", "Carpentry Workbench", "Wall"};
  if (chance.happens(0.1f)) return buildHouse(somewhereToBuild());
  if (chance.happens(0.1f)) return buildFence();
  auto plans = Inventory::GetAllBuildingBlueprints();
  // Whole structures are left to buildHouse and buildFence, and pieces that come completed are
  // left out; the rest can be put by name.
  std::erase_if(plans, [](const auto* plan) {
    using enum BuildingAssistant::Blueprint::ConstructionTypes;
    return plan->constructionType == FurnitureCompleted || buildingTypeOf(*plan) == BuildingType::Building;
  });
  build(chance.happens(0.5f) ? chance.pick(usual) : chance.pick(plans)->name());
}

Cell RandomPlayer::somewhereToBuild() {
  const BuildingAssistant& base = *BuildingAssistant::Instance;
  // Cells count from 1, and the last row and column are among them.
  return {chance.whole(1, base.maxI), chance.whole(1, base.maxJ)};
}

// For nothing.
bool RandomPlayer::put(const std::string& name, Cell cell) {
  using Blueprint = BuildingAssistant::Blueprint;
  BuildingAssistant& base = *BuildingAssistant::Instance;
  Blueprint& plan = *Inventory::GetBuildingBlueprint(name);
  const BuildingType type = buildingTypeOf(plan);
  // Parts of a building are paid with what they are made of, other pieces with what their recipe
  // yields, that is, with the piece itself.
  const auto& price = type == BuildingType::Building ? plan.requiredItems : plan.resultItems;
  // Taken if he has it, but he builds in any case. isPaid only tells whether there is something to
  // hand back.
  const bool isPaid = Inventory::RemoveItemsThenAdd(price, {});
  // Opened only once, so that many pieces can be put in a row. Closing is left to the caller, who
  // calls HideBuildingMode at the end.
  if (!base.isBuildingMode) BuildingUIController::OpenBuildingWnd(true, type);
  base.openTab(type);
  base.SetCurrentBuildingItem(plan, false, BuildingAssistant::BuildingModes::Create);
  // Some hang where there is a hook for them.
  if (plan.constructionType != Blueprint::ConstructionTypes::FurnitureFixed) base.InitCell(cell, false, false);
  const bool stands = base.PlaceBuildingItem();
  // Let go of before the next piece, whether this one stands or not.
  base.ResetCurrentBuildingItem();
  // A piece that does not stand must not cost anything, or things would vanish without a trace.
  if (!stands && isPaid) Inventory::RemoveItemsThenAdd(BuildingModel::Rows{}, price);
  return stands;
}

// With the floor that it needs.
void RandomPlayer::build(const std::string& name) {
  using Blueprint = BuildingAssistant::Blueprint;
  note("builds " + name);
  const Blueprint& plan = *Inventory::GetBuildingBlueprint(name);
  const Cell anchor(chance.whole(6, 16), chance.whole(6, 16));
  const Footprint cells = footprintOf(plan, anchor);
  // The need for a floor is part of the condition: where there is none, the loop ends before its
  // first turn. Otherwise every cell under the piece gets its floor before the piece itself.
  for (int i = cells.firstI; i <= cells.lastI && plan.needConstructionType == Blueprint::ConstructionTypes::Floor;
       ++i) {
    for (int j = cells.firstJ; j <= cells.lastJ; ++j) put("Floor", {i, j});
  }
  put(name, anchor);
  // Sometimes the building mode stays open, and the next deed has to cope with it.
  if (chance.happens(0.8f)) BuildingUIController::HideBuildingMode();
}

void RandomPlayer::wallIn(Footprint lot, const std::string& wall, const std::string& door) {
  using enum Cell::Positions;
  std::vector<Cell> edges;
  // One piece for each outer side of the cells on the rim. A lot of 3 by 2 cells gives 3 at the
  // bottom, 3 at the top, 2 on the left and 2 on the right, 10 in all; cells in the corners come
  // up once for each of their two sides.
  for (int i = lot.firstI; i <= lot.lastI; ++i)
    edges.insert(edges.end(), {{i, lot.firstJ, Bottom}, {i, lot.lastJ, Top}});
  for (int j = lot.firstJ; j <= lot.lastJ; ++j)
    edges.insert(edges.end(), {{lot.firstI, j, Left}, {lot.lastI, j, Right}});
  // The first edges that allow it become doors, so without shuffling these would be found at the
  // same end each time.
  chance.shuffle(edges);
  // Some shut themselves in.
  int doors = chance.happens(0.15f) ? 0 : chance.whole(1, 2);
  for (const Cell& edge : edges) {
    const Cell outside = edge.across();
    // The door of a house needs a ladder in the cell outside, which put tries first. If it does
    // not stand, this edge gets a wall and the next one is tried, so there may be fewer doors than
    // drawn. A gate in a fence needs no ladder.
    const bool leadsOut = doors > 0 && (wall == "Fence" || put("Ladder", {outside.mapI, outside.mapJ}));
    put(leadsOut ? door : wall, edge);
    // Counts as 1 when a door was meant for this edge, so at most two are made.
    doors -= leadsOut;
  }
}

void RandomPlayer::buildHouse(Cell corner) {
  const Footprint house{corner.mapI, corner.mapJ, corner.mapI + chance.whole(0, 3), corner.mapJ + chance.whole(0, 3)};
  note(fmt::format("builds a house from {} {} to {} {}", house.firstI, house.firstJ, house.lastI, house.lastJ));
  // The floor goes first, as in build, then the walls, and then the furniture on cells inside. The
  // lot is 1 to 4 cells long each way and may reach beyond the ground; a piece that cannot stand
  // is just not there.
  for (int i = house.firstI; i <= house.lastI; ++i) {
    for (int j = house.firstJ; j <= house.lastJ; ++j) put("Floor", {i, j});
  }
  if (chance.happens(0.8f)) wallIn(house, "Wall", "Door");
  for (int things = chance.whole(0, 4); things > 0; --things) {
    put(chance.pick(std::vector{"Box", "Box", "Bonfire", "Carpentry Workbench", "Stone Workbench", "Sewing Table"}),
        {chance.whole(house.firstI, house.lastI), chance.whole(house.firstJ, house.lastJ)});
  }
  BuildingUIController::HideBuildingMode();
}

void RandomPlayer::buildFence() {
  const BuildingAssistant& base = *BuildingAssistant::Instance;
  const Cell one = somewhereToBuild(), other = somewhereToBuild();
  // Four times in ten he fences in all of his ground. Otherwise two random cells are opposite
  // corners, sorted so that first is never above last, as the loops of wallIn need it: 9, 3 and 4,
  // 7 become 4 to 9 by 3 to 7.
  const Footprint lot = chance.happens(0.4f)
                            ? Footprint{1, 1, base.maxI, base.maxJ}
                            : Footprint{std::min(one.mapI, other.mapI), std::min(one.mapJ, other.mapJ),
                                        std::max(one.mapI, other.mapI), std::max(one.mapJ, other.mapJ)};
  note(fmt::format("builds a fence from {} {} to {} {}", lot.firstI, lot.firstJ, lot.lastI, lot.lastJ));
  wallIn(lot, "Fence", "Gate");
  BuildingUIController::HideBuildingMode();
}

void RandomPlayer::skipStepOfQuest() {
  if (!isInPlace()) return;
  std::vector<std::pair<QuestRuntime::Quest*, QuestRuntime::Node*>> steps;
  for (QuestRuntime::Quest* quest : QuestRuntime::Journal::find(QuestRuntime::kPlayer)->quests()) {
    for (QuestRuntime::Node& node : quest->nodes) {
      if (quest->state() == QuestRuntime::QuestState::Active && node.state() == QuestRuntime::NodeState::Active)
        steps.emplace_back(quest, &node);
    }
  }
  const auto [quest, step] = chance.pick(steps);
  // Without an active step the pick is a pair of null pointers, so the quest must not be touched
  // before this check.
  if (!step) return;
  // The ring is swept once nobody has to fetch his bag from there any more.
  if (quest->id.ends_with("ReturnItemsAfterDie")) beforeTimePasses();
  note(fmt::format("has done {}/{}", quest->id, step->id));
  // The step counts as fulfilled without his having done it, so the quest goes on from there in
  // the middle of whatever else is happening.
  step->setState(QuestRuntime::NodeState::True);
}

// While the game rests, or before its eyes; now and then backwards.
void RandomPlayer::changeClock() {
  // Has to come before the clock moves, while things are still as they were at the old time.
  beforeTimePasses();
  // Two of the eleven go backwards. The longest are 6000 minutes, 100 hours ahead, and 3000, 50
  // hours back.
  const int minutes = chance.pick(std::vector{1, 5, 20, 20, 60, 60, 300, 1500, 6000, -30, -3000});
  const bool rests = chance.happens(0.7f);
  note(fmt::format("lets {} minutes pass{}", minutes, rests ? ", resting" : ""));
  // With the pause around it, the game meets the new time on waking up; without, the clock leaps
  // between two frames.
  if (rests) run().pause(true);
  time().setWall(time().wall() + std::chrono::minutes(minutes));
  if (rests) run().pause(false);
}

void RandomPlayer::lookAway() {
  note("looks away");
  run().focus(false);
  run().focus(true);
}

void RandomPlayer::wait() {
  note("waits");
  pass(chance.between(1, 5));
}

// On the map he can choose a place; anywhere else his legs obey, and he sees where they take him.
bool RandomPlayer::canGoOn() {
  if (MenuExit::isAnyOpen() || time().scale() != 1) return false;
  // There are no legs to try on the map, so it is enough that something there can be touched.
  if (isOnMap()) return std::ranges::any_of(listeningWidgets(), [](Object* widget) { return canBeTouched(*widget); });
  if (!isReady()) return false;
  const Vector3 before = place();
  // This is more than a question: he really walks for half a second, and time passes. An obstacle
  // in the chosen direction gives false too, and findWayOut then tries again with another key.
  press(chance.pick(std::vector{Key::W, Key::A, Key::S, Key::D}), 0.5);
  return isInPlace() && distance(before, place()) > 0.2f && seesWhatHeDoes();
}

void RandomPlayer::findWayOut() {
  note("wants to go on");
  // canGoOn is asked before each round, and 0.3 seconds pass after it, also when the body ends
  // with continue. So nothing is pressed if he can go on already.
  for (const double end = time().realNow() + kSecondsToGetOut; !canGoOn(); pass(0.3)) {
    // The game has been launched again by then, but he need not be in a place yet; callers that
    // need him there ask for it.
    if (run().isQuitting()) return quit();
    if (time().realNow() > end) {
      std::string open;
      // The fault names whatever can still be touched, which is often the very window that keeps
      // him.
      for (const Object* widget : listeningWidgets()) open += canBeTouched(*widget) ? " " + widget->name() : "";
      const std::string stands =
          Hero::Instance ? fmt::format("{} at {:.1f} {:.1f}", textOf(legs().State), place().x, place().z) : "";
      return fault(fmt::format("no way out, {}, at a time scale of {} and with{}", stands, time().scale(), open));
    }
    if (LocationLoader::isChangingScene()) continue;
    const auto* death = findFirst<DeathPopupHelper>();
    // The popup of his death comes first, since Escape and Space are not tried while its button
    // can be touched.
    if (death && canBeTouched(death->resurrectButton->object())) {
      tap(death->resurrectButton->object());
    } else if (findFirst<QuestRuntime::AlertWindow>() && chance.happens(0.8f)) {
      press(Key::Space, kStep);
    } else if (MenuExit::isAnyOpen() || isBuilding()) {
      // Escape does not close everything, so one time in five he taps something instead.
      chance.happens(0.8f) ? press(Key::Escape, kStep) : tapSomething();
    }
  }
}
