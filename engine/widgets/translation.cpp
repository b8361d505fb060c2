#include "engine/widgets/translation.h"

#include "engine/widgets/label.h"

REGISTER(Translation)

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
  if (const auto text = localisation().find(term_)) label->setText(localisation().filled(*text, parameters_));
}

void Translation::onEnable() {
  localisation().changed.add(this, &Translation::refresh);
  refresh();
}

void Translation::onDisable() {
  localisation().changed.remove(this, &Translation::refresh);
}
