#include "engine/platform/all_cores.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <thread>
#include <vector>

namespace {

// For less than that a thread isn't worth its beginning: in play only a few things change at a time.
constexpr std::size_t kLeastShare = 4;

}  // namespace

void onAllCores(std::size_t count, const std::function<void(std::size_t)>& deed) {
  std::atomic<std::size_t> next = 0;
  const auto work = [&] {
    for (std::size_t number = next++; number < count; number = next++) deed(number);
  };
  // The caller works, too. Should the system have no more threads to give, he does it all.
  const std::size_t workers = std::min<std::size_t>(std::thread::hardware_concurrency(), count / kLeastShare);
  std::vector<std::future<void>> hands;
  for (std::size_t hand = 1; hand < workers; ++hand) hands.push_back(std::async(work));
  work();
  for (auto& hand : hands) hand.get();
}
