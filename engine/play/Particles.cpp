/*
 * Emits, ages and removes particles, and computes their position, size and colour from their age
 * on demand. step() does the work of a frame: it ages the existing particles, emits those due in
 * the elapsed time, wraps a looping run and drops what has ended. Since posOf() derives the
 * position from start, velocity and age, a particle that is emitted between two frames only needs
 * the right age to appear in the right place.
 */
#include "engine/play/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/play/ShowRandom.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Particles::Burst, Particles)

template <class F>
void Particles::each(bool withChildren, const F& act) const {
  if (!runsRoutines()) return;  // without frame updates, its particles would never end
  if (!withChildren) return act(const_cast<Particles&>(*this));
  for (auto& one : node().getBelow<Particles>(false))
    if (one->enabled()) act(*one);
}

void Particles::play(bool withChildren) {
  each(withChildren, [](Particles& one) {
    // A running emitter continues. Otherwise only the run restarts, and particles that are still
    // alive remain.
    if (std::exchange(one.emitting_, true)) return;
    one.time_ = 0;
    one.start_.set();
  });
}

void Particles::stop(bool withChildren) {
  each(withChildren, [](Particles& one) { one.emitting_ = false; });
}

void Particles::clear(bool withChildren) {
  each(withChildren, [](Particles& one) { one.particles_.clear(); });
}

bool Particles::isPlaying(bool withChildren) const {
  bool playing = false;
  each(withChildren, [&](const Particles& one) { playing |= one.emitting_ || !one.particles_.empty(); });
  return playing;
}

void Particles::simulate(float seconds) {
  // play() ignores an emitter that is already running, so it must stop first to begin at 0 again.
  stop();
  clear();
  play();
  each(true, [&](Particles& one) { one.step(seconds); });
}

void Particles::onEnable() {
  if (playsAtOnce) play(false);
}

void Particles::onDisable() {
  emitting_ = false;
  particles_.clear();
}

void Particles::onFrame() {
  if (!start_.isNow()) step(double(frameTime.delta) * speed);
}

void Particles::step(double seconds) {
  // Comes before the emission, since new particles already get their age at the end of this step.
  for (auto& particle : particles_) particle.age += float(seconds);
  if (emitting_) {
    double from = time_, now = time_ + seconds;
    // Each pass covers one run. With a length of 1, a step from 0.9 to 1.2 emits for 0.9 to 1,
    // then for 0 to 0.2.
    for (;;) {
      bool over = reached(now, length);
      emit(from, over ? length : now, now);
      // A loop of almost no length ends here, since it would take a huge number of passes or never
      // finish.
      emitting_ = !over || (loop && length > 1e-3f);
      if (!over || !emitting_) break;
      now = std::max(now - length, 0.0);
      from = 0;
    }
    time_ = now;
  }
  std::erase_if(particles_, [](auto& particle) { return reached(particle.age, particle.life); });
}

// Adds the particles emitted between two times of the run, with their age at `now`.
void Particles::emit(double from, double to, double now) {
  // The range includes `from` but not `to`, so a burst on the border of two steps fires once, in
  // the later one.
  for (auto& burst : bursts)
    if (burst.time >= from && burst.time < to)
      for (int i = 0; i < std::min(burst.count, maxParticles); ++i) add(now - burst.time);
  from = std::max(from, now - maxLife);  // earlier particles have already ended
  // Particle n is due at n / rate. With a rate of 10, the range from 0.1 to 0.3 gives n = 1 and 2;
  // the tolerance keeps 3 for the next step. A rate of 0 gives none, so nothing is divided by it.
  double next = std::ceil(from * rate - 1e-5), last = to * rate - 1e-5;
  for (; next < last && int(particles_.size()) < maxParticles; ++next) add(now - next / rate);
}

void Particles::add(double age) {
  auto& random = showRandom();
  float life = random.Next(minLife, maxLife);
  // In a long step, a particle may have ended before it would first be seen.
  if (reached(age, life) || int(particles_.size()) >= maxParticles) return;

  Vector3 place, way = Vector3::forward;
  switch (shape) {
    case ParticleShape::Point:
      break;
    case ParticleShape::Cone: {
      // A random direction at a right angle to forward.
      auto side = Quaternion::AngleAxis(random.Next(0.f, 360.f), Vector3::forward) * Vector3::right;
      float out = random.NextFloat();
      place = side * (out * shapeSize.x);
      // The same share sets offset and tilt, so outer particles lean outwards more: with a size of
      // 2 and an angle of 30, a share of 0.5 starts 1 from the centre, tilted by 15 degrees.
      way = Quaternion::AngleAxis(out * shapeAngle, Vector3::Cross(Vector3::forward, side)) * Vector3::forward;
      break;
    }
    case ParticleShape::Sphere:
      place = randomInSphere();
      // Taken before scaling, so that a size of 0 still sends particles in all directions.
      way = place.GetNormalized();
      place *= shapeSize.x;
      break;
    case ParticleShape::Box:
      place =
          Vector3::Scale(shapeSize, {random.NextFloat() - 0.5f, random.NextFloat() - 0.5f, random.NextFloat() - 0.5f});
      break;
    default:
      if (shapeMesh && shapeMesh->mesh && !shapeMesh->mesh->vertices.isEmpty()) {
        auto& mesh = *shapeMesh->mesh;
        int vertex = random.Next(mesh.vertices.size());
        auto from = shapeMesh->vertexPos(vertex);
        auto normal = mesh.normals.get(vertex, Vector3::forward);
        place = node().toLocal(from);
        // Converts a second point, one normal away from the vertex, to get the direction in the
        // node's space.
        way = (node().toLocal(from + shapeMesh->node().worldRot() * normal) - place).GetNormalized();
      }
  }
  // Stored in world space, particles stay behind when the node moves; otherwise posOf() converts
  // them with the node's current place.
  if (inWorld) {
    place = node().toWorld(place);
    way = node().worldRot() * way;
  }
  // Each call draws anew, so size and speed vary independently. A variety of 0.25 gives factors
  // from 0.75 to 1.
  auto less = [&] { return 1 - variety * random.NextFloat(); };
  auto size = (sizeByAxis ? startSize : Vector3::one * startSize.x) * less();
  particles_.push_back({place, way * (startSpeed * less()), size, random.Next(0.f, 360.f), life, float(age)});
}

Vector3 Particles::posOf(const Particle& particle) const {
  auto pos = particle.start + particle.velocity * particle.age;
  if (!inWorld) pos = node().toWorld(pos);
  // Added after the conversion, so that particles fall down in the world however the node is
  // turned.
  return pos + fallOf(particle);
}
Vector3 Particles::fallOf(const Particle& particle) const {
  return Vector3::down * (9.81f * gravity * particle.age * particle.age / 2);
}

// A life of 0 counts as complete, which avoids a division by 0.
static float shareOfLife(const Particle& particle) { return particle.life > 0 ? particle.age / particle.life : 1; }
Vector3 Particles::sizeOf(const Particle& particle) const {
  return sizes.keys.isEmpty() ? particle.size : particle.size * sizes.at(shareOfLife(particle));
}
Colour Particles::colourOf(const Particle& particle) const { return colours.at(shareOfLife(particle)); }

const Texture& softSpot() {
  // Built on the first call and shared by later ones.
  static const auto spot = [] {
    constexpr int size = 64;
    Bytes pixels;
    pixels.resize(size * size * 4);
    for (int i = 0; i < size * size; ++i) {
      // Measured from the centre of the image to the centre of the pixel.
      float x = float(i % size) + 0.5f - size / 2, y = float(i / size) + 0.5f - size / 2;
      float left = std::clamp(1 - std::hypot(x, y) / (size / 2), 0.f, 1.f);
      for (int k = 0; k < 3; ++k) pixels.data()[i * 4 + k] = 255;
      // Only the opacity varies, easing from the centre to 0 at the rim; halfway, it is 128.
      pixels.data()[i * 4 + 3] = uint8_t(255 * left * left * (3 - 2 * left) + 0.5f);
    }
    return make<Texture>(size, size, std::move(pixels));
  }();
  return *spot;
}

Bounds ParticleRenderer::bounds() const {
  // Starts as a point at the node, which is also the result without particles.
  Bounds all{node().worldPos(), {}};
  if (auto particles = node().get<Particles>())
    for (auto& particle : particles->particles()) all = all.with({particles->posOf(particle), particle.size});
  return all;
}

}  // namespace engine
