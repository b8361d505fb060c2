#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/text.h"

// The area around somebody who greets the survivor, once in a visit.
class AlertController : public Component {
 public:
  void LarsonAlert();

  void onAreaEnter(Collider& other) override;

  std::string NameNPC;
  std::vector<QuestRuntime::Text> greetingMessageArray;  // the first is for the first meeting

  FIELDS(NameNPC, greetingMessageArray)

 private:
  bool greetingShown = false;
};
