/*
 * Creates the password on first request; the start vector generated with it is dropped.
 */
#include "game/core/saving/hidden_number.h"

#include "engine/core/per_run.h"

const std::string& keyOfHiddenNumbers() {
  static PerRun<std::string> key;
  if (key.empty()) {
    std::string startVector;
    Corvane::Crypt::GenerateKeyIV(key, startVector);
  }
  return key;
}
