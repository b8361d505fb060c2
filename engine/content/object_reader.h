#pragma once

#include <memory>

#include "engine/content/content_reader.h"

// Builds the objects of scenes and templates:
//
//   { "name": "Chest", "position": [4, 0, 2], "template": "Crate",
//     "LockedChest": { "pickSeconds": 4, "lid": "Lid" },
//     "children": [ { "name": "Lid", "looks": "crate_lid" } ] }
//
// A member is a property of the object, a shorthand, or a component with its fields; a list of records makes several
// components of one class. With "template" the object begins as a copy of a stored one: what content says changes the
// copy, and a child whose name the copy has already is changed too.
class ObjectReader : public ContentReader {
 public:
  using ContentReader::ContentReader;

  std::unique_ptr<Object> readObject(const ContentValue& from);

  // Sets all references once every object is there, also those that content leaves out: each is bound to the
  // descendant of the same name, whatever the case of its first letter.
  void bind(const std::vector<Object*>& roots);

 private:
  struct LeftOut {
    Component* component;
    const Field* field;
  };

  void readInto(Object& object, const ContentValue& from);
  bool readProperty(Object& object, const ContentValue& from);
  void readComponents(Object& object, const ContentValue& from);
  void readComponent(Component& component, const ContentValue& from);
  void readChildren(Object& object, const ContentValue& from);

  std::vector<LeftOut> leftOut_;
};

// A member of an object that stands for more than one component field, as "looks" does:
//   const ContentShorthand looks("looks", &readLooks);
class ContentShorthand {
 public:
  using Read = void (*)(ObjectReader& reader, Object& object, const ContentValue& from);
  ContentShorthand(std::string name, Read read);
};

// Makes what a component asks for with a reference field and content does not have: a window gets plain widgets so.
// Asked in the order of the fields; may answer none.
class MissingPartMaker {
 public:
  using Make = Referable* (*)(Component& owner, const Field& field);
  explicit MissingPartMaker(Make make);
};

// Binds the empty reference fields of components that code has put together, as content does.
void bindByName(Object& tree);
