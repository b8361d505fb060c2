/*
 * Fills the sample shop with fixed goods and texts when it starts, and keeps the price in step
 * with the chosen amount.
 */
#include "tests/samples/sample_window.h"

#include "engine/widgets/plain_widgets.h"

REGISTER(SampleWindow)

void SampleWindow::onStart() {
  traderName->setText("Old Mikhail");
  caps->setText("1,250");
  icon->setSprite("Resources_Cap");
  sorting->setOptions({"By name", "By price", "Новые"});
  amount->setRange(1, 20);
  amount->setWholeNumbers(true);
  food->setOn(true);
  // Called by hand, so that the price is right before the slider is first moved.
  OnAmountChanged(amount->value());
  for (const char* name : {"Food_Bananas", "Food_WaterBottle", "Food_MeatSteak", "Food_CannedFish", "Food_Cornbread",
                           "Food_Chocolate", "Food_Beer", "Food_RawMeat"}) {
    Image& line = plainImage(goods->content->object(), name, "panel");
    line.object().add<LayoutHint>().set({400, 84}, {1, 0});
    Image& picture = plainImage(line.object(), "Picture", name);
    picture.rectangle().setAnchors({0, 0}, {0, 1});
    picture.rectangle().setCorners({10, 6}, {86, -6});
    // Drops the five letters of "Food_", so "Food_Beer" reads "Beer".
    Label& text = plainLabel(line.object(), "Name", std::string(name).substr(5));
    text.rectangle().fill();
    text.rectangle().setCorners({104, 0}, {-20, 0});
  }
}

void SampleWindow::OnAmountChanged(float value) {
  // Cut to a whole number after multiplying: an amount of 3 costs "36 caps".
  price->setText(std::to_string(static_cast<int>(value * 12)) + " caps");
}
