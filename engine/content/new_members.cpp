/*
 * Gathers the members that content adds to an enumeration and joins them to those of the source.
 * This happens at the first lookup: `find_` calls `add` for the records, and only when all are
 * known does `join` check them one by one.
 */
#include "engine/content/new_members.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

constexpr const char* kNumber = "number";
constexpr std::int64_t kLargestNumber = 65535;  // there are tables with a row for each

}  // namespace

NewMembers::NewMembers(const Enumeration& enumeration, Find find)
    : AnyContentTable("new members of " + enumeration.name()), enumeration_(enumeration), find_(find) {
  enumeration.extend(*this);
}

const NewMembers::Members& NewMembers::after(const Members& ofTheSource) {
  if (!all_.empty()) return all_;
  // Set before the search, so that a lookup of the enumeration during `find_` gets the source's
  // members and doesn't start a second search.
  all_ = ofTheSource;
  find_(*this);
  std::int64_t nextFree = enumeration_.nextFree();
  // Looks at all numbers first, so that the one offered in a fault isn't used by a later record:
  // after 1250 it is at least 1251.
  for (const Found& one : found_) nextFree = std::max(nextFree, one.number.whole + 1);
  for (const Found& one : std::exchange(found_, {})) join(one, nextFree);
  return all_;
}

void NewMembers::add(const std::string& file, const ContentValue& record, std::string_view nameMember) {
  const ContentValue* number = record.member(kNumber);
  if (!number) return;
  const ContentValue* name = record.member(nameMember);
  found_.push_back({file, name ? name->text : record.name, *number});
}

void NewMembers::join(const Found& one, std::int64_t nextFree) {
  const std::int64_t number = one.number.whole;
  const auto refuse = [&](const std::string& why) {
    ContentReader(one.file).fault(one.number, fmt::format("{}; {} is free", why, nextFree));
  };
  // A text or a fraction such as 2.5 has a `whole` of 0 and is refused here as well.
  if (number <= 0 || number > kLargestNumber)
    return refuse(fmt::format("{} can't be that of \"{}\"", number, one.name));
  for (const Enumeration::Member& known : all_) {
    if (known.text == one.name) return refuse(fmt::format("that of \"{}\" is {} already", one.name, known.value));
    if (known.value == number) return refuse(fmt::format("{} is that of \"{}\"", number, known.text));
  }
  all_.push_back({one.name, number});
}
