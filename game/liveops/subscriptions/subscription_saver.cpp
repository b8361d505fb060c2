/*
 * Keeps the subscription record in memory and moves it to and from the stored settings as XML.
 * Loading checks the times and the queued gifts before the record takes the place of the one in
 * memory. A change to the data reaches the settings only through a call of Save.
 */
#include "game/liveops/subscriptions/subscription_saver.h"

#include <algorithm>

#include "game/core/saving/game_saver.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/liveops/subscriptions/subscription_config.h"

namespace SubscriptionSystem {

namespace {

// Well inside the calendar, so that sums of dates and terms stay there.
constexpr int64_t kLatestTicks = 4000 * 365 * kTicksPerDay;

// Zero passes, so a record whose times were never set is sound.
bool isDate(int64_t ticks) {
  return ticks >= 0 && ticks <= kLatestTicks;
}

// The index may equal the number of days, so a gift without a calendar passes with 0.
bool isSoundGift(const SUB_GiftEntry& gift) {
  return isDate(gift.RemainingTicks) && gift.ResumeDayIndex >= 0 && gift.ResumeDayIndex <= std::ssize(gift.Days);
}

SUB_SavedData readSavedData(std::string_view text) {
  auto data = XMLHelper::Deserialize<SUB_SavedData>(text);
  const bool isSound = isDate(data.ExpirationTicks) && isDate(data.CycleStartTicks) && isDate(data.LastSeenTicks) &&
                       std::ranges::all_of(data.GiftQueue, &isSoundGift);
  if (!isSound) throw RecordError("a time of the subscription is none");
  return data;
}

}  // namespace

// The first call makes the saver, and later ones return the same object for as long as the pointer
// in GameSaver holds it.
SubscriptionSaver& SubscriptionSaver::Create() {
  std::shared_ptr<SubscriptionSaver>& saver = GameSaver::subscriptionSaver;
  if (!saver) saver = std::make_shared<SubscriptionSaver>();
  return *saver;
}

void SubscriptionSaver::Load() {
  data = readRecord(kKey, SUB_SavedData(), &readSavedData);
}

void SubscriptionSaver::Save() const {
  PlayerPrefsExtend::SetString(kKey, XMLHelper::Serialize(data));
}

// It stays where it is, since a running model reads through it.
void SubscriptionSaver::Clear() {
  PlayerPrefsExtend::DeleteKey(kKey);
  data = {};
}

}  // namespace SubscriptionSystem
