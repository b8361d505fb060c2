#pragma once

#include "engine/core/routine.h"

class GameManager;

// What awaits the survivor in the scene that he has just entered: a popup, an offer, the raiders, a quest. The most
// important of them comes first, and keeps the others away.
void welcomeSurvivor(GameManager& game);

// Quests of events begin on the map only, a moment later, and not behind a popup.
Routine checkEventQuestsSoon(const GameManager& game);
