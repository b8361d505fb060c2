/*
 * Keeps a balance for each currency and guards the ways to change it. Adding and removing first
 * ask whether the amount is allowed, then work out the new balance and pass it to
 * SetCurrencyAmount, which writes it and raises the event.
 */
#include "game/inventory/collections/currency_holder.h"

#include "engine/core/log.h"

namespace Framework::Inventory {

float CurrencyDecoratorCollection::amount(uint32_t currencyID) const {
  for (const CurrencyDecorator& held : amounts_) {
    if (held.currency && held.currency->ID == currencyID) return held.amount;
  }
  return 0;
}

// Overwrites the entry of that currency or appends one, so each has a single entry; one that falls
// to zero stays in the list.
void CurrencyDecoratorCollection::SetAmount(CurrencyDefinition& currency, float amount) {
  for (CurrencyDecorator& held : amounts_) {
    if (held.currency == &currency) {
      held.amount = amount;
      return;
    }
  }
  amounts_.push_back({&currency, amount});
}

bool CurrencyHolder::CanAddCurrency(uint32_t, float amount) const {
  return canContainCurrencies && amount >= 0;
}

bool CurrencyHolder::CanRemoveCurrency(uint32_t id, float amount) const {
  return amount <= 0 || GetCurrencyByID(id) >= amount;
}

bool CurrencyHolder::AddCurrency(CurrencyDefinition& currency, float amount) {
  if (CanAddCurrency(currency.ID, amount)) return SetCurrencyAmount(currency, GetCurrency(currency) + amount);
  logInfo("Can't add that currency to this colleciton...");
  return false;
}

bool CurrencyHolder::RemoveCurrency(CurrencyDefinition& currency, float amount) {
  return CanRemoveCurrency(currency.ID, amount) && SetCurrencyAmount(currency, GetCurrency(currency) - amount);
}

// True means that the collection can hold money, not that the balance moved. Going from 10 to 13
// raises the event with both figures, setting 10 again raises none.
bool CurrencyHolder::SetCurrencyAmount(CurrencyDefinition& currency, float amount) {
  if (!canContainCurrencies) return false;
  const float before = GetCurrency(currency);
  currenciesGroup.SetAmount(currency, amount);
  if (amount != before) OnCurrencyChanged(before, amount);
  return true;
}

}  // namespace Framework::Inventory
