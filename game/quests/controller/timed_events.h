#pragma once

namespace QuestRuntime {
class Quest;
}

// Seconds until this quest runs out, 0 when it doesn't. Of several with the same id each has its own time.
double timeLeftOf(const QuestRuntime::Quest& quest);
