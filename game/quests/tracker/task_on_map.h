#pragma once

#include <string>

class Object;

// Where his tasks go on, on the map. That moves only at his own hand: when he drags it, or touches the tracker or his
// own sign.
class TaskOnMap {
 public:
  // Of several places the nearest, and none while the map shows none of them.
  static Object* spotOf(const std::string& quest);
  // Of the task that he follows.
  static Object* spotOfFollowed();
  // He has turned to that task, or looks it up once more.
  static void show(const std::string& quest);
};
