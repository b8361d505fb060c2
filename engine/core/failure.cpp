/*
 * Logs the exception being handled by throwing it again to learn its type. Call it only inside a
 * catch block: elsewhere the bare throw ends the program.
 */
#include "engine/core/failure.h"

#include <exception>
#include <typeinfo>

#include "engine/core/log.h"
#include "engine/core/ref.h"
#include "engine/core/type_name.h"

void reportFailure(std::string_view action, const Referable* owner) {
  const std::string name = owner ? readableTypeName(typeid(*owner).name()) : "the game";
  try {
    throw;
  } catch (const std::exception& failure) {
    logError("{}, {}: {}", name, action, failure.what());
  } catch (...) {
    logError("{}, {}: an unknown failure", name, action);
  }
}
