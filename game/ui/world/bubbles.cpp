/*
 * Makes two kinds of bubbles from templates. A chat bubble becomes a child of the speaker and is
 * destroyed after a fixed time. A time bubble lies on a canvas shared by all of its kind, so it
 * has to be moved over its target in each late frame, while a routine counts down and destroys it
 * at the end.
 */
#include "game/ui/world/bubbles.h"

#include <optional>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/text/date_time.h"
#include "engine/text/format.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/ui/world/over_the_world.h"

REGISTER(ChatBubble)
REGISTER(TimeBubble)

namespace {

constexpr double kChatSeconds = 5;
constexpr const char* kCanvas = "CanvasBubble";
constexpr const char* kCanvasTemplate = "ChatBubble/CanvasBubble";

// Runs of d, h, m and s are days, hours, minutes and seconds with that many digits; "\" lets the next sign stand. None
// for a pattern with anything else.
std::optional<std::string> written(TimeSpan span, std::string_view pattern) {
  constexpr std::string_view kUnits = "dhms";
  const int values[] = {span.days(), span.hours(), span.minutes(), span.seconds()};
  std::string text;
  while (!pattern.empty()) {
    // A lone "\" at the end of the pattern has nothing to let stand, so it falls through to the
    // unit search and makes the pattern invalid.
    if (pattern.front() == '\\' && pattern.size() > 1) {
      text += pattern[1];
      pattern.remove_prefix(2);
      continue;
    }
    const std::size_t unit = kUnits.find(pattern.front());
    if (unit == std::string_view::npos) return std::nullopt;
    // The search finds no other sign when the run reaches the end of the pattern; the minimum then
    // takes all that is left. For five seconds, "ss" gives "05" and "s" gives "5".
    const std::size_t digits = std::min(pattern.find_first_not_of(pattern.front()), pattern.size());
    text += formatNumber(values[unit], std::string(digits, '0'));
    pattern.remove_prefix(digits);
  }
  return text;
}

Object& sharedCanvas() {
  // The canvas is found by its name, so the new one must be given that name below, or the next
  // bubble would make another.
  if (Object* canvas = findObject(kCanvas)) return *canvas;
  Object& canvas = instantiate(*loadTemplate(kCanvasTemplate));
  canvas.setName(kCanvas);
  return canvas;
}

}  // namespace

Object* ChatBubble::Create(const std::string& path, Object& parent, const std::string& text) {
  auto* stored = loadAsset<ChatBubble>(path);
  if (!stored) return nullptr;
  ChatBubble& bubble = instantiate(*stored, &parent);
  bubble.Setup(text);
  destroy(&bubble.object(), kChatSeconds);
  return &bubble.object();
}

void ChatBubble::Setup(const std::string& text) {
  words->setText(text);
}

Object* TimeBubble::Create(const std::string& path, Object& target, int time) {
  auto* stored = loadAsset<TimeBubble>(path);
  if (!stored) return nullptr;
  TimeBubble& bubble = instantiate(*stored, &sharedCanvas());
  bubble.Setup(time, target);
  return &bubble.object();
}

void TimeBubble::Setup(int time, Object& target) {
  _time = static_cast<float>(time);
  targetPoint = &target;
  start(countDown());
}

Routine TimeBubble::countDown() {
  while (_time > 0) {
    // The time is lowered before it is shown: a start of 3 shows 2, 1 and 0 for a second each. A
    // start of zero or less shows nothing and goes straight to the destruction.
    timeText->setText(FormatTime(--_time));
    co_await seconds(1);
  }
  destroy(&object());
}

void TimeBubble::onLateFrame() {
  // Without a target there is no place left to follow, so the bubble goes before its time is up.
  if (!targetPoint) return destroy(&object());
  placeOver(object(), targetPoint->position() + offset);
}

std::string TimeBubble::FormatTime(float time) const {
  if (!_timeFormat.empty()) {
    if (const auto text = written(TimeSpan::ofSeconds(time), _timeFormat)) return *text;
    // A bad pattern is logged on each call, and the text falls back to minutes and seconds.
    logError("TimeBubble: invalid time format \"{}\"", _timeFormat);
  }
  return minutesText(towardZero(time));
}
