/*
 * Keeps typed settings in memory and mirrors them into a SQLite file with one table. Reads come
 * from state_.values; changes are noted in state_.changed and state_.cleared, and flush() writes
 * what is noted in one transaction. isKnown_ has to be set before anything is written, so that
 * unread contents aren't lost. Damage met while opening or flushing moves the file aside and
 * starts a new one from memory, while other errors leave it in place for a later flush.
 */
#include "engine/storage/stored_settings.h"

#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <limits>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/core/log.h"
#include "engine/text/strings.h"

namespace {

constexpr const char* kSetUp =
    "PRAGMA journal_mode=WAL;"
    "PRAGMA synchronous=FULL;";
// hasTable() compares this text letter by letter with what the file holds, so any edit, even of a
// space, makes existing files count as damaged.
constexpr const char* kTable = "CREATE TABLE settings(key TEXT PRIMARY KEY NOT NULL, value) WITHOUT ROWID";
constexpr std::string_view kAsideMark = ".unreadable";
constexpr int kLockPatience = 1000;  // milliseconds to wait for another program that reads the file

struct DatabaseError : std::runtime_error {
  // The low byte is the primary code: the extended code 267, SQLITE_CORRUPT_VTAB, becomes 11,
  // SQLITE_CORRUPT, which isDamage() knows.
  DatabaseError(sqlite3* database, int code) : std::runtime_error(sqlite3_errmsg(database)), code(code & 0xFF) {}
  explicit DatabaseError(const char* damage) : std::runtime_error(damage), code(SQLITE_CORRUPT) {}
  // Our statements are sound, so a plain error means that the file does not fit them.
  bool isDamage() const { return code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR; }
  int code;
};

void execute(sqlite3* database, const char* sql) {
  const int code = sqlite3_exec(database, sql, nullptr, nullptr, nullptr);
  if (code != SQLITE_OK) throw DatabaseError(database, code);
}

// One prepared statement, used again for every row.
class Statement {
 public:
  Statement(sqlite3* database, const char* sql) : database_(database) {
    const int code = sqlite3_prepare_v2(database, sql, -1, &statement_, nullptr);
    if (code != SQLITE_OK) throw DatabaseError(database, code);
  }
  ~Statement() { sqlite3_finalize(statement_); }

  void bind(int at, const std::string& text) {
    // SQLITE_STATIC makes no copy, so the text must stay unchanged until the step is done. write()
    // binds straight from state_, which it doesn't alter before the commit.
    sqlite3_bind_text(statement_, at, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
  }
  void bind(int at, int32_t value) { sqlite3_bind_int(statement_, at, value); }
  void bind(int at, float value) { sqlite3_bind_double(statement_, at, value); }

  // True while there is a row; the statement is ready for new values afterwards.
  bool step() {
    const int code = sqlite3_step(statement_);
    if (code == SQLITE_ROW) return true;
    // Done before the throw as well, so that the statement holds nothing open when write() rolls
    // back.
    sqlite3_reset(statement_);
    if (code != SQLITE_DONE) throw DatabaseError(database_, code);
    return false;
  }

  std::string text(int column) const {
    // The text must be fetched before its length: fetching may convert the value, and the length
    // then belongs to the converted text.
    const auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return std::string(bytes ? bytes : "", sqlite3_column_bytes(statement_, column));
  }
  StoredSettings::Value value(int column) const {
    switch (sqlite3_column_type(statement_, column)) {
      case SQLITE_INTEGER:
        return sqlite3_column_int(statement_, column);
      case SQLITE_FLOAT:
        return static_cast<float>(sqlite3_column_double(statement_, column));
      case SQLITE_NULL:
        return std::numeric_limits<float>::quiet_NaN();  // the one float that the file can't hold
      default:
        return text(column);
    }
  }

 private:
  sqlite3* database_;
  sqlite3_stmt* statement_ = nullptr;
};

// False for a new file. SQLite accepts many a changed description, and then fails with every write.
bool hasTable(sqlite3* database) {
  Statement tables(database, "SELECT type || name || tbl_name, sql FROM sqlite_master");
  if (!tables.step()) return false;
  // The first column joins type, name and table name: "table", "settings", "settings". The last
  // step() looks for a second row, so an added index or trigger counts as a change too.
  if (tables.text(0) != "tablesettingssettings" || tables.text(1) != kTable || tables.step())
    throw DatabaseError("the description of its tables has changed");
  return true;
}

std::string addressOf(const std::filesystem::path& file) {
  // The percent sign must be replaced first; done last, it would turn the %3f made from a question
  // mark into %253f.
  return "file:" + replaced(replaced(replaced(file.string(), "%", "%25"), "?", "%3f"), "#", "%23");
}

// A name beside the damaged file that no earlier damage has taken.
std::filesystem::path freeNameBeside(const std::filesystem::path& file) {
  for (int number = 1;; ++number) {
    std::filesystem::path name = file;
    name += ".damaged" + std::to_string(number);
    if (!std::filesystem::exists(name)) return name;
  }
}

std::unique_ptr<StoredSettings>& current() {
  static auto store = std::make_unique<StoredSettings>();
  return store;
}

}  // namespace

StoredSettings::StoredSettings(std::filesystem::path file) : file_(std::move(file)) {
  try {
    open();
    load();
  } catch (const DatabaseError& error) {
    // load() may have taken in some rows before it failed. They are dropped, so that part of a
    // file doesn't pass for the whole.
    state_ = {};
    wasDamaged_ = error.isDamage();
    if (wasDamaged_) {
      moveAside(error.what());
    } else {
      loadWithoutWriting(error.what());
    }
  }
}

StoredSettings::~StoredSettings() {
  close();
}

int32_t StoredSettings::getInt(std::string_view key, int32_t fallback) const {
  // A value of another kind counts as absent: a stored float asked for as an int32_t gives the
  // fallback.
  const auto* value = find<int32_t>(key);
  return value ? *value : fallback;
}

float StoredSettings::getFloat(std::string_view key, float fallback) const {
  const auto* value = find<float>(key);
  return value ? *value : fallback;
}

std::string StoredSettings::getText(std::string_view key, std::string_view fallback) const {
  const auto* value = find<std::string>(key);
  return value ? *value : std::string(fallback);
}

std::optional<StoredSettings::Value> StoredSettings::value(std::string_view key) const {
  const auto entry = state_.values.find(key);
  if (entry == state_.values.end()) return std::nullopt;
  return entry->second;
}

bool StoredSettings::has(std::string_view key) const {
  return state_.values.contains(key);
}

void StoredSettings::remove(std::string_view key) {
  const auto entry = state_.values.find(key);
  if (entry == state_.values.end()) return;
  state_.values.erase(entry);
  // The key is noted although its value is gone; write() takes a noted key without a value as a
  // delete.
  state_.changed.emplace(key);
}

void StoredSettings::clear() {
  // Changes noted so far can go, since write() empties the table before it puts in the keys that
  // are set after this.
  state_ = {};
  state_.cleared = true;
}

template <class Kind>
std::vector<std::string> StoredSettings::keysOf() const {
  std::vector<std::string> keys;
  for (const auto& [key, value] : state_.values) {
    if (std::holds_alternative<Kind>(value)) keys.push_back(key);
  }
  std::ranges::sort(keys);
  return keys;
}

template std::vector<std::string> StoredSettings::keysOf<int32_t>() const;
template std::vector<std::string> StoredSettings::keysOf<float>() const;
template std::vector<std::string> StoredSettings::keysOf<std::string>() const;

bool StoredSettings::flush() {
  // While held, this only reports success, and the outermost allOrNothing() does the writing.
  // Without a file there is nothing to write.
  if (held_ || file_.empty()) return true;
  if (!isKnown_) return false;  // what could not be read must not be written over
  try {
    if (!database_) open();
    if (!state_.changed.empty() || state_.cleared) write();
  } catch (const DatabaseError& error) {
    logError("stored settings {} were not written: {}", file_.string(), error.what());
    error.isDamage() ? moveAside(error.what()) : close();
  }
  // Still true after damage if moveAside() opened and filled a new file, since close() is what
  // sets database_ to null.
  return database_ != nullptr;
}

bool StoredSettings::allOrNothing(const std::function<void()>& change) {
  const State before = state_;
  // Keeps a flush() inside the change from writing half of it. In a nested call the old value is
  // true and is put back, so the inner flush() writes nothing and the outermost one writes it all.
  const bool heldAlready = std::exchange(held_, true);  // by a larger change, which this is a part of
  try {
    change();
  } catch (...) {
    held_ = heldAlready;
    state_ = before;
    throw;
  }
  held_ = heldAlready;
  if (flush()) return true;
  state_ = before;
  return false;
}

void StoredSettings::keepAside(std::string_view key, std::string_view reason) {
  const auto unreadable = state_.values.find(key);
  if (unreadable == state_.values.end()) return;
  const Value value = unreadable->second;

  // The same record may turn up once a run until its owner writes a new one.
  std::string aside;
  // An unreadable "map" is kept as "map.unreadable1", and a different value later as
  // "map.unreadable2". An equal one met on the way ends the call with no new entry and no log
  // line.
  for (int number = 1;; ++number) {
    aside = std::string(key) + std::string(kAsideMark) + std::to_string(number);
    const auto earlier = state_.values.find(aside);
    if (earlier == state_.values.end()) break;
    if (earlier->second == value) return;
  }
  set(aside, value);
  logError("stored setting \"{}\" can't be read ({}); it is kept as \"{}\"", key, reason, aside);
}

bool StoredSettings::isKeptAside(std::string_view key) {
  return key.find(kAsideMark) != std::string_view::npos;
}

template <class Kind>
const Kind* StoredSettings::find(std::string_view key) const {
  const auto entry = state_.values.find(key);
  return entry == state_.values.end() ? nullptr : std::get_if<Kind>(&entry->second);
}

void StoredSettings::set(std::string_view key, Value value) {
  const auto entry = state_.values.find(key);
  if (entry == state_.values.end()) {
    state_.values.emplace(key, std::move(value));
  } else if (entry->second != value) {
    entry->second = std::move(value);
  } else {
    return;
  }
  state_.changed.emplace(key);
}

void StoredSettings::connect(const std::string& name, int flags) {
  const int code = sqlite3_open_v2(name.c_str(), &database_, flags, nullptr);
  // Even a failed open usually leaves a handle, which holds the message and must still go through
  // close().
  if (code != SQLITE_OK) throw DatabaseError(database_, code);
  sqlite3_busy_timeout(database_, kLockPatience);
}

// Needs no room on the disk, and no new file in the folder.
void StoredSettings::connectForReading() {
  std::error_code absent;
  // For a missing log file_size() returns the largest number it can, so the check of absent is
  // needed besides the comparison.
  const bool hasLog = std::filesystem::file_size(file_.string() + "-wal", absent) > 0 && !absent;
  // With immutable=1 SQLite reads the file alone, without locks or log, which fits only when no
  // log holds later saves. With a log, unix-none opens it without file locks.
  connect(addressOf(file_) + (hasLog ? "?vfs=unix-none" : "?immutable=1"), SQLITE_OPEN_READONLY | SQLITE_OPEN_URI);
  if (!hasLog) return;
  // The last saves of a killed run lie in the log. Only a reader who is alone indexes that in memory, not in a file.
  sqlite3_db_config(database_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  execute(database_, "PRAGMA locking_mode=EXCLUSIVE");
}

void StoredSettings::open() {
  connect(file_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
  execute(database_, kSetUp);
  if (!hasTable(database_)) execute(database_, kTable);
  // One byte of the file can forbid what the system allows.
  if (sqlite3_db_readonly(database_, "main") == 1 && access(file_.c_str(), W_OK) == 0)
    throw DatabaseError("it says that nobody may write it");
  // An empty write transaction shows at once whether the file can be written, before a later flush
  // depends on it.
  execute(database_, "BEGIN IMMEDIATE; COMMIT");
}

void StoredSettings::load() {
  Statement check(database_, "PRAGMA quick_check(1)");
  if (check.step() && check.text(0) != "ok") throw DatabaseError(check.text(0).c_str());

  Statement rows(database_, "SELECT key, value FROM settings");
  while (rows.step()) state_.values.emplace(rows.text(0), rows.value(1));
  isKnown_ = true;
}

// The game goes on from what can be read, and each flush tries the file again.
void StoredSettings::loadWithoutWriting(std::string_view problem) {
  close();
  std::error_code absent;
  // A missing file counts as known, as there is nothing in it to overwrite. The same goes below
  // for one without a table, and for one with rows once load() has read them all.
  isKnown_ = !std::filesystem::exists(file_, absent);
  try {
    if (!isKnown_) connectForReading();
    if (!isKnown_ && hasTable(database_)) load();
    isKnown_ = true;
    logError("stored settings {} can't be written for now: {}", file_.string(), problem);
  } catch (const DatabaseError& error) {
    state_ = {};
    logError("stored settings {} can't be read, and nothing will be saved: {}", file_.string(), error.what());
  }
  // Closed after a good read too, so that the next flush() opens the file anew for writing.
  close();
}

void StoredSettings::close() {
  // SQLite refuses to close while statements are left. Here they are locals, so a throw ends them
  // before a catch gets to this. Null does nothing.
  sqlite3_close(database_);
  database_ = nullptr;
}

// Starts a new file, into which all that is known in memory is written at the next flush.
void StoredSettings::moveAside(std::string_view problem) {
  close();
  // Stays false if the rename fails: the damaged file then keeps its place, and flush() must not
  // write to it.
  isKnown_ = false;
  const std::filesystem::path aside = freeNameBeside(file_);
  std::error_code failure;
  std::filesystem::rename(file_, aside, failure);
  // SQLite finds the log and its index by the file's name, so left behind they would be taken for
  // the new file's. Either may be missing, and that error is ignored.
  for (const char* companion : {"-wal", "-shm"}) {
    std::error_code absent;
    std::filesystem::rename(file_.string() + companion, aside.string() + companion, absent);
  }
  if (failure) {
    logError("stored settings {} are damaged ({}) and can't be moved aside, so nothing will be saved: {}",
             file_.string(), problem, failure.message());
    return;
  }
  logError("stored settings {} are damaged ({}); they are kept as {}, and the game starts a new file", file_.string(),
           problem, aside.string());

  isKnown_ = true;
  // The new file has seen no earlier flush, so every value in memory is noted again, not just the
  // latest changes.
  state_.cleared = true;
  for (const auto& [key, value] : state_.values) state_.changed.insert(key);
  try {
    open();
    write();
  } catch (const DatabaseError& error) {
    logError("stored settings {} were not written: {}", file_.string(), error.what());
    close();
  }
}

void StoredSettings::write() {
  // IMMEDIATE takes the write lock here, so a busy file fails before any row is touched.
  execute(database_, "BEGIN IMMEDIATE");
  try {
    if (state_.cleared) execute(database_, "DELETE FROM settings");
    Statement put(database_,
                  "INSERT INTO settings VALUES(?1, ?2) ON CONFLICT(key) DO UPDATE SET value = excluded.value");
    Statement remove(database_, "DELETE FROM settings WHERE key = ?1");
    for (const std::string& key : state_.changed) {
      const auto entry = state_.values.find(key);
      Statement& change = entry == state_.values.end() ? remove : put;
      change.bind(1, key);
      if (entry != state_.values.end()) std::visit([&](const auto& value) { put.bind(2, value); }, entry->second);
      change.step();
    }
    execute(database_, "COMMIT");
  } catch (const DatabaseError&) {
    // Called without execute(), since an error of the rollback must not replace the one that is
    // thrown on.
    sqlite3_exec(database_, "ROLLBACK", nullptr, nullptr, nullptr);
    throw;
  }
  // Forgotten only after the commit: a throw above leaves every change noted for the next try.
  state_.changed.clear();
  state_.cleared = false;
}

StoredSettings& storedSettings() {
  return *current();
}

void openStoredSettings(const std::filesystem::path& file) {
  // Destroys the old store, so references taken from storedSettings() before this call must not be
  // used again.
  current().reset();  // the same file may be opened again
  current() = file.empty() ? std::make_unique<StoredSettings>() : std::make_unique<StoredSettings>(file);
}
