#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// The folder in which the game keeps what it writes: settings, exported games, bundles. Made on first use, and closed
// to everybody else on the machine.
const std::filesystem::path& dataFolder();
void setDataFolder(std::filesystem::path folder);

std::int64_t freeSpace();  // bytes left for the data folder

std::optional<std::string> readTextFile(
    const std::filesystem::path& file);  // without its UTF-8 mark; none if unreadable

// Makes the folder, too. The file is there whole or stays as it was; false after a failure, which is logged.
enum class Utf8Mark { No, Yes };
bool writeTextFile(const std::filesystem::path& file, std::string_view text, Utf8Mark mark = Utf8Mark::No);
