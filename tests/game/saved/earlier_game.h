#pragma once

#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/log.h"
#include "game/core/saving/saved_game.h"
#include "game/services/data_player_perfs.h"
#include "tests/game/quests/honest/story_player.h"
#include "tests/game/saved/what_he_has.h"
#include "tests/game/saved/what_stands.h"
#include "tests/time_zone.h"

// Somebody who has played an earlier version up to the middle of a chapter, and now goes on with this one.
class EarlierGame : public StoryPlayer {
 protected:
  using Json = nlohmann::json;
  using Copy = SaveToCloud::DataPlayerPerfs;

  EarlierGame() {
    setLogListener([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) errors.emplace_back(line);
    });
  }
  ~EarlierGame() override { setLogListener({}); }

  const TimeZone whereHeSaved{"UTC"};

  static std::filesystem::path fileOfGame(const std::string& name) {
    return contentFolder() / "../tests/saved/games" / name;
  }

  // At the moment in which he had left it, and where the game lets him go on.
  void takeUp(const std::string& name) {
    memories = Json::parse(std::ifstream(fileOfGame(name + ".json")));
    const std::ifstream file(fileOfGame(name + ".save"));
    copy = Copy::CreateFromXML((std::stringstream() << file.rdbuf()).str()).value();
    ASSERT_TRUE(copy.RewritePlayerPerfs());
    restart();
    time().setWall(Clock::WallTime(std::chrono::seconds(memories.at("savedAt"))));
    wakeUp();
    begin(Stored::kFlagTraining.get() ? "MapScene" : "Home");
  }

  // All that he has on him, at home and in his head.
  static std::vector<std::string> belongings() {
    std::vector<std::string> lines;
    WhatHeHas::tellOfThings(lines);
    WhatHeHas::tellOfNumbers(lines);
    WhatHeHas::tellOfHome(lines);
    WhatHeHas::tellOfMail(lines);
    WhatHeHas::tellOfSkills(lines);
    return lines;
  }
  static std::vector<std::string> journal() {
    std::vector<std::string> lines;
    WhatHeHas::tellOfJournal(lines);
    return lines;
  }

  // The pieces of a stored text, whatever its form.
  static std::vector<std::string> piecesOf(const StoredSettings::Value& value) {
    if (const auto* text = std::get_if<std::string>(&value)) {
      std::vector<std::string> pieces(1);
      for (const char letter : *text)
        std::strchr(",;\n{}[]", letter) ? (void)pieces.emplace_back() : pieces.back().push_back(letter);
      return pieces;
    }
    return {std::visit([](const auto& number) { return fmt::format("{}", number); }, value)};
  }

  // The keys of the old game under which something is missing by now.
  std::vector<std::string> keysThatHaveLost() const {
    std::vector<std::string> keys;
    const auto look = [&](const auto& values) {
      for (const auto& [key, value] : values) {
        const auto now = storedSettings().value(key);
        if (!now || !missingFrom(piecesOf(*now), piecesOf(value)).empty()) keys.push_back(key);
      }
    };
    look(copy.listInt), look(copy.listFloat), look(copy.listString);
    return keys;
  }

  static std::vector<std::string> missingFrom(std::vector<std::string> now, std::vector<std::string> before) {
    std::vector<std::string> missing;
    std::ranges::sort(now), std::ranges::sort(before);
    std::ranges::set_difference(before, now, std::back_inserter(missing));
    return missing;
  }

  Json memories;
  Copy copy;
  std::vector<std::string> errors;
};
