/*
 * Works out which classes and scripts of the game are made or placed anywhere, and compares the
 * rest with the names listed in docs/nowhere.md. whatStands() reads the game's code, the
 * registered class information and the content, and fills a Standing with what is known and what
 * is placed. The test then goes both ways: an unplaced name must be listed, and a listed name must
 * be known and unplaced. Code is searched as plain text, not parsed, so a match inside a comment
 * counts too.
 */
#include <gtest/gtest.h>

#include <array>
#include <fstream>
#include <set>

#include "engine/content/asset.h"
#include "engine/content/content_files.h"
#include "engine/content/content_value.h"
#include "engine/core/reflection.h"

// Which classes and scripts can no player meet? docs/nowhere.md tells it, and these tests keep that page true.
namespace {

// The first template argument of a call to one of these counts as placed.
constexpr std::array<std::string_view, 7> kMakers = {"add",        "addPart",      "make",          "make_unique",
                                                     "makeWindow", "showWindowOf", "windowOnDemand"};
// The colon is among the letters so that a qualified name is read in one piece and can then be cut
// after its last colon.
constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_:";

using Names = std::set<std::string, std::less<>>;

std::string textOf(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator<char>(stream), {}};
}

// Without its namespaces.
std::string_view nameAt(std::string_view text, std::size_t at) {
  // From "Map::Tree(" this gives "Tree". A name that runs to the end of the text works too: npos
  // minus at is still more than what is left, and substr stops at the end. Without a colon rfind
  // gives npos, and npos + 1 is 0.
  const std::string_view name = text.substr(at, text.find_first_not_of(kLetters, at) - at);
  return name.substr(name.rfind(':') + 1);
}

// Here end is the place just after the name: for the '<' of "object.add<" the search stops at the
// dot and the answer is "add".
std::string_view nameBefore(std::string_view text, std::size_t end) {
  const std::size_t before = text.find_last_not_of(kLetters, end - 1);
  return nameAt(text, before + 1);
}

void addNamesAfter(std::string_view mark, std::string_view text, Names& names) {
  // The place moves past the mark before the name is read, so each search starts behind the last
  // match and the loop comes to an end.
  for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos;) names.emplace(nameAt(text, at += mark.size()));
}

// In content a class is the name of what it holds, or the text of "class".
void addNamesIn(const ContentValue& value, Names& names) {
  if (value.is(ContentValue::Kind::Record) || value.is(ContentValue::Kind::List)) names.emplace(nameAt(value.name, 0));
  if (value.name == "class") names.emplace(nameAt(value.text, 0));
  for (const ContentValue& entry : value.entries) addNamesIn(entry, names);
}

// What code makes or derives from.
void addNamesInCode(std::string_view code, Names& names) {
  // A base class counts as placed by this alone, as soon as something derives from it publicly.
  addNamesAfter("public ", code, names);
  for (std::size_t at = 0; (at = code.find('<', at)) != code.npos; ++at) {
    if (std::ranges::find(kMakers, nameBefore(code, at)) != kMakers.end()) names.emplace(nameAt(code, at + 1));
  }
}

// Data that a field holds comes with it, and content needn't say its class.
void addNamesOfData(const ClassInfo& holder, Names& names) {
  for (const Field& field : holder.fields()) {
    // Lists are unwrapped until a type without an element is reached, so that a list of lists
    // leads to the class it holds in the end.
    const Type* type = &field.type();
    while (type->element) type = &type->element();
    const ClassInfo* held = type->targetType ? ClassInfo::find(*type->targetType) : nullptr;
    if (held && held->isA(classOf<Asset>())) names.emplace(held->shortName());
  }
}

struct Standing {
  Names known;  // every class and script of the game
  Names placed;

  bool has(const std::string& name) const {
    // Quests leave out what kind of step it is.
    for (const std::string_view kind : {"", "Action", "Condition", "Content"}) {
      // With "Open" placed, "OpenAction" counts as placed too. The empty kind matches the name as
      // it stands.
      if (name.ends_with(kind) && placed.contains(name.substr(0, name.size() - kind.size()))) return true;
    }
    return false;
  }
};

Standing whatStands() {
  Standing standing;
  Names registered;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(contentFolder().parent_path() / "game")) {
    if (!entry.is_regular_file()) continue;
    const std::string code = textOf(entry.path());
    // The line break in the mark leaves out a REGISTER that doesn't start its line, such as the
    // one in a macro's definition.
    addNamesAfter("\nREGISTER(", code, registered);
    addNamesInCode(code, standing.placed);
  }
  for (const ClassInfo* info : ClassInfo::all()) {
    addNamesOfData(*info, standing.placed);
    // An abstract class can't be placed itself, so it is not asked for.
    if (registered.contains(info->shortName()) && !info->isAbstract()) standing.known.emplace(info->shortName());
  }
  const auto content = ContentFiles::ofTheGame();
  for (const std::string& file : content->all()) {
    if (!file.ends_with(".json")) continue;
    // A script is known by its file's name without the ending. Its content is still read below,
    // for the classes it names.
    if (file.starts_with("scripts/")) standing.known.insert(std::filesystem::path(file).stem());
    addNamesIn(parseContent(*content->read(file)).value, standing.placed);
  }
  return standing;
}

TEST(StandingNowhere, ThePageNamesWhateverNoPlaceHas) {
  Names listed;
  // A row of the page's table starts with a bar and a backquote, and the name ends at the closing
  // backquote.
  addNamesAfter("\n| `", textOf(contentFolder().parent_path() / "docs/nowhere.md"), listed);
  const Standing standing = whatStands();
  EXPECT_GT(standing.known.size(), listed.size());

  for (const std::string& name : standing.known) {
    if (standing.has(name) || listed.contains(name)) continue;
    ADD_FAILURE() << name << " stands nowhere: give it a place, or a line in docs/nowhere.md that says why it has none";
  }
  for (const std::string& name : listed) {
    if (standing.known.contains(name) && !standing.has(name)) continue;
    ADD_FAILURE() << name << " stands in the game now, or is gone: take its line out of docs/nowhere.md";
  }
}

}  // namespace
