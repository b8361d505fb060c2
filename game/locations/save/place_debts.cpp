/*
 * Keeps quest messages that are to be sent later, and mirrors their texts in the saved game at
 * each change. New debts enter through owe; at the beginning of a turn payingDebts sends those
 * whose time has come, and the other paying methods pick theirs by sender or by due time. Each
 * payment goes through payDebts, and the first call of debts() brings in what an earlier run has
 * left.
 */
#include "game/locations/save/place_debts.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <vector>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/core/names/map_scenes.h"
#include "game/core/saving/json_helper.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"

namespace {

constexpr const char* kDebtsKey = "PlaceDebts";
// Marks a debt read from the saved game, where neither sender nor time is stored. No clock reaches
// it, so it waits for payThoseOfLastRun, or for payAll in a place.
constexpr double kWhenPlaceStands = std::numeric_limits<double>::infinity();

struct Debt {
  QuestRuntime::Sender sender;
  std::string message;
  double due = kWhenPlaceStands;  // in game time
};

// In the order in which they were made.
PerRun<std::vector<Debt>> openDebts;
PerRun<bool> areDebtsRead;

std::vector<Debt>& debts() {
  if (std::exchange<bool>(areDebtsRead, true)) return openDebts;
  for (std::string& message : readRecord(kDebtsKey, std::vector<std::string>(), JsonHelper::FromJson<std::string>))
    openDebts.push_back({nullptr, std::move(message)});
  return openDebts;
}

void storeDebts() {
  if (SavedGame::isClosed()) return;
  if (debts().empty()) return PlayerPrefsExtend::DeleteKey(kDebtsKey);
  std::vector<std::string> messages;
  for (const Debt& debt : debts()) messages.push_back(debt.message);
  PlayerPrefsExtend::SetString(kDebtsKey, JsonHelper::ToJson(messages));
}

// They are struck off before anybody hears of them, since a listener may make new ones or leave the place.
template <class IsDue>
void payDebts(IsDue isDue) {
  std::vector<Debt> paid;
  std::ranges::copy_if(debts(), std::back_inserter(paid), isDue);
  if (paid.empty()) return;
  std::erase_if(debts(), isDue);
  storeDebts();
  // Debts due at 12, 10 and 12 go out as 10, 12, 12, the equal ones in the order they were made.
  std::ranges::stable_sort(paid, {}, &Debt::due);
  for (const Debt& debt : paid) QuestRuntime::sendComposite(debt.sender, debt.message);
}

const FrameSystem payingDebts(Turn::Begin, [] {
  if (!openDebts.empty()) payDebts([](const Debt& debt) { return debt.due <= time().now(); });
});

}  // namespace

void PlaceDebts::owe(const QuestRuntime::Sender& sender, std::string message, float seconds) {
  debts().push_back({sender, std::move(message), time().now() + seconds});
  storeDebts();
}

void PlaceDebts::owe(const QuestRuntime::Sender& sender, std::string message) {
  // Far off but finite: the sum stays below kWhenPlaceStands, so payAll sends this debt on the map
  // too, though the clock does not get there.
  owe(sender, std::move(message), std::numeric_limits<float>::max());
}

bool PlaceDebts::takeBack(std::string_view message) {
  // Strikes off the first of several equal messages; the others stay owed.
  const auto debt = std::ranges::find(debts(), message, &Debt::message);
  if (debt == debts().end()) return false;
  debts().erase(debt);
  storeDebts();
  return true;
}

bool PlaceDebts::isOwed(std::string_view message) {
  return std::ranges::count(debts(), message, &Debt::message) > 0;
}

void PlaceDebts::payThoseOf(const Component& sender) {
  payDebts([&](const Debt& debt) { return debt.sender.component() == &sender; });
}

// On the map nobody would hear of what is still to be told in a place.
void PlaceDebts::payAll() {
  const bool isInPlace = !SceneFiles::isMap(scenes().active().name());
  payDebts([&](const Debt& debt) { return isInPlace || debt.due != kWhenPlaceStands; });
}

void PlaceDebts::payThoseOfLastRun() {
  payDebts([](const Debt& debt) { return debt.due == kWhenPlaceStands; });
}
