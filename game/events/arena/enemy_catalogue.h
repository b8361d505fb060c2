#pragma once

#include <string>

#include "engine/core/object.h"

// What the names in a round stand for. "Kadavr_Fat_T2" is an enemy of the game with the health that
// content/arena/catalogue.json gives his kind at that tier; any other name is a template below templates/Arena/.
namespace Arena::Catalogue {

// How it gets into the ring.
enum class Route { Enemy, Barrel, Lift };

Route routeOf(const std::string& prefabPath);
Object* templateOf(const std::string& prefabPath);  // none for a name that stands for nothing

// A copy with the numbers of its tier, or none.
Object* create(const std::string& prefabPath, const Object& at, Object* parent);
// Takes a copy out of the ring and out of the place's save.
void discard(Object& made);

}  // namespace Arena::Catalogue
