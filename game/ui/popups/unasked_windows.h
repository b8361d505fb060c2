#pragma once

// The game opens windows of its own accord: news, presents, the rating, the journal at a new chapter. They keep away
// until the player knows his way about, and while he is on his way to the bag that he has dropped; and an arrival at
// home brings one of them at most. All others wait for a later one.
namespace UnaskedWindows {

bool mayOpen();
void noteOpened();

}  // namespace UnaskedWindows
