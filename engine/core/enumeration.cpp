/*
 * Reads the member list of an enum, given as source text, into pairs of text and number, and looks
 * them up in both directions. The constructor cuts the list at its commas and counts values as the
 * language does. Lookups go through search(), which tries the members of the source first and asks
 * the further ones only when none of those fits.
 */
#include "engine/core/enumeration.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

namespace {

// Takes the text up to the next comma that stands outside a quoted text.
std::string_view takeMember(std::string_view& rest) {
  bool quoted = false;
  std::size_t end = 0;
  for (; end < rest.size(); ++end) {
    // A stored text such as "Bed, large" may contain commas, which must not end the member.
    if (rest[end] == '"') quoted = !quoted;
    if (rest[end] == ',' && !quoted) break;
  }
  const std::string_view member = rest.substr(0, end);
  // The last member has no comma behind it, so the cut is limited to what is left. "None, Home"
  // gives "None" and leaves " Home".
  rest.remove_prefix(std::min(end + 1, rest.size()));
  return member;
}

}  // namespace

Enumeration::Enumeration(std::string_view name, std::string_view members) : name_(name) {
  // "None, Home = 4, Cave2" gets 0, 4 and 5: an explicit value restarts the count.
  std::int64_t next = 0;
  while (!members.empty()) {
    std::string_view member = trimmed(takeMember(members));
    // A comma followed by blanks at the end of the list leaves an empty member.
    if (member.empty()) continue;

    const auto identifierEnd = member.find_first_of(" =(");
    std::string text(member.substr(0, identifierEnd));
    if (const auto marker = member.find("AS("); marker != std::string_view::npos) {
      const auto open = member.find('"', marker);
      // Runs from the first quote behind the marker to the last one in the member, so Cave2
      // AS("Cave 2.0") is stored as Cave 2.0.
      text = member.substr(open + 1, member.rfind('"') - open - 1);
    }
    // The value may stand before or behind the stored text.
    if (const auto equals = member.find('='); equals != std::string_view::npos) {
      const std::string_view value = trimmed(member.substr(equals + 1));
      next = fromText<std::int64_t>(value.substr(0, value.find(' '))).value_or(next);
    }
    members_.push_back({std::move(text), next++});
  }
}

const std::vector<Enumeration::Member>& Enumeration::members() const {
  return further_ ? further_->after(members_) : members_;
}

std::int64_t Enumeration::nextFree() const {
  std::int64_t next = 0;
  for (const Member& member : members()) next = std::max(next, member.value + 1);
  return next;
}

template <class Fits>
const Enumeration::Member* Enumeration::search(Fits fits) const {
  const auto own = std::find_if(members_.begin(), members_.end(), fits);
  if (own != members_.end()) return &*own;
  if (!further_) return nullptr;
  const std::vector<Member>& all = members();
  // Skips the members already tried. This relies on after() returning the source's members first,
  // in full.
  const auto found = std::find_if(all.begin() + static_cast<std::ptrdiff_t>(members_.size()), all.end(), fits);
  return found == all.end() ? nullptr : &*found;
}

std::string Enumeration::text(std::int64_t value) const {
  const Member* found = search([&](const Member& member) { return member.value == value; });
  return found ? found->text : std::to_string(value);
}

std::optional<std::int64_t> Enumeration::find(std::string_view text) const {
  text = trimmed(text);
  if (text.empty()) return std::nullopt;
  // An exact match wins over one that differs in case, even when the latter was declared earlier.
  if (const Member* exact = search([&](const Member& member) { return member.text == text; })) return exact->value;
  if (const Member* like = search([&](const Member& member) { return equalsIgnoringCase(member.text, text); }))
    return like->value;
  // A number is accepted even if no member has it; other text gives none.
  return fromText<std::int64_t>(text);
}
