#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/localisation/localisation.h"

class Label;

// Gives the label of its object a text in the player's language, and a new one when that changes.
// The term "<none>" and one without a translation leave the text alone.
class Translation : public Component {
 public:
  const std::string& term() const { return term_; }
  void setTerm(std::string_view term);
  // What stands for "{[name]}" in the text.
  void setParameter(std::string_view name, std::string_view value);
  const Localisation::Parameters& parameters() const { return parameters_; }
  void refresh();

  void onEnable() override;
  void onDisable() override;
  void onFieldsWritten() override { refresh(); }

  OPERATIONS(setTerm, refresh)
  FIELDS(term_)

 private:
  std::string term_ = "<none>";
  Localisation::Parameters parameters_;
};
