/*
 * Checks that work spread over the cores runs once for each number, that zero items call nothing,
 * and that an exception reaches the caller.
 */
#include "engine/platform/all_cores.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

namespace {

TEST(AllCores, DoEverythingOnceAndTellWhatWentWrong) {
  std::vector<int> done(1000);
  // Each call writes its own element, so the counters need no lock.
  onAllCores(done.size(), [&](std::size_t number) { ++done[number]; });
  EXPECT_EQ(done, std::vector<int>(1000, 1));

  onAllCores(0, [](std::size_t) { FAIL(); });
  EXPECT_THROW(onAllCores(8,
                          [](std::size_t number) {
                            if (number == 5) throw std::out_of_range("no fifth");
                          }),
               std::out_of_range);
}

}  // namespace
