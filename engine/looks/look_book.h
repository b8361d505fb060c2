#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/looks/mesh.h"
#include "engine/looks/skeleton.h"

class ContentFiles;

// How something looks: a model, and for people and animals the joints it moves by.
struct Look {
  std::string name;
  Mesh mesh;
  Bounds bounds;
  Bounds foot;                               // of what is near the ground: the trunk of a tree, the legs of a table
  std::shared_ptr<const Skeleton> skeleton;  // none for things that don't bend
  Matrix grip;                               // how a hand holds it
};

// All looks of the game, read from `content/looks/*.json`. A model is built when it is first asked for.
// The files' README tells how a look is written.
class LookBook {
 public:
  explicit LookBook(const ContentFiles& files);
  ~LookBook();

  // The book of the game's own content.
  static LookBook& shared();

  // By its own name, or as the files' "named" tells for names like "Weapons_Steelax". None when nothing fits. A mistake
  // in a file throws with the file, the look and the shape.
  const Look* find(std::string_view name) const;
  std::vector<std::string> names() const;
  const std::vector<std::string>& brokenFiles() const { return brokenFiles_; }  // each with its mistake
  // A look that code has made. The name has to be a new one.
  void add(const std::string& name, Mesh mesh);

 private:
  struct Pages;
  std::unique_ptr<Pages> pages_;
  std::vector<std::string> brokenFiles_;
};
