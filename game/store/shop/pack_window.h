#pragma once

#include <string>

#include "engine/core/component.h"

class Image;
class Translation;
struct PackData;

// A window over the shop that is about one pack.
class PackWindow : public Component {
 public:
  void Close() { object().setActive(false); }

  Ref<Translation> packName, packDescription;
  Ref<Image> packIcon;

  FIELDS(packName, packDescription, packIcon)

 protected:
  // Opens the window with that pack's name, picture and description.
  void open(const std::string& idShort);
  const PackData& data() const;

  std::string ID;
};
