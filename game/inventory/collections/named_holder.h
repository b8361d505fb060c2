#pragma once

#include <string>

// A box, a bench, a desk: something that stands in the world, and is saved under a name that no other has.
class NamedHolder {
 public:
  virtual ~NamedHolder() = default;
  virtual std::string uniqueName() const = 0;
  virtual void SetUniqueName(const std::string& name) = 0;
  virtual bool hasFixedName() const { return false; }  // there is only one of its kind
};
