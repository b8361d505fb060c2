#include "engine/platform/all_cores.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <thread>
#include <vector>

void onAllCores(std::size_t count, const std::function<void(std::size_t)>& deed) {
  std::atomic<std::size_t> next = 0;
  const auto work = [&] {
    for (std::size_t number = next++; number < count; number = next++) deed(number);
  };
  // The caller is one of those who work.
  const std::size_t workers = std::min<std::size_t>(std::thread::hardware_concurrency(), count);
  std::vector<std::future<void>> hands;
  for (std::size_t hand = 1; hand < workers; ++hand) hands.push_back(std::async(std::launch::async, work));
  work();
  for (auto& hand : hands) hand.get();
}
