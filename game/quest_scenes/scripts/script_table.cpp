/*
 * Reads script files into ScriptTables and finds a table by the name of its file. The reader
 * splits each heading into occasions and turns each row into words that point at their verbs, so
 * that the shape of the operands is checked while reading and not while playing. Tests and flow
 * code rely on these checks. Rows nest, so reading them and collecting their words are both
 * recursive.
 */
#include "game/quest_scenes/scripts/script_table.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <map>

#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/inventory/items/item_name.h"
#include "game/quest_scenes/scripts/verbs.h"

REGISTER(QuestScripts::ScriptTable)

namespace QuestScripts {

namespace {

using Form = ContentValue::Kind;

constexpr const char* kFolder = "scripts/";

// Maps a script's name to its path, filled by the first search. The transparent comparison allows
// a lookup by string_view without building a string.
PerRun<std::map<std::string, std::string, std::less<>>> pathsByName;

// "scripts/camp/Cage.json" gives "Cage". Without a slash rfind returns npos, and adding 1 wraps to
// 0, so the whole text is used.
std::string_view nameOfFile(std::string_view file) {
  return withoutExtension(file.substr(file.rfind('/') + 1));
}

// The first match counts, in the order tests, deeds, flow, so a name used twice would hide the
// later verb. The pointer leads into the table behind the span, not to the loop's copy, and words
// keep it.
const Verb* verbCalled(std::string_view name) {
  for (const auto verbs : {testVerbs(), deedVerbs(), flowVerbs()}) {
    if (const auto found = std::ranges::find(verbs, name, &Verb::name); found != verbs.end()) return &*found;
  }
  return nullptr;
}

// Items and Values are written as records; whatever has no form of its own is text. Takes::Rows
// does not come here, because readWord handles it earlier.
Form formOf(Takes takes) {
  if (takes == Takes::Number) return Form::Number;
  if (takes == Takes::Flag) return Form::Flag;
  return takes == Takes::Items || takes == Takes::Values ? Form::Record : Form::Text;
}

// Reads one file. A word that is wrong is noted, and takes its whole row out: without its test a deed would always
// happen.
class TableReader : public ContentReader {
 public:
  using ContentReader::ContentReader;

  std::unique_ptr<ScriptTable> readTable(const ContentValue& from) {
    auto table = std::make_unique<ScriptTable>();
    checkNames(from);
    for (const ContentValue& member : from.entries) {
      if (member.name == "fields") {
        for (const ContentValue& field : member.entries) table->fields[field.name] = textsOf(field);
      } else {
        readOccasions(*table, member);
      }
    }
    return table;
  }

 private:
  // "start", "on CageOpened, enter Player"; a name that is no moment is that of an operation.
  void readOccasions(ScriptTable& table, const ContentValue& from) {
    // The rows are read once and copied into each occasion of the heading, so the same word has a
    // different address under each. Code that remembers words by pointer sees them as separate.
    const Rows rows = readRows(from);
    for (const std::string& heading : split(from.name, ", ")) {
      // An upper-case first letter marks an operation. The check for an empty heading must come
      // first, because front() needs a character.
      if (heading.empty() || std::isupper(static_cast<unsigned char>(heading.front()))) {
        table.occasions.push_back({Moment::Operation, heading, rows});
        continue;
      }
      // Without a blank, find returns npos, which is cut to the length. "start" gives 5 and an
      // empty subject; "on CageOpened" gives 2, so the moment becomes "On" and the subject
      // "CageOpened".
      const auto blank = std::min(heading.find(' '), heading.size());
      const auto moment = parseEnum<Moment>(upperCase(heading.substr(0, 1)) + heading.substr(1, blank - 1));
      const std::string subject(trimmed(std::string_view(heading).substr(blank)));
      // Relies on the order of Moment: those before On must stand alone, and On and those after it
      // need a subject. Moving an enumerator across On changes which headings are accepted.
      if (moment && subject.empty() == (*moment < Moment::On)) {
        table.occasions.push_back({*moment, subject, rows});
      } else {
        fault(from, fmt::format("\"{}\" is no occasion, as \"start\" and \"on CageOpened\" are", heading));
      }
    }
  }

  Rows readRows(const ContentValue& from) {
    Rows rows;
    // A single record is treated as a list of one, so a lone row needs no brackets.
    for (const ContentValue& entry : from.is(Form::List) ? std::span(from.entries) : std::span(&from, 1)) {
      if (!entry.is(Form::Record)) fault(entry, "a row is needed, as in { \"show\": \"Cage\" }");
      checkNames(entry);
      Row row;
      const auto isRead = [&](const ContentValue& member) { return readWord(row.emplace_back(), member); };
      // all_of stops at the first refused word, so one row reports at most one wrong word of its
      // own, and the unfinished row is dropped.
      if (std::ranges::all_of(entry.entries, isRead)) rows.push_back(std::move(row));
    }
    return rows;
  }

  bool readWord(Word& word, const ContentValue& from) {
    word.verb = verbCalled(from.name);
    if (!word.verb) return refuse(from, "is no word of a script");
    // Gives true even if inner rows were refused: a faulty row inside a "then" falls out alone and
    // the outer row stays.
    if (word.verb->takes == Takes::Rows) return word.rows = readRows(from), true;

    const Form form = formOf(word.verb->takes);
    // Text may also be a list of texts; the other forms must match exactly.
    if (!from.is(form) && !(form == Form::Text && from.is(Form::List))) return refuse(from, "takes something else");
    if (form != Form::Record) {
      // A number becomes text here and is read back when it is used. A flag yields no texts, so
      // its word has no operands.
      for (std::string& text : textsOf(from)) word.operands.push_back({std::move(text)});
      return true;
    }
    for (const ContentValue& member : from.entries) {
      // Checked here so that hasSome and afterHandOver can dereference parseEnum without asking.
      if (word.verb->takes == Takes::Items && !parseEnum<ItemName>(member.name)) return refuse(member, "is no item");
      word.operands.push_back({member.name, member});
    }
    return true;
  }

  // Returns false so that readWord can report and reject in one statement.
  bool refuse(const ContentValue& at, std::string_view why) {
    fault(at, fmt::format("\"{}\" {}", at.name, why));
    return false;
  }
};

std::unique_ptr<Referable> readScript(const std::string& file, const ContentValue& from) {
  return TableReader(file).readTable(from);
}

const ContentFolder scriptFiles(kFolder, &readScript);

// Depth first: a word comes before the words of its nested rows. The pointers lead into the rows
// themselves and hold only while these are neither moved nor changed.
void collectWords(const Rows& rows, std::vector<const Word*>& all) {
  for (const Row& row : rows) {
    for (const Word& word : row) {
      all.push_back(&word);
      collectWords(word.rows, all);
    }
  }
}

}  // namespace

// Flattens nested values in order: ["a", ["b", 3]] gives "a", "b" and "3". Names of record members
// are dropped, and a value with neither text, number nor entries gives nothing.
std::vector<std::string> textsOf(const ContentValue& from) {
  if (from.is(Form::Number)) return {toText(from.number)};
  if (from.is(Form::Text)) return {from.text};
  std::vector<std::string> texts;
  for (const ContentValue& entry : from.entries) std::ranges::move(textsOf(entry), std::back_inserter(texts));
  return texts;
}

// Only the names are gathered beforehand: a script is read when a scene asks for it.
ScriptTable* ScriptTable::find(std::string_view name) {
  if (pathsByName.empty()) {
    for (const std::string& file : ContentStore::current().files(kFolder)) {
      // emplace keeps the path that came first, so a second file of the same name is reported and
      // cannot be found by that name, even from another folder.
      if (file.ends_with(".json") && !pathsByName.emplace(nameOfFile(file), file).second)
        ContentReader(file).fault({.line = 1}, "another script has this name");
    }
  }
  const auto found = pathsByName.find(name);
  return found == pathsByName.end() ? nullptr : loadAsset<ScriptTable>(withoutExtension(found->second));
}

// The first operation of that name wins. A null result is no error: RowPlayer then tries the
// operation on the script's object.
const Rows* ScriptTable::operation(std::string_view called) const {
  const auto found = std::ranges::find_if(occasions, [&](const Occasion& occasion) {
    return occasion.moment == Moment::Operation && occasion.subject == called;
  });
  return found == occasions.end() ? nullptr : &found->rows;
}

std::vector<const Word*> ScriptTable::words() const {
  std::vector<const Word*> all;
  for (const Occasion& occasion : occasions) collectWords(occasion.rows, all);
  return all;
}

}  // namespace QuestScripts
