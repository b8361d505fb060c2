#pragma once

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"

// Shows one of several texts, and all of them when it is tapped.
class Dropdown : public Control {
 public:
  const std::vector<std::string>& options() const { return options_; }
  void setOptions(std::vector<std::string> options);
  int value() const { return value_; }
  void setValue(int value) { set(value, true); }
  void setValueSilently(int value) { set(value, false); }
  Event<int> changed;

  bool isOpen() const { return list_; }
  void open();
  void close();

  Ref<Label> label;
  Ref<Object> entry;  // copied for each text; its first label shows it

  void onCreate() override { showValue(); }
  void onDisable() override;
  void onTap(PointerEvent& event) override;

  Binding onChanged;

  FIELDS(options_, value_, label, entry, onChanged)

 private:
  void set(int value, bool tells);
  void showValue();

  std::vector<std::string> options_;
  int value_ = 0;
  Ref<Object> list_;
};
