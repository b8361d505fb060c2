/*
 * Builds short texts and hands them to the Label or Translation on the same object, which must be
 * there. The version is written once at the start, the clock is rewritten while it is enabled, and
 * a hint is drawn at each enabling. Format() stands apart as a plain function for texts with named
 * gaps.
 */
#include "game/ui/helpers/small_texts.h"

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/text/format.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/start/version.h"

REGISTER(Version)
REGISTER(TimeUpdate)
REGISTER(ShowRandomUsefulHint)

std::string Version::text() {
  return std::string("Beta v.") + kGameVersion + " Premium";
}

void Version::onStart() {
  object().find<Label>()->setText(text());
}

// Each language writes dates in its own order.
Routine TimeUpdate::TimerUpdate() {
  for (;; co_await realSeconds(1)) {
    // Looked up in each pass, so a change of language shows within a second.
    const std::string form = localisation().textOr("DefaultPattern/DateAndTime", "yyyy-MM-dd HH:mm:ss");
    object().find<Translation>()->setParameter("dateTime", toText(trustedLocalNow(), form));
  }
}

void ShowRandomUsefulHint::onEnable() {
  const auto hints = static_cast<int>(localisation().terms("UsefulHints").size());
  if (hints < 2) return;
  // Steps on from the last number by less than a full round, so the same hint can't come twice
  // running. With 5 hints, 4 shown last and a draw of 3, (4 + 3 - 1) % 5 + 1 gives 2.
  const int next = (shown_ + dice().whole(1, hints - 1) - 1) % hints + 1;
  shown_ = next;
  object().find<Translation>()->setTerm("UsefulHints/Hint_" + toText(next));
}

std::string StringExtention::Format(std::string formatString,
                                    const std::vector<std::pair<std::string, std::string>>& nameValuePairs) {
  // By way of numbers, so that a value is never searched for names itself.
  std::vector<FormatValue> values;
  for (const auto& [name, value] : nameValuePairs) {
    // With the names "who" and "n", "{who} has {n}" becomes "{0} has {1}". The number is the
    // value's index, so it must be taken before the value is appended.
    formatString = replaced(formatString, "{" + name + "}", "{" + toText(values.size()) + "}");
    values.emplace_back(value);
  }
  return formatText(formatString, values);
}
