#pragma once

#include <string>

#include "engine/core/reflection.h"

ENUM(StateHeroEnum, None, Hungry, Thirsty, Quest)

// A line that tells the player how the survivor fares.
struct StateHero {
  StateHero() = default;
  explicit StateHero(std::string line) : text(std::move(line)) {}
  StateHero(StateHeroEnum kind, std::string line) : state(kind), text(std::move(line)) {}

  StateHeroEnum state = StateHeroEnum::None;
  std::string text;

  FIELDS(state, text)
};
