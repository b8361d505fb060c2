#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/maths/colour.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory {

// How a value of an item acts on the character who uses or wears it.
ENUM(ActionEffect, Add, AddExperience, Restore, Decrease)

struct StatLevel {
  float experienceRequired = 0;
  float maxValue = 0;

  FIELDS(experienceRequired, maxValue)
};

// What a stat is: health, damage, the price of a thing. There is one for each; they stand in content/items/stats.json.
class StatDefinition : public Asset {
 public:
  int ID = 0;
  std::string statName;
  std::string category = "Default";
  bool showInUI = true;
  std::string valueStringFormat = "{0}";
  Colour color = Colour(1, 1, 1);
  std::string icon;
  float baseValue = 0;
  float maxValue = 100;
  int startLevel = 0;
  bool autoProgressLevels = true;
  std::vector<StatLevel> levels;
  ActionEffect effect = ActionEffect::Restore;  // of the values that items have of it, unless they say another

  std::string statNameKeyLocalize() const { return "Stats_Name/" + statName; }
  std::string statNameLocalize() const;
  std::string ToString(float value) const;  // as items show it

  FIELDS(ID, statName, category, showInUI, valueStringFormat, color, icon, baseValue, maxValue, startLevel,
         autoProgressLevels, levels, effect)
};

}  // namespace Framework::Inventory
