/*
 * Drives emitters frame by frame and checks when they emit, when they end and where their
 * particles are. The fixture nests the sparks node below the smoke node, so calls that include
 * children reach both emitters. A frame lasts 0.1 seconds, which lets the tests express durations
 * as numbers of frames. The motion test uses simulate() instead, because it needs exact ages.
 */
#include "engine/play/Particles.h"

#include "engine/scene/SceneTest.h"

namespace engine {
namespace {

struct ParticlesTest : SceneTest {
  ParticlesTest() {
    for (auto* one : {&smoke, &sparks}) {
      one->loop = false;
      one->length = 0.5f;
      one->minLife = one->maxLife = 0.3f;
    }
    frame();
  }
  // Checks after a frame, so a condition that already holds still gives 1. A result of 100 means
  // that it never came true.
  int framesUntil(const std::function<bool()>& over) {
    for (int frames = 1; frames < 100; ++frames) {
      frame();
      if (over()) return frames;
    }
    return 100;
  }
  Node& node = create("smoke");
  Particles& smoke = node.add<Particles>();
  Particles& sparks = create("sparks", &node).add<Particles>();
};

TEST_F(ParticlesTest, PlayingEndsWithTheLastParticle) {
  smoke.stop();
  smoke.clear();
  sparks.length = 0.2f;
  smoke.play();
  EXPECT_TRUE(smoke.isEmitting() && sparks.isEmitting());
  EXPECT_EQ(framesUntil([&] { return !smoke.isEmitting(); }), 5);
  // After 0.5 seconds, those emitted at 0.3 and 0.4 are left; the one from 0.2 has reached its
  // life of 0.3.
  EXPECT_EQ(smoke.particles().size(), 2u);  // one is emitted every 0.1 seconds
  EXPECT_FALSE(sparks.isPlaying(false));
  EXPECT_EQ(framesUntil([&] { return !smoke.isPlaying(); }), 2);  // the last one was emitted at 0.4 seconds

  smoke.speed = 0.5f;
  smoke.play(false);
  // At half speed, a frame advances the run by 0.05 seconds, so 0.5 seconds take 10 frames.
  EXPECT_EQ(framesUntil([&] { return !smoke.isEmitting(); }), 10);
}

TEST_F(ParticlesTest, LoopEndsWhenStopped) {
  smoke.loop = true;
  smoke.bursts = {{0.25f, 7}};
  sparks.node().setActive(false);
  smoke.stop();
  smoke.clear();
  smoke.play();
  EXPECT_EQ(framesUntil([&] { return smoke.particles().size() > 4; }), 3);
  // The burst at 0.25 falls into the third frame and adds 7 to the two particles emitted at 0.1
  // and 0.2.
  EXPECT_EQ(smoke.particles().size(), 9u);
  EXPECT_EQ(framesUntil([&] { return !smoke.isPlaying(false); }), 100);
  smoke.stop();
  EXPECT_TRUE(smoke.isPlaying());
  EXPECT_EQ(framesUntil([&] { return !smoke.isPlaying(); }), 2);

  smoke.maxParticles = 5;
  smoke.simulate(0.3f);
  EXPECT_EQ(smoke.particles().size(), 5u);
  smoke.clear();
  EXPECT_TRUE(smoke.particles().empty() && smoke.isPlaying());
}

TEST_F(ParticlesTest, RestartsWhenActivatedAgain) {
  // The whole effect takes 0.7 seconds, and the constructor's frame has used up the first 0.1.
  EXPECT_EQ(framesUntil([&] { return !smoke.isPlaying(); }), 6);
  node.setActive(false);
  node.setActive(true);
  EXPECT_TRUE(smoke.isEmitting());
  frame();
  node.setActive(false);
  EXPECT_FALSE(smoke.isPlaying());
  smoke.playsAtOnce = false;
  node.setActive(true);
  EXPECT_FALSE(smoke.isPlaying(false)) << "old particles must not appear again";
}

TEST_F(ParticlesTest, MovesParticlesByVelocityAndGravity) {
  sparks.node().setPos({0, 5, 0});
  sparks.shape = ParticleShape::Point;
  sparks.startSpeed = 2;
  sparks.startSize = {3, 4, 5};
  sparks.gravity = 1;
  sparks.simulate(0.25f);
  auto& oldest = sparks.particles().front();
  // The oldest particle is 0.25 seconds old: it moved 2 * 0.25 forwards and fell by half of 9.81 *
  // 0.25 squared.
  EXPECT_EQ(sparks.posOf(oldest), (Vector3{0, 5 - 9.81f * 0.03125f, 0.5f}));
  EXPECT_EQ(oldest.size, Vector3::one * 3);
  sparks.inWorld = sparks.sizeByAxis = true;
  sparks.simulate(0.1f);
  sparks.node().setPos({100, 0, 0});
  EXPECT_LT(sparks.posOf(sparks.particles().front()).x, 1);
  EXPECT_EQ(sparks.particles().front().size, (Vector3{3, 4, 5}));
  sparks.node().setRot(Quaternion::Euler(0, 90, 0));
  sparks.simulate(0.1f);
  EXPECT_NEAR(sparks.posOf(sparks.particles().front()).x, 100.2f, 1e-3f) << "particles must leave in its direction";
  sparks.node().setRot(Quaternion::identity);

  // Emitted from the surface of a mesh.
  auto mesh = make<Mesh>();
  mesh->vertices = {{1, 2, 3}};
  mesh->normals = {Vector3::up};
  auto& body = create("body").add<MeshRenderer>();
  body.mesh = mesh;
  sparks.shape = ParticleShape::Mesh;
  sparks.shapeMesh = body;
  sparks.gravity = 0;
  sparks.simulate(0.1f);
  // The surface point counts, not the emitter at x = 100: 2 + 2 * 0.1 along the normal gives 2.2.
  EXPECT_EQ(sparks.posOf(sparks.particles().front()), (Vector3{1, 2.2f, 3}));

  // Emitted from a body that has moved its hand.
  mesh->skin = {{}};
  mesh->bones = {{"hand", {1, 0, 0}, {}}};
  auto& skin = create("skin", &body.node()).add<SkinnedMeshRenderer>();
  skin.mesh = mesh;
  // The bone rests at height 0, so the hand lifts the vertex by 5, from 2.2 to 7.2.
  create("hand", &body.node()).setPos({1, 5, 0});
  sparks.shape = ParticleShape::SkinnedMesh;
  sparks.shapeMesh = skin;
  sparks.simulate(0.1f);
  EXPECT_EQ(sparks.posOf(sparks.particles().front()), (Vector3{1, 7.2f, 3}));
}

}  // namespace
}  // namespace engine
