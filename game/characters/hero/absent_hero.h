#pragma once

// For his window, on the map: there he is not himself there to keep its figures.
void showFiguresOfAbsentHero();
