#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/inventory/survivor/stat.h"
#include "game/ui/windows/ui_show_value.h"

namespace Framework::Inventory::UI {

// Shows one live stat of the survivor: its icon, its name, its value and how much of the most that is.
class StatRowUI : public Component {
 public:
  std::string stat;       // its name, or that of the bag window's field for it
  std::string valueFrom;  // another stat that has the number to show, with perks and parts counted in
  Ref<Image> icon;
  Ref<Label> statName;
  UIShowValue value;

  std::string statToolTip() const;  // what it is good for
  void Repaint();

  void onCreate() override;
  void onEnable() override { Repaint(); }
  void onStart() override;

  FIELDS(stat, valueFrom, icon, statName, value)

 private:
  IStat* Live() const;
  void Follow();

  Ref<IStat> followed_;
};

}  // namespace Framework::Inventory::UI
