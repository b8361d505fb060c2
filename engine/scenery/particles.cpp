/*
 * Simulates short-lived particles frame by frame. play() starts this system and those below it;
 * onLateFrame() then moves the living particles before it emits the ones that are due. playing_
 * and stopping_ are read together: with both set, nothing new is emitted by time, and playing_
 * falls once the last particle is gone.
 */
#include "engine/scenery/particles.h"

#include "engine/core/clock.h"

REGISTER(Particles)

void Particles::onEnable() {
  Visual::onEnable();
  if (playsAtOnce) play();
}

void Particles::onDisable() {
  Visual::onDisable();
  playing_ = false;
  living_.clear();
}

void Particles::play() {
  if (!object().activeInScene()) return;  // it would never end
  for (Particles* system : object().findAllBelow<Particles>()) {
    // A system in full play keeps its round, while a stopping one starts again at time 0 with its
    // old particles still alive.
    if (system->playing_ && !system->stopping_) continue;
    system->playing_ = true;
    system->stopping_ = false;
    system->time_ = 0;
    system->due_ = 0;
  }
}

void Particles::stop() {
  for (Particles* system : object().findAllBelow<Particles>(Inactive::Include)) system->stopping_ = true;
}

void Particles::clear() {
  living_.clear();
}

void Particles::emit(int count) {
  for (int made = 0; made < count; ++made) emit(ParticleStart());
}

void Particles::emit(const ParticleStart& start) {
  // At the limit a particle is dropped, not put off: emitDue() has already taken its share off
  // due_.
  if (std::ssize(living_) >= most) return;
  auto within = [&](Vector2 range) { return chance_.between(range.x, std::max(range.x, range.y)); };
  auto across = [&](float length) { return chance_.between(-length / 2, length / 2); };

  const Rotation around = Rotation::about(kForward, chance_.between(0, 360));
  // Read from the right: forward is tilted by up to cone degrees, then the tilt is turned about
  // the forward axis.
  const Vector3 direction = around * Rotation::about(kRight, chance_.between(0, cone)) * kForward;
  Particle particle;
  particle.position = {across(volume.x), across(volume.y), across(volume.z)};
  particle.velocity = direction * within(speed);
  if (inWorld) {
    particle.position = object().toWorld().point(particle.position);
    particle.velocity = object().rotation() * particle.velocity;
  }
  // Only the values from chance were turned into the world above, so a given position or velocity
  // must already be in the particles' space.
  particle.position = start.position.value_or(particle.position);
  particle.velocity = start.velocity.value_or(particle.velocity);
  particle.angles = start.angles.value_or(Vector3{0, 0, facesCamera ? chance_.between(0, 360) : 0});
  particle.spin = within(spin);
  particle.size = start.size.value_or(within(size));
  particle.life = start.life.value_or(within(life));
  particle.colour = startColour;
  living_.push_back(particle);

  // Particles that the game emits by hand live without a round of their own.
  if (!playing_) playing_ = stopping_ = true;
}

void Particles::onLateFrame() {
  if (!playing_) return;
  const float seconds = time().delta();
  move(seconds);
  if (!stopping_) emitDue(seconds);
  // While stopping, emitDue() isn't called and time_ stands still, so stopping_ has to count by
  // itself.
  const bool over = stopping_ || (!loops && time_ >= delay + duration);
  if (over && living_.empty()) playing_ = false;
}

void Particles::emitDue(float seconds) {
  const float before = time_ - delay;
  time_ += seconds;
  const float now = time_ - delay;
  if (now < 0 || (!loops && before >= duration)) return;

  // A round begins where the frame crosses a multiple of duration: with 5, going from 4.9 to 5.1
  // lifts the floor from 0 to 1.
  const bool beginsRound =
      before <= 0 || (loops && duration > 0 && std::floor(now / duration) > std::floor(before / duration));
  if (!emits) return;
  if (beginsRound) emit(burst);
  // The fraction waits in due_: at 10 a second, a frame of 0.25 s makes 2.5 due, so 2 are born and
  // 0.5 stays.
  due_ += perSecond * seconds;
  const int whole = towardZero(due_);
  due_ -= static_cast<float>(whole);
  emit(whole);
}

void Particles::move(float seconds) {
  // In the object's own space, down is wherever the world has it.
  const Vector3 down = inWorld ? -kUp : object().rotation().inverse() * -kUp;
  // Clamped so that a long frame stops a particle instead of turning it back: drag 2 over 0.6 s
  // would give -0.2.
  const float kept = clamp01(1 - drag * seconds);
  for (Particle& particle : living_) {
    particle.age += seconds;
    particle.velocity = (particle.velocity + down * (gravity * seconds)) * kept;
    particle.position += particle.velocity * seconds;
    particle.angles.z += particle.spin * seconds;
    particle.colour = lerp(startColour, endColour, particle.partOfLife());
  }
  std::erase_if(living_, [](const Particle& particle) { return particle.age >= particle.life; });
}

Bounds Particles::localBounds() const {
  Bounds box{{}, volume / 2};
  const Matrix fromWorld = inWorld ? object().toWorld().inverse() : Matrix();
  for (const Particle& particle : living_) box.include(fromWorld.point(particle.position));
  return box;
}
