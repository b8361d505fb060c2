#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/maths/vector3.h"
#include "game/core/player/player_quests.h"

class LootGeneratorSettings;
namespace QuestRuntime {
class Quest;
}

// What all spawners ask and do.

// Whether somebody stands there, or will when the story brings him.
bool isTaken(Vector3 spot, const Object* newcomer = nullptr);
// Moves newcomers aside who would stand inside somebody else: the one on that object, or each below it.
void standApart(Object& newcomers);

// A copy of the template on the walkable ground next to the point, turned like it. None where no ground is in reach.
Object* spawnAt(Object* pattern, const Object* point, float reach, Object* parent);
// Draws the loot of all boxes in a tree: from that table, or from their own.
void rollLootBelow(Object& tree, LootGeneratorSettings* table);

// Looks at whether the location has been filled or restored, after each pause, until it has.
Routine locationIsReady(float pause);
bool isRestoredLocation();

bool isAnyActive(const std::vector<Ref<QuestRuntime::Quest>>& quests);
