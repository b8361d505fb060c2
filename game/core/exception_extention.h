#pragma once

#include <exception>
#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Lets code that goes on after a failure have it in the log all the same: the failure is raised again a frame later, on
// an object of its own.
class ExceptionExtention : public Component {
 public:
  static ExceptionExtention& Instance();  // made on first use in each scene

  static void ShowException(const std::string& mess, const std::exception& ex);

 private:
  Routine raiseAgain(std::string message);

  static inline PerRun<Ref<ExceptionExtention>> instance_;
};
