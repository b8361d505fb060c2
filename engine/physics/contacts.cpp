// Who is inside of which area, and who hears of it.

#include <algorithm>

#include "engine/core/failure.h"
#include "engine/physics/solid_world.h"

namespace {

class AnyContact : public btCollisionWorld::ContactResultCallback {
 public:
  btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                           const btCollisionObjectWrapper*, int, int) override {
    found |= point.getDistance() <= 0;
    return 0;
  }

  bool found = false;
};

using Notice = void (Component::*)(Collider&);

void tell(const Ref<Collider>& own, const Ref<Collider>& other, const char* name, Notice notice) {
  // A listener may change the list, or end the contact by switching one of the two off.
  for (std::size_t i = 0; own && other && own->isRunning() && other->isRunning(); ++i) {
    const std::vector<Component*>& listeners = own->object().components();
    if (i >= listeners.size()) return;
    Component* listener = listeners[i];
    guarded(name, listener, [&] { (listener->*notice)(*other); });
  }
}

void tellBoth(const Contact& contact, const char* name, Notice notice) {
  tell(contact.first, contact.second, name, notice);
  tell(contact.second, contact.first, name, notice);
}

// An area as wide as the place need not ask each triangle of the ground.
bool holdsWhole(const PlacedShape& round, const PlacedShape& other) {
  const Bounds around = other.bounds();
  return round.kind == PlacedShape::Kind::Capsule &&
         distance(round.centre, around.centre) + around.halfSize.length() < round.radius;
}

Contact contactOf(const Part& a, const Part& b) {
  const Part& first = a.serial < b.serial ? a : b;
  const Part& second = a.serial < b.serial ? b : a;
  return {std::uint64_t{first.serial} << 32 | second.serial, first.collider, second.collider};
}

}  // namespace

bool Physics::World::touch(const Part& a, const Part& b) {
  using Kind = PlacedShape::Kind;
  if (!a.placed.bounds().touches(b.placed.bounds())) return false;
  if (a.placed.kind != Kind::Triangles && b.placed.kind != Kind::Triangles) return touching(a.placed, b.placed);
  if (holdsWhole(a.placed, b.placed) || holdsWhole(b.placed, a.placed)) return true;
  AnyContact contact;
  world.contactPairTest(const_cast<btCollisionObject*>(&a.solid), const_cast<btCollisionObject*>(&b.solid), contact);
  return contact.found;
}

// Neither parts of one thing, nor two that both stand for ever.
bool Physics::World::notice(const Part& a, const Part& b) const {
  return (a.isArea || b.isArea) && a.mover != b.mover;
}

// Finds whom a part touches now, and tells it apart from those of the last step. Both sides remember it.
void Physics::World::findContacts(Part& part, std::vector<Contact>& entered, std::vector<Contact>& left) {
  // Always in the same order, whoever of the two has moved: at the very edge the answer could depend on it.
  const auto meets = [&](const Part* other) {
    const bool isFirst = part.solid.getBroadphaseHandle()->m_uniqueId < other->solid.getBroadphaseHandle()->m_uniqueId;
    return isFirst ? touch(part, *other) : touch(*other, part);
  };
  std::vector<Part*> now;
  std::ranges::copy_if(part.near, std::back_inserter(now), meets);

  const std::vector<Part*> before = std::exchange(part.touched, std::move(now));
  for (Part* other : part.touched) {
    if (std::ranges::binary_search(before, other->serial, {}, &Part::serial)) continue;
    other->touched.insert(std::ranges::lower_bound(other->touched, part.serial, {}, &Part::serial), &part);
    entered.push_back(contactOf(part, *other));
  }
  for (Part* other : before) {
    if (std::ranges::binary_search(part.touched, other->serial, {}, &Part::serial)) continue;
    std::erase(other->touched, &part);
    left.push_back(contactOf(part, *other));
  }
}

// Contacts that last are told in every step, but hardly any component listens: only those of its parts are listed.
std::vector<Contact> Physics::World::lastingContacts(const std::vector<Contact>& entered) const {
  std::vector<Contact> lasting;
  for (const Part* witness : witnesses) {
    for (const Part* other : witness->touched) {
      if (other->hearsStays && other->serial < witness->serial) continue;  // it has named this one already
      Contact contact = contactOf(*witness, *other);
      if (!std::ranges::binary_search(entered, contact.key, {}, &Contact::key)) lasting.push_back(std::move(contact));
    }
  }
  std::ranges::sort(lasting, {}, &Contact::key);
  return lasting;
}

void Physics::World::tellContacts() {
  std::vector<Contact> entered;
  std::vector<Contact> left;
  restless.takeEach([&](Part& part) {
    const auto& listeners = part.collider->object().components();
    const bool hears = std::ranges::any_of(
        listeners, [](const Component* listener) { return listener->classInfo().has(kAreaStayHook); });
    if (std::exchange(part.hearsStays, hears) != hears) {
      hears ? witnesses.push_back(&part) : void(std::erase(witnesses, &part));
    }
    findContacts(part, entered, left);
  });
  std::ranges::sort(entered, {}, &Contact::key);
  std::ranges::sort(left, {}, &Contact::key);
  const std::vector<Contact> stayed = lastingContacts(entered);
  // Entries come first: who steps from one area into the next is never between them.
  for (const Contact& contact : entered) tellBoth(contact, "onAreaEnter", &Component::onAreaEnter);
  for (const Contact& contact : stayed) tellBoth(contact, "onAreaStay", &Component::onAreaStay);
  for (const Contact& contact : left) tellBoth(contact, "onAreaExit", &Component::onAreaExit);
}
