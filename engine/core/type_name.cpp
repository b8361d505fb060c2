/*
 * Turns a mangled type name into readable text, or returns it unchanged when the demangler reports
 * a failure.
 */
#include "engine/core/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string readableTypeName(const char* mangled) {
  int status = 0;
  const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(mangled, nullptr, nullptr, &status),
                                                         &std::free);
  return status == 0 ? name.get() : mangled;
}
