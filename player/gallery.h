#pragma once

// Sets up a place where every look of the game stands in a row, for whoever makes looks.
void openGallery();
