/*
 * Builds message texts from localised patterns and stored parameters. A notice is also stamped
 * with the time, logged and handed to the inventory's notice display if there is one.
 */
#include "game/inventory/lang_database.h"

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "game/inventory/inventory_manager.h"

REGISTER(Framework::Inventory::LangDatabase)

namespace Framework::Inventory {

std::string InventoryMessage::title() const {
  return formatText(localisation().textOrTerm(_title), parameters);
}

std::string InventoryMessage::message() const {
  return formatText(localisation().textOrTerm(_message), parameters);
}

void InventoryMessage::Show(const std::vector<FormatValue>& param) {
  // An empty list keeps the parameters of an earlier call.
  if (!param.empty()) parameters = param;
}

void InventoryNoticeMessage::Show(const std::vector<FormatValue>& param) {
  // This comes first because message() formats with the stored parameters, for the log below as
  // well.
  InventoryMessage::Show(param);
  time = trustedUtcNow();
  logInfo("Notice: {}", message());
  if (InventoryManager::instance && InventoryManager::instance->notice)
    InventoryManager::instance->notice->AddMessage(*this);
}

}  // namespace Framework::Inventory
