#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "game/core/saving/data_dictionary.h"
#include "game/core/saving/stored_value.h"

struct DataOffer;

// So many of one item, waiting to be taken.
struct DataMailItem {
  virtual ~DataMailItem() = default;

  int idItem = 0;
  int count = 0;
  int timeEnd = 0;                        // as `currentDate()`; 0: it stays for ever
  std::optional<std::string> modList;     // the parts of a weapon: "3,7"
  std::optional<int> durability, repair;  // of a thing that was the survivor's before, and is not new

  FIELDS(idItem, count, timeEnd, modList, durability, repair)
  REQUIRED(idItem, count)
};

// How worn a thing is, and how often it was repaired.
struct MailedWear {
  int durability = 0;
  int repair = 0;
};

// Water or food that comes by itself, again and again.
struct DataMailItemFree : DataMailItem {
  int timeReceived = 0;
  int timeTaken = 0;  // when it was last emptied

  FIELDS(timeReceived, timeTaken)
};

// All that the store remembers: the mail, boxes that are not opened yet, and how far each offer has come.
class StoreSaver {
 public:
  using Mail = std::shared_ptr<DataMailItem>;

  static constexpr const char* keySavingPP = "StoreSaveKey";
  // Timers and counters of the boxes.
  static constexpr StoredValue<int> SecretBoxTimer{"SecretBoxTimer"};
  static constexpr StoredValue<int> SecretBoxRestart{"SecretBoxRestart"};
  static constexpr StoredValue<int> SecretBoxSpinNumber{"SecretBoxSpinNumber"};
  static constexpr StoredValue<int> LuckyBoxAds{"LuckyBoxAdsNumber"};
  static constexpr StoredValue<int> LuckyBoxTimer{"LuckyBoxTimer"};
  static constexpr StoredValue<int> ChristmasBonus{"ChristmasBonusDate"};

  // Purchases that have been delivered, each noted once.
  static void AddTransactionID(const std::string& id);
  static bool HasTransactionID(const std::string& id);
  static bool HasTransactionOf(const std::string& beginning);

  static StoreSaver& Create();  // the one in `GameSaver`; it is not loaded yet
  bool Load();                  // whether there was a record
  void Save();

  // Mails of one item with the same parts and wear are one. Answers how many wait there now.
  int AddMail(int idItem, int count, const std::vector<int>& modifications, MailedWear wear = {});
  // Those that can be taken now, the free ones first.
  std::vector<Mail> GetMails() const;
  void ClearMails() { mails.clear(); }

  void SetDataOffer(const std::string& ID, const DataOffer& dataOffer);
  std::optional<DataOffer> GetDataOffer(const std::string& ID) const;  // one that can't be read is kept aside

  int AddLootBoxNumber(const std::string& ID, int count);
  int GetLootBoxNumber(const std::string& ID) const;

  Dictionary<std::string, std::string> offers;  // each one's record, as JSON
  Dictionary<std::string, int> lootBoxes;
  std::shared_ptr<DataMailItemFree> freeFood;
  std::shared_ptr<DataMailItemFree> freeWater;
  std::vector<Mail> mails;
};
