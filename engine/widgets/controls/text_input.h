#pragma once

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"

ENUM(TextKind, Any, Number, Letters, Password)

// A line that the player writes in. It listens to keys while it is the selected widget.
class TextInput : public Control {
 public:
  const std::string& text() const { return text_; }
  void setText(std::string_view text) { set(text, true); }
  void setTextSilently(std::string_view text) { set(text, false); }
  int limit() const { return limit_; }
  void setLimit(int letters) { limit_ = letters; }
  bool isSelected() const;
  void select();

  Event<const std::string&> changed;
  Event<const std::string&> finished;  // by Enter, or because the player went on to something else

  Ref<Label> label;
  Ref<Label> placeholder;  // seen while there is no text

  void onCreate() override { showText(); }
  void onDisable() override;
  void onFrame() override;
  void onTap(PointerEvent& event) override;
  void onFieldsWritten() override { showText(); }

  Binding onChanged;
  Binding onFinished;

  FIELDS(text_, limit_, kind_, label, placeholder, onChanged, onFinished)

 private:
  void set(std::string_view text, bool tells);
  bool accepts(char32_t letter) const;
  void type(std::string_view typed);
  void press(Key key);
  void finish();
  void showText();

  std::string text_;
  int limit_ = 0;  // letters; 0 for no limit
  TextKind kind_ = TextKind::Any;
  int caret_ = 0;  // in letters
  bool writing_ = false;
};
