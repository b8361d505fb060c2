#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"
#include "game/core/names/short_names.h"
#include "game/core/names/tier.h"
#include "game/core/scene_name.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/loot_generator_settings.h"

// The ladder that the survivor climbs: content/story/chapters.json. The README beside it tells what a row promises.

// A main quest, and what it pays.
struct StoryStep {
  std::string quest;
  SceneName place = SceneName::_Unknow;  // where it ends
  int experience = 0;
  Dictionary<ItemName, int> items;
  std::vector<Ref<Framework::Inventory::CraftingBlueprint>> plans;

  FIELDS(quest, place, experience, items, plans)
};

// How strong the enemies of a rank are, in multiples of their templates.
struct VeteranStrength {
  Tier rank = Tier::None;
  float health = 1;
  float blows = 1;

  FIELDS(rank, health, blows)
};

// A stretch of the story, with the gear and the enemies that suit each other in it.
struct Chapter {
  std::string id;  // the diary's
  std::string name;
  int level = 1;                     // at its first quest
  Dictionary<ItemName, int> gear;    // what he has by then; his weapon stands first
  Dictionary<ItemName, int> parcel;  // what the camp sends after a death
  std::vector<ItemName> makes;       // what he will want to make
  Ref<LootGeneratorSettings> loot;
  std::vector<std::string> enemies;  // templates of those who are a fair fight
  std::string boss;                  // and of one who is not
  std::vector<VeteranStrength> veterans;
  std::vector<StoryStep> quests;

  FIELDS(id, name, level, gear, parcel, makes, loot, enemies, boss, veterans, quests)
};

const std::vector<Chapter>& chapters();
// The last one that begins at or below that level.
const Chapter& chapterAtLevel(int level);
// The one that his story has come to, for side quests bring levels, but no gear. It is that of his level where the
// story is not known, or ahead of it.
const Chapter& chapterOfHisGear();
// Of what lies about in the chapter, one or two things that its recipes need.
LootGeneratorSettings* spoilsOf(const Chapter& chapter);
// Both are none for a quest that is not of the main line.
const Chapter* chapterOfQuest(std::string_view id);
const StoryStep* stepOfQuest(std::string_view id);
// Whether he has come to its end.
bool isStoryTold();
