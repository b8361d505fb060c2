/*
 * Writes records as XML text and reads them back, both by walking the Type recursively. The writer
 * appends to one string, with `element` choosing the form for each kind; the reader lets pugixml
 * parse the whole text, checks the root's name and then fills the record through `read`. Both take
 * the root's name from `recordName`, and both leave single values to the text functions of
 * record_values.
 */
#include "engine/content/xml_records.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <pugixml.hpp>

namespace {

// The text is UTF-8 all the same; old readers expect this line.
constexpr std::string_view kDeclaration = "<?xml version=\"1.0\" encoding=\"utf-16\"?>\n";
// Written on the root alone, where it covers the xsi:nil marks of all elements below.
constexpr std::string_view kNamespaces =
    " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\" xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\"";
// pugixml doesn't resolve namespaces, so a mark is found only under this very prefix.
constexpr const char* kNilMark = "xsi:nil";
constexpr const char* kKeys = "keys";
constexpr const char* kValues = "values";

// Good for one document: `document` moves the text out at the end.
class XmlWriter {
 public:
  std::string document(const Type& type, const void* record) {
    text_ = kDeclaration;
    element(recordName(type), type, record, kNamespaces);
    return std::move(text_);
  }

 private:
  void element(std::string_view name, const Type& type, const void* value, std::string_view attributes = "") {
    switch (type.kind) {
      case Kind::Optional:
        // An empty optional writes nothing at all, which for a field means that the element is
        // left out.
        if (type.count(value) > 0) element(name, type.element(), entry(type, value, 0), attributes);
        return;
      case Kind::Record:
        return parent(name, attributes, [&] {
          for (const Field& field : type.record().fields()) element(field.name, field.type(), field.in(value));
        });
      case Kind::List:
        return parent(name, attributes, [&] { entries(type, value); });
      case Kind::Map:
        // Keys and values are matched by position alone, so both lists must be written in the same
        // order and at full length.
        return parent(name, attributes, [&] {
          parent(kKeys, "", [&] { keys(type, value); });
          parent(kValues, "", [&] { entries(type, value); });
        });
      default:
        return leaf(name, attributes, textIn(type, value));
    }
  }

  void entries(const Type& type, const void* container) {
    const Type& kind = type.element();
    const std::string name = recordName(kind);
    for (std::size_t i = 0; i < type.count(container); ++i) {
      const void* value = entry(type, container, i);
      // Leaving the entry out would move later ones up, and in a map would pair keys with the
      // wrong values.
      if (kind.kind == Kind::Optional && kind.count(value) == 0) {
        leaf(name, " xsi:nil=\"true\"", "");
      } else {
        element(name, kind, value);
      }
    }
  }

  void keys(const Type& type, const void* map) {
    const std::string name = recordName(type.key());
    for (std::size_t i = 0; i < type.count(map); ++i) element(name, type.key(), type.keyAt(map, i));
  }

  // `Type::at` wants a mutable pointer; the writer only reads through what it gets.
  static const void* entry(const Type& type, const void* container, std::size_t place) {
    return type.at(const_cast<void*>(container), place);
  }

  template <class Children>
  void parent(std::string_view name, std::string_view attributes, Children children) {
    open(name, attributes);
    // Remembers where the start tag could still be closed. If the children add nothing, only ">\n"
    // follows, two characters, and the text is cut back here to end in " />". That covers empty
    // lists and also records whose fields are all absent.
    const std::size_t start = text_.size();
    text_ += ">\n";
    ++depth_;
    children();
    --depth_;
    if (text_.size() == start + 2) {
      text_.resize(start);
      text_ += " />\n";
      return;
    }
    indent();
    close(name);
  }

  void leaf(std::string_view name, std::string_view attributes, std::string_view content) {
    open(name, attributes);
    if (content.empty()) {
      text_ += " />\n";
      return;
    }
    text_ += '>';
    escaped(content);
    close(name);
  }

  void open(std::string_view name, std::string_view attributes) {
    indent();
    text_ += '<';
    text_ += name;
    text_ += attributes;
  }

  void close(std::string_view name) {
    text_ += "</";
    text_ += name;
    text_ += ">\n";
  }

  void indent() { text_.append(2 * depth_, ' '); }

  // Tabs and line feeds stay as they are. Other control characters become references: a raw
  // carriage return, for one, would be turned into a line feed by the parser.
  void escaped(std::string_view content) {
    for (const char c : content) {
      switch (c) {
        case '&':
          text_ += "&amp;";
          break;
        case '<':
          text_ += "&lt;";
          break;
        case '>':
          text_ += "&gt;";
          break;
        case '\t':
        case '\n':
          text_ += c;
          break;
        case '\0':
          break;  // no document can hold it
        default:
          // Without the cast, the bytes of multibyte UTF-8 characters would be negative where char
          // is signed, and would count as control characters.
          if (static_cast<unsigned char>(c) < ' ') {
            text_ += fmt::format("&#{};", static_cast<int>(c));
          } else {
            text_ += c;
          }
      }
    }
  }

  std::string text_;
  std::size_t depth_ = 0;
};

void read(pugi::xml_node element, const Type& type, void* value);

// An element without the attribute gives false.
bool isNil(pugi::xml_node element) {
  return element.attribute(kNilMark).as_bool();
}

// Entries replace what the container held, defaults included. The names of the child elements are
// not checked.
void readEntries(pugi::xml_node list, const Type& type, void* container) {
  type.clear(container);
  for (const pugi::xml_node child : list.children()) {
    if (child.type() != pugi::node_element) continue;
    void* entry = type.append(container);
    if (!entry) throw RecordError(fmt::format("<{}> has too many entries", list.name()));
    // A nil entry stays as `append` made it, so it still takes its place in the list.
    if (!isNil(child)) read(child, type.element(), entry);
  }
}

// Walks keys and values side by side. With keys a, b and the single value 1, a gets 1 and b
// raises; values left over are ignored.
void readMap(pugi::xml_node element, const Type& type, void* map) {
  type.clear(map);
  pugi::xml_node value = element.child(kValues).first_child();
  for (const pugi::xml_node child : element.child(kKeys).children()) {
    if (!value) throw RecordError(fmt::format("<{}> has more keys than values", element.name()));
    // The key is read into storage of its own, because `insert` needs it complete to find its
    // place.
    const std::shared_ptr<void> key = type.key().make();
    read(child, type.key(), key.get());
    void* entry = type.insert(map, key.get());
    if (!isNil(value)) read(value, type.element(), entry);
    value = value.next_sibling();
  }
}

// Goes by the fields and not by the elements, so order doesn't matter and unknown elements are
// never looked at. Of several elements with one name the first counts. A nil element is treated
// like a missing one.
void readRecord(pugi::xml_node element, const Type& type, void* record) {
  for (const Field& field : type.record().fields()) {
    const pugi::xml_node child = element.child(field.name.c_str());
    if (child && !isNil(child)) {
      read(child, field.type(), field.in(record));
    } else if (field.isRequired) {
      throw RecordError(fmt::format("<{}> is missing", field.name));
    }
  }
}

void read(pugi::xml_node element, const Type& type, void* value) {
  switch (type.kind) {
    // `append` makes the one value that an optional can hold, and the element is read into that.
    case Kind::Optional:
      type.clear(value);
      return read(element, type.element(), type.append(value));
    case Kind::Record:
      return readRecord(element, type, value);
    case Kind::List:
      return readEntries(element, type, value);
    case Kind::Map:
      return readMap(element, type, value);
    default:
      // The element's name is added here, at the single value, and not on the way up, so the
      // message names just the innermost element.
      try {
        return setFromText(type, value, element.text().get());
      } catch (const RecordError& error) {
        throw RecordError(fmt::format("<{}>: {}", element.name(), error.what()));
      }
  }
}

}  // namespace

std::string toXml(const Type& type, const void* record) {
  return XmlWriter().document(type, record);
}

void fromXml(std::string_view text, const Type& type, void* record) {
  // A text of blanks alone is a text too, but those between elements mean nothing.
  constexpr unsigned kOptions = pugi::parse_default | pugi::parse_ws_pcdata_single;
  pugi::xml_document document;
  // The encoding is given outright, so the "utf-16" of the declaration has no effect.
  const auto result = document.load_buffer(text.data(), text.size(), kOptions, pugi::encoding_utf8);
  if (!result) {
    // Counts the line feeds before the place of the error; one on the first line has none before
    // it and gives 1.
    const auto line =
        std::count(text.begin(), text.begin() + std::min<std::ptrdiff_t>(result.offset, text.size()), '\n') + 1;
    throw RecordError(fmt::format("line {}: {}", line, result.description()));
  }
  const std::string name = recordName(type);
  const pugi::xml_node root = document.document_element();
  if (root.name() != name) throw RecordError(fmt::format("the document holds <{}> and not <{}>", root.name(), name));
  read(root, type, record);
}
