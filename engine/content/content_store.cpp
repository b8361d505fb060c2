/*
 * Finds content by path across several sets of files and turns each JSON file into one asset or
 * object that is kept for later calls. The way runs from a path through find to load, which parses
 * the file and picks an asset class, a folder's reader or a template. Things are stored before
 * their references are set, because resolving those may lead back into load. Below the store, free
 * functions give access to the current one, and tables are read straight into memory without being
 * stored.
 */
#include "engine/content/content_store.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/content/content.h"
#include "engine/content/object_reader.h"
#include "engine/core/per_run.h"

REGISTER(Asset)

namespace {

constexpr const char* kClassMember = "class";  // no field can be called so
constexpr const char* kTemplateFolder = "templates/";

PerRun<std::unique_ptr<ContentStore>> theStore;

bool isTree(std::string_view file) {
  return file.ends_with(".json");
}

std::string lastPart(std::string_view file) {
  const std::string_view path = withoutExtension(file);
  // Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole path is taken.
  // "items/Axe.json" gives "Axe".
  return std::string(path.substr(path.rfind('/') + 1));
}

}  // namespace

ContentStore& ContentStore::current() {
  if (!theStore) theStore = std::make_unique<ContentStore>();
  return *theStore;
}

ContentStore::ContentStore() : sets_{ContentFiles::ofTheGame()} {}

// Templates are also found without their folder, and a name may end like an extension: "Cave 2.0".
std::vector<ContentStore::File> ContentStore::findIn(const std::shared_ptr<ContentFiles>& files,
                                                     std::string_view path) {
  const std::string clean = contentPath(path);
  // "Chest" is tried as it stands and then as "templates/Chest". Each is tried whole before its
  // ending is cut, so "Cave 2.0" finds "Cave 2.0.json" and not "Cave 2.json". The first try that
  // finds files ends the search.
  for (const std::string& wanted : {clean, kTemplateFolder + clean}) {
    for (const std::string_view name : {std::string_view(wanted), withoutExtension(wanted)}) {
      std::vector<File> found;
      for (std::string& file : files->named(name)) found.push_back({files, std::move(file)});
      if (!found.empty()) return found;
    }
  }
  return {};
}

std::vector<ContentStore::File> ContentStore::find(std::string_view path) const {
  for (const auto& set : sets_) {
    // The first set with a match hides all later ones, even if they hold the path with another
    // extension.
    if (auto found = findIn(set, path); !found.empty()) return found;
  }
  return {};
}

std::vector<std::string> ContentStore::files(std::string_view folder) const {
  // Sorts the names and drops those that several sets share. Scene indices rest on this order.
  std::set<std::string> all;
  for (const auto& set : sets_) {
    const auto names = set->below(contentPath(folder));
    all.insert(names.begin(), names.end());
  }
  return {all.begin(), all.end()};
}

std::optional<std::string> ContentStore::text(std::string_view path) const {
  const auto files = find(path);
  if (files.empty()) return std::nullopt;
  return files.front().read();
}

std::optional<ContentValue> ContentStore::parse(std::string_view path, std::string& file) const {
  const auto files = find(path);
  // A path without extension may match a picture as well as a JSON file; only the latter can be
  // parsed. The caller's file name is left alone when there is none.
  const auto found = std::find_if(files.begin(), files.end(), [](const File& file) { return isTree(file.name); });
  if (found == files.end()) return std::nullopt;
  file = found->name;
  return parse(*found);
}

ContentValue ContentStore::parse(const File& file) {
  ParsedContent parsed = parseContent(file.read());
  // The fault is noted here and the value is handed on all the same, so callers still have to
  // check its kind.
  if (!parsed.fault.empty()) ContentReader(file.name).fault({.line = parsed.faultLine}, parsed.fault);
  return std::move(parsed.value);
}

std::vector<Referable*> ContentStore::below(std::string_view folder) {
  std::vector<File> found;
  for (const std::string& name : files(folder)) {
    // Each name came out of one of these sets, so an owner is sure to be found. The first one
    // wins, as in find.
    const auto owner = std::find_if(sets_.begin(), sets_.end(), [&](const auto& set) { return set->has(name); });
    found.push_back({*owner, name});
  }
  return load(found);
}

std::vector<Referable*> ContentStore::at(std::string_view path, const std::shared_ptr<ContentFiles>& files) {
  return files ? load(findIn(files, path)) : std::vector<Referable*>();
}

std::vector<Referable*> ContentStore::load(const std::vector<File>& files) {
  std::vector<Referable*> found;
  for (const File& file : files) {
    if (Referable* thing = load(file)) found.push_back(thing);
  }
  return found;
}

Referable* ContentStore::load(const File& file) {
  if (!isTree(file.name)) return nullptr;
  // The entry is made before the file is read. A file that fails keeps its empty entry and isn't
  // read or reported again, and one that is reached again through its own references doesn't load
  // without end. Loading may add further entries while this one is in use, so the container must
  // not move its values.
  const auto [known, isNew] = stored_.try_emplace(file);
  Stored& stored = known->second;
  if (!isNew) return stored.get();

  ContentValue tree = parse(file);
  if (!tree.is(ContentValue::Kind::Record)) return nullptr;
  // The class member comes first: a file that names its class is read as that asset even inside a
  // folder with a reader of its own.
  if (tree.member(kClassMember)) {
    loadAsset(file.name, tree, stored);
  } else if (const auto read = ContentFolder::readerOf(file.name)) {
    stored = read(file.name, tree);
    if (auto* asset = dynamic_cast<Asset*>(stored.get())) label(*asset, file.name);
  } else {
    loadTemplate(file.name, tree, stored);
  }
  return stored.get();
}

void ContentStore::label(Asset& asset, std::string_view file) {
  asset.path_ = withoutExtension(file);
  asset.name_ = lastPart(file);
}

void ContentStore::loadAsset(const std::string& file, ContentValue& from, Stored& stored) {
  ContentReader reader(file);
  const ContentValue name = *from.member(kClassMember);
  const ClassInfo* info = ClassInfo::find(name.text);
  // The class is checked before anything is made. An unknown name, or a class that is no asset,
  // leaves null here and ends in the fault below.
  std::unique_ptr<Referable> thing(info && info->isA(classOf<Asset>()) ? info->createAsset() : nullptr);
  auto* asset = dynamic_cast<Asset*>(thing.get());
  if (!asset) return reader.fault(name, fmt::format("there is no asset class \"{}\"", name.text));

  label(*asset, file);
  // Handed over before its references are set, so that an asset which names this one in turn finds
  // it.
  stored = std::move(thing);
  // No field goes by this name, so readFields would report it as unknown.
  std::erase_if(from.entries, [](const ContentValue& entry) { return entry.name == kClassMember; });
  // The fields lie where the class itself begins, which is where its most derived object does.
  reader.readFields(*info, dynamic_cast<void*>(asset), from);
  reader.setReferences();
  // Runs once the references are set. Where two assets name each other, the one loaded second gets
  // here first and sees the other before its onLoaded.
  guarded("onLoaded", asset, [&] { asset->onLoaded(); });
}

// References are set when the tree can be found already, since two templates may name each other.
void ContentStore::loadTemplate(const std::string& file, const ContentValue& from, Stored& stored) {
  ObjectReader reader(file);
  auto object = reader.readObject(from);
  // A name in the content goes before the file's own.
  if (!from.member("name")) object->setName(lastPart(file));
  // Taken before the move, after which the local pointer is empty.
  Object* root = object.get();
  stored = std::move(object);
  reader.bind({root});
}

Object* loadTemplate(std::string_view path) {
  return loadAsset<Object>(path);
}

std::vector<Referable*> storedAt(std::string_view path) {
  return ContentStore::current().at(path);
}

std::vector<Referable*> storedBelow(std::string_view folder) {
  return ContentStore::current().below(folder);
}

std::vector<Referable*> storedIn(const std::shared_ptr<ContentFiles>& bundle, std::string_view path) {
  return ContentStore::current().at(path, bundle);
}

std::optional<std::string> loadText(std::string_view path) {
  return ContentStore::current().text(path);
}

namespace {

std::vector<const AnyContentTable*>& tables() {
  static std::vector<const AnyContentTable*> all;
  return all;
}

}  // namespace

AnyContentTable::AnyContentTable(std::string path) : path_(std::move(path)) {
  // Only the address goes in, so a table has to stay where it was made.
  tables().push_back(this);
}

const std::vector<const AnyContentTable*>& AnyContentTable::all() {
  return tables();
}

void readTable(const Type& type, void* table, std::string_view path) {
  std::string file;
  const auto tree = ContentStore::current().parse(path, file);
  // With no file to name, the fault goes under the path that was asked for.
  if (!tree) return ContentReader(std::string(path)).fault({}, "there is no such table");
  ContentReader reader(file);
  reader.read(type, table, *tree);
  // There is no holder and there are no roots, so names in a table are looked for among finders
  // and stored things alone.
  reader.setReferences();
}
