#include "game/world/interaction/container_object.h"

#include "game/core/not_built.h"

REGISTER(ContainerObject)
REGISTER(MonsterLootObject)

void ContainerObject::ApplyInteraction(RequiredInstrument, int&) {
  notBuilt("ContainerObject::ApplyInteraction");
}
void ContainerObject::Save() {
  notBuilt("ContainerObject::Save");
}
void ContainerObject::Load(const std::string&) {
  notBuilt("ContainerObject::Load");
}
void ContainerObject::Remove() {
  notBuilt("ContainerObject::Remove");
}
void MonsterLootObject::EnableLoot() {
  object().setActive(true);
}
