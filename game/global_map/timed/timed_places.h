#pragma once

#include <optional>
#include <vector>

#include "engine/core/ref.h"
#include "game/core/saving/stored_value.h"

// What all places share that come and go. Each stands in the map's scene from the start, switched off. An end is a time
// of `currentDate`.
namespace GlobalMap {

class BaseLocation;

// The survivor is there or on his way there: such a place never goes.
bool holdsSurvivor(const BaseLocation& place);
// For as long as his bag lies there, a way leads to it. 0 when none does.
int endOfBagAt(const BaseLocation& place);

// With a countdown where it has an end.
void showPlace(BaseLocation& place, std::optional<int> end = std::nullopt);
void hidePlace(BaseLocation& place);
// The rule of each opening of the map: it shows until its end and while it holds the survivor; otherwise its scene is
// cleared for the next time. Answers whether it shows.
bool showWhileItLasts(BaseLocation& place, int end);
// The end of a stay that is noted there, and none where a clock has noted it that was set back since.
int endOfStay(const StoredValue<int>& noted);

// The spots of the map at which one and the same place can stand.
using Positions = std::vector<Ref<BaseLocation>>;
// The number of any position but that one; of the only one where there is no other.
int GetRandomNumberExcept(int number, const Positions& positions);
// The position of that number, or the first where there is none such. The place leaves all others.
BaseLocation& takePosition(int number, const Positions& positions);

// Lets every keeper of such places in the scene decide, in their fixed order.
void bringUpTimedPlaces();

}  // namespace GlobalMap
