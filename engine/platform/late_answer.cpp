/*
 * Wraps a callback as an appointment in the current run's agenda, so that it is called from there
 * and not from within the call that asked for it.
 */
#include "engine/platform/late_answer.h"

#include "engine/core/agenda.h"
#include "engine/core/run.h"

namespace {

class LateAnswer : public Appointment {
 public:
  explicit LateAnswer(std::function<void()> answer) : answer_(std::move(answer)) {}
  void keep() override { guarded("answer of a service", nullptr, answer_); }

 private:
  std::function<void()> answer_;
};

}  // namespace

void answerLater(std::function<void()> answer, double realSeconds) {
  Run::current().agenda().afterRealTime(std::make_shared<LateAnswer>(std::move(answer)), realSeconds);
}
