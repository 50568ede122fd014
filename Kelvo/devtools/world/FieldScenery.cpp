/*
 * Builds the scene files of fields from their data and text maps. groundScene makes the ground
 * with trees, rocks and houses, grassFile the grass, stageScene the battle settings of a list of
 * fields, and campfireScene a scene with figures around a map of its own. Shapes are added to a
 * Body; in groundScene and stageScene, a Scene collects nodes and files until `finish` hands them
 * over. Random choices come from `chance` with cell coordinates and a salt, so a rerun gives the
 * same result, and different salts keep the choices apart.
 */
#include "Kelvo/devtools/world/FieldScenery.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/scene/Template.h"
#include "engine/view/Light.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/modes/GuildModes.h"
#include "Kelvo/battle/modes/QuestDungeonModes.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/Classes.h"
#include "Kelvo/devtools/world/Body.h"
#include "Kelvo/effects/looks/ShaderSettings.h"
#include "Kelvo/quests/QuestTimelineController.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "Kelvo/world/field/MakeTerrainMesh.h"
#include "Kelvo/world/field/ObstacleTrigger.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

namespace {

// --- trees, rocks and houses

constexpr Colour stone{0.6f, 0.58f, 0.54f}, caveStone{0.33f, 0.34f, 0.43f}, leaves{0.32f, 0.52f, 0.22f},
    needles{0.2f, 0.4f, 0.26f}, wood{0.46f, 0.33f, 0.22f}, snow{0.95f, 0.97f, 1}, wall{0.88f, 0.8f, 0.66f},
    roof{0.56f, 0.27f, 0.2f}, door{0.36f, 0.24f, 0.16f};

// `look` selects a variant of each shape.
void addPine(Body& body, const Vector3& foot, int look) {
  // The trunk is followed by three cones, based at heights 0.8, 1.55 and 2.3 with radii 1.05, 0.8
  // and 0.55. The first ring of each lies further in and slightly higher, which gives the cone an
  // underside, as addRevolved adds none. The tip is at 2.3 + 1.25 = 3.55.
  body.colour = wood;
  body.addRevolved(foot, {{0.16f, 0}, {0.11f, 1.4f}}, 5, 0.1f, look);
  body.colour = needles;
  for (int tier = 0; tier < 3; ++tier)
    body.addRevolved(foot + Vector3(0, 0.8f + 0.75f * float(tier), 0),
                     {{0.2f, 0.12f}, {1.05f - 0.25f * float(tier), 0}, {0, 1.25f}}, 7, 0.15f, look + 10 * tier);
}
void addSnowyPine(Body& body, const Vector3& foot, int look) {
  addPine(body, foot, look);
  // Lies just outside of the needles: at 0.35 above its base, the lowest cone has a radius of 1.05
  // * (1 - 0.35 / 1.25) = 0.756, the snow 0.8. The salts are those of addPine, so that both are
  // turned by the same angle.
  body.colour = snow;
  for (int tier = 0; tier < 3; ++tier)
    body.addRevolved(foot + Vector3(0, 0.8f + 0.75f * float(tier), 0), {{0.8f - 0.2f * float(tier), 0.35f}, {0, 1.33f}},
                     7, 0.15f, look + 10 * tier);
}
void addOak(Body& body, const Vector3& foot, int look) {
  body.colour = wood;
  body.addRevolved(foot, {{0.16f, 0}, {0.11f, 1.4f}}, 5, 0.1f, look);
  body.colour = leaves;
  body.addRevolved(foot + Vector3(0, 1.1f, 0), {{0.3f, 0}, {0.95f, 0.4f}, {1.05f, 0.95f}, {0.65f, 1.6f}, {0, 1.85f}}, 7,
                   0.22f, look);
}
void addBush(Body& body, const Vector3& foot, int look) {
  body.colour = leaves;
  // Begins below the ground, so that the uneven lower edge leaves no gap.
  body.addRevolved(foot, {{0.5f, -0.1f}, {0.65f, 0.25f}, {0.45f, 0.6f}, {0, 0.75f}}, 7, 0.25f, look);
}
void addRock(Body& body, const Vector3& foot, int look, const Colour& colour) {
  // Between 1.1 and 2.2, from `look` alone. addSnowyRock repeats this formula to find the top of
  // the rock, so both must change together.
  float height = 1.1f + 1.1f * chance(look, 0, 20);
  body.colour = colour;
  body.addRevolved(foot, {{0.78f, -0.1f}, {0.72f, height * 0.55f}, {0.42f, height}, {0, height * 1.06f}}, 6, 0.35f,
                   look);
}
// These wrappers fix the colour, since a `Make` function has no parameter for it.
void addGreyRock(Body& body, const Vector3& foot, int look) { addRock(body, foot, look, stone); }
void addCaveRock(Body& body, const Vector3& foot, int look) { addRock(body, foot, look, caveStone); }
void addSnowyRock(Body& body, const Vector3& foot, int look) {
  addGreyRock(body, foot, look);
  float height = 1.1f + 1.1f * chance(look, 0, 20);
  body.colour = snow;
  body.addRevolved(foot, {{0.5f, height * 0.84f}, {0.6f, height * 0.86f}, {0.46f, height * 1.02f}, {0, height * 1.12f}},
                   6, 0.35f, look);
}

using Make = void (*)(Body&, const Vector3& foot, int look);

// Size in cells of the squares of woods or rocks that surround a field.
constexpr int patch = 7;
void addWoods(Body& body, const Vector3& foot, int look) {
  for (int x = 0; x < patch; ++x)
    for (int z = 0; z < patch; ++z) {
      // Keeps about 17 of the 49 cells. The numbers come from cells of the patch rather than of
      // the field, because one mesh is used in many places.
      if (chance(x, z, 40 + look) > 0.34f) continue;
      auto place = foot + Vector3(float(x) + chance(x, z, 50 + look), 0, float(z) + chance(x, z, 60 + look));
      (chance(x, z, 70 + look) < 0.45f ? addPine : addOak)(body, place, look + x * patch + z);
    }
}
template <Make one>
void addMany(Body& body, const Vector3& foot, int look) {
  // The shape is a template argument, so that each version is a plain function that fits `Make`.
  for (int x = 0; x < patch; ++x)
    for (int z = 0; z < patch; ++z)
      if (chance(x, z, 40 + look) < 0.5f)
        one(body, foot + Vector3(float(x) + 0.5f, 0, float(z) + 0.5f), look + x * patch + z);
}

// Covers a rectangle of cells. The door faces south.
void addHouse(Body& body, const Vector3& low, const Vector3& high) {
  // Both corners must have y = 0, since the walls are measured from them, but the door and the
  // roof from 0.
  constexpr float top = 2.1f, eaves = 0.35f;
  body.colour = wall;
  body.box(low + Vector3(0.15f, 0, 0.15f), high + Vector3(-0.15f, top, -0.15f));
  float middle = (low.x + high.x) / 2;
  body.colour = door;
  body.box({middle - 0.4f, 0, low.z + 0.08f}, {middle + 0.4f, 1.35f, low.z + 0.2f});
  for (float side : {low.x, high.x}) {
    float at = mix(middle, side, 0.62f);
    // Windows need a width of three cells. With two, `middle` is 1 and `at` 1.62, so the window
    // would start at 1.37, inside of the door that ends at 1.4.
    if (high.x - low.x > 2.5f) body.box({at - 0.25f, 0.8f, low.z + 0.08f}, {at + 0.25f, 1.35f, low.z + 0.2f});
  }
  // The ridge runs from west to east, and its height grows with the depth of the house: 4 cells
  // give 2.1 + 1.8 = 3.9. The eaves are lower than the top of the walls because the slope
  // continues beyond them.
  float ridge = top + (high.z - low.z) * 0.45f, depth = (low.z + high.z) / 2;
  Vector3 a{low.x - eaves, top - 0.15f, low.z - eaves}, b{high.x + eaves, top - 0.15f, low.z - eaves},
      c{high.x + eaves, top - 0.15f, high.z + eaves}, d{low.x - eaves, top - 0.15f, high.z + eaves},
      left{low.x - eaves, ridge, depth}, right{high.x + eaves, ridge, depth};
  constexpr int rows = 8;  // of shingles on each side
  for (int i = 0; i < rows; ++i) {
    float from = float(i) / rows, to = float(i + 1) / rows;
    body.colour = i % 2 ? roof : mix(roof, door, 0.4f);
    body.quad(Vector3::Lerp(a, left, from), Vector3::Lerp(a, left, to), Vector3::Lerp(b, right, to),
              Vector3::Lerp(b, right, from));
    body.quad(Vector3::Lerp(c, right, from), Vector3::Lerp(c, right, to), Vector3::Lerp(d, left, to),
              Vector3::Lerp(d, left, from));
  }
  body.colour = roof;
  body.triangle(b, right, c);
  body.triangle(d, left, a);
  body.colour = stone;
  float chimney = mix(low.x, high.x, 0.78f);
  body.box({chimney - 0.2f, top, depth + 0.2f}, {chimney + 0.2f, ridge + 0.45f, depth + 0.6f});
}

// Exclusive ends make the size a plain difference: one cell at (3, 5) is {3, 5, 4, 6}, 1 wide and
// 1 deep.
struct Plot {
  int left, low, right, top;  // in cells; `right` and `top` are exclusive
};

// Adjacent cells form one house.
std::vector<Plot> housesOf(const FieldMap& map) {
  std::vector<Plot> houses;
  std::vector<bool> built(size_t(map.width()) * size_t(map.height()));
  auto isFree = [&](int x, int z) {
    // The limits are checked first, as `at` would repeat the border cell outside and the loops
    // below would run on.
    return x < map.width() && z < map.height() && map.at(x, z) == 'H' && !built[size_t(z * map.width() + x)];
  };
  for (int z = 0; z < map.height(); ++z)
    for (int x = 0; x < map.width(); ++x) {
      if (!isFree(x, z)) continue;
      // The scan starts in the south-west, so this cell is the lower left corner. Only its row and
      // its column are measured, so houses must be filled rectangles with other cells between
      // them: H at x 3 to 5 and z 2 to 3 gives {3, 2, 6, 4}.
      int right = x, top = z;
      while (isFree(right, z)) ++right;
      while (isFree(x, top)) ++top;
      for (int i = x; i < right; ++i)
        for (int j = z; j < top; ++j) built[size_t(j * map.width() + i)] = true;
      houses.push_back({x, z, right, top});
    }
  return houses;
}

void addFences(Body& body, const FieldMap& map, const Vector3& corner) {
  body.colour = wood;
  for (int z = 0; z < map.height(); ++z)
    for (int x = 0; x < map.width(); ++x) {
      if (map.at(x, z) != '=') continue;
      auto post = corner + Vector3(float(x) + 0.5f, 0, float(z) + 0.5f);
      body.box(post - Vector3(0.07f, 0, 0.07f), post + Vector3(0.07f, 0.95f, 0.07f));
      for (float height : {0.4f, 0.75f}) {
        // Rails go only to the east and the north, which joins each pair of neighbours once. The
        // limit matters, since `at` repeats the border cell and a rail would leave the field.
        if (x + 1 < map.width() && map.at(x + 1, z) == '=')
          body.box(post + Vector3(0, height, -0.04f), post + Vector3(1, height + 0.1f, 0.04f));
        if (z + 1 < map.height() && map.at(x, z + 1) == '=')
          body.box(post + Vector3(-0.04f, height, 0), post + Vector3(0.04f, height + 0.1f, 1));
      }
    }
}

// --- scenes and their files

class Scene {
 public:
  // `files_` maps paths to contents, and `top_` is the root of the nodes. Mesh and material names
  // are relative to the folder of the map; they have no ending in `has` and `show`, but need it in
  // `add`.
  explicit Scene(const Text& map) : folder_("assets/data/map/" + lower(map) + "/"), top_(make<Node>("")) {}
  Node& top() { return *top_; }
  bool has(const std::string& mesh) const { return files_.contains(folder_ + mesh + ".mesh"); }
  void add(const std::string& name, std::vector<uint8_t> content) { files_[folder_ + name] = std::move(content); }

  // Creates a node that shows a mesh with a material, both of this scene.
  Node& show(const std::string& mesh, const std::string& material, Node& parent) {
    auto& node = create(mesh, &parent);
    auto& renderer = node.add<MeshRenderer>();
    // The node refers to its files by path. Their content must be given to `add` separately,
    // except for the plain material, which is stored below, each time with the same content.
    renderer.mesh = {make<Mesh>(), folder_ + mesh + ".mesh"};
    renderer.materials.add({make<Material>("Simple"), folder_ + material + ".material"});
    renderer.castsShadows = false;  // the ground texture contains shadows
    if (material == "plain") add("plain.material", fileOf(R"({"shader": "Simple"})"));
    return node;
  }
  SceneFiles finish(const Text& name) {
    // To be called once, at the end, since the files are moved out.
    files_["assets/data/map/" + name.str() + ".scene"] = fileOf(writeTemplate(*top_));
    return std::move(files_);
  }

 private:
  std::string folder_;
  Ref<Node> top_;
  SceneFiles files_;
};

constexpr int margin = 2 * patch;  // visible but unreachable cells around the field

std::string flatGround(const FieldMap& map) {
  // Half the size of the ground with its margin: 40 cells give 20 + 14 = 34 to each side.
  // groundPicture gets the same margin, so that the picture covers the same cells.
  float x = float(map.width()) / 2 + margin, z = float(map.height()) / 2 + margin;
  return Json{{"vertices",
               {{{"x", -x}, {"y", 0}, {"z", -z}},
                {{"x", -x}, {"y", 0}, {"z", z}},
                {{"x", x}, {"y", 0}, {"z", z}},
                {{"x", x}, {"y", 0}, {"z", -z}}}},
              {"uvs", {{{"x", 0}, {"y", 0}}, {{"x", 0}, {"y", 1}}, {{"x", 1}, {"y", 1}}, {{"x", 1}, {"y", 0}}}},
              {"parts", {{{"triangles", {0, 1, 2, 0, 2, 3}}}}}}
      .dump();
}

// Places trees, rocks and houses, which share a few meshes.
class Scenery {
 public:
  // `parent` is the ground node, so positions are relative to the centre of the field and turn
  // with it. The scene, the node and the map must outlive this object, which keeps references.
  Scenery(Scene& scene, Node& parent, const FieldMap& map)
      : scene_(scene), parent_(parent), map_(map), corner_(-float(map.width() / 2), 0, -float(map.height() / 2)) {}

  void build() {
    for (int z = 0; z < map_.height(); ++z)
      for (int x = 0; x < map_.width(); ++x) addCell(x, z);
    for (int z = -margin; z < map_.height() + margin; z += patch)
      for (int x = -margin; x < map_.width() + margin; x += patch) addPatch(x, z);
    for (auto& plot : housesOf(map_)) addHouseOn(plot);
    Body fences;
    addFences(fences, map_, corner_);
    if (fences.isEmpty()) return;
    scene_.add("fences.mesh", fileOf(fences.file()));
    scene_.show("fences", "plain", parent_);
  }

 private:
  struct Kind {
    const char* name;
    Make make;
    int looks;
  };
  Node& addObject(const Kind& kind, float x, float z) {
    // `chance` stays below 1, so the look is less than `kind.looks`.
    int look = int(chance(int(x), int(z), 80) * float(kind.looks));
    auto name = kind.name + std::to_string(look);
    // A mesh is built once at the origin and then shared by all objects with this kind and look,
    // so `make` must not depend on the place.
    if (!scene_.has(name)) {
      Body body;
      kind.make(body, {}, look);
      scene_.add(name + ".mesh", fileOf(body.file()));
    }
    auto& node = scene_.show(name, "plain", parent_);
    node.setPos(corner_ + Vector3(x, 0, z));
    return node;
  }

  void addHouseOn(const Plot& plot) {
    Vector3 size(float(plot.right - plot.left), 0, float(plot.top - plot.low));
    auto name = format("house{0}x{1}", size.x, size.z);
    if (!scene_.has(name)) {
      Body body;
      addHouse(body, {}, size);
      scene_.add(name + ".mesh", fileOf(body.file()));
    }
    auto& house = scene_.show(name, "plain", parent_);
    house.setPos(corner_ + Vector3(float(plot.left), 0, float(plot.low)));
    addTransparencyZone(house, plot.left + size.x / 2, float(plot.top), size.x / 2 + 0.5f, behindTall);
  }

  // Distances behind an object at which it still hides the hero.
  static constexpr float behindTall = 4, behindLow = 2.5f;

  // The camera looks north, so this makes `what` transparent while the hero is behind it, up to the distance `depth`.
  void addTransparencyZone(Node& what, float x, float z, float reach, float depth) {
    bool isReachable = false;
    // Tests the cells behind the object in three columns: a depth of 4 takes i = 0.5, 1.5, 2.5 and
    // 3.5. If none of them is walkable, the zone is left out.
    for (float i = 0.5f; i < depth; ++i)
      for (float side : {-1.f, 0.f, 1.f}) isReachable |= FieldMap::isWalkable(map_.at(int(x + side), int(z + i)));
    if (!isReachable) return;
    // A child of the parent instead of `what`, whose scale and rotation would change the zone.
    auto& zone = create("Behind", &parent_);
    zone.setPos(corner_ + Vector3(x, 0, z + depth / 2));
    auto& trigger = zone.add<ObstacleTrigger>();
    trigger.targetObject = what;
    // At least twice as wide as deep: reach 0 and depth 4 give 8 by 4 cells.
    trigger.size = {2 * std::max(reach, depth), 0, depth};
  }

  void addCell(int x, int z) {
    char cell = map_.at(x, z);
    // Water is only painted, and houses and fences are added in `build`. Any other obstacle that
    // isn't a tree counts as rock.
    if (FieldMap::isWalkable(cell) || std::string_view("H~=").find(cell) != std::string_view::npos) return;
    // From 0.85 to 1.3. Large rocks end up between 1.53 and 2.34, so the comparison with 1.5 below
    // picks out just these.
    float size = 0.85f + 0.45f * chance(x, z, 81);
    Node* node;
    if (cell == 'T') {
      bool isPine = map_.isCold() || chance(x, z, 82) < 0.45f;
      node = &addObject(isForeground(z) ? bush_ : isPine ? pine_ : oak_, float(x) + 0.5f, float(z) + 0.5f);
    } else if (!isAmongRocks(x, z)) {
      node = &addObject(rock_, float(x) + 0.5f, float(z) + 0.5f);
    } else if (x % 2 == 0 && z % 2 == 0) {  // fewer and larger rocks inside of rock areas, which are unreachable
      // Stands in the middle of a block of 2 by 2 cells, of which only the one with even x and z
      // gets here.
      node = &addObject(rock_, float(x) + 1, float(z) + 1);
      size *= 1.8f;
    } else {
      return;
    }
    node->setScale(Vector3::one * size);
    node->setRot(Quaternion::Euler(0, 360 * chance(x, z, 83), 0));
    if (cell != 'T')  // wider than its cell, so it also hides a hero beside it
      addTransparencyZone(*node, float(x) + 0.5f, float(z) + 0.5f, 0, size > 1.5f ? behindTall : behindLow);
    else if (!isForeground(z))
      addTransparencyZone(*node, float(x) + 0.5f, float(z) + 1, 0, behindTall);
  }

  // The camera looks north, so trees at the southern edge would cover a third of the picture, or all of it if the
  // camera is near.
  bool isForeground(int z) const { return z < patch && !map_.isCold(); }

  bool isAmongRocks(int x, int z) const {
    // Checks the block of 2 by 2 cells that a large rock stands on, and one cell around it. At the
    // border, `at` repeats the outermost cells, so rocks there count as continuing.
    for (int i = x - 1; i <= x + 2; ++i)
      for (int j = z - 1; j <= z + 2; ++j)
        if (map_.at(i, j) != '#') return false;
    return true;
  }

  // Continues the border of the field outside of it.
  void addPatch(int x, int z) {
    if (x >= 0 && x < map_.width() && z >= 0 && z < map_.height()) return;
    // Aligns the squares with the edge of the field, so that none reaches into it.
    if (x < 0 || x >= map_.width()) x = x < 0 ? x : map_.width() + (x - map_.width()) / patch * patch;
    // With a height of 40, the squares at 42 and 49 move to 40 and 47, so that they cover 40 to
    // 54.
    if (z < 0 || z >= map_.height()) z = z < 0 ? z : map_.height() + (z - map_.height()) / patch * patch;
    // The middle of the square lies outside of the field, so `at` returns the nearest border cell,
    // which decides what is placed here. Next to water, the square stays empty.
    char cell = map_.at(x + patch / 2, z + patch / 2);
    if (cell == '#')
      addObject(rocks_, float(x), float(z));
    else if (cell != '~')
      addObject(isForeground(z) ? bushes_ : woods_, float(x), float(z));
  }

  Scene& scene_;
  Node& parent_;
  const FieldMap& map_;
  const Vector3 corner_;
  const Kind oak_{"oak", addOak, 3}, woods_{"woods", addWoods, 4};
  const Kind bush_{"bush", addBush, 3}, bushes_{"bushes", addMany<addBush>, 3};
  // The choice of functions reads `map_`, which must be declared above these members to be
  // initialised before them.
  const Kind pine_{"pine", map_.isCold() ? addSnowyPine : addPine, 3};
  const Kind rock_{"rock", map_.isCold() ? addSnowyRock : map_.isCave() ? addCaveRock : addGreyRock, 4};
  const Kind rocks_{"rocks",
                    map_.isCold()   ? addMany<addSnowyRock>
                    : map_.isCave() ? addMany<addCaveRock>
                                    : addMany<addGreyRock>,
                    3};
};

}  // namespace

SceneFiles groundScene(const FieldData& field, const FieldMap& map) {
  Scene scene(field.map);
  Json material{{"shader", "Simple"}};
  // Must be the path under which Scene::add stores ground.png below.
  material["pictures"]["_MainTex"]["texture"] = "assets/data/map/" + lower(field.map) + "/ground.png";
  scene.add("ground.material", fileOf(material.dump()));
  auto picture = map.groundPicture(margin)->toPng();
  scene.add("ground.png", fileOf(picture));
  scene.add("ground.mesh", fileOf(flatGround(map)));

  auto& ground = scene.show("ground", "ground", scene.top());
  ground.setPos(field.getCenterPos().pos);
  ground.setRot(Quaternion::Euler(0, field.rot, 0));
  ground.add<MakeTerrainMesh>();
  Scenery(scene, ground, map).build();

  if (field.type == BattleType::TutorialDungeon) return scene.finish(field.map);  // at night, with its own lights
  auto& sun = create("Sun", &scene.top());
  sun.setRot(Quaternion::Euler(52, -38, 0));
  auto& light = sun.add<Light>();
  light.colour = {1, 0.95f, 0.84f};
  light.intensity = 0.8f;
  light.castsShadows = true;
  return scene.finish(field.map);
}

// Adds blades of grass.
static void addTufts(Body& body, const FieldMap& map, const Vector3& corner) {
  constexpr int perCell = 9;
  constexpr Colour dark{0.3f, 0.46f, 0.2f}, light{0.5f, 0.64f, 0.28f};
  for (int z = 0; z < map.height(); ++z)
    for (int x = 0; x < map.width(); ++x)
      for (int i = 0; i < perCell && map.at(x, z) == '.'; ++i) {
        auto foot = corner + Vector3(float(x) + chance(x, z, 100 + i), 0, float(z) + chance(x, z, 200 + i));
        float height = 0.1f + 0.14f * chance(x, z, 300 + i), lean = 0.12f * (chance(x, z, 400 + i) - 0.5f);
        body.colour = mix(dark, light, chance(x, z, 500 + i));
        // A single triangle, 0.05 wide and 0.1 to 0.24 high. It faces south, as its corners are
        // clockwise from there.
        body.triangle(foot - Vector3(0.025f, 0, 0), foot + Vector3(lean, height, 0.03f), foot + Vector3(0.025f, 0, 0));
      }
}

// Replaces all nodes that are "like" a figure, and adds the meshes and clips that they need to the files.
static void placeFigures(Json& scene, const SceneFiles& figures, SceneFiles& files) {
  constexpr int peopleLayer = 1;
  auto figureFile = [&](const std::string& name) -> auto& {
    if (!figures.contains(name)) throw Error("a scene refers to " + name + ", which doesn't exist");
    return figures.at(name);
  };
  if (!scene.contains("children")) return;
  for (auto& node : scene["children"]) {
    // Comes before the replacement, so the children of a template aren't searched for figures.
    placeFigures(node, figures, files);
    if (!node.contains("like")) continue;
    auto path = "assets/data/" + node["like"].get<std::string>();
    files[path + ".mesh"] = figureFile(path + ".mesh");
    // The template becomes part of the scene itself, so it isn't copied to the files as the mesh
    // is.
    auto made = parseJson(textOf(figureFile(path + ".template")));
    if (node.contains("clip")) {
      std::string clip = node["clip"], file = "assets/data/figures/" + clip + ".anim";
      files[file] = figureFile(file);
      // Replaces all components of the template. The name of the clip is the part after the slash;
      // without one, find() returns npos, and npos + 1 = 0 takes the whole string.
      made["components"] = {
          {{"class", "AnimationPlayer"}, {"clips", {file}}, {"clip", clip.substr(clip.find('/') + 1)}}};
      for (auto& child : made["children"]) child["layer"] = peopleLayer;
    }
    // These parts of the scene's node override the template; the rest of the node is dropped,
    // including its own children.
    for (auto part : {"name", "active", "pos", "rot", "scale"})
      if (node.contains(part)) made[part] = node[part];
    node = made;
  }
}

SceneFiles campfireScene(std::string_view sceneFile, const FieldMap& map, const SceneFiles& figures) {
  const std::string folder = "assets/data/login/";
  SceneFiles files;
  Body body;
  Vector3 corner(-float(map.width() / 2), 0, -float(map.height() / 2));
  auto at = [&](int x, int z) { return corner + Vector3(float(x), 0, float(z)); };
  for (int z = 0; z < map.height(); ++z)
    for (int x = 0; x < map.width(); ++x)
      if (map.at(x, z) == 'T')
        (chance(x, z, 82) < 0.5f ? addPine : addOak)(body, at(x, z) + Vector3(0.5f, 0, 0.5f), x + z);
  for (auto& plot : housesOf(map)) addHouse(body, at(plot.left, plot.low), at(plot.right, plot.top));
  addFences(body, map, corner);
  addTufts(body, map, corner);
  files[folder + "camp.mesh"] = fileOf(body.file());
  files[folder + "ground.mesh"] = fileOf(flatGround(map));
  auto picture = map.groundPicture(margin)->toPng();
  files[folder + "ground.png"] = fileOf(picture);

  files["assets/data/figures/plain.material"] = figures.at("assets/data/figures/plain.material");
  // Runs after the files above were made, so a figure file with the same name replaces them.
  // Templates are left out, because placeFigures writes them into the scene.
  for (auto& [name, content] : figures)
    if (name.starts_with(folder) && !name.ends_with(".template")) files[name] = content;
  auto scene = parseJson(sceneFile);
  placeFigures(scene, figures, files);
  files[folder + "campfire.scene"] = fileOf(scene.dump());
  return files;
}

std::vector<uint8_t> grassFile(const FieldData& field, const FieldMap& map) {
  constexpr int perCell = 3, block = 16;  // blades per cell in each direction, and cells per block
  constexpr float spacing = 1.f / perCell, clearingRadius = 1.8f, low = -0.1f;
  auto centre = field.getCenterPos().pos;
  MeshGridInfo grid;
  // Lower left corner of the grid in the world. The NPCs are compared in world coordinates, so
  // `startPos` is added to a place before its distance is measured.
  grid.startPos = centre - Vector3(float(map.width() / 2), 0, float(map.height() / 2));
  auto isFree = [&](const Vector3& place) {
    return !field.npcs.any([&](auto& npc) { return MathHelper::CalcDist2D(npc->pos, place) < clearingRadius; });
  };
  // Grass next to earth, sand or other walkable ground gets the value `low` instead of 0;
  // obstacles don't count.
  auto isBesidePath = [&](int x, int z) {
    for (int i = x - 1; i <= x + 1; ++i)
      for (int j = z - 1; j <= z + 1; ++j)
        if (FieldMap::isWalkable(map.at(i, j)) && map.at(i, j) != '.') return true;
    return false;
  };
  for (int z = 0; z < map.height(); z += block)
    for (int x = 0; x < map.width(); x += block) {
      std::vector<MeshGridInfo::VertInfo> cells;
      // The last block can be smaller: 40 cells give blocks of 16, 16 and 8 cells, with 48, 48 and
      // 24 blades in a row.
      int width = std::min(block, map.width() - x) * perCell, height = std::min(block, map.height() - z) * perCell;
      for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
          // Integer division finds the cell of a blade: column 4 is in the second cell of the
          // block, at x + 1.33.
          int mapX = x + column / perCell, mapZ = z + row / perCell;
          Vector3 place(float(x) + float(column) * spacing, 0, float(z) + float(row) * spacing);
          bool grows = map.at(mapX, mapZ) == '.' && isFree(grid.startPos + place);
          cells.push_back({grows, grows && isBesidePath(mapX, mapZ) ? low : 0});
        }
      grid.blocks.push_back({.startPos = {float(x), 0, float(z)},
                             .width = width,
                             .height = height,
                             .cellSize = {spacing, spacing},
                             .grassBuffer = MeshGridInfo::toRuns(cells, grid.heightTable)});
    }
  return grid.write();
}

// Adds the clothes that each team wears in a siege.
static void addSiege(Node& top) {
  auto& mode = create("Mode", &top).add<CastleBattleSceneParam>();
  // Two sets and two kinds of hair are combined in four ways, so no two teams get the same pair.
  // Each name must be a value of ItemType.
  for (auto [list, names] : {std::pair(&mode.teamItem0, List<Text>{"Village_Set_01", "Village_Hair_01"}),
                             {&mode.teamItem1, {"Village_Set_02", "Village_Hair_02"}},
                             {&mode.teamItem2, {"Village_Set_01", "Village_Hair_02"}},
                             {&mode.teamItem3, {"Village_Set_02", "Village_Hair_01"}}})
    *list = names.convertAll([](auto& name) { return parseEnum<ItemType>(name.view()); });
}

// Units to protect or to defeat are also part of the scene, since the data row of the field can be saved from there.
static Live<FieldSettingSpawn> addSpawn(Node& mode, const FieldData& field, uint64_t uid) {
  auto point = field.spawns.getIf([&](auto& one) { return one->monsterUid == uid; });
  // A uid without a spawn point gives null instead of an error.
  if (!point) return nullptr;
  auto race = toText(point->race());
  auto& setting = FieldSettingSpawn::create(mode, race, Vec3::ToVector3(point->pos), point->angle);
  setting.spawnPoint->pos = Vec3::ToVector3(point->pos);
  setting.spawnPoint->angle = point->angle;
  setting.spawnPoint->boss = point->boss;
  setting.spawnPoint->teamFlag = point->teamFlag;
  setting.spawnPoint->pathPoints = point->pathPoints.convertAll([](auto& offset) { return offset.ToVector3(); });
  setting.spawnPoint->uid = uid;
  return setting;
}

static void addQuestMode(const VipDungeonData& field, Node& top) {
  auto& node = create("Mode", &top);
  // Gives null beyond the end of the list, as there may be fewer than four units. Nodes are
  // created only when the lambdas are called, so only by the branch that is taken.
  auto vip = [&](int i) { return field.vipIds.has(i) ? addSpawn(node, field, field.vipIds[i]) : nullptr; };
  auto vips = [&] { return field.vipIds.convertAll([&](uint64_t uid) { return addSpawn(node, field, uid); }); };
  if (field.type == BattleType::QuestDungeon) {
    node.add<QuestDungeonBattleSceneParam>().vips = vips();
  } else if (field.type == BattleType::QuestDungeon_Escort) {
    auto& mode = node.add<QuestDungeonEscortBattleSceneParam>();
    for (auto [place, i] : {std::pair(&mode.vip, 0), {&mode.vip1, 1}, {&mode.vip2, 2}, {&mode.vip3, 3}})
      *place = vip(i);
  } else if (auto* defence = dynamic_cast<const QuestDungeonDefenseData*>(&field)) {
    auto& mode = node.add<QuestDungeonDefenseBattleSceneParam>();
    mode.totalTime = defence->totalTime;
    // The places are numbered differently from those of an escort: the second unit is vip2 here
    // and vip1 there.
    for (auto [place, i] : {std::pair(&mode.vip, 0), {&mode.vip2, 1}, {&mode.vip3, 2}, {&mode.vip4, 3}})
      *place = vip(i);
  } else if (auto* boss = dynamic_cast<const QuestDungeonSingleBossData*>(&field)) {
    auto& mode = node.add<QuestDungeonSingleBossBattleSceneParam>();
    mode.boss = addSpawn(node, field, boss->bossId);
    mode.clearBossHpRate = boss->clearBossHpRate;
    mode.vips = vips();
  }
}

// Arrows on the ground lead the hero of a dungeon from one group of monsters to the next.
static void addWay(const FieldData& field, Node& top) {
  using enum TriggerType;
  if (field.type != BattleType::NormalDungeon || field.areas.isEmpty()) return;
  int idx = 0;
  auto add = [&](const List<TriggerType>& conditions, const Vector3& pos) {
    auto& point = *FieldSettingTrigger::create(top, conditions, pos, 8).triggerPoint;
    point.pos = pos;
    // Numbers the points in the order in which they are added: 0 for the first area, then 1, 2 and
    // so on for the spawn areas in the order of `npcs`.
    point.nodeIndex = idx++;
    point.startDelay = 1;
  };
  add({HeroInRange}, Vec3::ToVector3(field.areas[0]->pos));
  for (auto& npc : field.npcs)
    if (npc->npcType == NpcType::MonsterSpawnArea) add({HeroInRange, MonsterNotInRange}, npc->pos);
}

// Adds the place where the hero celebrates or mourns after the battle, in the middle of the field.
static void addVictory(const FieldData& field, BattleStage& stage) {
  // Uses the parameters that addMode created, if there are any, so addMode must run first.
  auto mode = stage.sceneParam();
  if (!mode) mode = BattleController::createSceneParam(field.type, stage.node());
  auto& place = create("Victory", &mode->node());
  place.setPos({0, 0, -3});  // the camera needs room in the north
  place.setRot(Quaternion::Euler(0, -90, 0));
  mode->victory = place;
}

// Sets the light from everywhere, and along the outlines of people and of monsters. `lights` contains it by the start
// of the field's name, or of its map's. The first match counts.
static void setLight(BattleStage& stage, const FieldData& field, const Json& lights) {
  auto colour = [](const Json& parts) { return Colour{parts.at(0), parts.at(1), parts.at(2)}; };
  stage.ambientLight = {0.5f, 0.53f, 0.6f};  // without a match
  // The id is tried with all entries before the map, so an entry for one field wins over one for
  // its map. Both names are lower case, so the entries must be too.
  for (auto& name : {lower(field.id), lower(field.map)})
    for (auto& [start, light] : lights.items()) {
      if (!name.starts_with(start)) continue;
      stage.ambientLight = colour(light.at("ambient"));
      stage.rimColors = {colour(light.at("people")), colour(light.at("monsters"))};
      stage.node().add<BattleShaderSetting>().FinalRate = light.value("gloom", 0.f);
      return;
    }
}

// The pointer leads into the array of the parent and may become invalid when children are added to
// it.
static Json* childOf(Json& parent, std::string_view name) {
  if (parent.contains("children"))
    for (auto& child : parent["children"])
      if (child["name"] == name) return &child;
  return nullptr;
}

// Adds settings to the NPCs of a field, such as {"smith": {"idleSeq": "buildtower"}}.
static void configureNpcs(Json& stage, const Json& settings) {
  for (auto& [id, ofNpc] : settings.items()) {
    // Each stage has the node "Npcs" from addNpcs, even without any NPC, so the inner result isn't
    // tested.
    auto* npc = childOf(*childOf(stage, "Npcs"), id);
    if (!npc)
      throw Error(format("{0}.stage has settings for {1}, which doesn't exist", stage["name"].get<std::string>(), id));
    (*npc)["components"][0].update(ofNpc);
  }
}

static Json readJson(const std::filesystem::path& path) {
  auto file = FileSystemDataProvider::loadFile(path.string());
  try {
    return parseJson(textOf(file));
  } catch (const Error& fault) {
    // The parser gets only the text, so the path is added to its message here.
    throw Error(format("{0}: {1}", path.string(), fault.what()));
  }
}

static BattleStage& addStage(const FieldData& field, const Json& lights, Node& top) {
  auto& stage = top.add<BattleStage>();
  stage.fieldId = field.id;
  stage.size = {field.sizex, field.sizez};
  setLight(stage, field, lights);
  stage.minimapPath = field.minimap.path();
  stage.minimapX = field.minimapX;
  stage.minimapY = field.minimapY;
  stage.minimapRot = field.minimapRot;
  stage.minimapScale = field.minimapScale;
  stage.bgmId = field.bgmid;
  stage.loopBgm = field.bgmLoop;
  stage.ambientId = field.ambients;
  stage.ambientInterval = field.ambientInterval;
  return stage;
}

static void addMode(const FieldData& field, Node& top) {
  if (field.isField()) {
    auto& mode = create("Mode", &top).add<FieldBattleSceneParam>();
    mode.maxUser = field.maxUser;
    mode.pkMode = field.pkMode;
  }
  if (field.type == BattleType::CastleBattle) addSiege(top);
  // A field that fits none of these cases has no parameters yet; addVictory can still create them.
  if (auto* dungeon = dynamic_cast<const VipDungeonData*>(&field)) addQuestMode(*dungeon, top);
}

static void addNpcs(const FieldData& field, Node& top) {
  auto& npcs = create("Npcs", &top);
  for (auto& point : field.npcs) {
    auto& setting = create(point->id.str(), &npcs);
    // The points are in world coordinates, while the parent is moved and turned with the field.
    setting.setWorldPos(point->pos);
    setting.setWorldRot(Quaternion::Euler(0, point->angle, 0));
    auto& npc = setting.add<FieldSettingNpc>();
    npc.npcPoint = make<NpcPointData>(*point);
    npc.shopIconImage = point->shopIconImage;
    npc.shopCategory = point->shopCategory;
    npc.aloneMoveType = LobbyNpcMove::MoveType::PingPong;
    npc.aloneMoveSpeed = 1;  // multiplies the speed of the point
    if (point->npcType == NpcType::Normal || NpcPointDataUtil::IsShop(point->npcType))
      npc.idleChatBalloon = point->id;  // no balloon is shown if this id has no lines
    if (NpcPointDataUtil::IsShop(point->npcType)) npc.shopDialogId = "shop_" + point->id;
    bool isQuestNpc = point->id.view().find("_q_f") != std::string_view::npos;
    if (point->id == "innkeeper" || isQuestNpc) {  // these NPCs have a cut-scene
      auto& story = setting.add<QuestTimelineController>();
      bool isForest = field.id == "forest";
      story.timelineTemplate = ResourcePath(isForest ? "misc/clearing.template" : "misc/hill.template");
      story.dialog = isForest ? "forest_story" : "camp_story";
    }
  }
}

static void addAreas(const FieldData& field, Node& top) {
  for (auto& area : field.areas) {
    auto& setting = create(format("Area{0}", area->area), &top);
    setting.setWorldPos(Vec3::ToVector3(area->pos));
    setting.add<FieldSettingArea>().data->area = area->area;
  }
}

SceneFiles stageScene(const Text& map, const List<Ptr<const FieldData>>& fields, const std::filesystem::path& folder,
                      const SceneFiles& figures) {
  addBattleModeClasses();  // for createSceneParam()
  Scene scene(map);
  // This file is required and shared by all fields, while the .stage file of a field is optional.
  auto lights = readJson(folder / "fields.light");
  std::vector<Json> drawn;  // for each field, its nodes and settings from a file
  for (auto& field : fields) {
    auto path = folder / (field->id.str() + ".stage");
    drawn.push_back(std::filesystem::exists(path) ? readJson(path) : Json::object());
    auto& top = create(field->id.str(), &scene.top());
    top.setPos(field->getCenterPos().pos);
    top.setRot(Quaternion::Euler(0, field->rot, 0));
    auto& stage = addStage(*field, lights, top);
    addMode(*field, top);
    addWay(*field, top);
    // A field whose .stage file has its own "Mode" node gets no victory place here.
    if (!childOf(drawn.back(), "Mode")) addVictory(*field, stage);
    top.add<BloomCtrlOption>();
    addNpcs(*field, top);
    addAreas(*field, top);
  }
  auto files = scene.finish(map + "_battlestages");
  // The reference is used again at the end, after placeFigures has added entries, so the container
  // must keep references valid, as std::map does.
  auto& file = files.at("assets/data/map/" + map.str() + "_battlestages.scene");
  // The nodes from the .stage files are JSON, so they join the scene after it has been written.
  // children[i] belongs to drawn[i], because the loop above adds one of each per field.
  auto stages = parseJson(textOf(file));
  for (size_t i = 0; i < drawn.size(); ++i) {
    auto& stage = stages["children"][i];
    if (drawn[i].contains("npcs")) configureNpcs(stage, drawn[i]["npcs"]);
    // Figures are replaced before the nodes are copied into the stage, or the copies would keep
    // their "like".
    placeFigures(drawn[i], figures, files);
    for (auto& node : drawn[i]["children"]) stage["children"].push_back(node);
  }
  file = fileOf(stages.dump());
  return files;
}

}  // namespace Kelvo
