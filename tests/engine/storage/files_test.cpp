/*
 * Writes, reads and fails to write in a folder of its own, to show that a file holds either the
 * whole new text or the old one. The previous data folder is put back at the end, as it is shared
 * by the process.
 */
#include "engine/storage/files.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace fs = std::filesystem;

TEST(Files, AreThereWholeOrStayAsTheyWere) {
  const fs::path folder = fs::path(testing::TempDir()) / ("files_test_" + std::to_string(getpid()));
  const fs::path before = dataFolder();
  fs::create_directories(folder);
  setDataFolder(folder);
  EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all) << "his account lies there";
  EXPECT_GT(freeSpace(), 0);

  const fs::path file = dataFolder() / "game.sav";
  EXPECT_FALSE(readTextFile(file));
  EXPECT_FALSE(readTextFile(folder));
  EXPECT_TRUE(writeTextFile(file, ""));
  // An empty file is not the same as none.
  EXPECT_EQ(readTextFile(file), "");
  EXPECT_TRUE(writeTextFile(file, "Дом", Utf8Mark::Yes));
  EXPECT_EQ(readTextFile(file), "Дом");
  // Three bytes of mark and three letters of two bytes each.
  EXPECT_EQ(fs::file_size(file), 9u);

  // A folder in the way of the temporary file makes the next one fail.
  fs::create_directory(file.string() + ".new");
  EXPECT_FALSE(writeTextFile(file, "newer"));
  EXPECT_EQ(readTextFile(file), "Дом");

  setDataFolder(before);
  fs::remove_all(folder);
}
