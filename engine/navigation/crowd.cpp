#include "engine/navigation/crowd.h"

#include <recastnavigation/DetourObstacleAvoidance.h>

#include <algorithm>
#include <cmath>

#include "engine/navigation/agent.h"
#include "engine/navigation/navigation_mesh.h"
#include "engine/navigation/navigation_obstacle.h"

namespace {

// Work that is shared out over the frames.
constexpr int kChecksPerFrame = 16;
// Every so many frames an agent looks whether it was pushed off its path.
constexpr unsigned kFramesBetweenLooks = 16;

constexpr float kSquare = 4;  // the side of a square of the ground, and how far walkers look for others
constexpr int kSquares = 1024;
constexpr int kMostNeighbours = 6;
constexpr float kCornerReach = 0.2f;
constexpr float kLinkReach = 0.7f;  // two who want to cross at once would push each other off its very start
constexpr float kHeldUp = 0.7f;     // of a step, when no more is left of it
constexpr float kArrived = 0.02f;
constexpr float kCatchingUp = 1.5f;  // metres a second, when the mesh has shifted

int squareOf(int x, int z) {
  return static_cast<int>((static_cast<unsigned>(x) * 73856093u ^ static_cast<unsigned>(z) * 19349663u) % kSquares);
}

int squareNumber(float place) {
  return static_cast<int>(std::floor(place / kSquare));
}

dtObstacleAvoidanceParams carefulness(Avoidance avoidance) {
  bool high = avoidance == Avoidance::High;
  dtObstacleAvoidanceParams how{};
  how.velBias = 0.5f;
  how.weightDesVel = 2;
  how.weightCurVel = 0.75f;
  how.weightSide = 0.75f;
  how.weightToi = 2.5f;
  how.horizTime = high ? 2.5f : 1.5f;
  how.adaptiveDivs = high ? 7 : 5;
  how.adaptiveRings = 2;
  how.adaptiveDepth = high ? 3 : 1;
  return how;
}

float flatDistance(Vector3 a, Vector3 b) {
  return std::hypot(a.x - b.x, a.z - b.z);
}

float cornerReach(const Agent& agent, float seconds) {
  return std::max(kCornerReach, agent.speed * seconds);
}

}  // namespace

Crowd::Crowd() : query_(dtAllocObstacleAvoidanceQuery(), dtFreeObstacleAvoidanceQuery) {
  query_->init(kMostNeighbours, 1);
}

Crowd::~Crowd() = default;

void Crowd::move(NavigationMesh& mesh, const std::vector<Agent*>& agents,
                 const std::vector<NavigationObstacle*>& obstacles, float seconds, int mostPaths) {
  ++frame_;
  keepPaths(mesh, agents, mostPaths);
  if (seconds <= 0) return;
  gather(agents, obstacles, seconds);
  for (Walker& walker : walkers_) {
    if (walker.agent && !walker.stands && walker.agent->avoidance != Avoidance::Off) avoid(walker);
  }
  for (Walker& walker : walkers_) {
    if (walker.agent && !walker.stands) step(mesh, walker, seconds);
  }
}

// Finds the paths that were asked for, and new ones for those that something has come between.
void Crowd::keepPaths(NavigationMesh& mesh, const std::vector<Agent*>& agents, int mostPaths) {
  unsigned version = mesh.version();
  int paths = 0;
  int checks = 0;
  for (std::size_t i = 0; i < agents.size(); ++i) {
    Agent& agent = *agents[i];
    agent.keepUp();
    if (agent.meshVersion_ != version) {
      agent.meshVersion_ = version;
      agent.doubtful_ = agent.hasPath();
      if (!agent.onLink_ && (!agent.onMesh_ || !mesh.holds(agent.place_))) agent.keepFooting();
    }
    if (!agent.onMesh_ || agent.onLink_) continue;
    if ((frame_ + i) % kFramesBetweenLooks == 0) agent.doubtful_ = agent.hasPath();

    bool lost = false;
    if (agent.doubtful_ && !agent.pending_ && checks < kChecksPerFrame) {
      ++checks;
      agent.doubtful_ = false;
      // Where a path ended halfway, a door may have opened.
      lost = agent.path_.status == PathStatus::Partial ||
             mesh.trace(agent.place_, agent.nextCorner(), agent.areas).interrupted;
    }
    if ((!agent.pending_ && !lost) || paths >= mostPaths) continue;
    ++paths;
    Vector3 destination = agent.destination_;
    NavigationPath path;
    mesh.findPath(agent.place_, destination, agent.areas, path);
    if (!agent.setPath(path)) agent.resetPath();
    agent.destination_ = destination;
  }
}

Vector3 Crowd::wantedVelocity(Agent& agent, float seconds) {
  if (!agent.hasPath() || agent.stopped_) return {};
  const float near = cornerReach(agent, seconds);
  while (!agent.goesToLastCorner() && !agent.onLink_ &&
         flatDistance(agent.place_.point, agent.nextCorner()) <
             (agent.isLinkAhead() ? std::max(near, kLinkReach) : near)) {
    agent.arriveAtCorner();
  }
  Vector3 way = (agent.nextCorner() - agent.place_.point).atHeight(0);
  float left = way.length() + agent.rest_ - agent.stoppingDistance;
  if (left <= kArrived) return {};
  // Slow down in time, and don't step past the end.
  float pace = std::min({agent.speed, std::sqrt(2 * agent.acceleration * left), left / seconds});
  return way.normalised() * pace;
}

void Crowd::gather(const std::vector<Agent*>& agents, const std::vector<NavigationObstacle*>& obstacles,
                   float seconds) {
  walkers_.clear();
  for (Agent* agent : agents) {
    if (agent->onLink_) crossLink(*agent, seconds);
    if (!agent->onMesh_ || agent->onLink_) continue;
    Vector3 wanted = wantedVelocity(*agent, seconds);
    if (agent->onLink_) continue;
    bool stands = wanted.squaredLength() == 0 && agent->velocity_.squaredLength() < 1e-4f && agent->lag_ == Vector3{};
    if (stands) agent->velocity_ = {};
    walkers_.push_back({agent, agent->place_.point, agent->velocity_, wanted, agent->radius, agent->priority, stands});
  }
  for (const NavigationObstacle* obstacle : obstacles) {
    if (obstacle->isCarved() || !obstacle->isInTheWay()) continue;
    walkers_.push_back({nullptr, obstacle->object().position(), {}, {}, obstacle->reach(), 0, true});
  }

  firstInSquare_.assign(kSquares, -1);
  nextInSquare_.resize(walkers_.size());
  for (std::size_t i = 0; i < walkers_.size(); ++i) {
    // Whoever avoids nobody is avoided by nobody.
    if (walkers_[i].agent && walkers_[i].agent->avoidance == Avoidance::Off) continue;
    int& first = firstInSquare_[squareOf(squareNumber(walkers_[i].position.x), squareNumber(walkers_[i].position.z))];
    nextInSquare_[i] = std::exchange(first, static_cast<int>(i));
  }
}

// The nearest others that this one has to make way for.
void Crowd::findNeighbours(const Walker& walker) {
  neighbours_.clear();
  int x = squareNumber(walker.position.x);
  int z = squareNumber(walker.position.z);
  for (int dz = -1; dz <= 1; ++dz) {
    for (int dx = -1; dx <= 1; ++dx) {
      for (int i = firstInSquare_[squareOf(x + dx, z + dz)]; i >= 0; i = nextInSquare_[i]) {
        const Walker& other = walkers_[i];
        if (&other == &walker || other.priority > walker.priority) continue;
        // Squares far from each other may share a chain.
        if (squareNumber(other.position.x) != x + dx || squareNumber(other.position.z) != z + dz) continue;
        float gap = flatDistance(other.position, walker.position) - other.radius - walker.radius;
        if (gap > kSquare || std::fabs(other.position.y - walker.position.y) > walker.agent->height) continue;
        bool full = neighbours_.size() == kMostNeighbours;
        if (full && gap >= neighbours_.back().first) continue;
        if (full) neighbours_.pop_back();
        auto place = std::ranges::upper_bound(neighbours_, gap, {}, &std::pair<float, const Walker*>::first);
        neighbours_.insert(place, {gap, &other});
      }
    }
  }
}

void Crowd::avoid(Walker& walker) {
  findNeighbours(walker);
  if (neighbours_.empty() || walker.wanted.squaredLength() == 0) return;
  query_->reset();
  for (const auto& [gap, other] : neighbours_) {
    // The query expects everyone to do half of the work; who does nothing looks faster by as much.
    bool yields = !other->stands && other->priority == walker.priority;
    Vector3 velocity = yields ? other->velocity : other->velocity * 2 - walker.velocity;
    query_->addCircle(&other->position.x, other->radius, &velocity.x, &other->wanted.x);
  }
  dtObstacleAvoidanceParams how = carefulness(walker.agent->avoidance);
  Vector3 chosen;
  query_->sampleVelocityAdaptive(&walker.position.x, walker.radius, walker.agent->speed, &walker.velocity.x,
                                 &walker.wanted.x, &chosen.x, &how);
  walker.wanted = chosen.atHeight(0);
}

// Out of the bodies of others, half of the way for each of two who walk.
Vector3 Crowd::pushApart(const Walker& walker) const {
  Vector3 push;
  for (const auto& [gap, other] : neighbours_) {
    Vector3 away = (walker.position - other->position).atHeight(0);
    float overlap = walker.radius + other->radius - away.length();
    if (overlap <= 0) continue;
    // Two in the very same place part to their own sides.
    if (away.squaredLength() < 1e-6f) away = &walker < other ? kRight : -kRight;
    push += away.normalised() * (overlap * (other->stands ? 1.0f : 0.5f));
  }
  return push;
}

void Crowd::step(NavigationMesh& mesh, Walker& walker, float seconds) {
  Agent& agent = *walker.agent;
  agent.velocity_ = moveTowards(agent.velocity_, walker.wanted, agent.acceleration * seconds);
  Vector3 offset = agent.velocity_ * seconds;
  if (agent.avoidance != Avoidance::Off) {
    findNeighbours(walker);
    offset += moveTowards(Vector3{}, pushApart(walker), agent.speed * seconds);
  }
  agent.lag_ = moveTowards(agent.lag_, Vector3{}, kCatchingUp * seconds);
  MeshPoint reached = mesh.move(agent.place_, agent.place_.point + offset, agent.areas);

  // Corners are cut. Where that leads against a wall, every new path would do the same: he is put on the corner, or,
  // when he has got too far from it, looks for a way at once. So he does when somebody pushes him off it again and
  // again: what is seen of him would slide away from where he is.
  if (agent.hasPath() && agent.next_ > 1 &&
      flatDistance(reached.point, agent.place_.point) < kHeldUp * offset.length()) {
    const float reach = cornerReach(agent, seconds);
    const Vector3 corner = agent.path_.corners[agent.next_ - 1];
    const MeshPoint onCorner = mesh.move(reached, corner, agent.areas);
    const Vector3 lag = agent.lag_ + reached.point - onCorner.point;
    if (flatDistance(reached.point, corner) < reach && lag.length() < 2 * reach) {
      agent.lag_ = lag;
      reached = onCorner;
    } else {
      agent.doubtful_ = true;
    }
  }
  agent.putAt(reached);
  if (agent.turnsItself && agent.velocity_.squaredLength() > 0.01f) {
    Rotation ahead = Rotation::looking(agent.velocity_.atHeight(0));
    agent.object().setRotation(turnTowards(agent.object().rotation(), ahead, agent.turnSpeed * seconds));
    agent.placementVersion_ = agent.object().placementVersion();
  }
}

void Crowd::crossLink(Agent& agent, float seconds) {
  if (!agent.crossesLinks || agent.stopped_) return;
  Vector3 next = moveTowards(agent.object().position(), agent.linkEnd_, agent.speed * seconds);
  agent.object().setPosition(next);
  if (next == agent.linkEnd_) agent.completeLink();
}
