#pragma once

#include <memory>
#include <set>
#include <string>

#include "engine/core/dictionary.h"

namespace QuestRuntime {

class Journal;

// Where the texts of the save slots lie; the game has a place of its own for them.
class SlotStorage {
 public:
  virtual ~SlotStorage() = default;
  virtual bool has(int slot) const = 0;
  virtual std::string read(int slot) const = 0;
  virtual void write(int slot, const std::string& text) = 0;
  virtual void remove(int slot) = 0;
  // Under a second key, for a text that can't be read.
  virtual void keepAside(int slot, const std::string& text) = 0;
};

// The journals of a saved game. The first slot is loaded while the first journal is created; later journals take theirs
// out of what was loaded.
class SaveSlots {
 public:
  static SaveSlots& current();

  void setStorage(std::shared_ptr<SlotStorage> storage) { storage_ = std::move(storage); }

  bool has(int slot) const { return storage_ && storage_->has(slot); }
  // Once no message is being delivered and no quest is changing: what must be saved together with the journal goes into
  // the same `whenSettled`. A slot that this run has not loaded is never written.
  void save(int slot);
  void load(int slot);
  void remove(int slot);

 private:
  friend class Journal;

  void bring(Journal& journal);
  void restore(Journal& journal);
  void write(int slot);

  std::shared_ptr<SlotStorage> storage_;
  std::set<int> loaded_;
  int slot_ = 0;                                  // the one loaded last
  Dictionary<std::string, std::string> records_;  // its journals by id
};

}  // namespace QuestRuntime
