#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>

namespace {

constexpr std::uintptr_t kLargePage = 2 << 20;
constexpr int kForAGame = 512 << 20;

// The system clears each page of memory when it is first used. With the usual ones of 4 KB that takes a third of the
// time in which a scene is loaded, so every program asks for large ones before it begins. What it doesn't use costs
// nothing, and what it gives back stays with it.
bool takeLargePages() {
#ifdef __GLIBC__
  // Each thread would otherwise get a heap of its own, and every heap keeps up to 64 MB for good. With a single one for
  // all, the threads that help to load a home wait for each other.
  mallopt(M_ARENA_MAX, 2);
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 2 * kForAGame - 1);
  mallopt(M_TOP_PAD, kForAGame);
  const auto end = [] { return reinterpret_cast<std::uintptr_t>(sbrk(0)); };
  const std::uintptr_t first = (end() + kLargePage - 1) / kLargePage * kLargePage;
  void* volatile something = std::malloc(kLargePage);  // the heap grows now
  std::free(something);
  mallopt(M_TOP_PAD, kLargePage);
  if (end() > first) return madvise(reinterpret_cast<void*>(first), end() - first, MADV_HUGEPAGE) == 0;
#endif
  return false;
}

const bool hasLargePages = takeLargePages();

}  // namespace
