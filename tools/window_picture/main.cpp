#include <cstdio>
#include <string>

#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/plain_window.h"
#include "engine/widgets/software_picture.h"

// Shows what a window looks like without starting the game:
//   build/window_picture TraderWindow trader.png 1920x1080
// The name is that of its class or of a template; all others stay away.

namespace {

constexpr double kFrame = 1.0 / 30;
constexpr int kFrames = 20;  // until whatever opens is open
constexpr Colour kWorld{0.31f, 0.34f, 0.27f, 1};

Object& open(const std::string& name, Object& canvas) {
  if (Object* stored = loadTemplate(name)) return instantiate(*stored, &canvas);
  return makeWindow(name, canvas);
}

}  // namespace

int main(int count, char** words) {
  int width = 1920, height = 1080;
  if (count < 3 || (count > 3 && std::sscanf(words[3], "%dx%d", &width, &height) != 2)) {
    std::fputs("window_picture NAME FILE.png [WIDTHxHEIGHT]\n", stderr);
    return 2;
  }
  Run run;
  scenes().setSource(std::make_shared<ContentSceneSource>());
  setWindowSize({static_cast<float>(width), static_cast<float>(height)});
  Object& canvas = createObject("Canvas").add<Canvas>().object();
  try {
    Object& window = open(words[1], canvas);
    run.frame(kFrame);
    window.call("Show");
    for (int frame = 0; frame < kFrames; ++frame) run.frame(kFrame);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
  if (writePng(drawInSoftware(drawWidgets(), width, height, kWorld), words[2])) return 0;
  std::fprintf(stderr, "%s can't be written\n", words[2]);
  return 1;
}
