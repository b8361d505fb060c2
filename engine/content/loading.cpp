/*
 * Works off queued loadings and requests for release once a frame. Callers get a shared object at
 * once and watch its `done` flag, which is set here when the work is over. Ten queued paths take
 * three frames: four, four and two.
 */
#include "engine/content/loading.h"

#include <deque>

#include "engine/core/run.h"

namespace {

constexpr int kFilesPerFrame = 4;

PerRun<std::deque<std::shared_ptr<StoredLoading>>> loadings;
PerRun<std::vector<std::shared_ptr<bool>>> releases;

std::vector<void (*)()>& releaseSteps() {
  static std::vector<void (*)()> all;
  return all;
}

void proceed() {
  for (int count = 0; count < kFilesPerFrame && !loadings.empty(); ++count) {
    const auto loading = loadings.front();
    // Taken out before it is loaded, so that it is tried only once. The local pointer keeps it
    // alive.
    loadings.pop_front();
    guarded("loading of " + loading->path, nullptr, [&] {
      for (Referable* stored : storedAt(loading->path)) loading->found.emplace_back(stored);
    });
    loading->done = true;
  }

  if (releases.empty()) return;
  // All requests that have gathered share one pass through the steps.
  for (const auto release : releaseSteps()) guarded("release of unused content", nullptr, release);
  for (const auto& done : releases) *done = true;
  releases.clear();
}

const FrameSystem loading(Turn::Begin, &proceed);

}  // namespace

std::shared_ptr<StoredLoading> loadStoredLater(std::string_view path) {
  loadings.push_back(std::make_shared<StoredLoading>(StoredLoading{std::string(path), {}, false}));
  return loadings.back();
}

Release::Release(void (*release)()) {
  releaseSteps().push_back(release);
}

Releasing releaseUnused() {
  Releasing releasing;
  releases.push_back(releasing.done_);
  return releasing;
}
