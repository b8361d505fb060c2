/*
 * Keeps what the store remembers, in memory as a StoreSaver and in the preferences as XML under
 * one key, with DataStoreSaver as the written shape between them. Create only makes the object:
 * Load must follow before GetMails or Save, since it fills freeFood and freeWater, which both of
 * them dereference. GetMails hands out the saver's own shared records, so a count lowered by the
 * taker shows here and is written at the next Save. Transaction ids are kept under a settings key
 * of their own and do not wait for Save.
 */
#include "game/store/store_saver.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "game/core/capped_sum.h"
#include "game/core/game_clock.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_name.h"
#include "game/store/offers/data_offer.h"

REGISTER(DataMailItem)

// The store's record as it is written.
struct DataStoreSaver {
  Data_Dictionary<std::string, int> lootBoxes;
  Data_Dictionary<std::string, std::string> offers;
  std::vector<DataMailItem> mails;
  // Neither free mail is required: a record without one gets a first gift from freeMail.
  std::optional<DataMailItemFree> freeFood;
  std::optional<DataMailItemFree> freeWater;

  FIELDS(lootBoxes, offers, mails, freeFood, freeWater)
  REQUIRED(mails)
};

namespace {

constexpr int kFirstFreeCount = 3;
constexpr const char* kTransactionsKey = "transactions";

std::shared_ptr<DataMailItemFree> freeMail(const std::optional<DataMailItemFree>& stored, ItemName item) {
  if (stored) return std::make_shared<DataMailItemFree>(*stored);
  auto first = std::make_shared<DataMailItemFree>();
  first->idItem = static_cast<int>(item);
  first->count = kFirstFreeCount;
  return first;
}

std::string faultIn(const DataMailItem& mail) {
  if (!ItemManager::database()->item(int64_t{mail.idItem})) return "a mail holds item " + toText(mail.idItem);
  return mail.count < 1 ? "a mail holds " + toText(mail.count) + " things" : "";
}

StoreSaver saverOf(const DataStoreSaver& data) {
  StoreSaver saver;
  saver.lootBoxes = Data_Dictionary<std::string, int>::Create(data.lootBoxes);
  saver.offers = Data_Dictionary<std::string, std::string>::Create(data.offers);
  for (const DataMailItem& mail : data.mails) saver.mails.push_back(std::make_shared<DataMailItem>(mail));
  saver.freeFood = freeMail(data.freeFood, ItemName::Food_CannedFish);
  saver.freeWater = freeMail(data.freeWater, ItemName::Food_WaterBottle);
  return saver;
}

// Cuts the mails out of the raw XML and puts an empty element before the closing tag, because
// mails is a required field and the record could not be read without it.
std::string withoutMails(std::string text) {
  constexpr std::string_view kEndOfMails = "</mails>", kEnd = "</DataStoreSaver>";
  if (const auto begin = text.find("<mails>"), end = text.find(kEndOfMails); begin < end && end != text.npos)
    text.erase(begin, end + kEndOfMails.size() - begin);
  return replaced(text, kEnd, "<mails />" + std::string(kEnd));
}

StoreSaver saverIn(const std::string& text) {
  try {
    return saverOf(XMLHelper::Deserialize<DataStoreSaver>(text));
  } catch (const RecordError& error) {
    // What was paid for must not go with a mail that can't be read.
    storedSettings().keepAside(StoreSaver::keySavingPP, error.what());
    // Only the mails are given up here; a fault elsewhere in the record still throws, to the
    // caller.
    return saverOf(XMLHelper::Deserialize<DataStoreSaver>(withoutMails(text)));
  }
}

}  // namespace

void StoreSaver::AddTransactionID(const std::string& id) {
  if (HasTransactionID(id)) return;
  std::vector<std::string> known = SettingsExtension::GetStringArray(kTransactionsKey);
  known.push_back(id);
  SettingsExtension::SetStringArray(kTransactionsKey, known);
}

bool StoreSaver::HasTransactionID(const std::string& id) {
  return std::ranges::count(SettingsExtension::GetStringArray(kTransactionsKey), id) > 0;
}

// Matches by prefix, so an empty beginning matches as soon as one id is known.
bool StoreSaver::HasTransactionOf(const std::string& beginning) {
  return std::ranges::any_of(SettingsExtension::GetStringArray(kTransactionsKey),
                             [&](const std::string& id) { return id.starts_with(beginning); });
}

StoreSaver& StoreSaver::Create() {
  if (!GameSaver::storeSaver) GameSaver::storeSaver = std::make_shared<StoreSaver>();
  return *GameSaver::storeSaver;
}

bool StoreSaver::Load() {
  const std::string text = PlayerPrefsExtend::GetString(keySavingPP);
  *this = readRecord(keySavingPP, saverOf({}), &saverIn);
  // A mail that parses may still be unusable, with an unknown item or a count below 1. Its fault
  // is noted aside before it is dropped.
  std::erase_if(mails, [](const Mail& mail) {
    const std::string fault = faultIn(*mail);
    if (!fault.empty()) storedSettings().keepAside(keySavingPP, fault);
    return !fault.empty();
  });
  return !text.empty();
}

void StoreSaver::Save() {
  // Emptied mails go first, or the next Load would report their count as a fault.
  std::erase_if(mails, [](const Mail& mail) { return mail->count < 1; });
  DataStoreSaver data{.lootBoxes = Data_Dictionary<std::string, int>::Create(lootBoxes),
                      .offers = Data_Dictionary<std::string, std::string>::Create(offers),
                      .freeFood = *freeFood,
                      .freeWater = *freeWater};
  for (const Mail& mail : mails) data.mails.push_back(*mail);
  PlayerPrefsExtend::SetString(keySavingPP, XMLHelper::Serialize(data));
}

int StoreSaver::AddMail(int idItem, int count, const std::vector<int>& modifications, MailedWear wear) {
  std::string parts;
  // The numbers are joined in the order given, and that text decides what is merged: {3, 7}
  // becomes "3,7", while {7, 3} makes a mail of its own.
  for (const int part : modifications) parts += (parts.empty() ? "" : ",") + std::to_string(part);

  auto same = std::ranges::find_if(mails, [&](const Mail& mail) {
    // Absent wear compares as 0, because a wear of 0 is not stored below.
    return mail->idItem == idItem && mail->modList.value_or("") == parts &&
           mail->durability.value_or(0) == wear.durability && mail->repair.value_or(0) == wear.repair;
  });
  if (same == mails.end()) {
    same = mails.insert(same, std::make_shared<DataMailItem>());
    (*same)->idItem = idItem;
    (*same)->modList = parts;
    if (wear.durability != 0) (*same)->durability = wear.durability;
    if (wear.repair != 0) (*same)->repair = wear.repair;
  }
  return (*same)->count = cappedSum((*same)->count, count);
}

std::vector<StoreSaver::Mail> StoreSaver::GetMails() const {
  std::vector<Mail> shown{freeWater, freeFood};
  shown.insert(shown.end(), mails.begin(), mails.end());
  const int now = currentDate();
  // A mail is gone from timeEnd on: with 500 it shows at 499 and not at 500. Emptied mails stay in
  // the list until Save, so they are filtered here too.
  std::erase_if(shown, [now](const Mail& mail) { return mail->count < 1 || (mail->timeEnd && mail->timeEnd <= now); });
  return shown;
}

void StoreSaver::SetDataOffer(const std::string& ID, const DataOffer& dataOffer) {
  offers[ID] = toJson(dataOffer);
}

std::optional<DataOffer> StoreSaver::GetDataOffer(const std::string& ID) const {
  const std::string* text = offers.find(ID);
  try {
    if (text) return fromJson<DataOffer>(*text);
  } catch (const RecordError& error) {
    // The caller gets the same answer as for an unknown offer; the text stays in offers until
    // SetDataOffer replaces it.
    storedSettings().keepAside(keySavingPP, "offer " + ID + ": " + error.what());
  }
  return std::nullopt;
}

int StoreSaver::AddLootBoxNumber(const std::string& ID, int count) {
  const int sum = lootBoxes[ID] = cappedSum(GetLootBoxNumber(ID), count);
  // No entry reads the same as 0: with two boxes, a count of -2 removes the entry and
  // GetLootBoxNumber then answers 0.
  if (sum < 1) lootBoxes.erase(ID);
  return sum;
}

int StoreSaver::GetLootBoxNumber(const std::string& ID) const {
  const int* count = lootBoxes.find(ID);
  return count ? *count : 0;
}
