/*
 * Stands between the storage and the journals with one slot's records in memory. `load` replaces
 * them and hands them to the journals that exist, `bring` serves a journal created later, and
 * `write` gathers the journals' present records and stores the whole set. What can't be read is
 * kept aside, so a later save over the slot doesn't destroy it.
 */
#include "quest_runtime/save_slots.h"

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/settled.h"

namespace QuestRuntime {

namespace {

// In `slot_`, 0 means that nothing is loaded yet, so slots can't begin there.
constexpr int kFirstSlot = 1;

PerRun<SaveSlots> slots;

}  // namespace

SaveSlots& SaveSlots::current() {
  return slots;
}

void SaveSlots::save(int slot) {
  if (!storage_) return logError("the journals are not saved: they have no storage");
  if (!loaded_.contains(slot)) return logError("the save slot {} is not written: it was never loaded", slot);
  // The records are taken when this call runs, so they include changes made after `save` was asked
  // for.
  whenSettled([this, slot] { write(slot); });
}

void SaveSlots::write(int slot) {
  // Journals that don't exist in this run keep what the slot had of them.
  for (const Journal* journal : Journal::all()) records_[journal->id] = journal->saved ? journal->record() : "";
  storage_->write(slot, toJson(records_));
}

void SaveSlots::load(int slot) {
  if (!storage_) return;
  // Noted even if the slot turns out empty or unreadable; otherwise a new game could never be
  // saved to it.
  loaded_.insert(slot);
  slot_ = slot;
  // Nothing of the slot loaded before may get into this one.
  records_.clear();
  const std::string text = storage_->has(slot) ? storage_->read(slot) : "";
  if (text.empty()) return;
  try {
    records_ = fromJson<Dictionary<std::string, std::string>>(text);
  } catch (const RecordError& error) {
    logError("the save slot {} can't be read and is kept aside: {}", slot, error.what());
    for (Journal* journal : Journal::all()) journal->noteLoss();
    return storage_->keepAside(slot, text);
  }
  if (!records_.contains(kPlayer)) {
    logError("the save slot {} lacks the player's journal and is kept aside", slot);
    storage_->keepAside(slot, text);
  }
  for (Journal* journal : Journal::all()) restore(*journal);
}

void SaveSlots::remove(int slot) {
  if (storage_) storage_->remove(slot);
}

void SaveSlots::bring(Journal& journal) {
  // The first journal has the first slot loaded. Without storage `load` leaves `slot_` at 0, so
  // the next journal tries again.
  slot_ ? restore(journal) : load(kFirstSlot);
}

void SaveSlots::restore(Journal& journal) {
  const std::string* record = records_.find(journal.id);
  if (!record) return;
  try {
    // One bad record has the records of the whole slot kept aside, not just its own.
    if (!journal.restore(*record)) storage_->keepAside(slot_, toJson(records_));
  } catch (const RecordError& error) {
    logError("the journal {} can't be read and is kept aside: {}", journal.id, error.what());
    journal.noteLoss();
    storage_->keepAside(slot_, toJson(records_));
  }
}

}  // namespace QuestRuntime
