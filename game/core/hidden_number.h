#pragma once

#include <string>

#include "engine/text/numbers.h"
#include "game/core/crypt.h"

// The password of all hidden numbers, another one in each run.
const std::string& keyOfHiddenNumbers();

// A number that stands in memory only under a cipher, so that nobody finds his gold there and doubles it.
template <class T>
class HiddenNumber {
 public:
  operator T() const { return valueOf<T>(Corvane::Crypt::Decrypt(text_, keyOfHiddenNumbers())); }
  HiddenNumber& operator=(T value) {
    text_ = Corvane::Crypt::Encrypt(toText(value), keyOfHiddenNumbers());
    return *this;
  }

 private:
  std::string text_;
};
