/*
 * Keeps the list of unfinished payments in memory and in the stored settings, and settles each by
 * what the payment service answers. LoadTransaction() reads the list back at the start,
 * AddTransaction() puts a new payment on it, and CheckTransactions() sends a request for each and
 * passes the answers to CheckTransaction(). A payment leaves the list on a final status alone, so
 * a failed request or an unfinished payment is simply asked about again in the next pass. Each
 * change of the list by a new or a settled payment is written out at once.
 */
#include "game/store/payment/web_pay_transactions.h"

#include <algorithm>
#include <cmath>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"
#include "engine/web/web.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/store/payment/web_pay_payment_info.h"
#include "game/store/payment/web_pay_sdk.h"

namespace PaltrixWebPaySDK {
namespace {

// Sums are compared as floats, so they may differ by less than the smallest real difference, 0.01.
constexpr float kHalfAKopeck = 0.005f;

// "id=product=price", where older entries have no price.
std::optional<Transaction> readEntry(std::string_view entry) {
  const std::vector<std::string> parts = split(entry, "=");
  if (parts.size() < 2 || trimmed(parts[0]).empty() || trimmed(parts[1]).empty()) return std::nullopt;
  // The parts were escaped when written, so an "=" or ";" inside an id doesn't split the entry.
  // "a=b" gives a payment without a price, "a=b=299" one of 299.
  return Transaction{urlUnescaped(parts[0]), urlUnescaped(parts[1]),
                     parts.size() > 2 ? fromText<float>(parts[2]) : std::nullopt};
}

std::string entryOf(const Transaction& transaction) {
  const std::string entry = urlEscaped(transaction.ID) + "=" + urlEscaped(transaction.Item);
  return transaction.price ? entry + "=" + shortestText(*transaction.price) : entry;
}

// The price goes to the checkout's page in its address, where anybody can change it.
bool isPaidInFull(const Transaction& transaction, const WebPayPaymentInfo& info) {
  if (!info.amount || !transaction.price) return true;
  const auto paid = fromText<float>(info.amount->value);
  // For a price of 299, "299.00" in roubles passes. "298.99" is off by 0.01 and fails, as do
  // another currency and a value that is no number.
  return info.amount->currency == kCurrency && paid && std::abs(*paid - *transaction.price) < kHalfAKopeck;
}

std::optional<WebPayPaymentInfo> readAnswer(const WebAnswer& answer) {
  try {
    // A failed request is thrown as a RecordError too, so that it ends like an unreadable answer:
    // a warning, and no verdict on the payment.
    if (answer.error() != WebError::None) throw RecordError(answer.message());
    return fromJson<WebPayPaymentInfo>(answer.body());
  } catch (const RecordError& error) {
    logWarning("<b>WebPaySDK:</b> No word of a payment: {}", error.what());
    return std::nullopt;
  }
}

}  // namespace

WebPayTransactionsManager::WebPayTransactionsManager(const WebPaySDKSettings& settings, const std::string& privateKey)
    : settings_(settings), _authorizationHeader("Basic " + toBase64(settings.shopId + ":" + privateKey)) {}

void WebPayTransactionsManager::LoadTransaction() {
  constexpr std::string_view kKey = PlayerPrefsExtend::kWebPaymentsKey;
  const auto stored = storedSettings().value(kKey);
  // Whatever can't be read is put aside before it is lost, because the next SaveTransaction()
  // overwrites the whole value with the payments that were understood.
  if (stored && !std::holds_alternative<std::string>(*stored)) storedSettings().keepAside(kKey, "it is no text");
  for (const std::string& entry : split(storedSettings().getText(kKey), ";")) {
    const auto transaction = readEntry(entry);
    // An empty entry is no damage: it is what an empty list or a stray ";" leaves behind.
    if (!transaction && !entry.empty()) storedSettings().keepAside(kKey, "a payment lacks its id or its product");
    if (transaction && std::ranges::count(_transactions, *transaction) == 0) _transactions.push_back(*transaction);
  }
}

void WebPayTransactionsManager::SaveTransaction() const {
  std::vector<std::string> entries;
  // The whole list is written anew each time, so an entry that has left the list also leaves the
  // device.
  for (const Transaction& transaction : _transactions) entries.push_back(entryOf(transaction));
  storedSettings().setText(PlayerPrefsExtend::kWebPaymentsKey, join(entries, ";"));
  SavedGame::askForSave();
}

void WebPayTransactionsManager::AddTransaction(const Transaction& transaction) {
  if (trimmed(transaction.ID).empty() || trimmed(transaction.Item).empty())
    return logError("Incorrect transaction\nID:{} Item:{}", transaction.ID, transaction.Item);
  // One payment pays for one product, however often a page names it.
  if (std::ranges::count(_transactions, transaction.ID, &Transaction::ID) > 0) return;
  logInfo("Added transaction\nID:{} Item:{}", transaction.ID, transaction.Item);
  _transactions.push_back(transaction);
  SaveTransaction();
}

WebAnswer WebPayTransactionsManager::GetRequest(const Transaction& transaction) const {
  // The id was cut out of a page's address, so it is escaped before it becomes part of another.
  return web().get(settings_.apiUrl + "/v3/payments/" + urlEscaped(transaction.ID), {},
                   {.timeOut = settings_.answerSeconds, .headers = {{"Authorization", _authorizationHeader}}});
}

Routine WebPayTransactionsManager::CheckTransactions() {
  // A copy, because payments can join or leave the list while the routine waits. One that joins
  // meanwhile is asked about in the next pass.
  const std::vector<Transaction> asked = _transactions;
  std::vector<WebAnswer> answers;
  // Every request is sent before the first is awaited, so one slow answer doesn't put off the
  // sending of the others.
  for (const Transaction& transaction : asked) answers.push_back(GetRequest(transaction));
  for (std::size_t place = 0; place < asked.size(); ++place) {
    co_await answers[place];
    CheckTransaction(asked[place], answers[place]);
  }
}

void WebPayTransactionsManager::CheckTransaction(const Transaction& transaction, const WebAnswer& answer) {
  // An answer counts only if it names the very payment that was asked about.
  const auto info = readAnswer(answer);
  // Goods that come to a game which is no longer saved would be lost.
  if (!info || info->id != transaction.ID || SavedGame::isClosed()) return;
  const bool hasSucceeded = info->status == "succeeded";
  // Any other status means that the payment is still under way, and it stays on the list.
  if (!hasSucceeded && info->status != "canceled") return;
  if (hasSucceeded && !isPaidInFull(transaction, *info))
    return logError("<b>WebPaySDK:</b> Payment {} is not of the price of {}", transaction.ID, transaction.Item);

  // The payment leaves the list before the event, so that handlers which look at Transactions() no
  // longer find it. The reference stays good, as it points into the copy held by
  // CheckTransactions().
  std::erase(_transactions, transaction);
  SaveTransaction();
  (hasSucceeded ? TransactionSucceededEvent : TransactionCanceledEvent)(transaction);
}

}  // namespace PaltrixWebPaySDK
