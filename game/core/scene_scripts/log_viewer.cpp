/*
 * Shows the lines of lastLogLines in reverse order, refreshed each frame; Close switches the whole
 * object off.
 */
#include "game/core/scene_scripts/log_viewer.h"

#include "engine/core/log.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"

REGISTER(LogViewer)

void LogViewer::Close() {
  object().setActive(false);
}

void LogViewer::onFrame() {
  const auto& written = lastLogLines();
  if (lines) lines->setText(join({written.rbegin(), written.rend()}, "\n"));
}
