#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/content.h"

// Content that arrives while the game goes on, a few files a frame, and the letting go of what can be made again.

struct StoredLoading {
  std::string path;
  std::vector<Ref<Referable>> found;
  bool done = false;
};
std::shared_ptr<StoredLoading> loadStoredLater(std::string_view path);

// `const Item* item = (co_await loadLater<Item>("items/Bread")).result();`
template <class T>
class AssetLoading {
 public:
  explicit AssetLoading(std::shared_ptr<StoredLoading> loading) : loading_(std::move(loading)) {}

  bool done() const { return loading_->done; }
  // None when it is missing or of another kind, and until it is there.
  T* result() const {
    for (const auto& stored : loading_->found) {
      if (T* wanted = stored ? storedAs<T>(stored) : nullptr) return wanted;
    }
    return nullptr;
  }

 private:
  std::shared_ptr<StoredLoading> loading_;
};

template <class T>
AssetLoading<T> loadLater(std::string_view path) {
  return AssetLoading<T>(loadStoredLater(path));
}

// Who keeps models, pictures or sounds that can be made again says here how to let go of the unused ones:
//   const Release models(&dropUnusedModels);
class Release {
 public:
  explicit Release(void (*release)());
};

// Lets go of all that between two frames: `co_await releaseUnused()`. Data assets and templates stay, since they carry
// what the game has changed in them.
class Releasing {
 public:
  bool done() const { return *done_; }

 private:
  friend Releasing releaseUnused();
  std::shared_ptr<bool> done_ = std::make_shared<bool>(false);
};
Releasing releaseUnused();
