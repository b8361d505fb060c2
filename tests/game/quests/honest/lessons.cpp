#include <fstream>

#include "engine/content/content_files.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_ui.h"
#include "game/environment/terminal/pc_lock_button_view.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/story_objects.h"
#include "tests/game/quests/honest/story_player.h"

namespace Lessons {

namespace {

// With what an earlier deed has brought.
void mend(StoryPlayer& he, const std::string& broken) {
  he.use(broken);
  he.live(2);  // some think it over first
  if (!Framework::General::UI::isOpen<Corvane::Inventory::RepairUI>()) return;
  Corvane::Inventory::RepairUI::Instance->Repair();
  he.live(1);
  he.closeWindows();
}

// What follows a deed's word: a name, which may hold blanks, and whole numbers at its end.
struct Detail {
  explicit Detail(std::string text) : name(std::move(text)) {
    while (const auto number = fromText<int>(name.substr(name.rfind(' ') + 1))) {
      numbers.insert(numbers.begin(), *number);
      name.erase(name.rfind(' ') == name.npos ? 0 : name.rfind(' '));
    }
  }

  int amount() const { return numbers.empty() ? 1 : numbers.front(); }
  ItemName item() const {
    if (const auto known = parseEnum<ItemName>(name)) return *known;
    throw std::runtime_error(name + " is no item");
  }
  Object& thing() const {
    if (Object* found = findObject(name)) return *found;
    throw std::runtime_error("there is no " + name + " in " + HonestPlayer::here());
  }

  std::string name;
  std::vector<int> numbers;
};

using Deed = std::function<void(StoryPlayer& he, const Detail& what)>;

// He knows every terminal's word, and presses the line of that number in its menu.
void hack(StoryPlayer& he, const Detail& terminal) {
  he.use(terminal.name);
  for (const char* step : {"LogIn", "RightWord"}) {
    Object* button = findObject(step);
    if (button && button->activeInScene()) button->find<Button>()->tap(), he.live(2);
  }
  const auto lines = findEvery<PCLockButtonView>();
  if (terminal.amount() <= std::ssize(lines)) lines[terminal.amount() - 1]->button->tap();
  he.live(3);
}

std::map<std::string, Deed>& deeds() {
  static std::map<std::string, Deed> all = {
      {"go", [](auto& he, auto& what) { he.setOutFor(what.name); }},
      {"leave", [](auto& he, auto&) { he.leave(); }},
      {"ride", [](auto& he, auto& what) { he.rideAway(what.name); }},
      {"walk", [](auto& he, auto& what) { he.walkTo(what.thing().position(), 0.3f); }},
      {"use", [](auto& he, auto& what) { he.use(what.name); }},
      // One that he has emptied is gone when he comes back.
      {"loot",
       [](auto& he, const Detail& what) {
         if (Object* box = findObject(what.name)) he.lootAllOf(*box);
       }},
      {"kill", [](auto& he, auto& what) { he.hunt(what.name); }},
      {"wait", [](auto& he, auto& what) { he.live(what.amount()); }},
      {"tap", [](auto&, const Detail& what) { what.thing().find<Button>()->tap(); }},
      {"hack", &hack},
      {"close", [](auto& he, auto&) { he.closeWindows(); }},
      {"mend", [](auto& he, auto& what) { mend(he, what.name); }},
      {"say", [](auto& he, auto& what) { he.password = what.name; }},
      {"room", [](StoryPlayer& he, auto& what) { he.makeRoom(static_cast<uint32_t>(what.amount())); }},
      {"more", [](auto& he, auto& what) { he.more(what.item(), what.amount()); }},
      {"wear", [](auto& he, auto& what) { he.putOn(what.item()); }},
      {"build", [](auto& he, auto& what) { he.build(what.name, what.numbers.at(0), what.numbers.at(1)); }},
      {"setUp", [](auto& he, auto& what) { he.setUp(what.name); }},
      // Luck has it that this event of the map comes now.
      {"draw", [](auto&, const Detail& what) { QuestsController::Instance->SpawnLocationEvent(what.name); }},
      // Only for what a chapter takes over from those before it.
      {"receive", [](StoryPlayer& he, auto& what) {
         he.receive({{what.item(), what.amount()}});
       }}};
  return all;
}

// "heading: one; another", and remarks behind "#". The entries of one heading in several files add up.
std::map<std::string, std::vector<std::string>> readLessons() {
  std::map<std::string, std::vector<std::string>> all;
  for (const auto& entry : std::filesystem::directory_iterator(contentFolder() / "../tests/story")) {
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      line = trimmed(line.substr(0, line.find('#')));
      if (line.empty()) continue;
      const auto colon = line.find(": ");
      if (colon == line.npos)
        throw std::runtime_error(entry.path().filename().string() + " has no heading in: " + line);
      for (std::string& deed : split(line.substr(colon + 2), "; ")) all[line.substr(0, colon)].push_back(deed);
    }
  }
  return all;
}

}  // namespace

Trick::Trick(const std::string& name, void (*deed)(StoryPlayer& he)) {
  deeds()[name] = [deed](StoryPlayer& he, const Detail&) { deed(he); };
}

const std::vector<std::string>* about(const std::string& heading) {
  static const auto all = readLessons();
  const auto found = all.find(heading);
  return found == all.end() ? nullptr : &found->second;
}

bool perform(StoryPlayer& he, const std::string& heading) {
  const std::vector<std::string>* lesson = about(heading);
  if (!lesson) return false;
  HonestPlayer::Things taken;  // so that he doesn't put the first thing aside when he fetches the second
  const bool isAboutStep = heading.find('/') != heading.npos;
  for (const std::string& line : *lesson) {
    if (isAboutStep && !isStepActive(heading)) break;  // it has come to its end meanwhile
    const auto blank = std::min(line.find(' '), line.size());
    const std::string word = line.substr(0, blank);
    const Detail what{std::string(trimmed(line.substr(blank)))};
    if (word == "have") {
      taken[what.item()] = what.amount();
      he.obtain(taken);
      continue;
    }
    const auto deed = deeds().find(word);
    if (deed == deeds().end()) throw std::runtime_error("he has never heard of: " + line);
    deed->second(he, what);
  }
  return true;
}

}  // namespace Lessons
