#pragma once

// Every date that the saved game holds is listed beside this, with how far ahead it can ordinarily lie. One that lies
// farther ahead was written by a clock that has been put right since: it goes back by as much as the clock did, so that
// whatever waits for it goes on where it stood. Called at each start, before anything reads the saved game for good.
void putSavedDatesRight();
