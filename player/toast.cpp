#include "player/toast.h"

#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/plain_widgets.h"

namespace {

constexpr int kOnTop = 30000;
constexpr double kShownSeconds = 4;
constexpr Vector2 kToastSize{1100, 76};
constexpr float kAboveEdge = 150;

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
  place.setAnchor({0.5f, 0});
  place.setSize(kToastSize);
  place.setOffset({0, kAboveEdge});
  Label& label = plainLabel(plate, "Text", text);
  label.setAlign(TextAlign::Centre, TextPlace::Middle);
  label.setFits(true);
  label.rectangle().fill(12);
}
