#include <gtest/gtest.h>

#include "engine/core/component.h"

class Namesake : public Component {};
namespace Abroad {
class Namesake : public Component {};
}  // namespace Abroad

REGISTER(Abroad::Namesake)
REGISTER(Namesake)
REGISTER(Namesake)

TEST(Reflection, AClassIsFoundByItsExactNameAndKnownOnce) {
  EXPECT_EQ(ClassInfo::find("Namesake"), &classOf<Namesake>());
  EXPECT_EQ(ClassInfo::find("Abroad::Namesake"), &classOf<Abroad::Namesake>());
  EXPECT_EQ(std::ranges::count(ClassInfo::all(), &classOf<Namesake>()), 1);
}
