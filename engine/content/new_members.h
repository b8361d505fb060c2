#pragma once

#include <string>
#include <vector>

#include "engine/content/content.h"
#include "engine/core/enumeration.h"

// Members that content adds to an enumeration. Each has a name and, in its record, the number by which saved games know
// it: { "Weapons_Harpoon": { "number": 1250, … } }. Every lookup of the enumeration finds them, too.
//   NewMembers items(enumerationOf(ItemName()), &findItems);  // calls `add` for every record that there is
class NewMembers : public Enumeration::Further, private AnyContentTable {
 public:
  using Members = std::vector<Enumeration::Member>;
  using Find = void (*)(NewMembers& found);
  NewMembers(const Enumeration& enumeration, Find find);

  // The name stands in that member; without one it is the record's own. A record without a number is that of a member
  // which stands in the source, and is passed over.
  void add(const std::string& file, const ContentValue& record, std::string_view nameMember = "");

 private:
  struct Found {
    std::string file;
    std::string name;
    ContentValue number;
  };

  const Members& after(const Members& ofTheSource) override;
  void check() const override { enumeration_.members(); }
  void join(const Found& one, std::int64_t nextFree);

  const Enumeration& enumeration_;
  Find find_;
  std::vector<Found> found_;
  PerRun<Members> all_;
};
