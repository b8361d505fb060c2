#pragma once

#include <span>
#include <string_view>

#include "game/quest_scenes/scripts/script_table.h"

class QuestScript;

namespace QuestScripts {

// What the operands of a word name.
enum class Takes {
  Objects,
  Parts,  // "Door.BoxCollider", "Door.Open"; without the dot, of the script's own object
  Quests,
  Steps,  // "Main_Camp/Owen"; without the slash, of the script's own quest
  States,
  Terms,
  Templates,
  Operations,
  Texts,
  Number,
  Flag,
  Rows,
  Items,   // a record of amounts
  Values,  // any other record
};

// What a word does to the row that it stands in.
enum class Role { Test, Deed, After, Cutscene, Ask, Do, Then, First, Unless, Else, Once, Stop };

// A word that rows may use. A new one is a function and a line, in `questions.cpp` or `deeds.cpp`.
struct Verb {
  std::string_view name;
  Takes takes;
  Role role = Role::Deed;
  bool (*holds)(const QuestScript& script, const Operand& operand) = nullptr;
  void (*act)(QuestScript& script, const Operands& operands) = nullptr;
};

std::span<const Verb> testVerbs();
std::span<const Verb> deedVerbs();
std::span<const Verb> flowVerbs();

}  // namespace QuestScripts
