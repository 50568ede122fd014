/*
 * Makes simple scenery out of a text map with one character per cell: a painted ground with trees,
 * rocks, houses and fences, a picture of the map from above, and the scene with the battle stages.
 * pictureOf() paints both pictures, with other colours and shades. bodiesOn() collects the shapes
 * by material, so that each material becomes a single mesh. Scene gathers the written files in
 * memory, and finish() hands them to the caller together with the template that refers to them.
 */
#include "Kelvo/devtools/FieldScenery.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/scene/Template.h"
#include "engine/view/Light.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/devtools/Body.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

// Throws unless the file has exactly `height` lines of `width` bytes, so a cell must be a
// single-byte character.
FieldMap::FieldMap(const std::string& path, int width, int height) : width_(width) {
  std::ifstream file(path);
  if (!file) throw Error(path + ": the field has no map");
  auto refuse = [&] {
    throw Error(format("{0}:{1}: the field has {2} lines of {3} cells", path, rows_.size(), height, width));
  };
  for (std::string row; std::getline(file, row);) {
    // Added before the check, so that rows_.size() is the number of the refused line, counted from
    // 1.
    rows_.push_back(row);
    if (int(rows_.size()) > height || int(row.size()) != width) refuse();
  }
  if (int(rows_.size()) != height) refuse();
}

// The first line of the file has the highest z: with 3 lines, z = 0 reads rows_[2] and z = 2 reads
// rows_[0]. Positions outside get the nearest border cell, on which the painting and planting of
// the margin rely. The map needs at least one cell, as std::clamp() must not get an upper limit
// below the lower one.
char FieldMap::at(int x, int z) const {
  return rows_[size_t(height() - 1 - std::clamp(z, 0, height() - 1))][size_t(std::clamp(x, 0, width_ - 1))];
}

bool FieldMap::isWalkable(char cell) { return std::string_view(".,:;").find(cell) != std::string_view::npos; }

namespace {

// The picture, its mesh and the bodies around the field must go by the same number.
constexpr int margin = 14;  // cells around the field that one sees but never enters

// Smooth noise: blends the chances at the four whole-numbered corners around a point. A different
// salt gives an independent pattern.
float cloud(float x, float z, int salt) {
  // Floor, not a cast, because coordinates in the margin are negative and a cast would round them
  // towards 0.
  int left = int(std::floor(x)), low = int(std::floor(z));
  // Flat at 0 and at 1, so no creases show where two squares meet; halfway it gives 0.25 * 2 =
  // 0.5.
  auto soft = [](float t) { return t * t * (3 - 2 * t); };
  float across = soft(x - float(left)), up = soft(z - float(low));
  return mix(mix(chance(left, low, salt), chance(left + 1, low, salt), across),
             mix(chance(left, low + 1, salt), chance(left + 1, low + 1, salt), across), up);
}

// --- the ground

constexpr Colour grass{0.36f, 0.5f, 0.25f}, earth{0.54f, 0.43f, 0.3f}, sand{0.7f, 0.61f, 0.42f},
    flagstones{0.48f, 0.48f, 0.5f}, water{0.25f, 0.44f, 0.56f}, scree{0.42f, 0.44f, 0.35f};

Colour groundOf(char cell) {
  switch (cell) {
    case ',':
      return earth;
    case ':':
      return sand;
    case ';':
      return flagstones;
    case '~':
      return water;
    case '#':
      return scree;
    // Also the ground below trees, houses and fences.
    default:
      return grass;
  }
}

// What one sees of a cell from high above.
Colour topOf(char cell) {
  switch (cell) {
    case 'T':
      return {0.22f, 0.4f, 0.18f};
    case 'H':
      return {0.62f, 0.3f, 0.22f};
    case '~':
      return {0.3f, 0.54f, 0.68f};
    case '=':
      return {0.42f, 0.31f, 0.21f};
    default:
      return FieldMap::isWalkable(cell) ? groundOf(cell) : Colour{0.4f, 0.39f, 0.38f};
  }
}

// Soft edges between the kinds of ground, so ragged that one doesn't see the cells. `rim` cells around the field belong
// to it. Colours and shades are those of a cell.
template <class ColourOf, class ShadeOf>
Ref<Texture> pictureOf(const FieldMap& map, int rim, int pixels, ColourOf colourOf, ShadeOf shadeOf) {
  int width = (map.width() + 2 * rim) * pixels, height = (map.height() + 2 * rim) * pixels;
  Bytes bytes;
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width; ++column) {
      // The middle of the pixel in cells, where 0 is the field's corner. With 4 pixels per cell
      // and a rim of 14, column 0 lies at 0.125 - 14 = -13.875. Rows count downwards from the
      // highest z.
      float x = (float(column) + 0.5f) / float(pixels) - float(rim),
            z = (float(height - row) - 0.5f) / float(pixels) - float(rim);
      // A cell's colour holds at its middle, hence the - 0.5: x = 3.5 gives 3, which is cell 3
      // unmixed. The noise then moves the point by up to a quarter of a cell, with its own salt
      // for each axis, which makes the edges ragged.
      float atX = x - 0.5f + 0.5f * (cloud(x * 1.7f, z * 1.7f, 1) - 0.5f),
            atZ = z - 0.5f + 0.5f * (cloud(x * 1.7f, z * 1.7f, 2) - 0.5f);
      int left = int(std::floor(atX)), low = int(std::floor(atZ));
      // Mixes a property of the four nearest cells by distance. It serves colours and shades
      // alike, so both change along the same ragged edge.
      auto between = [&](auto valueOf) {
        auto at = [&](int dx, int dz) { return valueOf(map.at(left + dx, low + dz)); };
        return mix(mix(at(0, 0), at(1, 0), atX - float(left)), mix(at(0, 1), at(1, 1), atX - float(left)),
                   atZ - float(low));
      };
      auto colour = between(colourOf);
      // Patches of about five cells, smaller ones of about one, and a grain per pixel. With
      // chances from 0 to 1 the factor runs from 0.835 to 1.165.
      float light = between(shadeOf) * (0.86f + 0.16f * cloud(x / 5, z / 5, 3) + 0.12f * cloud(x * 0.9f, z * 0.9f, 4) +
                                        0.05f * (chance(column, row, 5) - 0.5f));
      // The factor can exceed 1, and a value outside 0 to 255 must not be cast to a byte.
      for (float part : {colour.r, colour.g, colour.b}) bytes.add(uint8_t(std::clamp(part * light * 255, 0.f, 255.f)));
      bytes.add(255);
    }
  return make<Texture>(width, height, std::move(bytes));
}

// --- bodies

struct Look {
  std::string_view name;
  Colour colour;
};
// The names are the keys of Bodies and also name the files. groundScene() goes through this table,
// so a body under another name wouldn't be shown.
constexpr Look looks[] = {
    {"rock", {0.6f, 0.58f, 0.54f}},  {"leaves", {0.32f, 0.52f, 0.22f}}, {"needles", {0.2f, 0.4f, 0.26f}},
    {"wood", {0.46f, 0.33f, 0.22f}}, {"wall", {0.88f, 0.8f, 0.66f}},    {"roof", {0.56f, 0.27f, 0.2f}},
    {"door", {0.36f, 0.24f, 0.16f}},
};

using Bodies = std::map<std::string_view, Body>;

// The cell decides size and kind through chance(), with a salt for each question so that the
// answers don't depend on each other. The outlines are pairs of radius and height.
void addTree(Bodies& bodies, const Vector3& foot, int x, int z) {
  float size = 0.85f + 0.5f * chance(x, z, 10);
  bodies["wood"].turn(foot, {{0.16f * size, 0}, {0.11f * size, 1.4f * size}}, 5, 0.1f, 11);
  if (chance(x, z, 12) < 0.45f) {
    // Three cones that overlap: at size 1 the first reaches from 0.8 to 2.05, and the second
    // starts at 1.55 with a smaller radius.
    for (int tier = 0; tier < 3; ++tier) {
      float low = (0.8f + 0.75f * float(tier)) * size, radius = (1.05f - 0.25f * float(tier)) * size;
      bodies["needles"].turn(foot + Vector3(0, low, 0), {{0.2f, 0.12f}, {radius, 0}, {0, 1.25f * size}}, 7, 0.15f,
                             13 + tier);
    }
  } else {
    bodies["leaves"].turn(foot + Vector3(0, 1.1f * size, 0),
                          {{0.3f * size, 0},
                           {0.95f * size, 0.4f * size},
                           {1.05f * size, 0.95f * size},
                           {0.65f * size, 1.6f * size},
                           {0, 1.85f * size}},
                          7, 0.22f, 17);
  }
}

// A height of 1.6 becomes 1.12 to 2.24. The radius of 0.78 is more than half a cell, so rocks in
// neighbouring cells close up, and the foot starts below the ground to leave no gap.
void addRock(Bodies& bodies, const Vector3& foot, int x, int z, float height) {
  height *= 0.7f + 0.7f * chance(x, z, 20);
  bodies["rock"].turn(foot, {{0.78f, -0.1f}, {0.72f, height * 0.55f}, {0.42f, height}, {0, height * 1.06f}}, 6, 0.35f,
                      21);
}

// On a rectangle of cells; its door looks south.
void addHouse(Bodies& bodies, const Vector3& low, const Vector3& high) {
  constexpr float wall = 2.1f, eaves = 0.35f;
  bodies["wall"].box(low + Vector3(0.15f, 0, 0.15f), high + Vector3(-0.15f, wall, -0.15f));
  float middle = (low.x + high.x) / 2;
  // The wall starts at 0.15, so the door stands out by 0.07 and doesn't share a plane with it.
  bodies["door"].box({middle - 0.4f, 0, low.z + 0.08f}, {middle + 0.4f, 1.35f, low.z + 0.2f});
  for (float side : {-1.f, 1.f}) {
    float at = mix(middle, side < 0 ? low.x : high.x, 0.62f);
    // Windows need 3 cells. On 2 cells the left one would reach to 0.63, into the door that starts
    // at 0.6.
    if (high.x - low.x > 2.5f) bodies["door"].box({at - 0.25f, 0.8f, low.z + 0.08f}, {at + 0.25f, 1.35f, low.z + 0.2f});
  }
  // The ridge runs along x and rises with the depth of the house: 3 cells give 2.1 + 1.35 = 3.45.
  float ridge = wall + (high.z - low.z) * 0.45f, depth = (low.z + high.z) / 2;
  Vector3 a{low.x - eaves, wall - 0.15f, low.z - eaves}, b{high.x + eaves, wall - 0.15f, low.z - eaves},
      c{high.x + eaves, wall - 0.15f, high.z + eaves}, d{low.x - eaves, wall - 0.15f, high.z + eaves},
      left{low.x - eaves, ridge, depth}, right{high.x + eaves, ridge, depth};
  auto& roof = bodies["roof"];
  // The corners go clockwise as seen from outside, like those of flatGround() from above; the
  // reverse order would turn a face inwards.
  roof.quad(a, left, right, b);
  roof.quad(c, right, left, d);
  roof.triangle(b, right, c);
  roof.triangle(d, left, a);
}

// The cells of a house belong together.
void addHouses(Bodies& bodies, const FieldMap& map, const Vector3& corner) {
  std::vector<bool> built(size_t(map.width()) * size_t(map.height()));
  auto isFree = [&](int x, int z) {
    // The limits come first: at() repeats the border cell, so without them a house at the border
    // would never end, and the index would leave `built`.
    return x < map.width() && z < map.height() && map.at(x, z) == 'H' && !built[size_t(z * map.width() + x)];
  };
  for (int z = 0; z < map.height(); ++z)
    for (int x = 0; x < map.width(); ++x) {
      if (!isFree(x, z)) continue;
      // Cells are visited from the low corner, so this is the corner of a new house. Only its
      // first row and first column are measured, so the cells of a house must fill a rectangle,
      // and houses side by side need a gap. Both ends are exclusive: cells 2 to 4 give right = 5.
      int right = x, top = z;
      while (isFree(right, z)) ++right;
      while (isFree(x, top)) ++top;
      for (int i = x; i < right; ++i)
        for (int j = z; j < top; ++j) built[size_t(j * map.width() + i)] = true;
      addHouse(bodies, corner + Vector3(float(x), 0, float(z)), corner + Vector3(float(right), 0, float(top)));
    }
}

void addFence(Bodies& bodies, const FieldMap& map, const Vector3& middle, int x, int z) {
  auto& wood = bodies["wood"];
  wood.box(middle - Vector3(0.07f, 0, 0.07f), middle + Vector3(0.07f, 0.95f, 0.07f));
  for (float height : {0.4f, 0.75f}) {
    // Rails go only towards higher x and z, because the neighbour on the other side adds the one
    // to this post. They are one cell long, from post to post.
    if (map.at(x + 1, z) == '=')
      wood.box(middle + Vector3(0, height, -0.04f), middle + Vector3(1, height + 0.1f, 0.04f));
    if (map.at(x, z + 1) == '=')
      wood.box(middle + Vector3(-0.04f, height, 0), middle + Vector3(0.04f, height + 0.1f, 1));
  }
}

Bodies bodiesOn(const FieldMap& map) {
  Bodies bodies;
  Vector3 corner{-float(map.width() / 2), 0, -float(map.height() / 2)};
  addHouses(bodies, map, corner);
  for (int z = -margin; z < map.height() + margin; ++z)
    for (int x = -margin; x < map.width() + margin; ++x) {
      auto middle = corner + Vector3(float(x) + 0.5f, 0, float(z) + 0.5f);
      // How many cells the position lies beyond the field, 0 or less inside. At a width of 10, x =
      // 9 gives 0 and x = 12 gives 3.
      int outside = std::max({-x, x - map.width() + 1, -z, z - map.height() + 1});
      char cell = map.at(x, z);
      if (outside > 0) {  // it goes on like its border, with gaps
        // Half of the cells beyond a rocky border get a rock, higher than those inside, and about
        // a third of the others a tree. Water stays open. '#' is excluded below too, or its gaps
        // could get trees.
        if (cell == '#' && chance(x, z, 30) < 0.5f)
          addRock(bodies, middle, x, z, 2.4f);
        else if (std::string_view("#~").find(cell) == std::string_view::npos && chance(x, z, 30) < 0.34f)
          addTree(bodies, middle + Vector3(chance(x, z, 31) - 0.5f, 0, 0), x, z);
        continue;
      }
      if (cell == 'T') addTree(bodies, middle, x, z);
      if (cell == '=') addFence(bodies, map, middle, x, z);
      // Houses are built already, and water is only painted. Any other cell that can't be walked
      // on gets a rock, including characters without a meaning of their own.
      if (!FieldMap::isWalkable(cell) && std::string_view("TH~=").find(cell) == std::string_view::npos)
        addRock(bodies, middle, x, z, 1.6f);
    }
  return bodies;
}

// --- files

std::vector<uint8_t> bytesOf(std::string_view text) { return {text.begin(), text.end()}; }

// Adds a material and a mesh with a node that shows them.
class Scene {
 public:
  explicit Scene(const Text& map) : folder_("assets/data/map/" + lower(map) + "/"), top_(make<Node>("")) {}
  Node& top() { return *top_; }

  void addPicture(const std::string& name, const Texture& picture) {
    auto png = picture.toPng();
    files_[folder_ + name] = {png.begin(), png.end()};
  }
  Renderer& show(std::string_view name, const std::string& mesh, const Colour& colour, std::string_view picture = "") {
    auto path = folder_ + std::string(name);
    // The material and the mesh are written as files under the name of the node.
    Json material{{"shader", "Simple"},
                  {"colours", {{"_Color", {{"r", colour.r}, {"g", colour.g}, {"b", colour.b}, {"a", 1}}}}}};
    if (!picture.empty()) material["pictures"]["_MainTex"]["texture"] = folder_ + std::string(picture);
    files_[path + ".material"] = bytesOf(material.dump());
    files_[path + ".mesh"] = bytesOf(mesh);
    auto& renderer = create(std::string(name), top_.get()).add<MeshRenderer>();
    // The objects are new and empty; the content is in the files written above, whose paths go
    // with them.
    renderer.mesh = {make<Mesh>(), path + ".mesh"};
    renderer.materials.add({make<Material>("Simple"), path + ".material"});
    return renderer;
  }
  // To be called last and once: it writes the nodes as they are now and moves the files out.
  SceneFiles finish(const Text& name) {
    files_["assets/data/map/" + name.str() + ".scene"] = bytesOf(writeTemplate(*top_));
    return std::move(files_);
  }

 private:
  std::string folder_;
  Ref<Node> top_;
  SceneFiles files_;
};

// One rectangle for the field and its margin, one unit per cell: a width of 40 reaches from -34 to
// 34. The picture covers it once, with its top row at the highest z.
std::string flatGround(const FieldMap& map) {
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

}  // namespace

SceneFiles groundScene(const FieldData& field, const FieldMap& map) {
  Scene scene(field.map);
  // It is darker where something stands.
  auto shade = [](char cell) { return FieldMap::isWalkable(cell) || cell == '~' ? 1.f : 0.62f; };
  scene.addPicture("ground.png", *pictureOf(map, margin, 4, groundOf, shade));
  // The picture has 4 pixels per cell, margin included: 40 cells give (40 + 28) * 4 = 272.
  scene.show("ground", flatGround(map), {1, 1, 1, 1}, "ground.png").castsShadows = false;
  auto bodies = bodiesOn(map);
  for (auto& [name, colour] : looks)
    if (auto found = bodies.find(name); found != bodies.end()) scene.show(name, found->second.text(), colour);
  // The parts were built around the origin and now move to the field's place. The sun is added
  // after this loop, so the rotation of the field doesn't change its direction.
  for (auto* part : scene.top().children()) {
    part->setPos(field.getCenterPos().pos);
    part->setRot(Quaternion::Euler(0, field.rot, 0));
  }
  auto& sun = create("Sun", &scene.top());
  sun.setRot(Quaternion::Euler(52, -38, 0));
  auto& light = sun.add<Light>();
  light.colour = {1, 0.95f, 0.84f};
  light.intensity = 0.8f;
  light.castsShadows = true;
  return scene.finish(field.map);
}

// Without a rim, so that the picture ends where the field does, and with even light, as nothing
// has to look darker from above.
Bytes mapPicture(const FieldMap& map) {
  return pictureOf(map, 0, mapPixels, topOf, [](char) { return 1.f; })->toPng();
}

// One node per field, named after its id, since several fields can share a map.
SceneFiles stageScene(const Text& map, const List<Ptr<const FieldData>>& fields) {
  Scene scene(map);
  for (auto& field : fields) {
    auto& top = create(field->id.str(), &scene.top());
    top.setPos(field->getCenterPos().pos);
    top.setRot(Quaternion::Euler(0, field->rot, 0));
    auto& stage = top.add<BattleStage>();
    stage.fieldId = field->id;
    stage.size = {field->sizex, field->sizez};
    stage.ambientLight = {0.5f, 0.53f, 0.6f};
    stage.minimapPath = field->minimap.path();
    stage.minimapX = field->minimapX;
    stage.minimapY = field->minimapY;
    stage.minimapRot = field->minimapRot;
    stage.minimapScale = field->minimapScale;
    stage.bgmId = field->bgmid;
    stage.loopBgm = field->bgmLoop;
    stage.ambientId = field->ambients;
    stage.ambientInterval = field->ambientInterval;

    // Only these fields get a mode, with an empty node for the victory.
    if (field->isField()) {
      auto& mode = create("Mode", &top).add<FieldBattleSceneParam>();
      mode.maxUser = field->maxUser;
      mode.pkMode = field->pkMode;
      mode.victory = create("Victory", &mode.node());
    }
    auto& npcs = create("Npcs", &top);
    for (auto& point : field->npcs) {
      auto& setting = create(point->id.str(), &npcs);
      // The tables give places in the world. The parent is already moved and turned, so a local
      // position would apply the field's place twice; the same goes for the areas below.
      setting.setWorldPos(point->pos);
      setting.setWorldRot(Quaternion::Euler(0, point->angle, 0));
      setting.add<FieldSettingNpc>().npcPoint = point;
    }
    for (auto& area : field->areas) {
      auto& setting = create(format("Area{0}", area->area), &top);
      setting.setWorldPos(Vec3::ToVector3(area->pos));
      setting.add<FieldSettingArea>().area = area->area;
    }
  }
  return scene.finish(map + "_battlestages");
}

}  // namespace Kelvo
