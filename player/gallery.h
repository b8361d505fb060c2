#pragma once

// Sets up a place where every look of the game stands in a row, for whoever makes looks.
void openGallery();

// The same place with that many things in sight, and thirty people who walk among them: what a full location costs.
void openCrowd(int things);
