/*
 * Expands the rows of a series into ready quests. `read` goes through the groups, their rows and
 * the group's patterns; for each pair of row and pattern, `questFor` copies the pattern's tree,
 * has the row write its values over the "$names", and reads the result as a quest file. Faults go
 * to the reader, and the loops go on with the next pair, so one bad row doesn't cost the rest of
 * the series.
 */
#include "quest_runtime/quest_series.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <span>

#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "engine/text/numbers.h"
#include "quest_runtime/quest_file.h"

REGISTER(QuestRuntime::QuestSeries)

namespace QuestRuntime {

namespace {

constexpr const char* kGroupsOfSeries = "series";

// An absent member gives an empty span, so callers can loop without a check. The span points into
// the record, which has to outlive it.
std::span<const ContentValue> entriesOf(const ContentValue& record, std::string_view member) {
  const ContentValue* list = record.member(member);
  return list ? std::span(list->entries) : std::span<const ContentValue>();
}

// One row of a series. What it has no column for, its group says, or else the file.
struct SeriesRow {
  const ContentValue* valueOf(std::string_view name) const {
    const auto columns = entriesOf(file, "columns");
    // A name that is no column gives `columns.size()`, and a short row ends before its last
    // columns; the check below catches both. With columns "id" and "count" and the single cell
    // "Bamboo", "count" is at place 1, which is not below min(2, 1), so the group is asked and
    // then the file.
    const auto place =
        static_cast<std::size_t>(std::ranges::find(columns, name, &ContentValue::text) - columns.begin());
    if (place < std::min(columns.size(), cells.entries.size())) return &cells.entries[place];
    return group.member(name) ? group.member(name) : file.member(name);
  }

  // A name is letters and digits, so "$id_Title" is the id with an ending. Standing alone it may be a number.
  void writeInto(ContentValue& pattern) const {
    for (ContentValue& entry : pattern.entries) writeInto(entry);
    std::string& text = pattern.text;
    for (auto sign = text.find('$'); sign != text.npos; sign = text.find('$', sign)) {
      // In "$id_Title" the underscore ends the name, so `end` is 3 and "id" is looked up.
      auto end = sign + 1;
      while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
      const ContentValue* value = valueOf(text.substr(sign + 1, end - sign - 1));
      if (!value) return reader.fault(cells, fmt::format("nothing says what {} is", text.substr(sign, end - sign)));
      // The whole text is one name, so the value replaces the entry itself and keeps its kind: a
      // number stays a number instead of turning into text.
      if (end - sign == text.size()) return takeOver(pattern, *value);
      const std::string word = value->isWhole ? toText(value->whole) : value->text;
      text.replace(sign, end - sign, word);
      // Goes on behind the inserted word. A "$" within a value is therefore not taken for a name,
      // and a value that contains its own name can't loop forever.
      sign += word.size();
    }
  }

  // The value comes as a copy, because the cell it was taken from is needed again for the next
  // pattern. The place keeps its own name, by which its record finds it, and its own line.
  static void takeOver(ContentValue& place, ContentValue value) {
    value.name = place.name;
    value.line = place.line;
    place = std::move(value);
  }

  // References only, so a row must not outlive the call for which `read` makes it.
  ContentReader& reader;
  const ContentValue& file;
  const ContentValue& group;
  const ContentValue& cells;
};

struct QuestPattern {
  std::unique_ptr<Quest> questFor(const SeriesRow& row) const {
    // A copy, since the next row needs the pattern with its "$names" still in it.
    ContentValue written = tree;
    row.writeInto(written);
    auto quest = readQuest(file, written);
    // The file is the same for each row of a pattern, so the quest is named by its id instead.
    quest ? quest->setName(quest->id) : row.reader.fault(row.cells, fmt::format("this row does not fit {}", file));
    return quest;
  }

  std::string file;
  ContentValue tree;
};

std::vector<QuestPattern> patternsOf(const ContentValue& group, ContentReader& reader) {
  std::vector<QuestPattern> patterns;
  for (const ContentValue& name : entriesOf(group, "patterns")) {
    std::string file;
    if (auto tree = ContentStore::current().parse(QuestSeries::kPatterns + name.text, file)) {
      patterns.push_back({file, std::move(*tree)});
    } else {
      // Reported and skipped; the group's other patterns still make their quests.
      reader.fault(name, fmt::format("there is no pattern \"{}\"", name.text));
    }
  }
  return patterns;
}

}  // namespace

bool QuestSeries::isOne(const ContentValue& file) {
  return file.member(kGroupsOfSeries) != nullptr;
}

std::unique_ptr<QuestSeries> QuestSeries::read(const std::string& file, const ContentValue& from) {
  ContentReader reader(file);
  auto series = std::make_unique<QuestSeries>();
  for (const ContentValue& group : entriesOf(from, kGroupsOfSeries)) {
    const std::vector<QuestPattern> patterns = patternsOf(group, reader);
    // Needs no early exit: without patterns or rows the loops below have nothing to run over.
    if (patterns.empty() || !group.member("rows")) reader.fault(group, "\"patterns\" and \"rows\" are needed");
    for (const ContentValue& cells : entriesOf(group, "rows")) {
      for (const QuestPattern& pattern : patterns) {
        // Two rows and two patterns give the first row in both patterns, then the second row in
        // both.
        if (auto quest = pattern.questFor({reader, from, group, cells})) series->quests_.push_back(std::move(quest));
      }
    }
  }
  return series;
}

std::vector<Quest*> questsBelow(const std::string& folder) {
  std::vector<Quest*> all = loadAssets<Quest>(folder);
  for (const QuestSeries* series : loadAssets<QuestSeries>(folder)) {
    // The series keeps owning these quests, so the pointers are good only as long as it is.
    for (const auto& quest : series->quests()) all.push_back(quest.get());
  }
  return all;
}

}  // namespace QuestRuntime
