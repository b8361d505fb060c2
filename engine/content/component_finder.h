#pragma once

class Object;
class ObjectReader;
struct ContentValue;

// Components that are no classes but stand in the content themselves, as the scripts of the story do. It is asked for
// each member of an object that names no class, and answers whether it has read it.
//   const ComponentFinder scripts(&readScript);
class ComponentFinder {
 public:
  using Read = bool (*)(ObjectReader& reader, Object& object, const ContentValue& from);
  explicit ComponentFinder(Read read);
};
