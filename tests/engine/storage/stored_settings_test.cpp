/*
 * Puts the settings store through reopening, rollback, killing, damage, locks and a full disk.
 * Values are changed in memory and reach the database file with a flush; a second store opened on
 * the same file shows what really arrived there. Where a process has to die or leave its files
 * unclosed, a forked child does the work. A file that turns out to be damaged is set aside under a
 * numbered name and a new one takes its place, so that saving goes on.
 */
#include "engine/storage/stored_settings.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <limits>

#include "engine/core/log.h"
#include "engine/storage/folder_lock.h"
#include "tests/full_disk.h"

namespace fs = std::filesystem;
using namespace std::string_literals;

namespace {

class StoredSettingsTest : public testing::Test {
 protected:
  // Also called in the middle of a test to start again with an empty folder.
  void SetUp() override {
    fs::remove_all(folder_);
    fs::create_directories(folder_);
    setLogListener([this](LogLevel, std::string_view line) { log_ += line; });
  }
  void TearDown() override {
    // The listener holds this object, so it has to go before the object does.
    setLogListener(nullptr);
    fs::remove_all(folder_);
  }

  // Writes two values that belong together, over and over, and tells each round that is safely on disk.
  [[noreturn]] void writeUntilKilled(int report) {
    StoredSettings store(file_);
    // Goes on from the round found on disk, so the numbers keep rising from one killed child to
    // the next.
    for (int round = store.getInt("round") + 1;; ++round) {
      store.setInt("round", round);
      store.setText("copy of round", std::to_string(round));
      // A round is reported only after its flush succeeded. The parent may therefore demand at
      // least that round from the file.
      if (store.flush() && write(report, &round, sizeof round) != sizeof round) _exit(1);
    }
  }

  // Worked out once in the parent, so a forked child uses the same folder despite its other
  // process number.
  const fs::path folder_ = fs::path(testing::TempDir()) / ("stored_settings_" + std::to_string(getpid()));
  const fs::path file_ = folder_ / "settings.db";
  std::string log_;
};

}  // namespace

TEST_F(StoredSettingsTest, EveryKindComesBackFromDisk) {
  // The suffix keeps the zero byte inside the text, and the quotes would break any statement that
  // was pasted together.
  const auto text = "Имя\0 \"'; DROP TABLE settings"s;
  {
    StoredSettings store(file_);
    store.setInt("int", std::numeric_limits<int32_t>::min());
    store.setFloat("float", 0.1f);
    store.setFloat("nan", NAN);
    store.setText("text", text);
    store.setText("gone", "soon");
    EXPECT_TRUE(store.flush());
    // Removed after it was flushed, so the removal itself has to reach the disk.
    store.remove("gone");
    EXPECT_FALSE(store.has("gone"));
    EXPECT_TRUE(store.flush());
  }
  const StoredSettings store(file_);
  EXPECT_EQ(store.getInt("int"), std::numeric_limits<int32_t>::min());
  EXPECT_EQ(store.getFloat("float"), 0.1f);
  EXPECT_TRUE(std::isnan(store.getFloat("nan")));
  EXPECT_EQ(store.getText("text"), text);
  EXPECT_FALSE(store.has("gone"));
  EXPECT_EQ(store.getInt("float", 7), 7) << "a value of another kind reads as the fallback";
  EXPECT_EQ(store.keysOf<float>(), (std::vector<std::string>{"float", "nan"}));
}

TEST_F(StoredSettingsTest, ReplacingAllIsOneStep) {
  StoredSettings store(file_);
  store.setText("PlayerName", "Anna");
  store.flush();
  // The flush inside must not make the clearing final: after the exception both memory and disk
  // have the old name again.
  const auto replaceAndFail = [&] {
    store.clear();
    store.flush();
    store.setText("PlayerName", "Boris");
    throw std::runtime_error("the snapshot is cut off");
  };
  EXPECT_THROW(store.allOrNothing(replaceAndFail), std::runtime_error);
  EXPECT_EQ(store.getText("PlayerName"), "Anna");
  EXPECT_EQ(StoredSettings(file_).getText("PlayerName"), "Anna");

  const auto replaceByParts = [&] {
    store.allOrNothing([&] { store.clear(); });
    // The inner call has ended, but another reader still sees the old value, because only the
    // outermost call commits.
    EXPECT_TRUE(StoredSettings(file_).has("PlayerName"));
    store.setInt("Gold", 5);
  };
  EXPECT_TRUE(store.allOrNothing(replaceByParts));
  const StoredSettings reader(file_);
  EXPECT_EQ(reader.getInt("Gold"), 5);
  EXPECT_FALSE(reader.has("PlayerName"));
}

TEST_F(StoredSettingsTest, NothingFlushedIsLostWhenTheGameIsKilled) {
  int lastRound = 0;
  for (int kill = 0; kill < 15; ++kill) {
    int report[2];
    ASSERT_EQ(pipe(report), 0);
    const pid_t child = fork();
    // Does not return, so the child never gets to the parent's checks.
    if (child == 0) writeUntilKilled(report[1]);
    // With its own copy of the writing end open, the parent would wait forever in the loop below
    // instead of seeing the end of the pipe.
    close(report[1]);

    // The first report shows that it runs; then it dies at another point of its work each time.
    ASSERT_EQ(read(report[0], &lastRound, sizeof lastRound), static_cast<ssize_t>(sizeof lastRound));
    // From 0 to 4200 microseconds over the 15 rounds.
    usleep(300 * kill);
    ::kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    // Reports written before the kill still wait in the pipe; the last one is what counts.
    for (int round; read(report[0], &round, sizeof round) > 0;) lastRound = round;
    close(report[0]);

    const StoredSettings store(file_);
    // The child may die between a flush and its report, so the file can be further on.
    EXPECT_GE(store.getInt("round"), lastRound);
    // Both values were flushed together, so they must match whatever the moment of the kill.
    EXPECT_EQ(store.getText("copy of round"), std::to_string(store.getInt("round")));
  }
  EXPECT_EQ(log_, "");
}

TEST_F(StoredSettingsTest, DamagedFileIsKeptAndTheGameGoesOn) {
  {
    StoredSettings store(file_);
    // At least 100,000 bytes of text, so the bytes overwritten from 12,288 on lie well inside the
    // file.
    for (int i = 0; i < 2000; ++i) store.setText("key" + std::to_string(i), std::string(50, 'x'));
    store.flush();
  }
  std::fstream(file_, std::ios::in | std::ios::out | std::ios::binary)
      .seekp(4096 * 3)
      .write(std::string(8192, 'Z').data(), 8192);
  {
    StoredSettings store(file_);
    EXPECT_TRUE(store.wasDamaged());
    EXPECT_TRUE(store.keysOf<std::string>().empty());
    EXPECT_NE(log_.find("settings.db.damaged1"), std::string::npos) << log_;
    EXPECT_TRUE(fs::exists(folder_ / "settings.db.damaged1"));
    store.setInt("Gold", 5);
    EXPECT_TRUE(store.flush());
  }
  EXPECT_FALSE(StoredSettings(file_).wasDamaged());
  EXPECT_EQ(StoredSettings(file_).getInt("Gold"), 5);

  std::ofstream(file_) << "this is no database at all, but something else entirely";
  // A log left from the former database must not be applied to the new content.
  fs::remove(file_.string() + "-wal");
  EXPECT_FALSE(StoredSettings(file_).has("Gold"));
  // The number rises, so the first file set aside is not overwritten.
  EXPECT_TRUE(fs::exists(folder_ / "settings.db.damaged2"));
}

// Whatever becomes of the old values, the next save arrives, and a file that lost them is kept.
TEST_F(StoredSettingsTest, NoChangedByteInTheDescriptionEndsSavingForGood) {
  {
    StoredSettings store(file_);
    store.setInt("Gold", 5);
    store.flush();
  }
  const std::string sound(std::istreambuf_iterator<char>(std::ifstream(file_, std::ios::binary).rdbuf()), {});
  const std::size_t description = sound.find("tablesettings");
  std::vector<std::size_t> places{18, 19, 47, 59};  // of the file's head: who may write it, its format and encoding
  for (std::size_t place = description; place < sound.find("ROWID") + 5; place += 3) places.push_back(place);

  for (const std::size_t place : places) {
    // Without this a damaged1 from the place before would satisfy the check for this one.
    SetUp();
    std::string damaged = sound;
    damaged[place] = static_cast<char>(damaged[place] + 1);
    std::ofstream(file_, std::ios::binary) << damaged;
    {
      StoredSettings store(file_);
      EXPECT_TRUE(store.getInt("Gold") == 5 || fs::exists(folder_ / "settings.db.damaged1")) << place;
      store.setInt("Gold", 6);
      EXPECT_TRUE(store.flush()) << place;
    }
    EXPECT_EQ(StoredSettings(file_).getInt("Gold"), 6) << place;
  }
}

TEST_F(StoredSettingsTest, FileThatCannotBeWrittenIsReadAndTriedAgain) {
  {
    StoredSettings store(file_);
    store.setInt("Gold", 5);
    store.flush();
  }
  sqlite3* other = nullptr;
  sqlite3_open(file_.c_str(), &other);
  // Holds the write lock from another connection; reading stays possible.
  sqlite3_exec(other, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr);
  StoredSettings store(file_);
  EXPECT_FALSE(store.reachesDisk());
  EXPECT_EQ(store.getInt("Gold"), 5);
  store.setInt("Gold", 6);
  // Closing gives up the open transaction and its lock, so the same store can write what it has
  // kept in memory.
  sqlite3_close(other);
  EXPECT_TRUE(store.flush());
  EXPECT_EQ(StoredSettings(file_).getInt("Gold"), 6);
}

TEST_F(StoredSettingsTest, OnAFullDiskItIsReadAndWrittenAgainWhenThereIsRoom) {
  for (const bool wasKilled : {false, true}) {
    if (fork() == 0) {
      std::optional<StoredSettings> store(file_);
      store->setInt("Gold", 5 + wasKilled);
      store->flush();
      if (!wasKilled) store.reset();
      // Leaves without running destructors. In the second round the store is thus never closed, as
      // after a kill.
      _exit(0);
    }
    wait(nullptr);

    std::optional<FullDisk> full(std::in_place);
    StoredSettings store(file_);
    store.setInt("Level", 2 + wasKilled);
    // Kept in a variable and checked once there is room again, so that a failing check is not
    // reported on a full disk.
    const bool wasWritten = store.flush();
    full.reset();
    EXPECT_FALSE(wasWritten);
    EXPECT_EQ(store.getInt("Gold"), 5 + wasKilled) << log_;
    // The change refused before is still pending and is written now.
    EXPECT_TRUE(store.flush());
    EXPECT_EQ(StoredSettings(file_).getInt("Gold"), 5 + wasKilled);
    EXPECT_EQ(StoredSettings(file_).getInt("Level"), 2 + wasKilled);
  }
}

TEST_F(StoredSettingsTest, OnlyOneGameHoldsAFolder) {
  std::optional<FolderLock> first(folder_);
  EXPECT_FALSE(first->isHeldByAnother());
  // Even a second lock in the same process finds the folder taken.
  EXPECT_TRUE(FolderLock(folder_).isHeldByAnother());
  first.reset();
  EXPECT_FALSE(FolderLock(folder_).isHeldByAnother());
}

TEST_F(StoredSettingsTest, FileThatCannotBeReadIsLeftAlone) {
  // A folder in place of the file can't be opened as a database. It is not set aside like a
  // damaged file.
  fs::create_directory(file_);
  StoredSettings store(file_);
  store.setInt("Gold", 5);
  EXPECT_FALSE(store.flush());
  EXPECT_EQ(store.getInt("Gold"), 5) << "the game goes on in memory";
  EXPECT_NE(log_.find("settings.db can't be read"), std::string::npos) << log_;
}

// The same record set aside twice takes one number, so a load that fails at each start does not
// pile up copies. Another content gets the next number.
TEST_F(StoredSettingsTest, UnreadableRecordIsKeptUnderASecondKey) {
  StoredSettings store;
  for (const char* record : {"<broken", "<broken", "<broken again"}) {
    store.setText("StoreSaveKey", record);
    store.keepAside("StoreSaveKey", "no end of the element");
  }
  store.setText("StoreSaveKey", "defaults");
  EXPECT_EQ(store.getText("StoreSaveKey.unreadable1"), "<broken");
  EXPECT_EQ(store.getText("StoreSaveKey.unreadable2"), "<broken again");
  EXPECT_FALSE(store.has("StoreSaveKey.unreadable3"));
}
