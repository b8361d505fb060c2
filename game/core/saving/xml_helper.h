#pragma once

#include "engine/content/xml_records.h"

// Records of the saved game as XML and back; an unreadable text raises RecordError.
class XMLHelper {
 public:
  template <class T>
  static std::string Serialize(const T& toSerialize) {
    return toXml(toSerialize);
  }

  template <class T>
  static T Deserialize(std::string_view toDeserialize) {
    return fromXml<T>(toDeserialize);
  }
};
