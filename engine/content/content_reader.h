#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/content_value.h"
#include "engine/core/reflection.h"

// What was wrong in the content of this run, each with its file and line. All of it is in the log too.
std::vector<std::string>& contentFaults();

// Reads the values of one content file into fields, lists and objects. What is wrong is noted with its place and left
// as it was; the rest is read.
class ContentReader {
 public:
  explicit ContentReader(std::string file) : file_(std::move(file)) {}

  void read(const Type& type, void* value, const ContentValue& from);
  void readFields(const ClassInfo& info, void* owner, const ContentValue& from);

  template <class T>
  void read(T& value, const ContentValue& from) {
    read(typeOf<T>(), &value, from);
  }

  // Sets a reference later, as its name says. With `IsFine` it stays none when there is no such thing.
  enum class Missing { IsFault, IsFine };
  template <class T>
  void refer(Ref<T>& reference, std::string name, const ContentValue& at, Missing missing = Missing::IsFault) {
    refer(typeOf<Ref<T>>(), &reference, std::move(name), at, missing);
  }

  // References name what may stand further down, so they are set last. A name is looked for below the object that
  // holds the reference, below its parents, below all `roots`, and then among the stored templates and assets.
  void setReferences(const std::vector<Object*>& roots = {});

  void fault(const ContentValue& at, std::string_view what);
  bool foundFaults() const { return foundFaults_; }  // in this file, not in those that it names

 protected:
  // A name that stands twice in a record is a mistake, and one of the two would be lost.
  void checkNames(const ContentValue& from);

  Object* holder_ = nullptr;  // the object whose fields are being read

 private:
  // A reference whose target is known by name so far.
  struct Naming {
    const Type* type;
    void* reference;
    std::string name;
    ContentValue at;  // without its value
    Object* holder;
    Missing missing;
  };

  void refer(const Type& type, void* reference, std::string name, const ContentValue& at, Missing missing);

  static bool pointNear(const Naming& naming, const std::vector<Object*>& roots);
  static bool pointAtStored(const Type& type, void* reference, std::string_view path);
  void readWhole(const Type& type, void* value, const ContentValue& from);
  void readEnumeration(const Type& type, void* value, const ContentValue& from);
  void readList(const Type& type, void* value, const ContentValue& from);
  void readMap(const Type& type, void* value, const ContentValue& from);
  bool readKey(const Type& type, void* key, const ContentValue& from);

  std::string file_;
  bool foundFaults_ = false;
  std::vector<Naming> namings_;
};

// A type with a form of its own in content, as a colour that is written "#c8742a":
//   const ContentForm<Colour> colours(&readColour);
class AnyContentForm {
 public:
  using Read = void (*)(ContentReader& reader, void* value, const ContentValue& from);
  AnyContentForm(const std::type_info& type, Read read);
};

template <class T, void (*readForm)(ContentReader&, T&, const ContentValue&)>
struct ContentForm : AnyContentForm {
  ContentForm()
      : AnyContentForm(typeid(T), [](ContentReader& reader, void* value, const ContentValue& from) {
          readForm(reader, *static_cast<T*>(value), from);
        }) {}
};

// Finds what references of one type name where that is no path: quests and their databases go by their names alone.
//   const ReferenceFinder databases(typeid(Database), &findDatabase);
class ReferenceFinder {
 public:
  using Find = Referable* (*)(const std::string& name);
  ReferenceFinder(const std::type_info& target, Find find);
};

// Files below a folder that are read in a way of their own and need not name their class:
//   const ContentFolder quests("quests/", &readQuest);
class ContentFolder {
 public:
  using Read = std::unique_ptr<Referable> (*)(const std::string& file, const ContentValue& from);
  ContentFolder(std::string folder, Read read);
  static Read readerOf(std::string_view file);  // none for the rest of the content
};
