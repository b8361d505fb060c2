#pragma once

#include <vector>

#include "engine/core/event.h"
#include "game/inventory/items/item_database.h"

namespace Framework::Inventory {

// How much of each currency a collection holds.
class CurrencyDecoratorCollection {
 public:
  float amount(uint32_t currencyID) const;
  void SetAmount(CurrencyDefinition& currency, float amount);
  const std::vector<CurrencyDecorator>& all() const { return amounts_; }

 private:
  std::vector<CurrencyDecorator> amounts_;
};

// A collection's money, which takes no slot.
class CurrencyHolder {
 public:
  float GetCurrency(const CurrencyDefinition& currency) const { return GetCurrencyByID(currency.ID); }
  float GetCurrencyByID(uint32_t id) const { return canContainCurrencies ? currenciesGroup.amount(id) : 0; }
  bool CanAddCurrency(uint32_t id, float amount) const;
  bool CanRemoveCurrency(uint32_t id, float amount) const;
  bool AddCurrency(CurrencyDefinition& currency, float amount);
  bool RemoveCurrency(CurrencyDefinition& currency, float amount);
  bool SetCurrencyAmount(CurrencyDefinition& currency, float amount);

  Event<float, float> OnCurrencyChanged;  // from so much to so much
  bool canContainCurrencies = true;
  CurrencyDecoratorCollection currenciesGroup;
};

}  // namespace Framework::Inventory
