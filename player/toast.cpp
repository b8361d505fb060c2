#include "player/toast.h"

#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/plain_widgets.h"

namespace {

constexpr int kOnTop = 30000;
constexpr double kShownSeconds = 4;
// At the upper edge, where neither windows nor the words of a talk reach, and between the corners of the HUD.
constexpr Vector2 kToastSize{700, 88};
constexpr float kBelowEdge = 48;

class Toast : public Component {
 public:
  void onStart() override { start(stay()); }

 private:
  Routine stay() {
    co_await realSeconds(kShownSeconds);
    destroy(&object());
  }
};

}  // namespace

REGISTER(Toast)

void showToastOnScreen(const std::string& text) {
  // A second one takes the place of the first.
  if (auto* last = findFirst<Toast>()) destroy(&last->object());
  Object& toast = createObject("Toast");
  keepAcrossScenes(toast);
  auto& canvas = toast.add<Canvas>();
  canvas.setOrder(kOnTop);
  canvas.setTakesPointer(false);
  toast.add<Toast>();

  Object& plate = plainImage(toast, "Plate", "window").object();
  Rectangle& place = needRectangle(plate);
  place.setAnchor({0.5f, 1});
  place.setSize(kToastSize);
  place.setOffset({0, -kBelowEdge});
  Label& label = plainLabel(plate, "Text", text);
  label.setAlign(TextAlign::Centre, TextPlace::Middle);
  label.setFits(true);
  label.rectangle().fill(12);
}
