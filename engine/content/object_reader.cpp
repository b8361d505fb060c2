/*
 * Builds and changes trees of objects from content records. An object starts empty or as a copy of
 * its template; then its members are applied in the order of the file, each as a property, a
 * shorthand or a component. References into the scene that a record leaves out are only collected
 * on the way, because their targets may not have been read yet. `bind` fills them by name once the
 * tree stands, and `bindByName` does the same for a tree that is there already.
 */
#include "engine/content/object_reader.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <unordered_map>

#include "engine/content/component_finder.h"
#include "engine/content/content.h"
#include "engine/core/layers.h"
#include "engine/core/scene.h"

namespace {

using Value = ContentValue::Kind;

// Lives in a function because entries are added by constructors of static objects in other files,
// which may run before this file's own statics exist.
std::unordered_map<std::string, ContentShorthand::Read>& shorthands() {
  static std::unordered_map<std::string, ContentShorthand::Read> all;
  return all;
}

std::vector<MissingPartMaker::Make>& partMakers() {
  static std::vector<MissingPartMaker::Make> all;
  return all;
}

std::vector<ComponentFinder::Read>& componentFinders() {
  static std::vector<ComponentFinder::Read> all;
  return all;
}

// Lets a field "title" find a child "Title", but not "TITLE". An empty name matches nothing.
bool sameButForTheFirstCase(std::string_view a, std::string_view b) {
  const auto lower = [](char letter) { return std::tolower(static_cast<unsigned char>(letter)); };
  return !a.empty() && a.size() == b.size() && lower(a[0]) == lower(b[0]) && a.substr(1) == b.substr(1);
}

// References to assets are never bound by name.
bool pointsIntoScenes(const Field& field) {
  const Type& type = field.type().kind == Kind::List ? field.type().element() : field.type();
  if (type.kind != Kind::Reference) return false;
  const ClassInfo* target = ClassInfo::find(*type.targetType);
  // A target class that isn't known counts as part of a scene.
  return !target || !target->isA(classOf<Asset>());
}

// Searches depth first and takes the first fit, so a match deep below the first child wins over
// the second child itself. Under a matching name the object is tried before its components; if
// neither fits the type, the search goes on further down.
bool bindBelow(const Object& object, const Field& field, void* reference) {
  for (Object* child : object.children()) {
    if (sameButForTheFirstCase(child->name(), field.name)) {
      if (field.type().setTarget(reference, child)) return true;
      for (Component* component : child->components()) {
        if (field.type().setTarget(reference, component)) return true;
      }
    }
    if (bindBelow(*child, field, reference)) return true;
  }
  return false;
}

// Never replaces a target that is already set, such as one that a template brought. A list is
// filled entry by entry at the size it has, so an empty one stays empty.
void bindLeftOut(Component& component, const Field& field) {
  void* reference = field.in(static_cast<void*>(&component));
  if (field.type().kind == Kind::List) {
    // `std::vector<Ref<Image>> stars{3}` asks for "stars1", "stars2" and "stars3".
    for (std::size_t place = 0; place < field.type().count(reference); ++place) {
      const auto* entry = static_cast<std::byte*>(field.type().at(reference, place));
      const std::ptrdiff_t offset = entry - reinterpret_cast<std::byte*>(&component);
      bindLeftOut(component,
                  {field.name + std::to_string(place + 1), static_cast<std::size_t>(offset), field.type().element});
    }
    return;
  }
  if (field.type().target(reference) || bindBelow(component.object(), field, reference)) return;
  // Nothing below has the name, so the makers are asked in the order of their registration until
  // one gives a part that fits.
  for (const auto make : partMakers()) {
    Referable* part = make(component, field);
    if (part && field.type().setTarget(reference, part)) return;
  }
}

}  // namespace

ContentShorthand::ContentShorthand(std::string name, Read read) {
  shorthands()[std::move(name)] = read;
}

ComponentFinder::ComponentFinder(Read read) {
  componentFinders().push_back(read);
}

MissingPartMaker::MissingPartMaker(Make make) {
  partMakers().push_back(make);
}

void bindByName(Object& tree) {
  for (Component* component : tree.findAllBelow<Component>(Inactive::Include)) {
    for (const Field& field : component->classInfo().fields()) {
      if (pointsIntoScenes(field)) bindLeftOut(*component, field);
    }
  }
}

std::unique_ptr<Object> ObjectReader::readObject(const ContentValue& from) {
  std::unique_ptr<Object> object;
  const ContentValue* original = from.member("template");
  if (original) {
    Object* stored = original->is(Value::Text) ? loadTemplate(original->text) : nullptr;
    if (stored) {
      object = copyOf(*stored);
    } else {
      // The fault doesn't end the reading: an empty object takes the template's place, and the
      // other members are still applied to it.
      fault(*original, fmt::format("there is no template \"{}\", or it contains itself", original->text));
    }
  }
  if (!object) object = std::make_unique<Object>();
  readInto(*object, from);
  return object;
}

void ObjectReader::readInto(Object& object, const ContentValue& from) {
  if (!from.is(Value::Record)) return fault(from, "an object is needed, as in { \"name\": \"Chest\" }");
  checkNames(from);
  for (const ContentValue& member : from.entries) {
    // `member` finds the first of that name, so a repeated one is passed over. Properties go
    // before shorthands and these before components, so a shorthand called "tag" would never be
    // asked.
    if (from.member(member.name) != &member || readProperty(object, member)) continue;
    const auto shorthand = shorthands().find(member.name);
    if (shorthand != shorthands().end()) {
      shorthand->second(*this, object, member);
    } else {
      readComponents(object, member);
    }
  }
}

// Tells whether the name is that of a property, not whether its value was good. After a fault it
// must still be true, or the member would be taken for a component as well.
bool ObjectReader::readProperty(Object& object, const ContentValue& from) {
  // Reading starts from the present value, so whatever `read` leaves alone keeps its state.
  const auto value = [&](auto before) {
    read(before, from);
    return before;
  };
  const std::string_view name = from.name;
  if (name == "name") {
    object.setName(value(object.name()));
  } else if (name == "tag") {
    object.setTag(value(object.tag()));
  } else if (name == "layer") {
    const int layer = from.is(Value::Text) ? layerNumber(from.text) : static_cast<int>(from.whole);
    if (layer < 0) return fault(from, fmt::format("there is no layer \"{}\"", from.text)), true;
    object.setLayer(layer);
  } else if (name == "active") {
    object.setActive(value(object.active()));
  } else if (name == "position") {
    object.setLocalPosition(value(object.localPosition()));
  } else if (name == "rotation") {
    object.setLocalRotation(value(object.localRotation()));
  } else if (name == "scale") {
    const auto size = static_cast<float>(from.number);
    // One number stands for all three axes: 2 gives (2, 2, 2).
    object.setLocalScale(from.is(Value::Number) ? Vector3{size, size, size} : value(object.localScale()));
  } else if (name == "children") {
    readChildren(object, from);
  } else if (name == "copiesOf") {
    for (Object* stored : loadAssets<Object>("templates/" + value(std::string()))) {
      copyOf(*stored).release()->setParent(&object, Keep::Local);
    }
  } else {
    // `readObject` has already dealt with the template, so here it only has to be recognised.
    return name == "template";
  }
  return true;
}

void ObjectReader::readComponents(Object& object, const ContentValue& from) {
  const ClassInfo* info = ClassInfo::find(from.name);
  // The finders are asked only when no class has this name, and the first that takes the member
  // ends the search.
  if (!info && std::ranges::any_of(componentFinders(), [&](auto read) { return read(*this, object, from); })) return;
  if (!info || !info->isA(classOf<Component>()) || info->isAbstract())
    return fault(from, fmt::format("there is no component \"{}\"", from.name));

  // Those that the template brought are changed first; further ones are new.
  const auto present = object.components();
  // `next` only moves forward through a copy of the list, so each entry takes another component of
  // exactly this class. With two from the template and three entries, two are changed and the
  // third is added.
  auto next = present.begin();
  const auto readOne = [&](const ContentValue& fields) {
    next = std::find_if(next, present.end(), [&](Component* component) { return &component->classInfo() == info; });
    readComponent(next == present.end() ? object.add(*info) : **next++, fields);
  };
  if (from.is(Value::List)) {
    for (const ContentValue& fields : from.entries) readOne(fields);
  } else {
    readOne(from);
  }
}

void ObjectReader::readComponent(Component& component, const ContentValue& from) {
  if (!from.is(Value::Record)) return fault(from, "a record of fields is needed, as in { \"count\": 3 }");
  checkNames(from);
  const ClassInfo& info = component.classInfo();
  // The old holder is put back at the end, since reading a field may lead to another component
  // before this one is finished.
  Object* outer = std::exchange(holder_, &component.object());
  for (const ContentValue& member : from.entries) {
    if (from.member(member.name) != &member) continue;
    if (const Field* field = info.field(member.name)) {
      read(field->type(), field->in(static_cast<void*>(&component)), member);
    } else if (member.name == "enabled") {
      bool enabled = component.isEnabled();
      read(enabled, member);
      component.setEnabled(enabled);
    } else {
      fault(member, fmt::format("{} has no field \"{}\"", info.name(), member.name));
    }
  }
  for (const Field& field : info.fields()) {
    // Only the presence of the member counts: a reference that is written down is never bound by
    // name, whatever its value.
    if (pointsIntoScenes(field) && !from.member(field.name)) leftOut_.push_back({&component, &field});
  }
  holder_ = outer;
}

// Children are matched by name and changed in place, while an entry with a template always makes a
// new one. A matched child leaves the copied list, so a second entry "Star" goes to the next
// "Star" or creates one.
void ObjectReader::readChildren(Object& object, const ContentValue& from) {
  if (!from.is(Value::List)) return fault(from, "a list of objects is needed");
  auto present = object.children();
  for (const ContentValue& entry : from.entries) {
    const ContentValue* name = entry.member("name");
    const auto known = std::find_if(present.begin(), present.end(),
                                    [&](Object* child) { return name && child->name() == name->text; });
    if (known == present.end() || entry.member("template")) {
      readObject(entry).release()->setParent(&object, Keep::Local);
    } else {
      readInto(**known, entry);
      present.erase(known);
    }
  }
}

void ObjectReader::bind(const std::vector<Object*>& roots) {
  setReferences(roots);
  // The collected components must still exist at this point. The list is emptied by the exchange,
  // so a later `bind` handles only what has been read since.
  for (const LeftOut& entry : std::exchange(leftOut_, {})) bindLeftOut(*entry.component, *entry.field);
}
