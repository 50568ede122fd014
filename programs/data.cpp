// Compiles the raw design tables of a folder into the one file that the game loads at its start:
//   data FOLDER OUTPUT [GRIDS]
// Reports every fault of every table, and writes nothing when there is one. A field is two texts, FieldDatas/camp.json
// with its row and camp.map with a character for each cell, north at the top and "." to walk on. What is made of the
// maps goes to the folder GRIDS.

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "KelvoBattleLib/battle/path/PrecomputeMap.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/TableCompiler.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/JsonForms.h"

using namespace KelvoBattleLib;

namespace {

// Authors of tables need to know what is wrong, not where the program was then.
struct Faults : Logger::Output {
  void printLine(std::string_view line, Logger::Level level) override {
    if (level == Logger::Failure && line.find("\nmain +0x") == line.npos)
      fprintf(stderr, "%.*s\n", int(line.size()), line.data());
  }
};

using Path = std::filesystem::path;

void write(const Path& path, std::span<const uint8_t> bytes) {
  std::ofstream file(path, std::ios::binary);
  if (!file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size())).flush())
    throw Error("can't write " + path.string());
}

Ref<FieldData> readField(const std::string& path, std::string_view json) {
  auto type = parseEnum<BattleType>(parseJson(json).value("type", "Field"));
  auto field = FieldTable::GetFieldType(type).make().as<FieldData>();
  if (!KelvoBattleLib::detail::readExactly(path, json, *field)) throw Error(path + ": the field has faults");
  if (field->id != Path(path).stem().string()) throw Error(path + ": the field has another id than its file");
  return field;
}

// Authors write fields as texts, the tables read them sealed.
void sealFieldsOnTheWay() {
  auto files = Data::providers();
  auto plain = files;
  files.list = [plain](auto bundle, auto folder, auto extension) {
    auto paths = plain.list(bundle, folder, extension);
    if (folder == "FieldDatas" && extension == ".bytes")
      std::ranges::copy(plain.list(bundle, folder, ".json"), std::back_inserter(paths));
    return paths;
  };
  files.binary = [plain](auto bundle, auto path) {
    auto bytes = plain.binary(bundle, path);
    if (!path.ends_with(".json")) return bytes;
    auto field = readField(std::string(path), {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    auto file = SerializerHelper::encodeData(*field, FileShield(Data::shield()));
    return std::vector<uint8_t>(file.begin(), file.end());
  };
  Data::setProviders(files);
}

Ref<CollisionData> readGrid(const Path& path, const FieldData& field) {
  auto grid = make<CollisionData>();
  grid->init(field.sizex, field.sizez);
  std::ifstream file(path);
  if (!file) throw Error(path.string() + ": the field has no map");
  int line = 0;
  for (std::string row; std::getline(file, row);) {
    if (++line > field.sizez || int(row.size()) != field.sizex)
      throw Error(
          format("{0}:{1}: the field has {2} lines of {3} cells", path.string(), line, field.sizez, field.sizex));
    for (int x = 0; x < field.sizex; ++x)
      if (row[x] != '.') grid->setData(x, field.sizez - line, CollisionData::Blocked);
  }
  if (line != field.sizez) throw Error(format("{0}:{1}: the field has {2} lines", path.string(), line, field.sizez));
  return grid;
}

// Where a file says this first.
std::string placeOf(const Path& path, const Text& value) {
  std::ifstream file(path);
  int line = 0;
  for (std::string text; std::getline(file, text);) {
    ++line;
    if (auto at = text.find('"' + value.str() + '"'); at != text.npos)
      return format("{0}:{1}:{2}", path.string(), line, at + 1);
  }
  return path.string();
}

// What a field names has to exist, and who stands there needs ground.
bool checkField(const Path& path, const FieldData& field, const CollisionData& grid) {
  bool sound = true;
  auto refuse = [&](const Text& where, std::string_view fault) {
    Logger::error(format("{0}: {1}", placeOf(path, where), fault));
    sound = false;
  };
  auto centre = field.getCenterPos().pos;
  auto check = [&](const Text& name, const Vector3& pos) {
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
    auto path = folder / "FieldDatas" / id.str();
    auto grid = readGrid(path.string() + ".map", *field);
    sound &= checkField(path.string() + ".json", *field, *grid);
    grids.set(id, grid);
  }
  if (!sound) throw Error("nothing written");
  for (auto part : {"collisiondata", "precomputemap"}) std::filesystem::create_directories(output / part);
  for (auto [id, grid] : grids) {
    PrecomputeMap map(grid);
    map.CalculateMap();
    write(output / "collisiondata" / (id.str() + ".bytes"), grid->Save());
    write(output / "precomputemap" / (id.str() + ".bytes"), map.SaveMap());
  }
}

}  // namespace

int main(int count, char** args) try {
  Logger::add(std::make_shared<Faults>());
  if (count != 3 && count != 4) {
    fprintf(stderr, "usage: data FOLDER OUTPUT [GRIDS]\n");
    return 2;
  }
  auto folder = std::filesystem::absolute(args[1]).lexically_normal();
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, folder.string());
  if (auto shield = folder / ".." / "shields.json"; std::filesystem::exists(shield))
    Data::setShield(loadShieldSettings(shield.string()));
  sealFieldsOnTheWay();
  auto bytes = compileTables();
  if (bytes.empty()) {
    Logger::error("nothing written");
    return 1;
  }
  if (count == 4) writeGrids(folder, args[3]);
  write(args[2], bytes);
  printf("%s: %zu bytes\n", args[2], bytes.size());
  return 0;
} catch (...) {
  fprintf(stderr, "%s\n", std::string(messageOf(std::current_exception())).c_str());
  return 1;
}
