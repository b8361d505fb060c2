#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/content/asset.h"
#include "engine/content/content_value.h"
#include "engine/core/dictionary.h"

// The scripts by which a scene tells its piece of the story, as content/scripts/README.md describes them.
namespace QuestScripts {

struct Verb;

// What a word speaks of. Where the word takes a record, each member is one, with its value.
struct Operand {
  std::string name;
  ContentValue value{};
};
using Operands = std::vector<Operand>;

// One member of a row: `"show": ["Cage", "Marina"]`.
struct Word {
  const Verb* verb = nullptr;
  Operands operands;
  std::vector<std::vector<Word>> rows;  // of a word that holds rows of its own
};
using Row = std::vector<Word>;
using Rows = std::vector<Row>;

ENUM(Moment, Create, Enable, Start, Change, Use, Death, On, Talk, Enter, Stay, Leave, Operation)

// When some rows are played.
struct Occasion {
  Moment moment = Moment::Operation;
  std::string subject;  // the message, the tag of who comes, or the operation's name
  Rows rows;
};

// What stands for a field's name in the rows: one text, or several.
using Fields = Dictionary<std::string, std::vector<std::string>>;
std::vector<std::string> textsOf(const ContentValue& from);

// One file below content/scripts/. It goes by its name alone, whatever its folder.
class ScriptTable : public Asset {
 public:
  static ScriptTable* find(std::string_view name);

  const Rows* operation(std::string_view called) const;
  // Of all rows, also those inside others.
  std::vector<const Word*> words() const;

  Fields fields;
  std::vector<Occasion> occasions;
};

}  // namespace QuestScripts
