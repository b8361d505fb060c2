/*
 * Holds appointments in two queues, by game and by real time, and in three lists, and keeps them
 * when their turn comes. Each entry notes the appointment's ticket when it is put down; raising
 * the ticket voids the entry without a search, and `keepAll` passes over it.
 */
#include "engine/core/agenda.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/run.h"

Agenda::Entry Agenda::entry(const std::shared_ptr<Appointment>& appointment, double due) {
  return {due, order_++, time().frame(), appointment->ticket, appointment};
}

void Agenda::afterGameTime(const std::shared_ptr<Appointment>& appointment, double seconds) {
  gameTime_.push(entry(appointment, time().now() + std::max(seconds, 0.0)));
}

void Agenda::afterRealTime(const std::shared_ptr<Appointment>& appointment, double seconds) {
  realTime_.push(entry(appointment, time().realNow() + std::max(seconds, 0.0)));
}

void Agenda::at(When when, const std::shared_ptr<Appointment>& appointment) {
  lists_[static_cast<int>(when)].push_back(entry(appointment, time().now()));
}

// Entries of the current frame are set aside and put back after the loop. Put back at once, they
// would be on top again and the loop would never end.
void Agenda::takeDue(Queue& queue, double now, std::vector<Entry>& due) {
  std::vector<Entry> early;
  while (!queue.empty() && queue.top().due <= now) {
    (queue.top().frame < time().frame() ? due : early).push_back(queue.top());
    queue.pop();
  }
  for (Entry& entry : early) queue.push(std::move(entry));
}

void Agenda::keepDue() {
  std::vector<Entry> due;
  takeDue(realTime_, time().realNow(), due);
  takeDue(gameTime_, time().now(), due);

  auto& next = lists_[static_cast<int>(When::NextFrame)];
  const auto fresh =
      std::stable_partition(next.begin(), next.end(), [](const Entry& entry) { return entry.frame < time().frame(); });
  std::move(next.begin(), fresh, std::back_inserter(due));
  next.erase(next.begin(), fresh);

  // Earliest first, and those due at the same time in the order in which they were put down.
  std::sort(due.begin(), due.end(), [](const Entry& a, const Entry& b) { return b > a; });
  keepAll(due);
}

void Agenda::keep(When when) {
  std::vector<Entry> due;
  // Emptied before anything runs, so what is put down meanwhile waits for the next call.
  std::swap(due, lists_[static_cast<int>(when)]);
  keepAll(due);
}

void Agenda::keepAll(std::vector<Entry>& due) {
  for (Entry& entry : due) {
    if (entry.ticket != entry.appointment->ticket) continue;
    const bool ready = entry.appointment->isReady();
    if (entry.ticket != entry.appointment->ticket) continue;  // its condition has ended or paused it
    if (ready) {
      entry.appointment->keep();
    } else {
      at(When::NextFrame, entry.appointment);
    }
  }
}

void DelayedCall::keep() {
  cancelled_ = interval < 0;
  if (!owner) return;
  if (hidings >= 0 && hidings != owner->object().timesHidden()) return;
  // Put down again before the call runs, so the call can cancel its own repetition. With interval
  // 1 and due 10, kept at 10.3, the next is due at 11; kept only at 12.5, it is due at once and
  // the missed turn is not made up.
  if (interval >= 0) {
    // From the moment at which it was due, so that the frames in between don't add up to a delay.
    due = std::max(due + interval, time().now());
    Run::current().agenda().afterGameTime(shared_from_this(), due - time().now());
  }
  guarded("delayed call", owner, call);
}
