/*
 * Reads terms and their translations from text files and answers with the text in the current
 * language. Lookups go through find, which tries the current language, then English, then gives
 * nothing, so that textOr can put in the caller's words. localisation() makes the object on first
 * use and has to read the texts before it sets the stored language, because setLanguage takes only
 * a language that a text has been read in. New texts and a change of language both raise changed.
 */
#include "engine/localisation/localisation.h"

#include <algorithm>
#include <array>
#include <unordered_set>

#include "engine/content/content_reader.h"
#include "engine/content/content_store.h"
#include "engine/core/per_run.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"

namespace {

constexpr std::string_view kTextFolder = "texts/";
constexpr std::string_view kFirstLanguage = "English";
constexpr std::string_view kExtension = ".txt";
constexpr std::string_view kLanguageKey = "Language";  // belongs to the device, not to the saved game
constexpr std::array<std::string_view, 4> kRightToLeft = {"Persian", "فارسی", "العربية", "עברית"};

// An escape is taken as a pair from left to right, so two backslashes and an n give one backslash
// and an n, not a line break. An unknown escape, or a backslash at the very end, stays as it is
// written.
std::string withoutEscapes(std::string_view text) {
  if (text.find('\\') == std::string_view::npos) return std::string(text);
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    const char next = text[i] == '\\' && i + 1 < text.size() ? text[i + 1] : '\0';
    if (next != 'n' && next != 's' && next != '\\') {
      result += text[i];
      continue;
    }
    result += next == 'n' ? '\n' : next == 's' ? ' ' : '\\';
    ++i;
  }
  return result;
}

std::string_view withoutRegion(std::string_view language) {
  return trimmed(language.substr(0, language.find('(')));
}

}  // namespace

void Localisation::addSource(std::string_view path) {
  const ContentStore& content = ContentStore::current();
  // The folder is what stands before the last slash, "texts" for "texts/menu.txt"; the test of the
  // whole path then narrows its files down.
  for (const std::string& file : content.files(path.substr(0, path.rfind('/')))) {
    if (file.starts_with(path) && file.ends_with(kExtension)) addText(content.text(file).value_or(""), file);
  }
}

void Localisation::addText(std::string_view content, const std::string& file) {
  Translations* current = nullptr;
  // The texts that this call has set. A second one for the same term and language is a fault and
  // the first stays, while one from an earlier call is replaced. The addresses, like current, stay
  // valid because neither map moves its elements when others are added.
  std::unordered_set<const std::string*> written;
  int number = 0;
  for (std::size_t start = 0, end; start < content.size(); start = end + 1) {
    // Without a last line break find gives npos, which is cut to the size, so that the last line
    // is read too.
    end = std::min(content.find('\n', start), content.size());
    ++number;
    const std::string_view line = content.substr(start, end - start), text = trimmed(line);
    if (text.empty() || text.starts_with('#')) continue;

    // A line that starts at the margin is a term; its translations are indented.
    if (text.data() == line.data()) {
      const auto [entry, isNew] = translations_.try_emplace(std::string(text));
      // A term that an earlier file has named keeps its entry and its place in the list.
      if (isNew) terms_.push_back(entry->first);
      current = &entry->second;
      continue;
    }
    // Only the first colon divides, so a text may have colons of its own.
    const size_t colon = text.find(':');
    if (!current || colon == std::string_view::npos) {
      ContentReader(file).fault({.line = number}, "expected \"Language: text\" below a term");
      continue;
    }
    const std::string language(trimmed(text.substr(0, colon)));
    std::string& translation = (*current)[language];
    if (!written.insert(&translation).second) {
      ContentReader(file).fault({.line = number}, "the term has two texts in " + language);
      continue;
    }
    if (std::ranges::find(languages_, language) == languages_.end()) languages_.push_back(language);
    translation = withoutEscapes(trimmed(text.substr(colon + 1)));
  }
  changed();
}

std::optional<std::string> Localisation::find(std::string_view term) const {
  const auto text = find(term, language_);
  return text ? text : find(term, kFirstLanguage);
}

std::optional<std::string> Localisation::find(std::string_view term, std::string_view language) const {
  const auto entry = translations_.find(term);
  if (entry == translations_.end()) return {};
  const auto translation = entry->second.find(language);
  // An empty text counts as none, so a language with nothing after its colon falls back to
  // English.
  if (translation == entry->second.end() || translation->second.empty()) return {};
  return translation->second;
}

std::string Localisation::textOr(std::string_view term, std::string_view fallback) const {
  return find(term).value_or(std::string(fallback));
}

std::string Localisation::filled(std::string_view text, const Parameters& parameters) const {
  std::string result;
  while (!text.empty()) {
    const size_t open = text.find("{[");
    // Without an opening mark close is npos too, so one test ends the loop for either, and the
    // rest is added below it.
    const size_t close = open == std::string_view::npos ? open : text.find("]}", open);
    if (close == std::string_view::npos) break;
    result += text.substr(0, open);

    const auto value = parameters.find(text.substr(open + 2, close - open - 2));
    // A name without a value keeps its marks. What is put in is not searched again, as the text
    // goes on behind the closing mark.
    result += value == parameters.end() ? std::string(text.substr(open, close + 2 - open)) : textOrTerm(value->second);
    text.remove_prefix(close + 2);
  }
  return result += text;
}

std::vector<std::string> Localisation::terms(std::string_view category) const {
  // The slash keeps "Inventory" from finding a term like "InventoryHelp/Title".
  const std::string start = std::string(category) + "/";
  std::vector<std::string> result;
  std::ranges::copy_if(terms_, std::back_inserter(result),
                       [&](const std::string& term) { return term.starts_with(start); });
  return result;
}

bool Localisation::rightToLeft() const {
  return std::ranges::find(kRightToLeft, withoutRegion(language_)) != kRightToLeft.end();
}

std::optional<std::string> Localisation::matchingLanguage(std::string_view name) const {
  // The exact name goes first, or another region of the same language that was read earlier would
  // win.
  if (std::ranges::find(languages_, name) != languages_.end()) return std::string(name);
  const auto same = [&](const std::string& language) { return withoutRegion(language) == withoutRegion(name); };
  const auto found = std::ranges::find_if(languages_, same);
  if (found == languages_.end()) return {};
  return *found;
}

bool Localisation::setLanguage(std::string_view name) {
  if (std::ranges::find(languages_, name) == languages_.end()) return false;
  // Choosing the current language again succeeds, but stores nothing and doesn't raise changed.
  if (language_ == name) return true;
  language_ = name;
  storedSettings().setText(kLanguageKey, name);
  changed();
  return true;
}

Localisation& localisation() {
  static PerRun<std::unique_ptr<Localisation>> texts;
  if (!texts) {
    texts = std::make_unique<Localisation>();
    texts->addSource(kTextFolder);
    // A stored language that no text has any more is refused, and the default stays.
    texts->setLanguage(storedSettings().getText(kLanguageKey, texts->language()));
  }
  return *texts;
}
