#pragma once
#include "engine/play/Curve.h"
#include "engine/play/Timing.h"
#include "engine/view/Renderer.h"

namespace engine {

// Shape out of which particles come. All but spheres send them forwards, out of the mesh's surface for the last two.
ENUM(ParticleShape, Point, Cone, Sphere, Box, Mesh, SkinnedMesh);

struct Particle {
  Vector3 start, velocity;  // of its birth
  Vector3 size;
  float turn = 0;  // of its picture, in degrees
  float life = 1, age = 0;
};

// Sends out particles for a time, or for ever. They are born, move and end without being drawn, so that an effect is
// over when it should be.
class Particles : public Component {
 public:
  struct Burst {
    float time = 0;  // since the start of each run
    int32_t count = 10;
    FIELDS(time, count)
  };

  float length = 5;  // of one run
  bool loop = true;
  bool playsAtOnce = true;  // whenever it is switched on
  float speed = 1;          // of its time
  int32_t maxParticles = 1000;
  float rate = 10;  // particles in a second
  List<Burst> bursts = empty;
  ParticleShape shape = ParticleShape::Cone;
  Vector3 shapeSize = Vector3::one;  // of a box; of the others the x is the radius
  float shapeAngle = 25;             // by which a cone opens to each side, in degrees
  Live<MeshRenderer> shapeMesh;

  float minLife = 5, maxLife = 5;
  float startSpeed = 5;
  Vector3 startSize = Vector3::one;
  bool sizeByAxis = false;  // false: the x goes for all
  float variety = 0;        // share by which speed and size may be less
  float gravity = 0;        // how much of the earth's
  bool inWorld = false;     // true: what has been sent out doesn't follow the node
  Curve sizes;              // factors over a particle's life; 1 without keys
  Gradient colours;         // over its life
  FIELDS(length, loop, playsAtOnce, speed, maxParticles, rate, bursts, shape, shapeSize, shapeAngle, shapeMesh, minLife,
         maxLife, startSpeed, startSize, sizeByAxis, variety, gravity, inWorld, sizes, colours)

  // These go for all below the node as well, unless said otherwise.
  void play(bool withChildren = true);
  void stop(bool withChildren = true);  // sends out no more; what is there lives on
  void clear(bool withChildren = true);
  bool isPlaying(bool withChildren = true) const;  // sends out, or has some
  void simulate(float seconds);                    // from the start to that time

  bool isEmitting() const { return emitting_; }
  const std::vector<Particle>& particles() const { return particles_; }
  Vector3 posOf(const Particle& particle) const;  // in the world

  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

 private:
  template <class F>
  void each(bool withChildren, const F& act) const;
  void step(double seconds);
  void emit(double from, double to, double now);
  void add(double age);

  std::vector<Particle> particles_;
  double time_ = 0;  // since the start of the run
  bool emitting_ = false;
  StartFrame start_;
};

// Draws the particles of its node.
class ParticleRenderer : public Renderer {
 public:
  Bounds bounds() const override;
};

}  // namespace engine
