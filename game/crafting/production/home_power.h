#pragma once

// The power of the home, by which its signal jammer hides it from thieves. It lasts as long as the generator that runs
// longest, in whichever base that stands.
namespace HomePower {

// Whoever changes what a generator burns, or whether it stands, has it worked out anew.
void follow();

}  // namespace HomePower
