#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/core/enumeration.h"
#include "engine/text/date_time.h"
#include "game/core/names/short_names.h"

// The first three are the adventurer's: place and thing are drawn, only the place is, or neither.
ENUM(QuestType, Dynamic, DynamicLocation, Static, TakeItem, Kill_All, Kill_Zikhtel, Kill_Headcrab, Kill_Flush,
     CompleteQuestAdventurer, Craft, GetCoordinates, ShareLoot)
// To be given, locked, accepted, found but not handed in, finished.
ENUM(QuestStatus, In, Out, Agree, TakeItem, Success)
ENUM(QuestStarter, None, Adventurer, Raiders, MrS)
ENUM(QuestGroup, None, Red, Yellow, Green)

// A place to which a task sends the survivor.
struct QuestLocation {
  std::string scene;
  std::string title;  // a term
  int difficulty = 3;

  FIELDS(scene, title, difficulty)
};

// A thing that a task asks for.
struct QuestThing {
  ItemName index{};
  int blueprint = 0;  // the recipe by which the adventurer takes it

  FIELDS(index, blueprint)
};

// What is the same about a task in every game.
struct RadioTaskRow {
  QuestType type = QuestType::Static;
  QuestStarter stater = QuestStarter::Adventurer;
  std::vector<std::string> messages;  // terms, of which one is drawn
  std::string messageShort;
  std::string scene;
  std::optional<ItemName> item;
  std::vector<std::string> enemies;  // whose deaths count
  int count = 0;
  QuestStatus status = QuestStatus::In;
  std::vector<int> unlocks;  // places in the list, once its thing is found
  QuestGroup group = QuestGroup::None;
  int price = 0;  // of skipping it
  int weight = 0;

  FIELDS(type, stater, messages, messageShort, scene, item, enemies, count, status, unlocks, group, price, weight)
};

// The places, things and tasks of content/radio/tasks.json.
class RadioTables : public Asset {
 public:
  static const RadioTables& get();

  std::optional<QuestLocation> location(std::string_view scene) const;
  std::optional<QuestThing> thing(ItemName item) const;

  std::vector<QuestLocation> locations;
  std::vector<QuestThing> items;
  int drawnLocations = 0, drawnItems = 0;  // a `Dynamic` task draws from so many of the first
  std::vector<RadioTaskRow> tasks;

  FIELDS(locations, items, drawnLocations, drawnItems, tasks)
};

// One task as it stands in this game. Each change is stored at once, under keys that end with its place in the list.
class TaskQuestOld {
 public:
  explicit TaskQuestOld(int place);  // as the table has it, with nothing drawn

  const RadioTaskRow& row() const { return RadioTables::get().tasks[place]; }
  QuestType type() const { return row().type; }
  bool isOfRaiders() const { return row().stater == QuestStarter::Raiders; }
  bool isStepOfDeal() const { return type() == QuestType::GetCoordinates || type() == QuestType::ShareLoot; }
  bool isRunning() const { return status == QuestStatus::Agree || status == QuestStatus::TakeItem; }
  bool isListed() const { return isRunning() || (isOfRaiders() && status == QuestStatus::Success); }
  bool asksFor(ItemName kind) const { return item && item->index == kind; }
  int progress() const;  // of what is to be handed over: how many he carries

  void draw();  // whatever the table leaves to chance
  void save() const;
  bool restore();  // false where what is stored names something unknown

  void setStatus(QuestStatus next);
  void setProgress(int done);
  std::optional<DateTime> deadline() const;
  void setDeadline(const DateTime& date) const;
  void putBack();  // to be given again

  int place;
  std::string message;
  std::optional<QuestLocation> location;
  std::optional<QuestThing> item;
  int countFact = 0;
  QuestStatus status;
};
