#pragma once

#include <functional>

// How the services of a platform answer: on the game's thread, in a later frame, never inside the question. The delay
// is in real seconds, since a service knows nothing of the game's time.
void answerLater(std::function<void()> answer, double realSeconds = 0);
