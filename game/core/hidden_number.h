#pragma once

#include <string>

#include "engine/core/per_run.h"
#include "engine/text/numbers.h"
#include "game/core/crypt.h"

// A number that stands in memory only under a cipher, so that nobody finds his gold there and doubles it.
template <class T>
class HiddenNumber {
 public:
  operator T() const { return valueOf<T>(Corvane::Crypt::Decrypt(text_, key())); }
  HiddenNumber& operator=(T value) {
    text_ = Corvane::Crypt::Encrypt(toText(value), key());
    return *this;
  }

 private:
  static const std::string& key();

  std::string text_;
};
