#include "engine/widgets/translation.h"

#include "engine/platform/input.h"
#include "engine/widgets/label.h"

REGISTER(Translation)

namespace {

// A term may have a twin with this ending, which speaks of keys and clicks where the other speaks of taps.
constexpr const char* kForKeys = "_Keys";

}  // namespace

void Translation::setTerm(std::string_view term) {
  if (term_ == term) return;
  term_ = term;
  refresh();
}

void Translation::setParameter(std::string_view name, std::string_view value) {
  parameters_.insert_or_assign(std::string(name), std::string(value));
  refresh();
}

void Translation::refresh() {
  Label* label = object().find<Label>();
  if (!label || term_ == "<none>") return;
  auto text = input().isTouchScreen() ? std::nullopt : localisation().find(term_ + kForKeys);
  if (!text) text = localisation().find(term_);
  if (text) label->setText(localisation().filled(*text, parameters_));
}

void Translation::onEnable() {
  localisation().changed.add(this, &Translation::refresh);
  refresh();
}

void Translation::onDisable() {
  localisation().changed.remove(this, &Translation::refresh);
}
