/*
 * Indexes the quests of the content by id, gathers them into named databases and answers lookups
 * from both. The index is built at the first lookup of a run and kept for the rest of it. Quests
 * go in before databases, because the database lists are filtered through the finished index. The
 * constants near the end tie the quest folder and references to quests and databases to the
 * functions that read or find them.
 */
#include "quest_runtime/library.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "engine/core/per_run.h"
#include "quest_runtime/quest_file.h"
#include "quest_runtime/quest_series.h"

namespace QuestRuntime {

namespace {

constexpr const char* kFolder = "quests/";
constexpr const char* kDatabases = "quests/databases";

struct Library {
  std::unordered_map<std::string, Ref<Quest>> quests;  // by id
  std::vector<std::unique_ptr<Database>> databases;
};

PerRun<std::unique_ptr<Library>> theLibrary;

void addQuests(Library& library) {
  for (Quest* quest : questsBelow(kFolder)) {
    // The first quest with an id keeps it. A later one is reported at its own file and stays out
    // of the index.
    const auto [known, isNew] = library.quests.try_emplace(quest->id, quest);
    if (!isNew)
      ContentReader(quest->path() + ".json")
          .fault({.line = 1}, fmt::format("{} has the id \"{}\" too", known->second->name(), quest->id));
  }
}

void addDatabases(Library& library) {
  if (!ContentStore::current().has(kDatabases)) return;
  const auto table = readTable<Dictionary<std::string, std::vector<Ref<Quest>>>>(kDatabases);
  for (const auto& [name, quests] : table) {
    auto database = std::make_unique<Database>();
    database->name = name;
    // Keeps a listed quest only if the index gives back that very quest for its id. Empty
    // references drop out, and so does a quest that lost its id to another.
    std::copy_if(quests.begin(), quests.end(), std::back_inserter(database->quests),
                 [](const auto& quest) { return quest && findQuest(quest->id) == quest; });
    // Quests in the folder named after the database come behind the listed ones, so the lookups by
    // id and by name try the listed ones first.
    for (Quest* quest : questsBelow(kFolder + name)) database->quests.emplace_back(quest);
    library.databases.push_back(std::move(database));
  }
}

const Library& library() {
  if (theLibrary) return *theLibrary;
  // Must be set before it is filled: `addDatabases` calls `findQuest`, which comes back here and
  // has to find the library, with its quests already in, instead of building another one.
  theLibrary = std::make_unique<Library>();
  addQuests(*theLibrary);
  addDatabases(*theLibrary);
  return *theLibrary;
}

// The table of databases and the patterns of series stand among the quests.
std::unique_ptr<Referable> readFile(const std::string& file, const ContentValue& from) {
  if (file.starts_with(kDatabases) || file.starts_with(QuestSeries::kPatterns)) return nullptr;
  // Series share the folder with single quests, so the content of the file decides which reader
  // gets it.
  if (QuestSeries::isOne(from)) return QuestSeries::read(file, from);
  return readQuest(file, from);
}

Referable* questOfFile(const std::string& name) {
  return loadAsset<Quest>(kFolder + name);
}

Referable* databaseNamed(const std::string& name) {
  return findDatabase(name);
}

const ContentFolder files(kFolder, &readFile);
const ReferenceFinder questReferences(typeid(Quest), &questOfFile);
const ReferenceFinder databaseReferences(typeid(Database), &databaseNamed);

}  // namespace

Quest* Database::quest(std::string_view id) const {
  // An empty id matches nothing, not even a quest whose own id is empty.
  const auto found =
      std::find_if(quests.begin(), quests.end(), [&](const auto& quest) { return !id.empty() && quest->id == id; });
  return found == quests.end() ? nullptr : found->get();
}

Quest* Database::questNamed(std::string_view name) const {
  const auto found =
      std::find_if(quests.begin(), quests.end(), [&](const auto& quest) { return quest->name() == name; });
  return found == quests.end() ? nullptr : found->get();
}

Quest* findQuest(const std::string& id) {
  const auto found = library().quests.find(id);
  return found == library().quests.end() ? nullptr : found->second.get();
}

// If two databases share a name, the first in the list wins. The library keeps ownership of what
// is returned.
Database* findDatabase(std::string_view name) {
  const auto all = allDatabases();
  const auto found =
      std::find_if(all.begin(), all.end(), [&](const Database* database) { return database->name == name; });
  return found == all.end() ? nullptr : *found;
}

std::vector<Database*> allDatabases() {
  std::vector<Database*> all;
  for (const auto& database : library().databases) all.push_back(database.get());
  return all;
}

}  // namespace QuestRuntime
