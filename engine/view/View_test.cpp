#include <cstring>

#include "engine/scene/SceneTest.h"
#include "engine/scene/Template.h"
#include "engine/view/Renderer.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {
namespace {

struct ViewTest : SceneTest {
  template <class T>
  Ref<T> load(std::string_view name, std::string_view content) {
    return pack({{name, content}})->load<T>(name);
  }
  Node& node = create("node");
};

TEST_F(ViewTest, BoundsFindRayHitsAndClosestPoints) {
  Bounds box{{0, 1, 10}, {2, 2, 2}};
  struct {
    Ray ray;
    float distance;  // -1 for a miss
  } cases[] = {
      {{{0, 1, 0}, Vector3::forward}, 9},
      {{{0, 1, 10}, Vector3::forward}, 0},
      {{{0, 1, 20}, Vector3::forward}, -1},
      {{{0, 2.5f, 0}, Vector3::forward}, -1},
      {{{0, 5, 6}, {0, -1, 1}}, 3 * std::sqrt(2.f)},
  };
  for (auto& [ray, expected] : cases) {
    float distance = -1;
    EXPECT_EQ(box.hit(ray, distance), expected >= 0) << toText(ray);
    EXPECT_NEAR(distance, expected, 1e-5f) << toText(ray);
  }
  EXPECT_EQ(box.closestPoint({5, 1.5f, 0}), (Vector3{1, 1.5f, 9}));
  EXPECT_EQ(box.closestPoint({0, 1, 10}), (Vector3{0, 1, 10}));
}

TEST_F(ViewTest, RenderersHaveWorldBounds) {
  node.setPos({5, 0, 0});
  auto mesh = load<Mesh>("cube.mesh", R"({"vertices": [{"x": 0}, {"x": 2, "y": 1, "z": 0}, {"y": 1, "z": 4}],
                                          "parts": [{"triangles": [0, 1, 2]}]})");
  ASSERT_TRUE(mesh);
  EXPECT_EQ(mesh->name, "cube");
  auto& body = create("body", &node).add<MeshRenderer>();
  body.mesh = mesh;
  body.node().setRot(Quaternion::Euler(0, 90, 0));  // its length lies along x
  EXPECT_EQ(body.bounds().min(), (Vector3{5, 0, -2}));
  EXPECT_EQ(body.bounds().max(), (Vector3{9, 1, 0}));
  auto& line = create("line", &node).add<LineRenderer>();
  line.startWidth = line.endWidth = 0;
  line.points = {{5, 3, 0}};
  EXPECT_EQ(line.bounds().centre, (Vector3{5, 3, 0}));

  for (auto* broken : {R"({"vertices": [{"x": 0}], "parts": [{"triangles": [0, 1, 0]}]})",
                       R"({"vertices": [{"x": 0}], "parts": [{"triangles": [0, 0]}]})",
                       R"({"vertices": [{"x": 0}, {"x": 1}], "normals": [{"y": 1}]})",
                       R"({"vertices": [{"x": 0}, {"x": 1}], "uvs": [{"y": 1}]})"}) {
    EXPECT_FALSE(load<Mesh>("broken.mesh", broken)) << broken;
    EXPECT_EQ(log.take().size(), 1u);
  }
}

TEST_F(ViewTest, BinaryMeshesEqualJsonMeshesAndAreValidated) {
  Mesh mesh;
  mesh.vertices = {{0, 0, 0}, {2, 1, 0}, {0, 1, 4}};
  mesh.colours = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1, 0.5f}};
  mesh.skin = {{}, {.bone0 = 1}, {.bone0 = 1, .bone1 = 0, .weight0 = 0.75f, .weight1 = 0.25f}};
  mesh.bones = {{"hips", {0, 1, 0}, {0, 90, 0}}, {"head"}};
  mesh.parts = {{{0, 1, 2}}, {}};
  auto bytes = bytesOfMesh(mesh);
  auto read = load<Mesh>("body.mesh", bytes);
  ASSERT_TRUE(read);
  EXPECT_EQ(toJson(*read), toJson(mesh));
  EXPECT_EQ(read->bounds.size, (Vector3{2, 1, 4}));

  auto refused = [&](const std::string& broken) { return !load<Mesh>("body.mesh", broken) && log.take().size() == 1; };
  for (size_t length = 0; length < bytes.size(); length += 5) EXPECT_TRUE(refused(bytes.substr(0, length))) << length;
  EXPECT_TRUE(refused(bytes + '\0'));
  // Offsets of the vertex count and of the triangle count.
  for (size_t place : {size_t(2), bytes.size() - 20})
    for (int32_t count : {-2, 4, 6, 1 << 20, INT32_MAX}) {
      auto swollen = bytes;
      std::memcpy(swollen.data() + place, &count, sizeof count);
      EXPECT_TRUE(refused(swollen)) << count << " at " << place;
    }

  mesh.parts[0].triangles[2] = 3;
  EXPECT_TRUE(refused(bytesOfMesh(mesh)));
  mesh.parts[0].triangles[2] = 2;
  mesh.skin[1].bone3 = -1;
  EXPECT_TRUE(refused(bytesOfMesh(mesh)));
}

TEST_F(ViewTest, RenderersShareFileMaterialsUntilTheyRequestTheirOwn) {
  auto shared = load<Material>("glass.material", R"({"shader": "Glass", "numbers": {"_Alpha": 0.5}, "keywords": ["RIM"],
                                                     "colours": {"_Color": {"r": 0, "g": 1, "b": 0, "a": 1}}})");
  ASSERT_TRUE(shared);
  EXPECT_EQ(shared->shader, "Glass");
  EXPECT_TRUE(shared->keywords.has("RIM"));
  EXPECT_EQ(shared->get<Colour>("_Color"), (Colour{0, 1, 0, 1}));
  EXPECT_EQ(shared->get("_Color", 7.f), 7);  // stored as another type
  EXPECT_FALSE(shared->has("_FadeOut"));

  auto& renderer = node.add<MeshRenderer>();
  renderer.materials = {shared, nullptr};
  auto own = renderer.ownMaterial();
  own->set("_Alpha", 1.f);
  EXPECT_EQ(shared->get<float>("_Alpha"), 0.5f);
  EXPECT_EQ(renderer.ownMaterial(), own);  // copied only once
  EXPECT_EQ(renderer.materials.size(), 2);

  auto& twin = copy(node);
  twin.get<MeshRenderer>()->ownMaterial()->set("_Alpha", 0.f);
  EXPECT_EQ(own->get<float>("_Alpha"), 1);
}

TEST_F(ViewTest, LoadsComponentsFromTemplates) {
  pack({{"assets/data/red.material", R"({"colours": {"_Color": {"g": 0, "b": 0}}})"}, {"assets/data/one.anim", "{}"}});
  auto model = readTemplate(R"({"name": "model", "components": [
      {"class": "SkinnedMeshRenderer", "materials": ["red.material", "red.material"], "rootBone": "hips", "order": 3},
      {"class": "AnimationPlayer", "clips": ["one.anim"], "clip": "one"},
      {"class": "Particles", "bursts": [{"time": 1, "count": 3}], "sizes": {"keys": [{"time": 1}]}, "shapeMesh": "."},
      {"class": "LineRenderer", "points": [{"x": 1}], "colours": {"alphas": [{"at": 1}]}},
      {"class": "SoundSource", "group": "Voices"}, {"class": "Light", "kind": "Spot"},
      {"class": "TimelinePlayer", "holdsEnd": true}, {"class": "ParticleRenderer"}, {"class": "TrailRenderer"}],
      "children": [{"name": "hips"}]})");
  EXPECT_TRUE(log.take().empty());
  auto& first = copy(*model);
  auto skin = first.get<SkinnedMeshRenderer>();
  ASSERT_EQ(skin->materials.size(), 2);
  EXPECT_EQ(skin->materials[1]->get<Colour>("_Color"), (Colour{1, 0, 0}));
  EXPECT_EQ(skin->rootBone, Live(first.child(0)));
  EXPECT_EQ(first.get<LineRenderer>()->points, List<Vector3>{Vector3::right});
}

TEST_F(ViewTest, TrailFollowsItsNodeAndExpires) {
  auto& trail = node.add<TrailRenderer>();
  trail.seconds = 0.35f;
  trail.spacing = 1;
  frame();
  for (int i = 0; i < 4; ++i) {
    node.setPos(node.pos() + Vector3{0.6f, 0, 0});
    frame();
  }
  ASSERT_EQ(trail.points().size(), 2u);  // the first point has expired
  EXPECT_EQ(trail.points().front().pos.x, 1.2f);
  EXPECT_EQ(trail.points().back().pos, node.pos());
  trail.emitting = false;
  for (int i = 0; i < 4; ++i) frame();
  EXPECT_TRUE(trail.points().empty());
}

TEST_F(ViewTest, GradientInterpolatesColoursAndOpacitySeparately) {
  Gradient gradient;
  EXPECT_EQ(gradient.at(0.5f), Colour());
  gradient.colours = {{0, {1, 0, 0}}, {1, {0, 0, 1}}};
  gradient.alphas = {{0.5f, 1}, {1, 0}};
  EXPECT_EQ(gradient.at(0.25f), (Colour{0.75f, 0, 0.25f, 1}));
  EXPECT_EQ(gradient.at(0.75f), (Colour{0.25f, 0, 0.75f, 0.5f}));
  EXPECT_EQ(gradient.at(2), (Colour{0, 0, 1, 0}));
}

}  // namespace
}  // namespace engine
