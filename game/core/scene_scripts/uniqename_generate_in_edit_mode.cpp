/*
 * Numbers the nameless boxes and doors below two parent objects, and clears or logs such names.
 * The templates serve both kinds through nameOf and setName, whose overloads hide that a box has
 * methods for its name and a door a plain field. The Fill and Clear methods only choose type,
 * parent, prefix and list; without a parent no things are found.
 */
#include "game/core/scene_scripts/uniqename_generate_in_edit_mode.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/door_object.h"

REGISTER(UniqenameGenerateInEditMode)

namespace {

using Names = std::vector<std::string>;

std::string nameOf(const BoxTrigger& box) {
  return box.uniqueName();
}
std::string nameOf(const DoorObject& door) {
  return door.uniqueName;
}
void setName(BoxTrigger& box, const std::string& name) {
  box.SetUniqueName(name);
}
void setName(DoorObject& door, const std::string& name) {
  door.uniqueName = name;
}

template <class T>
std::vector<T*> allBelow(const Object* parent, Inactive inactive = Inactive::Skip) {
  return parent ? parent->findAllBelow<T>(inactive) : std::vector<T*>();
}

template <class T>
void fillEmptyNames(const Object* parent, const std::string& beginning, Names& list) {
  // Two of one name would share their saved state.
  const auto isTaken = [taken = allBelow<T>(parent, Inactive::Include)](const std::string& name) {
    // Reads the names at each call, so that one given earlier in the same run counts as taken.
    // Inactive things are in the list too, though the loop below passes them over.
    return std::ranges::any_of(taken, [&](const T* thing) { return nameOf(*thing) == name; });
  };
  // The length is just where counting starts: with 2 entries the first try is loot_3, and if that
  // is taken, loot_4.
  std::size_t number = list.size();
  for (T* thing : allBelow<T>(parent)) {
    if (!nameOf(*thing).empty()) continue;
    std::string name;
    do {
      name = beginning + std::to_string(++number);
    } while (isTaken(name));
    setName(*thing, name);
    list.push_back(name);
  }
}

template <class T>
void clearNames(const Object* parent, Names& list) {
  list.clear();
  // Inactive things are skipped here and keep their names; isTaken steers later numbering round
  // them.
  for (T* thing : allBelow<T>(parent)) setName(*thing, "");
}

}  // namespace

void UniqenameGenerateInEditMode::FillEmptyLootNames() {
  fillEmptyNames<BoxTrigger>(loot, "loot_", lootNameList);
}

void UniqenameGenerateInEditMode::FillEmptyDoorNames() {
  fillEmptyNames<DoorObject>(doors, "door_", doorNameList);
}

void UniqenameGenerateInEditMode::ClearAllLootNames() {
  clearNames<BoxTrigger>(loot, lootNameList);
}

void UniqenameGenerateInEditMode::ClearAllDoorNames() {
  clearNames<DoorObject>(doors, doorNameList);
}

void UniqenameGenerateInEditMode::ShowLootList() {
  for (const BoxTrigger* box : allBelow<BoxTrigger>(loot)) lootNameList.push_back(nameOf(*box));
  // Sorted as text, so loot_10 comes before loot_2.
  std::ranges::sort(lootNameList);
  for (const std::string& name : lootNameList) logInfo("{}", name);
}
