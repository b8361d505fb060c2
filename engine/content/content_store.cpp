#include "engine/content/content_store.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/object_reader.h"
#include "engine/core/per_run.h"

REGISTER(Asset)

namespace {

constexpr const char* kClassMember = "class";  // no field can be called so
constexpr const char* kTemplateFolder = "templates/";

PerRun<std::unique_ptr<ContentStore>> store;

bool isTree(std::string_view file) {
  return file.ends_with(".json");
}

std::string lastPart(std::string_view file) {
  const std::string_view path = withoutExtension(file);
  return std::string(path.substr(path.rfind('/') + 1));
}

}  // namespace

ContentStore& ContentStore::current() {
  if (!store) store = std::make_unique<ContentStore>();
  return *store;
}

ContentStore::ContentStore() : sets_{ContentFiles::ofTheGame()} {}

std::vector<std::string> ContentStore::find(std::string_view path) const {
  const std::string clean = contentPath(path);
  for (const std::string& wanted : {clean, kTemplateFolder + clean}) {
    for (const std::string_view name : {std::string_view(wanted), withoutExtension(wanted)}) {
      for (const auto& set : sets_) {
        if (auto files = set->named(name); !files.empty()) return files;
      }
    }
  }
  return {};
}

std::optional<std::string> ContentStore::read(std::string_view file) const {
  for (const auto& set : sets_) {
    if (auto text = set->read(file)) return text;
  }
  return std::nullopt;
}

std::vector<std::string> ContentStore::files() const {
  std::vector<std::string> all;
  for (const auto& set : sets_) {
    const auto files = set->all();
    all.insert(all.end(), files.begin(), files.end());
  }
  std::sort(all.begin(), all.end());
  all.erase(std::unique(all.begin(), all.end()), all.end());
  return all;
}

std::optional<std::string> ContentStore::text(std::string_view path) const {
  const auto files = find(path);
  return files.empty() ? std::nullopt : read(files.front());
}

std::optional<ContentValue> ContentStore::parse(std::string_view path, std::string& file) const {
  const auto files = find(path);
  const auto found = std::find_if(files.begin(), files.end(), isTree);
  if (found == files.end()) return std::nullopt;
  file = *found;
  const auto text = read(file);
  if (!text) return std::nullopt;
  ParsedContent parsed = parseContent(*text);
  if (!parsed.fault.empty()) ContentReader(file).fault({.line = parsed.faultLine}, parsed.fault);
  return std::move(parsed.value);
}

std::vector<Referable*> ContentStore::at(std::string_view path) {
  std::vector<Referable*> found;
  for (const std::string& file : find(path)) {
    if (Referable* thing = load(file)) found.push_back(thing);
  }
  return found;
}

std::vector<Referable*> ContentStore::below(std::string_view folder) {
  std::vector<std::string> files;
  for (const auto& set : sets_) {
    const auto more = set->below(contentPath(folder));
    files.insert(files.end(), more.begin(), more.end());
  }
  std::sort(files.begin(), files.end());
  files.erase(std::unique(files.begin(), files.end()), files.end());

  std::vector<Referable*> found;
  for (const std::string& file : files) {
    if (Referable* thing = load(file)) found.push_back(thing);
  }
  return found;
}

Referable* ContentStore::load(const std::string& file) {
  if (!isTree(file)) return nullptr;
  const auto [known, isNew] = stored_.try_emplace(file);
  Stored& stored = known->second;
  if (!isNew) return stored.get();

  std::string found;
  auto tree = parse(file, found);
  if (!tree || !tree->is(ContentValue::Kind::Record)) return nullptr;
  if (const auto read = ContentFolder::readerOf(file)) {
    stored = read(file, *tree);
    if (auto* asset = dynamic_cast<Asset*>(stored.get())) label(*asset, file);
    return stored.get();
  }
  if (tree->member(kClassMember)) {
    loadAsset(file, *tree, stored);
  } else {
    loadTemplate(file, *tree, stored);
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
  std::unique_ptr<Referable> thing(info && info->isA(classOf<Asset>()) ? info->createAsset() : nullptr);
  auto* asset = dynamic_cast<Asset*>(thing.get());
  if (!asset) return reader.fault(name, fmt::format("there is no asset class \"{}\"", name.text));

  label(*asset, file);
  stored = std::move(thing);
  std::erase_if(from.entries, [](const ContentValue& entry) { return entry.name == kClassMember; });
  // The fields lie where the class itself begins, which is where its most derived object does.
  reader.readFields(*info, dynamic_cast<void*>(asset), from);
  reader.setReferences();
  guarded("onLoaded", asset, [&] { asset->onLoaded(); });
}

// References are set when the tree can be found already, since two templates may name each other.
void ContentStore::loadTemplate(const std::string& file, const ContentValue& from, Stored& stored) {
  ObjectReader reader(file);
  auto object = reader.readObject(from);
  if (!from.member("name")) object->setName(lastPart(file));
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

std::optional<std::string> loadText(std::string_view path) {
  return ContentStore::current().text(path);
}

void readTable(const Type& type, void* table, std::string_view path) {
  std::string file;
  const auto tree = ContentStore::current().parse(path, file);
  if (!tree) return ContentReader(std::string(path)).fault({}, "there is no such table");
  ContentReader reader(file);
  reader.read(type, table, *tree);
  reader.setReferences();
}
