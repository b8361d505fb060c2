/*
 * Turns the name of a look and the moment's state into what is drawn: the tint, a matrix for each
 * joint, and the corners still there. The methods that need a skeleton begin at shownLook, which
 * may give null. poses picks the clips, pose makes matrices of them unless a limb or a loose
 * ragdoll decides instead, and jointPlacement passes a single joint on to things that hang there.
 * lost and limb act on the mesh through hasJoint.
 */
#include "engine/looks/model.h"

#include <algorithm>
#include <set>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/content/content.h"
#include "engine/content/object_reader.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/looks/ragdoll.h"

REGISTER(Model)

namespace {

// "looks": "crate" is short for a model that shows the crate.
void readLooks(ObjectReader& reader, Object& object, const ContentValue& from) {
  // A model that is there already is kept, and only its look is set.
  Model* model = object.find<Model>();
  if (!model) model = &object.add<Model>();
  reader.read(model->look, from);
  if (!model->look.empty() && !model->shownLook()) reader.fault(from, "there is no look \"" + model->look + "\"");
}

const ContentShorthand looksShorthand("looks", &readLooks);

// Every model has a material, so that the game finds one to colour, to dissolve or to exchange.
constexpr const char* kSurface = "materials/Surface";
PerRun<Ref<Material>> surface;
// Names already reported, so a look that is asked for again and again is logged once.
PerRun<std::set<std::string>> mistakes;

// Null unless the ragdoll is loose, so callers can take a result as the word to leave the clips
// aside.
const Ragdoll* fallen(const Object& object) {
  const auto* ragdoll = object.findAbove<Ragdoll>();
  return ragdoll && ragdoll->isLoose() ? ragdoll : nullptr;
}

// The nearest one. A figure whose own is switched off is posed by what holds it, if that has one.
Animator* animatorOf(const Object& figure) {
  auto* own = figure.findAbove<Animator>();
  const Object* holder = own && !own->isEnabled() ? own->object().parent() : nullptr;
  auto* other = holder ? holder->findAbove<Animator>() : nullptr;
  // If the holder has none that is switched on, the figure keeps its own, so the result may be a
  // disabled animator or null.
  return other && other->isEnabled() ? other : own;
}

}  // namespace

void Model::onCreate() {
  if (!materials.empty()) return;
  if (!surface) surface = loadAsset<Material>(kSurface);
  if (surface) materials.push_back(surface);
}

const Look* Model::shownLook() const {
  try {
    return LookBook::shared().find(look);
  } catch (const std::exception& mistake) {
    if (mistakes.insert(look).second) logError("{}", mistake.what());
    return nullptr;
  }
}

Colour Model::shownTint() const {
  const Material* material = materials.empty() ? nullptr : materials.front().get();
  // The shared surface adds nothing to the tint; only a material of the model's own is asked for
  // its numbers.
  if (!material || material == surface) return tint + flash;
  Colour shown = tint + flash;
  if (material->has("_Color")) shown = shown * material->colour("_Color");
  if (material->has("_WaterTint")) shown = shown * material->colour("_WaterTint");
  if (material->has("_Alpha")) shown.a *= material->number("_Alpha");
  // Both dissolve numbers add up: an alpha of 0.5 with 0.25 and 0.5 ends as 0.5 * 0.25 = 0.125.
  // The clamp keeps a sum above 1 from making it negative.
  shown.a *= 1 - clamp01(material->number("_DissolvePercentage") + material->number("_DissolveAmount"));
  return shown;
}

std::vector<Matrix> Model::pose() const {
  const Look* shown = shownLook();
  if (!shown || !shown->skeleton) return {};
  // A limb ignores clips and ragdoll. Each joint gets the same shift, which brings the limb's
  // joint from its resting place to the origin.
  if (const int root = limb.empty() ? -1 : shown->skeleton->joint(limb); root >= 0)
    return {shown->skeleton->joints.size(), Matrix::placement(-shown->skeleton->joints[root].place, {}, kOne)};
  const Ragdoll* ragdoll = fallen(object());
  if (ragdoll) return ragdoll->pose();
  std::vector<Matrix> joints = shown->skeleton->pose(poses());
  if (lean.w == 1) return joints;
  const Matrix tilt = Matrix::placement({}, lean, kOne);
  // The tilt stands on the left, so it works after the joint's own matrix and turns the whole
  // figure about the object's origin.
  for (Matrix& joint : joints) joint = tilt * joint;
  return joints;
}

void Model::holdPose(float seconds) {
  // This must come before the new end is set. poses gives back held_ while a hold lasts, so with
  // the lines exchanged an old pose from a finished hold would be held again. A second call during
  // a hold keeps the first pose and only moves its end.
  held_ = poses();
  heldUntil_ = ::time().realNow() + seconds;
}

Bounds Model::localBounds() const {
  if (const Ragdoll* ragdoll = fallen(object())) return ragdoll->localBounds();
  const Look* shown = shownLook();
  if (!shown) return {};
  // The limb lies about its joint, so the figure's centre is of no use. The cube reaches as far as
  // half the figure's diagonal: half sizes of 1, 2 and 2 give 3 each way.
  return limb.empty() ? shown->bounds : Bounds{{}, kOne * shown->bounds.halfSize.length()};
}

bool Model::hasJoint(std::string_view joint) const {
  const Look* shown = shownLook();
  return shown && shown->skeleton && hasJoint(*shown->skeleton, shown->skeleton->joint(joint));
}

// Climbs from the joint towards the root. With a limb set, only that joint and those below it
// count; without one, a joint counts if nothing on the way up is lost. The limb is compared before
// the lost ones, so a limb that is itself listed as lost still shows.
bool Model::hasJoint(const Skeleton& skeleton, int joint) const {
  if (joint < 0) return false;
  for (; joint >= 0; joint = skeleton.joints[joint].parent) {
    const std::string& name = skeleton.joints[joint].name;
    if (name == limb) return true;
    if (std::ranges::find(lost, name) != lost.end()) return false;
  }
  return limb.empty();
}

void Model::leaveOutMissing(Mesh& mesh) const {
  const Look* shown = shownLook();
  if (!shown || !shown->skeleton || (lost.empty() && limb.empty())) return;

  // No triangle reaches from one joint to another.
  Mesh left;
  // The new place of each old corner, or −1 for one that is left out.
  std::vector<std::int64_t> places(mesh.vertices.size(), -1);
  for (std::size_t corner = 0; corner < places.size(); ++corner) {
    if (!hasJoint(*shown->skeleton, mesh.vertices[corner].joint)) continue;
    places[corner] = std::ssize(left.vertices);
    left.vertices.push_back(mesh.vertices[corner]);
  }
  // As the corners of a triangle share a joint, they go or stay together, and the indices remain
  // in threes.
  for (const std::uint32_t corner : mesh.indices) {
    if (places[corner] >= 0) left.indices.push_back(static_cast<std::uint32_t>(places[corner]));
  }
  mesh = std::move(left);
}

Bounds Model::limbBounds() const {
  // This check also proves that the look, its skeleton and the joint exist, which the lines below
  // take for granted.
  if (!hasJoint(limb)) return {};
  const Look& figure = *shownLook();
  Mesh mesh = figure.mesh;
  leaveOutMissing(mesh);
  const Bounds bounds = mesh.bounds();
  return {bounds.centre - figure.skeleton->joints[figure.skeleton->joint(limb)].place, bounds.halfSize};
}

Matrix Model::jointPlacement(std::string_view joint) const {
  const Look* shown = shownLook();
  const int place = shown && shown->skeleton ? shown->skeleton->joint(joint) : -1;
  if (place < 0) return {};
  // The pose only says how the joint's surroundings moved; its resting place has to be put in
  // first to get the joint itself.
  return pose()[place] * Matrix::placement(shown->skeleton->joints[place].place, {}, kOne);
}

std::vector<PlayingPose> Model::poses() const {
  if (!held_.empty() && ::time().realNow() < heldUntil_) return held_;
  std::vector<PlayingPose> all;
  // An animator with a machine settles it, even if it gives no poses; the clip player and idle are
  // then not asked.
  if (Animator* animator = animatorOf(object()); animator && animator->machine) {
    for (const Animator::Pose& pose : animator->poses())
      all.push_back({*pose.clip, pose.part, pose.weight, pose.layer > 0});
    return all;
  }
  const auto* player = object().findAbove<ClipPlayer>();
  if (const PlayingClip* playing = player ? player->playing() : nullptr) {
    const Clip& clip = playing->clip();
    return {{clip.pose.empty() ? clip.name : clip.pose, playing->part()}};
  }
  const Look* shown = shownLook();
  const PoseClip* idle = shown && shown->skeleton ? shown->skeleton->clip("idle") : nullptr;
  if (!idle) return {};
  // The part of the clip from 0 to 1: at 7 seconds, a clip of 2 seconds is at 3.5, so 0.5.
  return {{"idle", static_cast<float>(std::fmod(::time().now() / idle->seconds, 1))}};
}
