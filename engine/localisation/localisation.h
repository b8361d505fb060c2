#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/event.h"

// What the game says, in every language it speaks. The code names terms ("Inventory/Broken_Title"); text files hold
// each term with its translations:
//
//   # A comment.
//   Inventory/Broken_Title
//     English: Broken
//     Русский: Сломано
//
// "\n" in a text is a line break and "\s" a blank that would otherwise be cut off at an end.
class Localisation {
 public:
  using Parameters = std::map<std::string, std::string, std::less<>>;

  // Reads the text files of the game's content below a folder, or one of them. Later sources win. What is wrong is
  // logged with its file and line, and the rest is read.
  void addSource(std::string_view path);
  void addText(std::string_view content, const std::string& file);

  // The translation into the current or a named language, or none: the caller chooses what to show instead.
  std::optional<std::string> find(std::string_view term) const;
  std::optional<std::string> find(std::string_view term, std::string_view language) const;
  std::string textOr(std::string_view term, std::string_view fallback) const;
  std::string textOrTerm(std::string_view term) const { return textOr(term, term); }

  // Replaces every "{[name]}" that has a value. A value that is itself a term is translated first.
  std::string filled(std::string_view text, const Parameters& parameters) const;

  const std::vector<std::string>& terms() const { return terms_; }  // in the order in which they were read
  std::vector<std::string> terms(std::string_view category) const;  // those that begin with "category/"

  const std::vector<std::string>& languages() const { return languages_; }
  const std::string& language() const { return language_; }
  bool rightToLeft() const;
  // The language of that name, whatever region the names give: "Português" finds "Português (Brasil)".
  std::optional<std::string> matchingLanguage(std::string_view name) const;
  bool setLanguage(std::string_view name);  // false if there is no such language; the choice is remembered
  Event<> changed;                          // another language, or more texts

 private:
  using Translations = std::map<std::string, std::string, std::less<>>;  // language → text
  struct TermHash {
    using is_transparent = void;
    size_t operator()(std::string_view term) const { return std::hash<std::string_view>()(term); }
  };

  std::unordered_map<std::string, Translations, TermHash, std::equal_to<>> translations_;
  std::vector<std::string> terms_;
  std::vector<std::string> languages_;
  std::string language_ = "English";
};

// The texts of this run, in the language that the player chose last.
Localisation& localisation();
