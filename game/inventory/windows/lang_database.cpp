/*
 * Turns the stored texts of inventory messages into what the player reads. Title and body take the
 * same path: the term is looked up, and the parameters from the last Show that had any are put in.
 * A notice also notes its time and hands itself to the manager's notice list, if there is one.
 */
#include "game/inventory/windows/lang_database.h"

#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "game/inventory/inventory_manager.h"

REGISTER(Framework::Inventory::LangDatabase)

namespace Framework::Inventory {

namespace {

std::string filled(const std::string& term, const std::vector<FormatValue>& parameters) {
  return formatText(localisation().textOrTerm(term), parameters);
}

}  // namespace

std::string InventoryMessage::title() const {
  return filled(_title, parameters);
}

std::string InventoryMessage::message() const {
  return filled(_message, parameters);
}

void InventoryMessage::Show(const std::vector<FormatValue>& param) {
  // An empty list keeps the values of the call before, so they still fill the texts.
  if (!param.empty()) parameters = param;
}

std::string InventoryNoticeMessage::title() const {
  return filled(_title, parameters);
}

std::string InventoryNoticeMessage::message() const {
  return filled(_message, parameters);
}

void InventoryNoticeMessage::Show(const std::vector<FormatValue>& param) {
  if (!param.empty()) parameters = param;
  // Has to come before AddMessage, which is given this notice with its time already set.
  time = trustedUtcNow();
  InventoryManager* manager = InventoryManager::instance;
  if (manager && manager->notice) manager->notice->AddMessage(*this);
}

}  // namespace Framework::Inventory
