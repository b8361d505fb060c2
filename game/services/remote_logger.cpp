/*
 * Queues log lines and sends them in batches as GET requests, one request at a time. The log
 * listener fills the queue through HandleLog, and onFrame calls SendLog whenever lines wait and
 * `sema` is clear. The answer clears `sema` whether the request worked or not.
 */
#include "game/services/remote_logger.h"

#include <cctype>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/text/strings.h"
#include "engine/web/web.h"

REGISTER(RemoteLogger)

namespace {

constexpr int kLinesPerRequest = 10;
constexpr std::size_t kMostWaiting = 500;  // beyond that the oldest go

}  // namespace

void RemoteLogger::onCreate() {
  keepAcrossScenes(object().root());
}

void RemoteLogger::onEnable() {
  if (!url.starts_with("https://")) return;
  setLogListener([self = Ref(this)](LogLevel, std::string_view line) {
    if (self) self->HandleLog(line);
  });
}

void RemoteLogger::onDisable() {
  // Asks the same question as onEnable, so a logger that set no listener does not clear one set
  // elsewhere.
  if (url.starts_with("https://")) setLogListener({});
}

void RemoteLogger::HandleLog(std::string_view logString) {
  // A line about one of its own requests would cause the next one, for ever.
  if (contains(logString, url)) return;
  if (log.size() >= kMostWaiting) log.pop_front();
  log.emplace_back(logString);
}

void RemoteLogger::onFrame() {
  if (!sema && !log.empty()) SendLog();
}

void RemoteLogger::SendLog() {
  std::vector<std::string> lines;
  // Lines leave the queue before the answer is known, so a failed request is not repeated.
  for (; !log.empty() && std::ssize(lines) < kLinesPerRequest; log.pop_front()) lines.push_back(UrlEncode(log.front()));
  sema = true;
  t_url = url + "?p=" + join(lines, "____");
  web().get(t_url, [self = Ref(this)](const WebAnswer&) {
    if (self) self->sema = false;
  });
}

std::string RemoteLogger::UrlEncode(std::string_view instring) {
  std::string encoded;
  for (const char16_t unit : toUtf16(instring)) {
    // The range test comes first because std::isalnum is undefined for values beyond an unsigned
    // char.
    if (unit < 128 && std::isalnum(unit)) {
      encoded += static_cast<char>(unit);
    } else {
      encoded += unit == ' ' ? "+" : fmt::format("%{:02x}", static_cast<unsigned>(unit));
    }
  }
  return encoded;
}
