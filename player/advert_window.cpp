/*
 * Shows a window for as long as the Adverts service says that an advert is showing. The window
 * never gets word of the end: it asks in each frame and destroys itself. The button therefore only
 * closes the advert, and the window follows.
 */
#include "player/advert_window.h"

#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/plain_widgets.h"

namespace {

constexpr int kOverEverything = 29000;
constexpr Vector2 kSize{900, 420};

class AdvertWindow : public Component {
 public:
  void onFrame() override {
    if (!services().adverts->isShowing()) destroy(&object());
  }
};

void openWindow() {
  Object& window = createObject("Advert");
  keepAcrossScenes(window);
  auto& canvas = window.add<Canvas>();
  canvas.setOrder(kOverEverything);
  window.add<AdvertWindow>();

  // Nothing behind it can be touched meanwhile.
  Image& cover = plainImage(window, "Cover", "");
  cover.rectangle().fill();
  cover.setColour({0, 0, 0, 0.8f});
  Object& frame = plainImage(window, "Frame", "window").object();
  needRectangle(frame).setSize(kSize);
  Label& text = plainLabel(frame, "Text", "Advert/Placeholder");
  // The text begins at 0.4 of 420, which is 168, so the button at 90 keeps clear of it.
  text.rectangle().setAnchors({0, 0.4f}, {1, 1});
  text.rectangle().setCorners({40, 0}, {-40, -40});
  text.setAlign(TextAlign::Centre, TextPlace::Middle);
  Button& close = plainButton(frame, "Close", "Advert/Close");
  Rectangle& place = needRectangle(close.object());
  place.setAnchor({0.5f, 0});
  place.setOffset({0, 90});
  close.tapped.add([] { services().adverts->close(); });
}

}  // namespace

REGISTER(AdvertWindow)

void AdvertsOnScreen::showRewarded(const std::string& placement, std::function<void(bool)> answer) {
  // Has to be asked before the call below, which may start the advert. If one was showing already,
  // its window is still up and a second would lie over it.
  const bool wasFree = !isShowing();
  Adverts::showRewarded(placement, std::move(answer));
  if (wasFree) openWindow();
}
