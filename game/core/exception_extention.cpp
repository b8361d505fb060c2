/*
 * Throws a reported failure anew from a routine, so that the caller goes on undisturbed.
 */
#include "game/core/exception_extention.h"

#include <stdexcept>

#include "engine/core/scene.h"

REGISTER(ExceptionExtention)

namespace {

const std::string kLine(31, '_');

}  // namespace

ExceptionExtention& ExceptionExtention::Instance() {
  if (!instance_) instance_ = &createObject("").add<ExceptionExtention>();
  return *instance_;
}

void ExceptionExtention::ShowException(const std::string& mess, const std::exception& ex) {
  ExceptionExtention& self = Instance();
  self.start(self.raiseAgain(kLine + "\n" + mess + "\n" + ex.what()));
}

// Takes the message by value: the routine goes on after ShowException has returned and its
// temporary string is gone.
Routine ExceptionExtention::raiseAgain(std::string message) {
  co_await nextFrame();
  throw std::runtime_error(message);
}
