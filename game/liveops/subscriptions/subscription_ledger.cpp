/*
 * Records subscription events in two stages. Append holds new rows in memory and turns away
 * repeats; Flush numbers them, cuts the list to its limit and writes the whole ledger as JSON.
 * Load has to come before the first Flush, which would otherwise replace the stored rows with the
 * few in memory.
 */
#include "game/liveops/subscriptions/subscription_ledger.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/text/strings.h"
#include "game/core/saving/stored_record.h"

namespace SubscriptionSystem {

namespace {

using Ledger = SubscriptionLedger;

// From "ch=store;orig=;tok=" the key "ch" gives "store". A missing key and one without a value
// both give an empty text.
std::string ReadField(std::string_view detail, const std::string& key) {
  for (const std::string& field : split(detail, ";")) {
    if (field.starts_with(key + "=")) return field.substr(key.size() + 1);
  }
  return "";
}

// A period is a gift, follows the one before it, or was paid for in some way. Empty where the row does not tell.
std::string PeriodOrigin(const LedgerEvent& row) {
  const std::string source = ReadField(row.D, "src");
  return source.empty() || source == "gift" || source == "chain" ? source : "paid";
}

bool Same(const LedgerEvent& one, const LedgerEvent& other) {
  if (one.K != other.K || one.P != other.P || one.R != other.R) return false;
  if (one.K != Ledger::KIND_PERIOD) return true;
  // A gift and a paid period that begin at the same second are two rows. A row that does not tell
  // its origin matches either.
  const std::string origin = PeriodOrigin(one), otherOrigin = PeriodOrigin(other);
  return origin.empty() || otherOrigin.empty() || origin == otherOrigin;
}

// What money was paid for is kept longest.
int Weight(const LedgerEvent& row) {
  if (row.K == Ledger::KIND_BUY) return ReadField(row.D, "ch") == Ledger::CHANNEL_SERVER ? 1 : 3;
  if (row.K == Ledger::KIND_PERIOD) return 2;
  return row.K == Ledger::KIND_ONE_TIME || row.K == Ledger::KIND_REMOVED ? 1 : 0;
}

}  // namespace

void SubscriptionLedger::Load() {
  data_ = readRecord(DEFAULT_KEY, SubscriptionLedgerData(), fromJson<SubscriptionLedgerData>);
}

bool SubscriptionLedger::Append(LedgerEvent row) {
  const auto isSame = [&row](const LedgerEvent& other) { return Same(row, other); };
  // Rows not yet flushed are compared too, so a repeat within one change is caught. A refused row
  // uses up no number.
  if (std::ranges::any_of(pending_, isSame) || std::ranges::any_of(data_.E, isSame)) return false;
  pending_.push_back(std::move(row));
  return true;
}

void SubscriptionLedger::Flush() {
  if (pending_.empty()) return;
  for (LedgerEvent& row : std::exchange(pending_, {})) {
    row.S = ++data_.N;
    // First is kept apart from the rows, so trimming does not touch these times.
    if ((row.K == KIND_BUY || row.K == KIND_PERIOD) && !row.P.empty()) data_.First.add(row.P, row.T);
    data_.E.push_back(std::move(row));
  }
  Trim();
  PlayerPrefsExtend::SetString(DEFAULT_KEY, toJson(data_));
}

// Of several rows with the lowest weight, the one nearest the front goes, which is the one written
// earliest.
void SubscriptionLedger::Trim() {
  while (data_.E.size() > MAX_EVENTS) data_.E.erase(std::ranges::min_element(data_.E, {}, &Weight));
}

}  // namespace SubscriptionSystem
