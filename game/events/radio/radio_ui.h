#pragma once

#include <optional>

#include "engine/core/per_run.h"
#include "engine/widgets/component_pool.h"
#include "game/events/radio/radio_wave.h"
#include "game/npcs/window_trigger.h"

class Image;
class Label;
class SoundSource;

namespace Corvane::Inventory {

// One thing that is said over the radio.
struct InventoryRadioMessage {
  std::string title;
  std::string message;
  bool isOwn = false;       // the survivor says it
  bool showsOffer = false;  // what the wandering trader asks for
};

// The row that shows it. Names stand in its texts, so they are plain.
class RadioMessageUI : public Component {
 public:
  void Repaint(const InventoryRadioMessage& said);

  Ref<Label> title, message;
  Ref<Object> items;                     // one child for each thing of an offer
  std::string background1, background2;  // of the voices, and of the survivor
  Colour color1, color2;
  std::string showAnimation;  // the clip with which it comes in

  FIELDS(title, message, items, background1, background2, color1, color2, showAnimation)

 private:
  void TraiderItems();
};

// The window of the radio at home. The player turns its dial through the static, and reads what he finds.
class RadioUI : public Component {
 public:
  static inline PerRun<Ref<RadioUI>> Instance;

  void turnTo(float degrees);  // against the clock
  void Accept();               // the raiders' call
  void showAnswerToRaiders();
  void AddMessage(const InventoryRadioMessage& said, bool clear);

  void onCreate() override { Instance = this; }
  void onStart() override;
  void onFrame() override;

  Ref<Object> tuning;  // the dial
  Ref<Object> container;
  Ref<RadioMessageUI> rowTemplate;
  Ref<Object> acceptButton;
  std::vector<Ref<Object>> lamps{7};  // of the waves, lit while they are unheard
  Ref<SoundSource> TuningBackground;

  FIELDS(tuning, container, rowTemplate, acceptButton, lamps, TuningBackground)
  OPERATIONS(turnTo, Accept)

 private:
  void onShown();
  void onHidden();
  void GenerateMessage();
  void listenTo(std::optional<RadioWave> wave);
  Routine VerifyRaider();

  ComponentPool<RadioMessageUI> pool;
  float ang = 0;
  std::optional<float> ang_save;         // while he holds the dial: its angle and that of his finger, added
  std::optional<RadioWave> numMsg_save;  // what he is listening to
};

// Stands on a radio, opens its window, and lights its marker while something is unheard.
class RadioTrigger : public WindowTrigger {
 public:
  void ShowWindow() override;

  void onStart() override { start(watchWaves()); }

  Ref<Object> marker;

  FIELDS(marker)

 private:
  Routine watchWaves();
};

}  // namespace Corvane::Inventory
