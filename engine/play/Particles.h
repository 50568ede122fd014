#pragma once
#include "engine/play/Curve.h"
#include "engine/play/Timing.h"
#include "engine/view/Renderer.h"

namespace engine {

// Shape that emits particles: spheres outwards, meshes along their surface normals, and the others forwards.
ENUM(ParticleShape, Point, Cone, Sphere, Box, Mesh, SkinnedMesh);

struct Particle {
  Vector3 start, velocity;  // position and velocity when it was emitted
  Vector3 size;
  float turn = 0;  // rotation of its image in degrees
  float life = 1, age = 0;
};

// Emits particles for a limited time or in a loop. They are simulated even without being drawn, so that effects end.
class Particles : public Component {
 public:
  struct Burst {
    float time = 0;  // seconds since the start of each run
    int32_t count = 10;
    FIELDS(time, count)
  };

  float length = 5;  // duration of one run in seconds
  bool loop = true;
  bool playsAtOnce = true;  // plays whenever the component is activated
  float speed = 1;          // playback speed
  int32_t maxParticles = 1000;
  float rate = 10;  // particles per second
  List<Burst> bursts = empty;
  ParticleShape shape = ParticleShape::Cone;
  Vector3 shapeSize = Vector3::one;  // size of a box; x is the radius of other shapes
  float shapeAngle = 25;             // opening angle of a cone to each side, in degrees
  Live<MeshRenderer> shapeMesh;

  float minLife = 5, maxLife = 5;
  float startSpeed = 5;
  Vector3 startSize = Vector3::one;
  bool sizeByAxis = false;  // if false, startSize.x applies to all axes
  float variety = 0;        // largest fraction by which speed and size are randomly reduced
  float gravity = 0;        // factor of the earth's gravity
  bool inWorld = false;     // if true, emitted particles don't follow the node
  Curve sizes;              // size factor over a particle's life; 1 if there are no keys
  Gradient colours;         // colour over a particle's life
  FIELDS(length, loop, playsAtOnce, speed, maxParticles, rate, bursts, shape, shapeSize, shapeAngle, shapeMesh, minLife,
         maxLife, startSpeed, startSize, sizeByAxis, variety, gravity, inWorld, sizes, colours)

  // By default, these functions include all Particles below the node.
  void play(bool withChildren = true);
  void stop(bool withChildren = true);  // stops emitting; existing particles live on
  void clear(bool withChildren = true);
  bool isPlaying(bool withChildren = true) const;  // emits particles, or some still live
  void simulate(float seconds);                    // restarts and jumps to that time

  bool isEmitting() const { return emitting_; }
  const std::vector<Particle>& particles() const { return particles_; }
  Vector3 posOf(const Particle& particle) const;   // world position
  Vector3 fallOf(const Particle& particle) const;  // part of its movement that gravity has caused
  Vector3 sizeOf(const Particle& particle) const;
  Colour colourOf(const Particle& particle) const;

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
  double time_ = 0;  // seconds since the start of the run
  bool emitting_ = false;
  StartFrame start_;
};

// Picture of particles whose material has none: a white spot that fades out from its centre.
const Texture& softSpot();

// Draws the particles of its node in the world. On a canvas, a ParticleImage does it.
class ParticleRenderer : public Renderer {
 public:
  Bounds bounds() const override;
};

}  // namespace engine
