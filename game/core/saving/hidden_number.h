#pragma once

#include <string>
#include <type_traits>

#include "engine/text/numbers.h"
#include "game/core/saving/crypt.h"

// The password of all hidden numbers, another one in each run.
const std::string& keyOfHiddenNumbers();

// A number that stands in memory only under a cipher, so that nobody finds his gold there and doubles it.
template <class T>
class HiddenNumber {
 public:
  operator T() const { return valueOf<T>(Corvane::Crypt::Decrypt(text_, keyOfHiddenNumbers())); }
  HiddenNumber& operator=(T value) {
    text_ = Corvane::Crypt::Encrypt(exactText(value), keyOfHiddenNumbers());
    return *this;
  }

 private:
  // All digits of a fraction: a rich survivor pays what a thing costs, not what seven digits leave of it.
  static std::string exactText(T value) {
    if constexpr (std::is_floating_point_v<T>) return shortestText(value);
    return toText(value);
  }

  std::string text_;
};
