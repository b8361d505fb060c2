#include "quest_runtime/owned.h"

namespace QuestRuntime {

std::unique_ptr<Referable> copyOf(const Referable& original) {
  const ClassInfo& info = ClassInfo::of(typeid(original));
  std::unique_ptr<Referable> copy(info.createAsset());
  if (!copy) throw std::logic_error("a " + info.name() + " can't be copied");
  // Fields are counted from the start of the whole thing, wherever its base lies in it.
  void* to = dynamic_cast<void*>(copy.get());
  const void* from = dynamic_cast<const void*>(&original);
  for (const Field& field : info.fields()) field.type().copy(field.in(to), field.in(from));
  return copy;
}

}  // namespace QuestRuntime
