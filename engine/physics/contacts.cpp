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

std::vector<Contact> Physics::World::findContacts() {
  std::vector<Contact> found;
  btOverlappingPairCache& cache = *broadphase.getOverlappingPairCache();
  const btBroadphasePair* pairs = cache.getOverlappingPairArrayPtr();
  for (int i = 0; i < cache.getNumOverlappingPairs(); ++i) {
    const Part* a = partOf(static_cast<btCollisionObject*>(pairs[i].m_pProxy0->m_clientObject));
    const Part* b = partOf(static_cast<btCollisionObject*>(pairs[i].m_pProxy1->m_clientObject));
    if (!a || !b || !touch(*a, *b)) continue;
    if (a->serial > b->serial) std::swap(a, b);
    found.push_back({std::uint64_t{a->serial} << 32 | b->serial, a->collider, b->collider});
  }
  std::ranges::sort(found, {}, &Contact::key);
  return found;
}

void Physics::World::tellContacts() {
  std::vector<Contact> before = std::exchange(contacts, findContacts());
  std::vector<Contact> now = contacts;
  std::vector<Contact> entered;
  std::vector<Contact> stayed;
  std::vector<Contact> left;
  std::set_difference(now.begin(), now.end(), before.begin(), before.end(), std::back_inserter(entered));
  std::set_intersection(now.begin(), now.end(), before.begin(), before.end(), std::back_inserter(stayed));
  std::set_difference(before.begin(), before.end(), now.begin(), now.end(), std::back_inserter(left));
  // Entries come first: who steps from one area into the next is never between them.
  for (const Contact& contact : entered) tellBoth(contact, "onAreaEnter", &Component::onAreaEnter);
  for (const Contact& contact : stayed) tellBoth(contact, "onAreaStay", &Component::onAreaStay);
  for (const Contact& contact : left) tellBoth(contact, "onAreaExit", &Component::onAreaExit);
}
