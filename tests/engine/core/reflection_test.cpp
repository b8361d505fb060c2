/*
 * Checks class lookup by qualified name, a repeated registration that leaves one entry, and
 * whether a type is known to hold references.
 */
#include <gtest/gtest.h>

#include "engine/core/component.h"

class Namesake : public Component {};
namespace Abroad {
class Namesake : public Component {};
}  // namespace Abroad

// Holds its own kind, so a walk over its field types comes back to Branch and has to stop there
// without missing leaf.
struct Branch {
  std::vector<Branch> branches;
  Ref<Object> leaf;
  FIELDS(branches, leaf)
};

REGISTER(Abroad::Namesake)
REGISTER(Namesake)
REGISTER(Namesake)

TEST(Reflection, AClassIsFoundByItsExactNameAndKnownOnce) {
  EXPECT_EQ(ClassInfo::find("Namesake"), &classOf<Namesake>());
  EXPECT_EQ(ClassInfo::find("Abroad::Namesake"), &classOf<Abroad::Namesake>());
  EXPECT_EQ(std::ranges::count(ClassInfo::all(), &classOf<Namesake>()), 1);
}

TEST(Reflection, ReferencesAreFoundInRecordsThatHoldTheirOwnKind) {
  EXPECT_TRUE(typeOf<Branch>().holdsReferences());
  EXPECT_TRUE(typeOf<std::vector<Branch>>().holdsReferences());
  EXPECT_FALSE(typeOf<std::vector<Vector3>>().holdsReferences());
}
