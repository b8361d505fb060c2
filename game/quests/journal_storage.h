#pragma once

#include "quest_runtime/save_slots.h"

// Keeps the saved journals among the game's own settings, so that they travel with every copy of the saved game.
class JournalStorage : public QuestRuntime::SlotStorage {
 public:
  static constexpr const char* kUsualKeyBase = "Save";

  explicit JournalStorage(std::string keyBase = kUsualKeyBase) : keyBase_(std::move(keyBase)) {}

  bool has(int slot) const override;
  std::string read(int slot) const override;
  void write(int slot, const std::string& text) override;
  void remove(int slot) override;
  void keepAside(int slot, const std::string& text) override;

 private:
  std::string keyOf(int slot) const { return keyBase_ + std::to_string(slot); }

  std::string keyBase_;
};
