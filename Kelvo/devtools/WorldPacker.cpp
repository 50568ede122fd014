/*
 * Turns the tables, maps, texts and figures of authors into archives and a manifest. packWorld()
 * first checks the fields and writes their grids, then writes the texts, and packs these results
 * from the output folder together with pictures, scenes and figures. Faults in fields and texts
 * are logged one by one before an exception ends the run. Apart from that, sealFieldsOnTheWay()
 * wraps the data providers, so that fields written as JSON are read in encoded form.
 */
#include "Kelvo/devtools/WorldPacker.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/assets/Manifest.h"
#include "engine/assets/Zip.h"
#include "Kelvo/devtools/FieldScenery.h"
#include "Kelvo/devtools/Figures.h"
#include "KelvoBattleLib/battle/path/PrecomputeMap.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Hash.h"
#include "TovakCoreLib/util/JsonForms.h"

namespace Kelvo {

using Path = std::filesystem::path;

void writeFile(const Path& path, ByteView bytes) {
  std::ofstream file(path, std::ios::binary);
  // The flush belongs to the test: a full disk may show only when the buffer is written, and the
  // stream's destructor would hide that.
  if (!file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size())).flush())
    throw Error("can't write " + path.string());
}

namespace {

Ref<FieldData> readField(const std::string& path, std::string_view json) {
  // Parsed for the type alone at first, since that decides which class of field to make. Without a
  // type it is a "Field".
  auto type = parseEnum<BattleType>(parseJson(json).value("type", "Field"));
  auto field = FieldTable::GetFieldType(type).make().as<FieldData>();
  if (!KelvoBattleLib::detail::readExactly(path, json, *field)) throw Error(path + ": the field has faults");
  // The map is found by the id: the field "town" in town.json has its cells in town.map.
  if (field->id != Path(path).stem().string()) throw Error(path + ": the field has another id than its file");
  if (field->minimap.isNone()) {  // the picture that is drawn for it
    auto centre = field->getCenterPos().pos;
    // Has to match the name under which packWorld() stores the picture, as the scale has to match
    // its pixels for each cell.
    field->minimap = TexturePath("ui/minimap/" + field->id.str() + ".png");
    field->minimapX = centre.x;
    field->minimapY = centre.z;
    field->minimapRot = field->rot;
    field->minimapScale = mapPixels;
  }
  return field;
}

Path mapOf(const Path& folder, const FieldData& field) { return folder / "FieldDatas" / (field.id.str() + ".map"); }

Ref<CollisionData> readGrid(const Path& folder, const FieldData& field) {
  FieldMap map(mapOf(folder, field).string(), field.sizex, field.sizez);
  auto grid = make<CollisionData>();
  grid->init(map.width(), map.height());
  for (int x = 0; x < map.width(); ++x)
    for (int z = 0; z < map.height(); ++z)
      if (!FieldMap::isWalkable(map.at(x, z))) grid->setData(x, z, CollisionData::Blocked);
  return grid;
}

// Where a file says this first.
std::string placeOf(const Path& path, const Text& value) {
  std::ifstream file(path);
  int line = 0;
  for (std::string text; std::getline(file, text);) {
    ++line;
    // The quotes keep "town" from being found in "town2". Line and column count from 1, and the
    // column is that of the opening quote. Without a match the path alone is returned.
    if (auto at = text.find('"' + value.str() + '"'); at != text.npos)
      return format("{0}:{1}:{2}", path.string(), line, at + 1);
  }
  return path.string();
}

// What a field names has to exist, and who stands there needs ground.
bool checkField(const Path& path, const FieldData& field, const CollisionData& grid) {
  bool sound = true;
  // Logs and carries on, so that one run tells of every fault in the field.
  auto refuse = [&](const Text& where, std::string_view fault) {
    Logger::error(format("{0}: {1}", placeOf(path, where), fault));
    sound = false;
  };
  auto centre = field.getCenterPos().pos;
  auto check = [&](const Text& name, const Vector3& pos) {
    // Positions are turned into cells that count from the lower left corner. With a sizex of 100
    // and the centre at 20, x = -3.5 gives floor(-23.5) = -24, and 50 more is cell 26. A cast
    // without floor would round towards zero and give 27.
    int x = int(std::floor(pos.x - centre.x)) + field.sizex / 2,
        z = int(std::floor(pos.z - centre.z)) + field.sizez / 2;
    if (grid.getData(x, z) != CollisionData::Movable) refuse(name, name.str() + " stands where nobody can walk");
  };
  for (auto& npc : field.npcs) {
    check(npc->id, npc->pos);
    if (!npc->race.isNone() && !Data::row<ChrTable>(npc->race))
      refuse(Text(npc->race.rtype()), "there is no such race");
    if (npc->npcType == NpcType::WarpPointIn && !Data::row<FieldTable>(npc->arg))
      refuse(npc->arg, "there is no such field");
  }
  for (auto& spawn : field.spawns) check(spawn->spawnInfoId, Vec3::ToVector3(spawn->pos));
  return sound;
}

void writeGrids(const Path& folder, const Path& output) {
  bool sound = true;
  Dict<Text, Ref<CollisionData>> grids = empty;
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) {
    auto grid = readGrid(folder, *field);
    // The operator &= calls checkField() even after an earlier fault, so the faults of all fields
    // are logged in one run.
    sound &= checkField(folder / "FieldDatas" / (id.str() + ".json"), *field, *grid);
    grids.set(id, grid);
  }
  // Grids are written only after every field has passed, so a fault leaves no partial set behind.
  if (!sound) throw Error("nothing written");
  for (auto part : {"collisiondata", "precomputemap"}) std::filesystem::create_directories(output / part);
  for (auto [id, grid] : grids) {
    PrecomputeMap map(grid);
    map.CalculateMap();
    writeFile(output / "collisiondata" / (id.str() + ".bytes"), grid->Save());
    writeFile(output / "precomputemap" / (id.str() + ".bytes"), map.SaveMap());
  }
}

// A text that nobody has translated yet shows in English.
void writeTexts(const Path& output) {
  std::filesystem::create_directories(output);
  List<Ref<LocalStringRawData>> categories = empty;
  int faults = 0;
  for (auto& path : FileSystemDataProvider::listFiles("customassetbundles/localstring", "", ".csv")) {
    auto bytes = FileSystemDataProvider::loadFile(path);
    std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    // Counts a fault instead of throwing, so that the remaining files are read, too.
    auto tell = [&](const TableException& failure) {
      Logger::error(toText(failure));
      ++faults;
    };
    for (auto& category : readRows<LocalStringRawData>(text, path, tell, {.thorough = true})) categories.add(category);
  }
  if (faults) throw Error("nothing written");
  for (auto nation : SupportedNations) {
    LocalStringTable table;
    table.nation = nation;
    for (auto& category : categories)
      for (auto [key, unit] : category->getAll()) {
        auto own = unit.getString(nation);
        table.GetCategory(category->name, true)->Add(key, own.isEmpty() ? unit.getString(LanguageType::English) : own);
      }
    writeFile(output / ("LocalStringTable_" + lower(toText(nation)) + ".bin"), DataSet::saveBinary(table, false));
  }
}

ByteView bytesOf(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }

// Archives of one build, and the list of them.
class Archives {
 public:
  explicit Archives(Path folder) : folder_(std::move(folder)) {}

  using Files = std::map<std::string, std::vector<uint8_t>>;
  void add(const std::string& name, const Files& files) {
    auto hash = write(name, files);
    manifest_.archives.set(name, {.hash = hash});
  }
  // Those that code reads as plain files: zipped once more, beside a text that changes with them.
  void addCustom(const std::string& name, const Files& files) {
    ZipWriter zip;
    for (auto& [path, content] : files) zip.add(path, content);
    auto bytes = zip.finish();
    // Hash of the inner zip, stored beside it as text. The manifest has another one, of the whole
    // archive.
    auto hash = toText(md5(bytes));
    auto asset = "Assets/Data/_CustomAssetBundles/" + name;
    add("customassetbundles/" + name,
        {{asset + ".bytes", {bytes.begin(), bytes.end()}}, {asset + ".txt", {hash.begin(), hash.end()}}});
  }
  void finish() {
    auto list = toJson(manifest_);
    // Uses write() instead of add(), so that the list doesn't contain itself. Archives added after
    // this would be missing from it.
    write("Android", {{"AssetBundleManifest.manifest", {list.begin(), list.end()}}});
  }

 private:
  std::string write(const std::string& name, const Files& files) {
    ZipWriter zip;
    zip.add("archive.json", bytesOf(Json{{"name", name}, {"dependencies", Json::array()}}.dump()));
    for (auto& [path, content] : files) zip.add(path, content);
    auto bytes = zip.finish();
    // Names may contain folders, such as "map/town".
    std::filesystem::create_directories((folder_ / name).parent_path());
    writeFile(folder_ / name, bytes);
    return toText(md5(bytes));
  }

  Path folder_;
  Manifest manifest_;
};

Archives::Files filesIn(const Path& folder, const std::string& prefix = "") {
  // The map sorts by name, so the order in an archive doesn't depend on how the system lists a
  // folder. A folder that doesn't exist gives no files.
  Archives::Files files;
  if (!std::filesystem::exists(folder)) return files;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file())
      files[prefix + entry.path().lexically_relative(folder).generic_string()] =
          FileSystemDataProvider::loadFile(entry.path().string());
  return files;
}

// Several fields may lie on one map. It looks like the one that bears its name, or else like the first.
void addFields(Archives& archives, const Path& folder) {
  Dict<Text, List<Ptr<const FieldData>>> maps = empty;
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) maps.getOrAdd(field->map).add(field.get());
  for (auto [map, fields] : maps) {
    auto shown = fields.find([&](auto& field) { return field->id == map; });
    // With the fields "night" and "town" on the map "town", the ground is that of "town", while
    // the stage is made from both.
    auto& field = shown ? **shown : *fields.first();
    archives.add("map/" + lower(map),
                 groundScene(field, FieldMap(mapOf(folder, field).string(), field.sizex, field.sizez)));
    archives.add("map/" + lower(map) + "_battlestages", stageScene(map, fields));
  }
}

}  // namespace

// Makes the data providers offer JSON fields where encoded ones are asked for: the list adds them,
// and reading one converts it. Call this only once, as a second wrapper would list them twice and
// try to parse what the first has encoded.
void sealFieldsOnTheWay() {
  auto files = Data::providers();
  // The wrappers call this copy of the former providers. If they asked Data again, they would
  // reach themselves and never end.
  auto plain = files;
  files.list = [plain](auto bundle, auto folder, auto extension) {
    auto paths = plain.list(bundle, folder, extension);
    if (folder == "FieldDatas" && extension == ".bytes")
      std::ranges::copy(plain.list(bundle, folder, ".json"), std::back_inserter(paths));
    return paths;
  };
  files.binary = [plain](auto bundle, auto path) {
    auto bytes = plain.binary(bundle, path);
    // Whatever ends in .json is taken for a field; other files pass unchanged.
    if (!path.ends_with(".json")) return bytes;
    auto field = readField(std::string(path), {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    auto file = SerializerHelper::encodeData(*field, FileShield(Data::shield()));
    return std::vector<uint8_t>(file.begin(), file.end());
  };
  Data::setProviders(files);
}

void packWorld(const Path& tables, ByteView compiledTables, const Path& output) {
  // The parent of the tables' folder, which also holds the texts, figures, pictures, shaders and
  // maps: "world/tables" gives "world/".
  auto data = (tables / "..").lexically_normal();
  // Has to come before writeTexts(), which lists its files under this name.
  FileSystemDataProvider::addAssetBundleFolder("customassetbundles/localstring", (data / "localstring").string());
  // Fields and texts that authors have taken away would else stay in the archives.
  for (auto part : {"archives", "binlocalstring", "collisiondata", "precomputemap"})
    std::filesystem::remove_all(output / part);
  // Both steps write files that addCustom() packs further down, so they have to come first.
  writeGrids(tables, output);
  writeTexts(output / "binlocalstring");

  Archives archives(output / "archives");
  archives.addCustom("bintable", {{"tables_internal.bin", {compiledTables.begin(), compiledTables.end()}}});
  for (auto part : {"binlocalstring", "collisiondata", "precomputemap"})
    archives.addCustom(part, filesIn(output / part));
  // These have no content, but are still listed in the manifest.
  archives.addCustom("binlocaldata", {});
  archives.addCustom("etclist", {{"badworddata.txt", {}}, {"spriteatlaslist.txt", {}}});
  for (auto name : {"effect", "font"}) archives.add(name, {});
  archives.add("figures", buildFigures(data / "figures"));
  auto pictures = filesIn(data / "ui", "assets/data/ui/");
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) {
    auto png = mapPicture(FieldMap(mapOf(tables, *field).string(), field->sizex, field->sizez));
    // Replaces a picture of the same name from the ui folder, since both have the same key.
    pictures["assets/data/ui/minimap/" + id.str() + ".png"] = {png.begin(), png.end()};
  }
  archives.add("ui", pictures);
  archives.add("shaders", filesIn(data / "Shaders", "assets/data/Shaders/"));
  for (auto& [name, scene] : filesIn(data / "map"))
    archives.add("map/" + lower(Path(name).stem().string()), {{"assets/data/map/" + name, scene}});
  // Comes after the loop, so where a scene from the folder has the same archive name, the one made
  // from the field overwrites it.
  addFields(archives, tables);
  archives.finish();
}

}  // namespace Kelvo
