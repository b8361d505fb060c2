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
    if (rest[end] == '"') quoted = !quoted;
    if (rest[end] == ',' && !quoted) break;
  }
  const std::string_view member = rest.substr(0, end);
  rest.remove_prefix(std::min(end + 1, rest.size()));
  return member;
}

}  // namespace

Enumeration::Enumeration(std::string_view name, std::string_view members) : name_(name) {
  std::int64_t next = 0;
  while (!members.empty()) {
    std::string_view member = trimmed(takeMember(members));
    if (member.empty()) continue;

    const auto identifierEnd = member.find_first_of(" =(");
    std::string text(member.substr(0, identifierEnd));
    if (const auto marker = member.find("AS("); marker != std::string_view::npos) {
      const auto open = member.find('"', marker);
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

std::string Enumeration::text(std::int64_t value) const {
  const auto found =
      std::find_if(members_.begin(), members_.end(), [&](const Member& member) { return member.value == value; });
  return found == members_.end() ? std::to_string(value) : found->text;
}

std::optional<std::int64_t> Enumeration::find(std::string_view text) const {
  text = trimmed(text);
  if (text.empty()) return std::nullopt;
  for (const Member& member : members_) {
    if (member.text == text) return member.value;
  }
  for (const Member& member : members_) {
    if (equalsIgnoringCase(member.text, text)) return member.value;
  }
  return fromText<std::int64_t>(text);
}
