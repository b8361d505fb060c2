/*
 * Writes the latest log lines into a label on each frame, last one first; closing only switches
 * the object off, so it can be shown again.
 */
#include "game/scripts/developers/log_viewer.h"

#include "engine/core/log.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"

REGISTER(LogViewer)

void LogViewer::Close() {
  object().setActive(false);
}

void LogViewer::onFrame() {
  const auto& written = lastLogLines();
  showText(lines, join({written.rbegin(), written.rend()}, "\n"));
}
