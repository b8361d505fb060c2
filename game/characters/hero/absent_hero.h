#pragma once

// Works out damage and speed for his window on the map, where he is not there to keep them himself.
void showFiguresOfAbsentHero();
