#pragma once

#include <string>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"

namespace SubscriptionSystem {

// One row of the ledger.
struct LedgerEvent {
  int64_t S = 0;  // its number, given when it is written
  int64_t T = 0;  // seconds since 1970
  std::string K;  // kind
  std::string P;  // product
  std::string R;  // tells it from others of its kind and product
  std::string D;  // detail: "key=value;key=value"

  FIELDS(S, T, K, P, R, D)
};

struct SubscriptionLedgerData {
  int V = 1;                               // of the form
  int64_t N = 0;                           // the last number given
  Dictionary<std::string, int64_t> First;  // when each product first ran
  std::vector<LedgerEvent> E;

  FIELDS(V, N, First, E)
};

// What has happened to the player's subscriptions, for the support to read in a copy of his game. When it is full the
// least important rows go first.
class SubscriptionLedger {
 public:
  static constexpr const char* DEFAULT_KEY = "SubscriptionLedgerKey";
  static constexpr std::size_t MAX_EVENTS = 200;
  static constexpr const char *KIND_BUY = "buy", *KIND_PERIOD = "per", *KIND_ONE_TIME = "ot", *KIND_DAY = "day",
                              *KIND_DRAIN = "drain", *KIND_REMOVED = "rm";
  static constexpr const char* CHANNEL_SERVER = "srv";

  void Load();  // one that can't be read is kept aside
  // False for a row that is there already.
  bool Append(LedgerEvent row);
  // Writes the rows that were appended into the stored settings.
  void Flush();

  const SubscriptionLedgerData& Data() const { return data_; }

 private:
  void Trim();

  SubscriptionLedgerData data_;
  std::vector<LedgerEvent> pending_;
};

}  // namespace SubscriptionSystem
