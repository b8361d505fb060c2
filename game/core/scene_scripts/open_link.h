#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/widgets/controls/pointer.h"

// Leads to another game's page in the store when it is tapped.
class OpenLink : public Component, public PointerListener {
 public:
  void onTap(PointerEvent& event) override;

  std::string urlAndroid;
  std::string urlIOS;  // for a platform that the game does not run on

  FIELDS(urlAndroid, urlIOS)
};

// Leads developers to a page of their own.
class link_script : public Component, public PointerListener {
 public:
  void onTap(PointerEvent& event) override;

  std::string urlDefault;

  FIELDS(urlDefault)
};
