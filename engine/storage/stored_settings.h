#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <variant>
#include <vector>

struct sqlite3;

// Everything the game remembers between runs: one value (integer, float or text) under each key, in one SQLite file.
// Writes are visible at once and reach the disk at a flush, whole or not at all. This is the direct door;
// values that belong to the saved game go through PlayerPrefsExtend, which also remembers their keys.
class StoredSettings {
 public:
  using Value = std::variant<int32_t, float, std::string>;

  StoredSettings() = default;  // in memory only
  // A damaged file is moved aside under a new name, and the game starts with an empty one.
  explicit StoredSettings(std::filesystem::path file);
  ~StoredSettings();  // what was not flushed is gone
  bool wasDamaged() const { return wasDamaged_; }  // at the start
  StoredSettings(const StoredSettings&) = delete;
  StoredSettings& operator=(const StoredSettings&) = delete;

  // A missing value, or one of another kind, gives the fallback.
  int32_t getInt(std::string_view key, int32_t fallback = 0) const;
  float getFloat(std::string_view key, float fallback = 0) const;
  std::string getText(std::string_view key, std::string_view fallback = "") const;

  void setInt(std::string_view key, int32_t value) { set(key, value); }
  void setFloat(std::string_view key, float value) { set(key, value); }
  void setText(std::string_view key, std::string_view value) { set(key, std::string(value)); }

  // For copies of many values: the value with its kind, or none.
  std::optional<Value> value(std::string_view key) const;
  void set(std::string_view key, Value value);

  bool has(std::string_view key) const;
  void remove(std::string_view key);
  void clear();

  template <class Kind>
  std::vector<std::string> keysOf() const;  // int32_t, float or std::string; in order of name

  // False if the changes did not reach the disk; the reason is logged, and they wait for the next flush.
  bool flush();
  bool reachesDisk() const { return file_.empty() || database_; }  // at the start, or at the last flush

  // Makes all changes of `change` one step: flushes inside it wait, and a failure brings the old state back, on disk
  // and in memory. False after a failed flush; what `change` throws is passed on.
  bool allOrNothing(const std::function<void()>& change);

  // Keeps a text that its owner can't read under a second key, before the owner writes its defaults over it.
  void keepAside(std::string_view key, std::string_view reason);
  static bool isKeptAside(std::string_view key);

 private:
  struct KeyHash {
    using is_transparent = void;
    size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
  };
  using Values = std::unordered_map<std::string, Value, KeyHash, std::equal_to<>>;
  struct State {
    Values values;
    std::unordered_set<std::string, KeyHash, std::equal_to<>> changed;  // since the last flush
    bool cleared = false;                                               // since the last flush
  };

  template <class Kind>
  const Kind* find(std::string_view key) const;

  void connect(const std::string& name, int flags);
  void connectForReading();
  void open();
  void load();
  void loadWithoutWriting(std::string_view problem);
  void close();
  void moveAside(std::string_view problem);
  void write();

  std::filesystem::path file_;
  sqlite3* database_ = nullptr;
  State state_;
  bool isKnown_ = false;  // all that the file holds is in memory
  bool held_ = false;
  bool wasDamaged_ = false;
};

// The store of this run. It lies in memory until the player program opens its file.
StoredSettings& storedSettings();
void openStoredSettings(const std::filesystem::path& file);  // an empty path: a new store in memory
