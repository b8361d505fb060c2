#include "engine/navigation/navigation_link.h"

#include "engine/navigation/navigation.h"

REGISTER(NavigationLink)

void NavigationLink::join() {
  if (link_ || !end) return;
  link_ = navigation().mesh().addLink(object().position(), end->position(), bothWays, isLeap ? kLeaps : kAllAreas);
}

// Content sets the end before the first frame, code often right after adding.
void NavigationLink::onStart() {
  join();
}

void NavigationLink::onEnable() {
  join();
}

void NavigationLink::onDisable() {
  if (link_) navigation().mesh().removeLink(std::exchange(link_, 0));
}
