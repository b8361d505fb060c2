/*
 * Plays a script of steps against the running game and stops at the first one that fails. Each
 * line is cut into words, the first word picks a verb from a table, and the method behind it acts
 * through the input, the game's managers or the stored values. Time moves only as steps ask for
 * frames, so most steps end by letting some pass, and the next step then sees the result. Names
 * are looked up the same way for taps, checks and changes. Failures travel as exceptions up to the
 * loop over the lines, which saves a picture and adds the line to the message.
 */
#include "player/tour.h"

#include <SDL.h>
#include <fmt/core.h>

#include <ctime>
#include <fstream>
#include <stdexcept>

#include "engine/content/content.h"
#include "engine/content/record_values.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/navigation/agent.h"
#include "engine/platform/gamepad.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/label.h"
#include "engine/widgets/rectangle.h"
#include "game/building/building_assistant.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/core/game_manager.h"
#include "game/core/saving/shared_values.h"
#include "game/core/start/version.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/slots/item_collection_slot_ui.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/locations/location_loader.h"
#include "game/quests/controller/quests_controller.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/ui/popups/what_is_new_popup.h"
#include "player/program.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

namespace {

// Tours count in frames of one length, so that they go the same way on a slow machine.
constexpr double kFrame = 1.0 / 30;
// Nor does it matter on which day they are played.
constexpr auto kFirstDay = std::chrono::sys_days{std::chrono::year{2026} / 5 / 4} + std::chrono::hours(10);
// Few frames are worth drawing when nobody watches.
constexpr int kFramesPerPicture = 45;
// Counted in seconds of played frames, not of real time: 60 seconds are about 1800 frames, however
// long the machine takes for them.
constexpr double kLongestLoading = 60;
// Each quality is measured over 2 turns of 15 pictures, so its average rests on 30.
constexpr int kTurnsOfComparison = 2, kPicturesInTurn = 15;
// Rich 12 ms against plain 8 ms is a gain of 1.5 and passes; 12 against 10 is 1.2 and fails.
constexpr double kLeastGainOfPlainPicture = 4.0 / 3;
// Three proportions, 16:9, 20:9 and 4:3, so that texts are tried in a wide, a very wide and a
// narrow window.
constexpr std::tuple<const char*, int, int> kShapes[] = {
    {"monitor", 1280, 720}, {"phone", 1280, 576}, {"tablet", 960, 720}};
constexpr double kLongestWait = 20;
constexpr double kLeavingBuildingMode = 0.5;
// A name that starts with this means an item in the bag, not an object: what follows is the item's
// name.
constexpr std::string_view kCarried = "bag:";
constexpr int kDragFrames = 10;
// Counts the rounds of the loop in listen, both those that tap and those that only let a frame
// pass.
constexpr int kMostTapsOfTalk = 200;

// Words are parted by blanks; quotes hold some together.
std::vector<std::string> wordsOf(const std::string& line) {
  // "quoted" says that blanks belong to the word, "open" that the next letter joins the last word
  // instead of starting a new one. So tap "Big Door" gives two words, and a"b c"d gives the single
  // word ab cd.
  std::vector<std::string> words;
  bool quoted = false, open = false;
  for (const char letter : line) {
    // A remark starts only where a new word could, so a#b stays one word.
    if (letter == '#' && !quoted && !open) break;
    if (letter == '"') {
      quoted = !quoted;
      // The word is made at the opening quote and not at its first letter, so that "" counts as an
      // empty word.
      if (quoted && !open) words.emplace_back();
      open = true;
    } else if ((letter == ' ' || letter == '\t' || letter == '\r') && !quoted) {
      open = false;
    } else {
      if (!open) words.emplace_back();
      open = true;
      words.back() += letter;
    }
  }
  return words;
}

// The message quotes the verb, so the list must hold at least one word; play skips the lines that
// have none. The result refers into the list and lives as long as it does.
const std::string& word(const std::vector<std::string>& words, std::size_t place, const char* what) {
  if (place >= words.size()) throw std::runtime_error(fmt::format("\"{}\" needs {}", words[0], what));
  return words[place];
}

// The whole word must be a number: for 12s only two of three letters are read, and it is refused.
// What stod throws is swallowed and leaves "read" at 0, so both cases end in the same message.
double number(const std::vector<std::string>& words, std::size_t place, const char* what) {
  const std::string& text = word(words, place, what);
  std::size_t read = 0;
  double value = 0;
  try {
    value = std::stod(text, &read);
  } catch (const std::exception&) {
  }
  if (read == 0 || read != text.size()) throw std::runtime_error(text + " is no number");
  return value;
}

// The first slot of the open bag that holds such an item.
Object* slotWith(const std::string& itemName) {
  const auto wanted = parseEnum<Framework::Inventory::ItemName>(itemName);
  for (auto* slot : findEvery<Framework::Inventory::ItemCollectionSlotUI>()) {
    // Other collections use slots of the same class; those of the bag are told apart by the start
    // of their object's name. A name that is no item leaves "wanted" empty and matches nothing.
    const bool isOfBag = slot->object().name().starts_with("Inventory ");
    if (isOfBag && wanted && slot->item() && slot->item()->ID() == static_cast<uint32_t>(*wanted))
      return &slot->object();
  }
  return nullptr;
}

// A thing or a widget by its name, else the widget that says so: "Shop/Buy", "Play".
Object* find(const std::string& name) {
  if (name.starts_with(kCarried)) return slotWith(name.substr(kCarried.size()));
  if (Object* object = findObject(name)) return object;
  // Names of active objects go before texts, so a caption that equals such a name is not reached
  // this way.
  for (const Label* label : findEvery<Label>()) {
    if (label->isRunning() && label->text() == name) return &label->object();
  }
  // Inactive objects come last, so that a hidden one does not stand in the way of a visible
  // caption. Steps that need a visible target check for that themselves.
  return findObject(name, Inactive::Include);
}

Object& objectNamed(const std::string& name) {
  Object* object = find(name);
  if (!object) throw std::runtime_error("there is no " + name);
  return *object;
}

// All texts on a widget, one after the other.
std::string textsOf(const Object& object) {
  std::string texts;
  for (const Label* label : object.findAllBelow<Label>()) texts += (texts.empty() ? "" : " | ") + label->text();
  return texts;
}

// One value of the game: "Door.YardDoor.guests", "Survivor.position.x".
struct Value {
  // The two belong together: "place" points at a value of just this type, either inside a living
  // component or inside "copy". It is good only as long as that component lives, so values are
  // looked up anew for each step.
  const Type* type = nullptr;
  void* place = nullptr;
  std::shared_ptr<void> copy;  // of what is not a field

  std::string text() const { return textIn(*type, place); }
};

// Follows the path from the object to its component, then to a field, then into records within
// records. Door.YardDoor.guests ends at the field itself; Survivor.position.x takes a copy of the
// position and goes on to x in it.
Value valueNamed(const std::string& path) {
  std::vector<std::string> parts;
  // The last part has no dot after it, so "dot" becomes the length and "from" one more than that,
  // which ends the loop. An empty path still gives one empty part.
  for (std::size_t from = 0; from <= path.size();) {
    const std::size_t dot = std::min(path.find('.', from), path.size());
    parts.push_back(path.substr(from, dot - from));
    from = dot + 1;
  }
  if (parts.size() < 2) throw std::runtime_error(path + " should name an object and something of it");
  Object& object = objectNamed(parts[0]);

  Value value;
  std::size_t next = 2;
  if (parts[1] == "position") {
    // The position is not reached as a field but copied, and the shared pointer keeps that copy
    // alive while "place" points into it. A filled "copy" also tells set that writing here would
    // not move the object.
    auto position = std::make_shared<Vector3>(object.position());
    value = {&typeOf<Vector3>(), position.get(), position};
  } else {
    Component* component = object.findByName(parts[1]);
    if (!component) throw std::runtime_error(parts[0] + " has no " + parts[1]);
    const Field* field = parts.size() > 2 ? component->classInfo().field(parts[2]) : nullptr;
    if (!field) throw std::runtime_error(path + " names no field");
    // The cast gives the start of the whole object, whatever class it is, and the field is found
    // from there. A plain Component pointer may point elsewhere in it when there are several base
    // classes.
    value = {&field->type(), field->in(dynamic_cast<void*>(component)), nullptr};
    next = 3;
  }
  for (; next < parts.size(); ++next) {
    // Only records can be entered; a further part after a number or a text is an error.
    const Field* field = value.type->kind == Kind::Record ? value.type->record().field(parts[next]) : nullptr;
    if (!field) throw std::runtime_error(path + " names no field");
    value.place = field->in(value.place);
    value.type = &field->type();
  }
  return value;
}

// Both sides come as text. If the wanted one begins with a digit, equal numbers are enough, so 5
// fits 5.000. The signs < and > read both sides as numbers.
bool compare(const std::string& actual, const std::string& relation, const std::string& wanted) {
  if (relation == "=")
    return actual == wanted || (std::isdigit(wanted[0]) && std::atof(actual.c_str()) == std::atof(wanted.c_str()));
  const double left = std::atof(actual.c_str()), right = std::atof(wanted.c_str());
  if (relation == "<") return left < right;
  if (relation == ">") return left > right;
  if (relation == "!=") return actual != wanted;
  throw std::runtime_error("a comparison is =, !=, < or >, not " + relation);
}

// SDL counts a finger's place from 0 to 1 and from the top, while points here are in pixels from
// the bottom. In a window of 1280 by 720 the point 640, 180 becomes 0.5, 0.75. The event only
// waits in the queue, so frames must pass before the game knows of it.
void tellOfFinger(Uint32 what, Vector2 point) {
  SDL_Event event{};
  event.type = what;
  event.tfinger.x = point.x / windowSize().x;
  event.tfinger.y = 1 - point.y / windowSize().y;
  SDL_PushEvent(&event);
}

// Clears what an earlier touch or gamepad step may have left behind, so that the following click
// or key is taken for one of mouse or keyboard.
void takeUpMouseAndKeys() {
  input().setTouchScreen(false);
  Gamepad::isInUse = false;
}

// A gamepad that is plugged in when a tour first needs one.
SDL_Joystick* gamepad() {
  // Made at the first call and kept for the whole run. If attaching fails, the null is kept too,
  // and each later call throws again instead of trying once more.
  static SDL_Joystick* const plugged = SDL_JoystickOpen(SDL_JoystickAttachVirtual(
      SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0));
  if (!plugged) throw std::runtime_error(SDL_GetError());
  return plugged;
}

// Takes -1 to 1: a half becomes 16383, the end 32767. More than that would not fit into 16 bits.
void tilt(SDL_GameControllerAxis axis, double part) {
  SDL_JoystickSetVirtualAxis(gamepad(), axis, static_cast<Sint16>(part * SDL_JOYSTICK_AXIS_MAX));
}

Key keyNamed(const std::string& name) {
  const auto key = parseEnum<Key>(name);
  if (!key) throw std::runtime_error("there is no key " + name);
  return *key;
}

}  // namespace

// Ties the first word of a line to the method that plays it. Every such method gets the whole
// line, so its own arguments start at 1.
struct Tour::Verb {
  const char* name;
  void (Tour::*play)(const Words&);
};

// "wear" and "give" share one method, which looks at the first word to tell them apart. A new verb
// needs its line here, or step will not know it.
const std::vector<Tour::Verb>& Tour::verbs() {
  static const std::vector<Verb> all = {
      {"scene", &Tour::scene},
      {"wait", &Tour::wait},
      {"tap", &Tour::tap},
      {"hold", &Tour::hold},
      {"drag", &Tour::drag},
      {"carry", &Tour::carry},
      {"release", &Tour::release},
      {"key", &Tour::key},
      {"type", &Tour::type},
      {"picture", &Tour::picture},
      {"expect", &Tour::expect},
      {"await", &Tour::await},
      {"set", &Tour::set},
      {"call", &Tour::call},
      {"restart", &Tour::restart},
      {"window", &Tour::window},
      {"touch", &Tour::touch},
      {"stick", &Tour::stick},
      {"begin", &Tour::begin},
      {"stat", &Tour::stat},
      {"spawn", &Tour::spawn},
      {"mail", &Tour::mail},
      {"go", &Tour::go},
      {"give", &Tour::give},
      {"put", &Tour::put},
      {"store", &Tour::store},
      {"later", &Tour::later},
      {"measure", &Tour::measure},
      {"hour", &Tour::hour},
      {"pad", &Tour::pad},
      {"wear", &Tour::give},
      {"story", &Tour::story},
      {"listen", &Tour::listen},
      {"build", &Tour::build},
      {"qualities", &Tour::qualities},
      {"views", &Tour::views},
      {"earn", &Tour::earn},
  };
  return all;
}

void Tour::play(const std::string& file) {
  std::ifstream lines(file);
  if (!lines) throw std::runtime_error("there is no tour " + file);
  time().setWall(kFirstDay);  // from here on the calendar moves with the frames
  // Counted before blank lines and remarks are skipped, so that the message names the line as an
  // editor shows it.
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    const Words words = wordsOf(line);
    if (words.empty()) continue;
    try {
      step(words);
    } catch (const std::exception& failure) {
      // Taken before anything else moves on, so the picture shows the game as the failed step left
      // it.
      program_.savePicture(fmt::format("{}/failed-line-{}.png", pictures_, number));
      throw std::runtime_error(fmt::format("{}:{}: {}: {}", file, number, line, failure.what()));
    }
  }
  logInfo("the tour {} went well", file);
}

void Tour::step(const Words& words) {
  for (const Verb& verb : verbs()) {
    if (words[0] == verb.name) return (this->*verb.play)(words);
  }
  throw std::runtime_error("nobody knows this step");
}

// Half a frame of tolerance keeps rounding from adding a frame: 2 * kFrame gives exactly two, half
// a second gives 15, and 0 gives none. The count of frames runs on over all steps, so every 45th
// is drawn even when each step is short.
void Tour::pass(double seconds) {
  for (double time = 0; time < seconds - kFrame / 2; time += kFrame) {
    program_.frame(kFrame, ++frames_ % kFramesPerPicture == 0);
    if (program_.isOver()) throw std::runtime_error("the game has ended");
  }
}

void Tour::scene(const Words& words) {
  const SceneLoading loading = scenes().load(word(words, 1, "the name of a scene"));
  while (!loading.done()) pass(kFrame);
  // A failed loading is done as well, so this can be asked only after the loop.
  if (loading.failed()) throw std::runtime_error("it could not be loaded");
  pass(kFrame);
}

// The road from the agreement to the first place, with every question answered in advance.
void Tour::begin(const Words& words) {
  LocationLoader::IntermediateScreenShown.add([] { QuestsController::Instance->leaveOutStory(); });
  story(words);
}

// Waits for somebody to speak, and taps on until he has finished.
void Tour::listen(const Words&) {
  await({"await", "Quest Alert UI", "shown"});
  const QuestRuntime::AlertWindow& talk = QuestRuntime::QuestSettings::current().alerts();
  for (int taps = 0; talk.isVisible(); ++taps) {
    if (taps > kMostTapsOfTalk) throw std::runtime_error("the talk does not end");
    talk.body() ? tap({"tap", "Quest Alert UI/Plate"}) : pass(kFrame);
  }
}

// The answers are stored before the first scene starts, so that its questions find them there.
// With a scene's name it goes on to that one, unless the loading has already ended in it; without
// a name it stays where the game leads.
void Tour::story(const Words& words) {
  Stored::kLicenseAgree.set(true);
  WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  scene({"scene", "Init"});
  passLoadingScreen();
  if (words.size() > 1 && words[1] != scenes().active().name()) go(words);
}

// Without a name it only waits for a loading that the game itself has begun. With one, arriving
// anywhere else is a failure.
void Tour::go(const Words& words) {
  if (words.size() > 1) {
    // Every place but the bunker is entered with the tutorial's flag put out.
    if (words[1] != textOf(SceneName::Military_bunker)) Stored::kFlagTutorial.set(false);
    GameManager::Instance->LoadScene(words[1]);
  }
  passLoadingScreen();
  if (words.size() > 1 && words[1] != scenes().active().name())
    throw std::runtime_error("this is " + scenes().active().name());
}

void Tour::passLoadingScreen() {
  // Until the loader exists the game counts as loading. This must be asked first, because
  // isCovered uses the loader without looking whether it is there.
  const auto isLoading = [] { return !LocationLoader::Instance || LocationLoader::Instance->IsWorked(); };
  const auto isCovered = [] { return LocationLoader::Instance->canvasGroup->opacity() > 0; };
  // Waits for the cover to fade as well as for the loading to end. These frames are not drawn.
  for (double time = 0; isLoading() || isCovered(); time += kFrame) {
    if (time > kLongestLoading) throw std::runtime_error("the loading does not end");
    program_.frame(kFrame, false);
  }
  pass(kFrame);
}

// The item is a name or a number, the amount is 1 and the wear 0 unless told otherwise. So give 12
// adds one piece of item 12, and a word that is neither name nor number fails as no number.
void Tour::give(const Words& words) {
  const auto name = parseEnum<Framework::Inventory::ItemName>(word(words, 1, "an item"));
  const int id = name ? static_cast<int>(*name) : static_cast<int>(number(words, 1, "an item"));
  const auto amount = static_cast<uint32_t>(words.size() > 2 ? number(words, 2, "an amount") : 1);
  const int wear = words.size() > 3 ? static_cast<int>(number(words, 3, "its wear")) : 0;
  auto* item = Corvane::Inventory::ItemRecord{.ID = id, .amount = amount, .durability = wear}.create();
  Framework::Inventory::InventoryManager::Items stored;
  if (!item || !Framework::Inventory::InventoryManager::AddItem(item, &stored))
    throw std::runtime_error("it was not taken");
  // What is used is the first item that the inventory reports as stored, not the record made
  // above.
  if (words[0] == "wear") stored.at(0)->Use();
  pass(kFrame);
}

// put Hero at 3 5 sets the height to 0. put Hero near Door 2 takes the door's position, with its
// height, and goes 2 metres towards lesser z, or 1 metre if no distance is given.
void Tour::put(const Words& words) {
  Object& moved = objectNamed(word(words, 1, "who is moved"));
  const bool isAt = word(words, 2, "\"at\" or \"near\"") == "at";
  const Vector3 place =
      isAt
          ? Vector3(static_cast<float>(number(words, 3, "x and z")), 0, static_cast<float>(number(words, 4, "x and z")))
          : objectNamed(word(words, 3, "a thing")).position() +
                Vector3(0, 0, -static_cast<float>(words.size() > 4 ? number(words, 4, "metres") : 1));
  moved.setPosition(place);
  // The agent is moved along with its object, so that the two agree on the place.
  if (auto* agent = moved.find<Agent>(); agent && agent->isRunning()) agent->warp(place);
  pass(kFrame);
}

void Tour::stat(const Words& words) {
  // The word is completed to the key: stat Health asks for statHealth.
  const std::string entry = "stat" + word(words, 1, "a stat");
  const KnownStat known{entry};
  if (!known.live()) throw std::runtime_error("the survivor has no such stat");
  known.set(static_cast<float>(number(words, 2, "a value")), true);
  pass(kFrame);
}

void Tour::earn(const Words& words) {
  GameManager::Instance->AddExperience(static_cast<int>(number(words, 1, "experience")));
  pass(kFrame);
}

void Tour::spawn(const Words& words) {
  Object* stored = loadTemplate(word(words, 1, "a template"));
  if (!stored) throw std::runtime_error("there is no such template");
  const Vector3 away(static_cast<float>(number(words, 2, "x and z")), 0,
                     static_cast<float>(number(words, 3, "x and z")));
  // The two numbers are an offset from the hero, not a place in the world. The copy bears the
  // template's own name, so later steps can find it by that.
  instantiate(*stored, objectNamed("Hero").position() + away, Rotation()).setName(stored->name());
  pass(kFrame);
}

// Places a blueprint at a cell by the same calls for every piece, and first lays the floor it may
// need.
void Tour::build(const Words& words) {
  using Framework::Inventory::InventoryManager;
  BuildingAssistant* base = BuildingAssistant::Instance;
  auto* plan = InventoryManager::GetBuildingBlueprint(word(words, 1, "a blueprint"));
  if (!base || !plan) throw std::runtime_error("there is no base, or no such blueprint");
  const Cell anchor(static_cast<int>(number(words, 2, "a cell")), static_cast<int>(number(words, 3, "a cell")));
  const auto place = [&](BuildingAssistant::Blueprint& blueprint, const Cell& cell) {
    // The kind of blueprint decides which list of items is settled and which tab is opened, so a
    // floor and the thing upon it may differ in both.
    const BuildingType type = buildingTypeOf(blueprint);
    InventoryManager::RemoveItemsThenAdd(
        type == BuildingType::Building ? blueprint.requiredItems : blueprint.resultItems, {});
    base->openTab(type);
    base->SetCurrentBuildingItem(blueprint, false, BuildingAssistant::BuildingModes::Create);
    base->InitCell(cell, false, false);
    // The question needs the blueprint and the cell chosen above. A refusal ends the step with the
    // game's own reason.
    if (const auto reason = base->whyNotPlace()) throw std::runtime_error("it was refused: " + *reason);
    base->PlaceBuildingItem();
    base->ResetCurrentBuildingItem();
  };

  BuildingUIController::OpenBuildingWnd(true, buildingTypeOf(*plan));
  const Footprint cells = footprintOf(*plan, anchor);
  const bool needsFloor = plan->needConstructionType == BuildingAssistant::Blueprint::ConstructionTypes::Floor;
  // Walks over all cells the plan will cover, both ends included, and fills only those without a
  // floor. A plan that needs none skips the loop at its first test.
  for (int i = cells.firstI; needsFloor && i <= cells.lastI; ++i) {
    for (int j = cells.firstJ; j <= cells.lastJ; ++j) {
      if (!base->BuildingDataModel->IsFloorInCell(j, i))
        place(*InventoryManager::GetBuildingBlueprint("Floor"), {i, j});
    }
  }
  place(*plan, anchor);
  BuildingUIController::HideBuildingMode();
  // Half a second, which is 15 frames, lets the building mode close before the next step.
  pass(kLeavingBuildingMode);
}

void Tour::mail(const Words& words) {
  const auto item = parseEnum<Framework::Inventory::ItemName>(word(words, 1, "an item"));
  if (!item) throw std::runtime_error("there is no such item");
  Store::Instance->mailBoxData->NewMailItem(static_cast<int>(*item), static_cast<int>(number(words, 2, "an amount")));
  pass(kFrame);
}

void Tour::store(const Words& words) {
  const std::string &key = word(words, 1, "a key"), &value = word(words, 2, "a value");
  // The narrowest kind that fits is stored: 7 as a whole number, 7.5 as a broken one, anything
  // else as text. Whole numbers must be tried first, as 7 could be read as a broken one too.
  if (const auto whole = fromText<int>(value)) return PlayerPrefsExtend::SetInt(key, *whole);
  if (const auto broken = fromText<float>(value)) return PlayerPrefsExtend::SetFloat(key, *broken);
  PlayerPrefsExtend::SetString(key, value);
}

void Tour::later(const Words& words) {
  // Moves only the calendar. The frames in between are not played, so a day passes in one frame;
  // parts of a second are dropped.
  time().setWall(time().wall() + std::chrono::seconds(static_cast<int64_t>(number(words, 1, "seconds"))));
  pass(kFrame);
}

void Tour::hour(const Words& words) {
  // The game keeps the time of day as a part of the whole: 18 hours become 0.75.
  GameManager::Instance->SetCurrentTimeOfDay(static_cast<float>(number(words, 1, "an hour") / 24));
  pass(2 * kFrame);
}

void Tour::measure(const Words& words) {
  const double rate = program_.measure(number(words, 1, "seconds"), true);
  fmt::print("{}: {:.0f} pictures a second\n", words.size() > 2 ? words[2] : scenes().active().name(), rate);
}

// The two take turns and are weighed by the processor's time, so that it does not matter what else keeps it busy.
void Tour::qualities(const Words&) {
  struct Picture {
    int quality;
    double milliseconds = 0;
    std::size_t triangles = 0;
  } plain{0}, rich{2};
  const auto drawSome = [this] {
    for (int frames = 0; frames < kPicturesInTurn; ++frames) program_.frame(kFrame);
  };
  const int chosen = qualityLevel();
  for (int turn = 0; turn < kTurnsOfComparison; ++turn) {
    for (Picture* picture : {&rich, &plain}) {
      VisualPerformanceSetter::SetQuality(picture->quality);
      drawSome();  // the first ones make meshes and shaders
      const std::clock_t start = std::clock();
      drawSome();
      const double spent = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
      // Each turn adds its share of the average, so after the last one the sum is the time for one
      // picture.
      picture->milliseconds += spent / (kPicturesInTurn * kTurnsOfComparison);
      picture->triangles = program_.trianglesDrawn();
    }
  }
  // Put back before the verdict, so that a failed comparison does not leave the wrong quality
  // chosen.
  VisualPerformanceSetter::SetQuality(chosen);
  const double gain = rich.milliseconds / plain.milliseconds;
  fmt::print("{}: rich {} triangles in {:.1f} ms of all cores, plain {} in {:.1f} ms: {:.2f} times the pictures\n",
             scenes().active().name(), rich.triangles, rich.milliseconds, plain.triangles, plain.milliseconds, gain);
  if (plain.triangles >= rich.triangles || gain < kLeastGainOfPlainPicture)
    throw std::runtime_error("the plain picture saves too little");
}

void Tour::restart(const Words&) {
  // Kept over the restart, so that days skipped by an earlier step stay skipped.
  const Clock::WallTime wall = time().wall();
  program_.restart();
  time().setWall(wall);
}

void Tour::wait(const Words& words) {
  pass(number(words, 1, "seconds"));
}

// Gives a point on the screen and moves "next" behind the words it used: by one for a name, by
// three for at 100 200. So the caller finds its own next word in either case. A widget gives its
// centre, any other thing is seen through the camera.
Vector2 Tour::pointOf(const Words& words, std::size_t& next) {
  const std::string& name = word(words, next++, "a widget, a thing or a place");
  if (name == "at") {
    const auto x = static_cast<float>(number(words, next, "x and y")),
               y = static_cast<float>(number(words, next + 1, "x and y"));
    next += 2;
    return {x, y};
  }
  Object& object = objectNamed(name);
  if (!object.activeInScene()) throw std::runtime_error(name + " is not to be seen");
  if (const auto* widget = object.find<Rectangle>()) return widget->worldArea().centre();
  if (!mainCamera()) throw std::runtime_error("there is no camera");
  const Vector3 point = mainCamera()->worldToScreen(object.position());
  return {point.x, point.y};
}

void Tour::tap(const Words& words) {
  takeUpMouseAndKeys();
  std::size_t next = 1;
  const Vector2 point = pointOf(words, next);
  // The pointer rests there for a frame before the button goes down, and the button is held for a
  // frame, so that the game sees pointing, pressing and letting go one after the other.
  input().moveMouse(point);
  pass(kFrame);
  input().pressMouse(MouseButton::Left);
  pass(kFrame);
  input().releaseMouse(MouseButton::Left);
  pass(2 * kFrame);
}

void Tour::touch(const Words& words) {
  std::size_t next = 1;
  const Vector2 point = pointOf(words, next);
  tellOfFinger(SDL_FINGERDOWN, point);
  pass(2 * kFrame);
  tellOfFinger(SDL_FINGERUP, point);
  pass(2 * kFrame);
}

void Tour::stick(const Words& words) {
  const double x = number(words, 1, "x and y, from -1 to 1"), y = number(words, 2, "x and y, from -1 to 1");
  // Plugged in before the first tilt, with a frame for the game to notice it.
  gamepad();
  pass(kFrame);
  tilt(SDL_CONTROLLER_AXIS_LEFTX, x);
  // SDL's axis grows downwards, while the step counts upwards, as points on the screen do.
  tilt(SDL_CONTROLLER_AXIS_LEFTY, -y);
  pass(number(words, 3, "seconds"));
  tilt(SDL_CONTROLLER_AXIS_LEFTX, 0);
  tilt(SDL_CONTROLLER_AXIS_LEFTY, 0);
  pass(kFrame);
}

void Tour::pad(const Words& words) {
  // Read first because it fails on a short line, so words[1] is known to exist below.
  const double seconds = number(words, 2, "a button and seconds");
  const SDL_GameControllerButton button = SDL_GameControllerGetButtonFromString(words[1].c_str());
  if (button == SDL_CONTROLLER_BUTTON_INVALID) throw std::runtime_error("a gamepad has no button " + words[1]);
  gamepad();
  pass(kFrame);
  SDL_JoystickSetVirtualButton(gamepad(), button, SDL_PRESSED);
  pass(seconds);
  SDL_JoystickSetVirtualButton(gamepad(), button, SDL_RELEASED);
  pass(2 * kFrame);
}

void Tour::hold(const Words& words) {
  takeUpMouseAndKeys();
  std::size_t next = 1;
  const Vector2 point = pointOf(words, next);
  input().moveMouse(point);
  input().pressMouse(MouseButton::Left);
  // "next" stands behind the place, so the seconds are found in hold Play 2 as well as in hold at
  // 100 200 2.
  pass(number(words, next, "seconds"));
  input().releaseMouse(MouseButton::Left);
  pass(2 * kFrame);
}

void Tour::drag(const Words& words) {
  carry(words);
  release(words);
}

// Leaves the button down at the end, so that steps in between can look at what is being carried;
// release lets it go.
void Tour::carry(const Words& words) {
  takeUpMouseAndKeys();
  std::size_t next = 1;
  const Vector2 from = pointOf(words, next);
  if (word(words, next, "\"to\" and a second place") != "to")
    throw std::runtime_error("a drag goes from one place \"to\" another");
  const Vector2 to = pointOf(words, ++next);
  input().moveMouse(from);
  pass(kFrame);
  input().pressMouse(MouseButton::Left);
  // Goes there in ten equal parts, a frame each: from 100 to 200 by way of 110, 120 and so on. The
  // last part lands on the target itself.
  for (int part = 1; part <= kDragFrames; ++part) {
    input().moveMouse(from + (to - from) * (static_cast<float>(part) / kDragFrames));
    pass(kFrame);
  }
}

void Tour::release(const Words&) {
  input().releaseMouse(MouseButton::Left);
  pass(2 * kFrame);
}

void Tour::key(const Words& words) {
  takeUpMouseAndKeys();
  const Key key = keyNamed(word(words, 1, "a key"));
  input().pressKey(key);
  pass(words.size() > 2 ? number(words, 2, "seconds") : kFrame);
  input().releaseKey(key);
  pass(kFrame);
}

void Tour::type(const Words& words) {
  input().typeText(word(words, 1, "a text"));
  pass(kFrame);
}

void Tour::picture(const Words& words) {
  program_.savePicture(pictures_ + "/" + word(words, 1, "a name") + ".png");
}

void Tour::views(const Words& words) {
  const std::string& name = word(words, 1, "a name");
  const std::string spoken = localisation().language();
  const Vector2 size = windowSize();
  for (const auto& [shape, width, height] : kShapes) {
    resize(width, height);
    for (const std::string& language : localisation().languages()) {
      localisation().setLanguage(language);
      pass(kFrame);
      // Saved before the labels are checked, so that a text that is cut off can be looked at
      // afterwards.
      picture({"picture", fmt::format("{}-{}-{}", name, shape, language)});
      for (const Label* label : findEvery<Label>()) {
        if (label->isRunning() && label->isCutOff())
          throw std::runtime_error(fmt::format("on a {} \"{}\" is cut off", shape, label->text()));
      }
    }
  }
  localisation().setLanguage(spoken);
  resize(static_cast<int>(size.x), static_cast<int>(size.y));
}

// An empty answer means that the condition holds, otherwise it says what is wrong. "from" is where
// the condition starts in the line.
std::string Tour::failure(const Words& words, std::size_t from) {
  const std::string& what = word(words, from, "something to look at");
  const std::string& relation = word(words, from + 1, "a comparison");
  if (relation == "shown" || relation == "hidden") {
    // A thing that does not exist counts as hidden. The other relations throw when it is missing,
    // so await stops at once there instead of waiting for it to appear.
    const Object* object = find(what);
    const bool shown = object && object->activeInScene();
    return shown == (relation == "shown") ? "" : what + (shown ? " is shown" : " is not shown");
  }
  if (relation == "near") {
    const std::string& other = word(words, from + 2, "a second thing");
    const float away = distance(objectNamed(what).position(), objectNamed(other).position());
    const double most = number(words, from + 3, "a distance");
    return away <= most ? "" : fmt::format("it is {:.2f} m away", away);
  }
  if (relation == "says") {
    const std::string texts = textsOf(objectNamed(what));
    return texts.find(word(words, from + 2, "a text")) != std::string::npos ? "" : "it says \"" + texts + "\"";
  }
  const std::string actual = valueNamed(what).text();
  return compare(actual, relation, word(words, from + 2, "a value")) ? "" : "it is " + actual;
}

void Tour::window(const Words& words) {
  resize(static_cast<int>(number(words, 1, "width and height")),
         static_cast<int>(number(words, 2, "width and height")));
}

void Tour::resize(int width, int height) {
  program_.resize(width, height);
  // Gives the widgets three frames to take their new places.
  pass(3 * kFrame);
}

void Tour::expect(const Words& words) {
  const std::string wrong = failure(words, 1);
  if (!wrong.empty()) throw std::runtime_error(wrong);
}

void Tour::await(const Words& words) {
  std::string wrong;
  // Looks before the first frame passes, so a condition that already holds costs no time. The
  // seconds are those of the frames, and the message tells what was wrong at the last look.
  for (double waited = 0; waited < kLongestWait; waited += kFrame) {
    wrong = failure(words, 1);
    if (wrong.empty()) return;
    pass(kFrame);
  }
  throw std::runtime_error(fmt::format("after {} seconds {}", kLongestWait, wrong));
}

void Tour::set(const Words& words) {
  const Value value = valueNamed(word(words, 1, "a value of the game"));
  // Written into the copy, the new value would be lost with it.
  if (value.copy) throw std::runtime_error("this value can only be looked at");
  setFromText(*value.type, value.place, word(words, 2, "its new value"));
}

void Tour::call(const Words& words) {
  const std::string& operation = word(words, 2, "an operation");
  // The rest is optional: an operation without a fourth word gets an empty argument.
  const Argument argument = words.size() > 3 ? Argument(words[3]) : Argument();
  if (!objectNamed(word(words, 1, "an object")).call(operation, argument))
    throw std::runtime_error("nobody there has it");
}
