#pragma once

#include "game/core/saving/stored_value.h"

// The band of raiders who call over the radio, and camp on the older map.
namespace RadioRaiders {

// How the survivor stands with them.
enum class Standing {
  None = 0,
  CallAnswered = 10,
  TasksGiven = 15,
  TasksDone = 20,
  RaidAgreed = 30,
  Cheated = 40,  // they are coming
  Shared = 50,
  Settled = 60,  // they have come, or were paid to stay away
  TasksRejected = 70,
};

constexpr StoredValue<Standing> kStatus{"RaiderStatus"};
constexpr StoredValue<int> kCampClosedAt{"RaiderLocationClose"};

// His steps. Each does nothing unless it is the next one.
bool answerCall();
void takeTasks();
void agreeToRaid();
void share(int reputation);  // for none they feel cheated

// A day after their camp has gone they have forgotten him. Answers whether that has just happened.
bool forgetIfDue();

}  // namespace RadioRaiders
