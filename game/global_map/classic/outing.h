#pragma once

#include "engine/core/component.h"

// The older map shows the land around the home. An outing begins at the board by the gate, and lasts until the survivor
// is home again, dies or is captured; for the island's map he has never left.
namespace Classic {

bool isOnOuting();  // then the game begins on the older map
void endOuting();

}  // namespace Classic

// The board by the home's gate on which that map hangs. Whoever sees it is at home, by whatever way he has come.
class ClassicMapBoard : public Component {
 public:
  void Open();

  void onCreate() override { Classic::endOuting(); }

  OPERATIONS(Open)
};

// The ATV at the entrance of a place: it stands there only when he has come with it.
class ParkedAfterDrive : public Component {
 public:
  void onCreate() override;
};
