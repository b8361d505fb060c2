#pragma once

#include <string>

#include "engine/core/component.h"

// A piece of data that the whole run shares: an item, a blueprint, a quest. It is written down in a content file whose
// "class" names it. What the game changes in it lasts until the run ends.
class Asset : public Referable {
 public:
  const std::string& name() const { return name_; }            // the last part of its path
  void setName(std::string name) { name_ = std::move(name); }  // of a copy
  const std::string& path() const { return path_; }
  const ClassInfo& classInfo() const { return ClassInfo::of(typeid(*this)); }

  // Once, when all its fields are read.
  virtual void onLoaded() {}

 private:
  friend class ContentStore;

  std::string name_;
  std::string path_;
};
