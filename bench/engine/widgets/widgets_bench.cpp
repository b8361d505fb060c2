/*
 * Measures a window of many rows in three situations: layout alone, a frame in which nothing has
 * changed, and a frame with one new text followed by drawing. FullWindow builds the widgets and
 * runs a first frame in its constructor, so the loops start from a window that is already laid
 * out. The drawing benchmarks also draw once before the loop, which keeps the cost of the first
 * picture out of the result.
 */
#include <benchmark/benchmark.h>

#include "engine/core/run.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/plain_widgets.h"

namespace {

// A window full of rows, each with a picture, a name, a bar and a button: five widgets and their parts.
class FullWindow {
 public:
  explicit FullWindow(int rows) {
    canvas_ = &createObject("Canvas").add<Canvas>();
    Image& frame = plainImage(canvas_->object(), "Window", "window");
    frame.rectangle().fill(40);
    list_ = &plainArea(frame.object(), "List").object();
    needRectangle(*list_).fill(30);
    list_->add<Column>().setSpacing(2);
    for (int row = 0; row < rows; ++row) addRow(row);
    run_.frame(kFrame);
  }

  void frame() { run_.frame(kFrame); }
  void layout() {
    // One unit narrower each time, so that every pass has a new width to work out. The list never
    // gets its width back, so it keeps shrinking with the iterations.
    needRectangle(*list_).setWidth(needRectangle(*list_).width() - 1);
    layoutNow(*list_);
  }
  // The counter makes the text differ from the last one each time, so that setting it is a real
  // change.
  void changeText() { list_->findBelow<Label>()->setText(std::to_string(++changes_)); }

  int widgets() const { return static_cast<int>(canvas_->object().findAllBelow<Widget>().size()); }

 private:
  static constexpr double kFrame = 1.0 / 60;

  void addRow(int number) {
    Row& row = plainArea(*list_, "Row").object().add<Row>();
    plainImage(row.object(), "Picture", number % 2 ? "Food_Bananas" : "Weapons_Ax");
    plainLabel(row.object(), "Name", "Military backpack with a torn strap, number " + std::to_string(number));
    plainSlider(row.object(), "Bar").setPart(0.5f);
    plainButton(row.object(), "Button", "Repair");
  }

  // Declared first, so that it exists before the constructor creates objects and is destroyed
  // after the references below.
  Run run_;
  Ref<Canvas> canvas_;
  Ref<Object> list_;
  int changes_ = 0;
};

// 143 rows of 7 make 1001 widgets, and 43 rows make 301, without the window's own.
constexpr int kRowsOfThousand = 143;  // 7 widgets each
constexpr int kRowsOfThreeHundred = 43;

void layoutOfThousandWidgets(benchmark::State& state) {
  FullWindow window(kRowsOfThousand);
  for (auto _ : state) window.layout();
  state.counters["widgets"] = window.widgets();
}
BENCHMARK(layoutOfThousandWidgets)->Unit(benchmark::kMicrosecond);

void frameInWhichNothingChanged(benchmark::State& state) {
  FullWindow window(kRowsOfThousand);
  drawWidgets();
  for (auto _ : state) {
    window.frame();
    drawWidgets();
  }
}
BENCHMARK(frameInWhichNothingChanged)->Unit(benchmark::kMicrosecond);

void pictureOfThreeHundredWidgets(benchmark::State& state) {
  FullWindow window(kRowsOfThreeHundred);
  drawWidgets();
  for (auto _ : state) {
    window.changeText();
    window.frame();
    drawWidgets();
  }
  state.counters["widgets"] = window.widgets();
  // One more drawing after the loop, just to read the number of batches.
  state.counters["batches"] = static_cast<double>(drawWidgets().batches.size());
}
BENCHMARK(pictureOfThreeHundredWidgets)->Unit(benchmark::kMicrosecond);

}  // namespace
