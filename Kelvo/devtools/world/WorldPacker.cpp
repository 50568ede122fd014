/*
 * Turns a folder of tables, texts, fields and pictures into the files that the game loads, kept in
 * memory as a map from output path to content. buildWorld() runs named steps in a fixed order:
 * tables are compiled before the steps that look up rows, figures before the checks that need
 * pictures, and archives last, since they pack what earlier steps put into the map. Faults are
 * logged and clear a flag, and a build with a cleared flag returns an empty map. writeWorld() puts
 * the map on disk, and showTables() prints a compiled set of tables.
 */
#include "Kelvo/devtools/world/WorldPacker.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>

#include "engine/assets/Manifest.h"
#include "engine/assets/Zip.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalDataLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/devtools/world/FieldScenery.h"
#include "Kelvo/devtools/world/Figures.h"
#include "Kelvo/devtools/world/References.h"
#include "Kelvo/effects/EffectPathTable.h"
#include "KelvoBattleLib/battle/path/PrecomputeMap.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/CsvParser.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "KelvoBattleLib/tables/StrictNames.h"
#include "KelvoBattleLib/tables/TableCompiler.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Hash.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {

using Path = std::filesystem::path;

namespace {

using File = std::vector<uint8_t>;

// Checks what spreadsheet programs may change when they save a table: encoding, separators and quotation marks.
bool checkFormat(const Path& path, bool hasTexts) {
  auto bytes = FileSystemDataProvider::loadFile(path.string());
  auto text = textOf(bytes);
  bool isSound = true;
  auto reportError = [&](int line, const char* fault) {
    Logger::error(format("{0}:{1}: {2}", path.string(), line, fault));
    isSound = false;
  };
  auto valid = toUtf8(toUtf16(text));
  if (auto bad = std::ranges::mismatch(text, valid).in1; bad != text.end())
    reportError(int(std::count(text.begin(), bad, '\n')) + 1, "the file must be saved as UTF-8");
  CsvParser parser(text);
  std::vector<std::string> header, cells;
  parser.parseLine(header);
  // A header such as "id;name;price" has no comma and is therefore parsed as one cell.
  if (header.size() == 1 && header[0].find(';') != std::string::npos)
    reportError(1, "the cells must be separated by commas, not semicolons");
  while (parser.parseLine(cells)) {
    // Comes before comments are skipped, because an open quotation mark in a comment can swallow
    // the lines after it.
    if (parser.isUnclosed()) reportError(parser.line(), "a quotation mark is never closed");
    bool isComment = !cells.empty() && cells[0].starts_with('#');
    if (!hasTexts || isComment) continue;
    // Drops the cells that have a column, which leaves what is beyond the header. With the header
    // "id,text", the line "5,Hello, friend" has three cells, and the rest of the text remains.
    // Empty cells at the end are allowed.
    cells.erase(cells.begin(), cells.begin() + long(std::min(cells.size(), header.size())));
    if (!std::ranges::all_of(cells, &std::string::empty))
      reportError(parser.line(), "the line is longer than the header; put texts with commas in quotation marks");
    else if (parser.isTrimmed())
      reportError(parser.line(), "a text starts with a space, which is only kept in quotation marks");
  }
  return isSound;
}

// Parsing is the whole check, so the result is dropped. Only an Error becomes a logged fault;
// other exceptions go on to the caller.
bool checkJson(const Path& path) try {
  parseJson(textOf(FileSystemDataProvider::loadFile(path.string())));
  return true;
} catch (const Error& fault) {
  Logger::error(format("{0}: {1}", path.string(), fault.what()));
  return false;
}

// Uses &= instead of && so that a fault in one file doesn't keep the later ones from being
// checked. The three folders must exist, since the iterator throws if one doesn't.
bool checkFormats(const Path& folder) {
  bool isSound = true;
  for (std::string part : {"table", "localstring", "localdata"})
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder / part)) {
      auto type = entry.path().extension();
      if (type == ".csv") isSound &= checkFormat(entry.path(), part != "table");
      if (type == ".txt" || type == ".json") isSound &= checkJson(entry.path());
    }
  return isSound;
}

// Reads the JSON twice: first for the type, which decides the class of the object, then strictly
// into an object of that class. Without a type, the field is a plain Field. Faults are thrown as
// an Error, which names the file.
Ref<FieldData> readField(const std::string& path, std::string_view json) {
  std::string typeName;
  auto type = BattleType::Field;
  try {
    typeName = parseJson(json).value("type", "Field");
    type = BattleType(parseNameStrictly(enumNames<BattleType>(), typeName));
  } catch (const Error& fault) {
    throw Error(placeOf(path, typeName) + ": " + fault.what());
  }
  auto field = FieldTable::GetFieldType(type).make().as<FieldData>();
  if (!KelvoBattleLib::detail::readStrictly(path, json, *field)) throw Error(path + ": the field has faults");
  // Other steps derive names from the id, such as buildGrids(), which looks for the JSON file of a
  // field under its id. A different file name would send them to the wrong place.
  if (field->id != Path(path).stem().string()) throw Error(path + ": the field has another id than its file");
  // These values must agree with the picture that screensAndMaps() draws and stores under the same
  // name. If the file names a picture itself, its own position and scale are kept.
  if (field->minimap.isAbsent()) {  // defaults to the generated small map
    auto centre = field->getCenterPos().pos;
    field->minimap = TexturePath("ui/minimap/" + field->id.str() + ".png");
    field->minimapX = centre.x;
    field->minimapY = centre.z;
    field->minimapRot = field->rot;
    field->minimapScale = FieldMap::smallMapPixels;
  }
  return field;
}

// Fields on the same map share this file.
Path mapOf(const Path& folder, const FieldData& field) { return folder / "FieldDatas" / (field.map.str() + ".map"); }

// Only blocked cells are set; the others keep the value that init() gave them. The size comes from
// the field, not from the map file, so fields that share a map must agree with it on the size.
Ref<CollisionData> readGrid(const Path& folder, const FieldData& field) {
  FieldMap map(mapOf(folder, field).string(), field.sizex, field.sizez);
  auto grid = make<CollisionData>();
  grid->init(map.width(), map.height());
  for (int x = 0; x < map.width(); ++x)
    for (int z = 0; z < map.height(); ++z)
      if (!FieldMap::isWalkable(map.at(x, z))) grid->setData(x, z, CollisionData::Blocked);
  return grid;
}

// Checks that everything that a field refers to exists, and that its units are on walkable ground.
bool checkField(const Path& path, const FieldData& field, const CollisionData& grid) {
  bool sound = true;
  auto reportError = [&](const Text& where, std::string_view fault) {
    Logger::error(format("{0}: {1}", placeOf(path, where), fault));
    sound = false;
  };
  auto centre = field.getCenterPos().pos;
  auto check = [&](const Text& name, const Vector3& pos) {
    // Turns a position in the world into a cell, with the centre of the field in the middle of the
    // grid. With a centre of 100 and a size of 40, the position 97.5 gives floor(-2.5) + 20 = 17.
    // Without floor(), the conversion to int would round towards zero, and positions just left and
    // right of the centre would share a cell.
    int x = int(std::floor(pos.x - centre.x)) + field.sizex / 2,
        z = int(std::floor(pos.z - centre.z)) + field.sizez / 2;
    if (grid.getData(x, z) != CollisionData::Movable) reportError(name, name.str() + " is on blocked ground");
  };
  for (auto& area : field.areas)
    if (area->pos) check("area", Vec3::ToVector3(area->pos));
  // Finds points whose id was already used in this field. The same id in another field is no
  // fault, as the set is new for each call.
  Set<Text> ids = empty;
  for (auto& npc : field.npcs) {
    check(npc->id, npc->pos);
    if (ids.has(npc->id)) reportError(npc->id, format("there are two points with the id {0}", npc->id));
    ids.add(npc->id);
    if (!npc->race.isAbsent() && !Data::row<ChrTable>(npc->race))
      reportError(Text(npc->race.rtype()), "there is no such race");
    // The argument of such a point is the id of the field it leads to, which must have a JSON file
    // next to this one. Its resource isn't looked up below.
    if (npc->npcType == NpcType::WarpPointIn &&
        !std::filesystem::exists(path.parent_path() / (npc->arg.str() + ".json")))
      reportError(npc->arg, "there is no such field");
    if (!npc->resourceId.isEmpty() && npc->npcType != NpcType::WarpPointIn &&
        !Data::row<ResourceTable>(npc->resourceId))
      reportError(npc->resourceId, "there is no such resource");
  }
  // Ordinary spawns and bosses follow the same rules: walkable ground, and a row with the spawn
  // info.
  auto checkSpawn = [&](const SpawnPointData& spawn) {
    check(spawn.spawnInfoId, Vec3::ToVector3(spawn.pos));
    if (!spawn.spawnInfoData()) reportError(spawn.spawnInfoId, "there is no such spawn info");
  };
  for (auto& spawn : field.spawns) checkSpawn(*spawn);
  for (auto& boss : field.fieldBosses) checkSpawn(*boss);
  return sound;
}

bool buildGrids(const Path& folder, WorldFiles& files) {
  bool isSound = true;
  std::set<std::string> reported;  // fields that share a map also share its errors
  // The try block is inside the loop, so a field that can't be read doesn't stop the others.
  // Faults found by checkField() don't even stop this field: its files are still made, but
  // buildWorld() drops them with the rest since the result is false.
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) try {
      auto grid = readGrid(folder, *field);
      isSound &= checkField(folder / "FieldDatas" / (id.str() + ".json"), *field, *grid);
      PrecomputeMap map(grid);
      map.CalculateMap();
      files["collisiondata/" + id.str() + ".bytes"] = grid->Save();
      files["precomputemap/" + id.str() + ".bytes"] = map.SaveMap();
    } catch (const Error& fault) {
      // The message serves as the key. If two fields fail with the same text, it is logged once,
      // but both make the result false.
      if (reported.insert(fault.what()).second) Logger::error(fault.what());
      isSound = false;
    }
  return isSound;
}

// Logs keys that occur twice, since the game only shows their first text. Returns their number.
int checkRepeatedKeys(const std::string& path, std::string_view table) {
  // Works on raw lines: one that starts with a comma is an entry of the current category, and any
  // other starts a new category. In ",Sword,...", the second comma is at 6, so the key is the five
  // characters after the first one, in lower case: "sword". "SWORD" in the same category would
  // thus be a repetition.
  std::set<std::string> keys;
  std::string category, text;
  int line = 0, faults = 0;
  for (std::istringstream lines{std::string(table)}; std::getline(lines, text);) {
    ++line;
    auto comma = text.find(',');
    if (comma != 0) {
      category = text.substr(0, comma);
      continue;
    }
    auto key = lower(text.substr(1, text.find(',', 1) - 1));
    // A line break can't occur in a line that getline() returns, so it keeps category and key
    // apart: "a" with "bc" differs from "ab" with "c". Entries without a key are ignored.
    if (key.empty() || keys.insert(category + '\n' + key).second) continue;
    Logger::error(format("{0}:{1}:2: {2} has the text {3} twice", path, line, category, key));
    ++faults;
  }
  return faults;
}

// Returns the tags and placeholders of a text, which a translation may reorder.
std::multiset<std::string_view> marksOf(std::string_view text) {
  // "{0} finds <b>gold</b>" gives "{0", "<b" and "</b", without the closing brackets. A bracket
  // that is never closed takes the rest of the text. A multiset also notices when a translation
  // uses a mark twice instead of once. The marks are views into the text, which must outlive them.
  std::multiset<std::string_view> marks;
  for (size_t at = 0; (at = text.find_first_of("{<", at)) != text.npos; ++at)
    marks.insert(text.substr(at, text.find(text[at] == '{' ? '}' : '>', at) - at));
  return marks;
}

// Logs one line per key with the languages at fault. Nothing is returned, so these faults alone
// don't fail the build; buildTexts() puts the English text in place of an empty one.
void checkTranslations(const std::string& path, const LocalStringRawData& category) {
  for (auto [key, unit] : category.getAll()) {
    std::string wrong;
    for (auto nation : SupportedNations) {
      auto own = unit.getString(nation), english = unit.getString(LanguageType::English);
      if (own.isEmpty() || marksOf(own.view()) != marksOf(english.view())) wrong += " " + std::string(toText(nation));
    }
    if (!wrong.empty())
      Logger::error(format("{0}: {1}@{2} has no text, or other tags or placeholders than in English:{3}", path,
                           category.name, key, wrong));
  }
}

// The messages about errors, in all languages. LocalStringMgr::GetBuiltInMsg() reads this file while no texts have been
// downloaded.
std::vector<uint8_t> errorMessages(const LocalStringRawData& category) {
  // The outer key is that of the message, and the inner one is the language in lower case.
  auto messages = Json::object();
  for (auto [key, unit] : category.getAll())
    for (auto nation : SupportedNations) messages[key.str()][lower(toText(nation))] = unit.getString(nation).str();
  return fileOf(messages.dump());
}

// Texts without a translation are shown in English. Also returns the English ones in `english`.
bool buildTexts(const Path& tables, LocalStringTable& english, WorldFiles& files) {
  List<Ref<LocalStringRawData>> categories = empty;
  int faults = 0;
  for (auto& path : FileSystemDataProvider::listFiles("customassetbundles/localstring", "", ".csv")) {
    auto bytes = FileSystemDataProvider::loadFile(path);
    auto onStep = [&](const TableException& failure) {
      Logger::error(toText(failure));
      ++faults;
    };
    faults += checkRepeatedKeys(path, textOf(bytes));
    for (auto& category : readRows<LocalStringRawData>(textOf(bytes), path, onStep, {.strict = true})) {
      checkTranslations(path, *category);
      if (category->name == "errormsgs") files["builtin/login/errormsgs.json"] = errorMessages(*category);
      categories.add(category);
    }
  }
  // Builds one table per language from the same categories, so all of them have the same keys.
  // That is why checking the English one with checkTexts() is enough.
  for (auto nation : SupportedNations) {
    LocalStringTable other;
    // The English table belongs to the caller, who needs it later for the names of speakers. The
    // others are gone once they are saved.
    auto& table = nation == LanguageType::English ? english : other;
    table.nation = nation;
    for (auto& category : categories)
      for (auto [key, unit] : category->getAll()) {
        auto own = unit.getString(nation);
        table.GetCategory(category->name, true)->Add(key, own.isEmpty() ? unit.getString(LanguageType::English) : own);
      }
    if (nation == LanguageType::English && !checkTexts(tables, table)) ++faults;
    files["binlocalstring/LocalStringTable_" + lower(toText(nation)) + ".bin"] = DataSet::saveBinary(table, false);
  }
  return faults == 0;
}

// Returns the translations of English lines into a language that has no column in the tables.
std::map<std::string, std::string> readTranslations(std::string_view csv, LanguageType nation) {
  std::map<std::string, std::string> translations;
  std::vector<std::string> header, cells;
  CsvParser parser(csv);
  parser.parseLine(header);
  // If the header lacks the language, this is the number of columns, which is past the end of an
  // ordinary line. Nothing is then read, and the caller reports each line as untranslated.
  auto column = size_t(std::ranges::find(header, lower(toText(nation))) - header.begin());
  while (parser.parseLine(cells))
    if (column < cells.size()) translations[cells[0]] = cells[column];
  return translations;
}

// Translates the English columns of a table, which the game shows in languages without a column.
std::string translateTable(std::string_view csv, const std::function<std::string(const std::string&)>& translate) {
  // Cells in columns whose name ends with "english" are translated, and the others are copied.
  // With the header "id,textenglish", the line "7,Hello" keeps its 7 and gets the translation of
  // "Hello". Empty cells are left alone, or they would be reported as lacking a translation.
  std::vector<std::string> header, cells;
  CsvParser parser(csv);
  parser.parseLine(header);
  std::string text = "\n";  // in place of the header
  for (; parser.parseLine(cells); text += '\n')
    for (size_t i = 0; i < cells.size(); ++i) {
      bool isEnglish = i < header.size() && header[i].ends_with("english") && !cells[i].empty();
      text += (i ? "," : "") + quotedCell(isEnglish ? translate(cells[i]) : cells[i]);
    }
  return text;
}

// Builds the tables that contain texts.
bool buildLocalTables(const Path& folder, const SceneFiles& figures, LocalStringTable& english, WorldFiles& files) {
  bool isSound = true;
  for (auto& loader : LocalData::loaders()) {
    if (loader->binbundlename() != LocalDataLoader::binFolder) continue;
    auto tables = loader->LoadFromRawFiles(List<LanguageType>(SupportedNations.begin(), SupportedNations.end()));
    auto read = [&](std::string_view file) { return Data::providers().text(loader->bundlename(), file); };
    for (auto [nation, table] : tables) {
      // A language that stands for itself has its own column and is complete after loading. Others
      // are filled from the English columns, before the tables are checked and saved below.
      if (supportedLanguage(nation) == nation) continue;
      auto translations = readTranslations(read("translations.csv"), nation);
      auto translate = [&](const std::string& english) {
        // The brackets add an empty entry for an unknown line, so a line that is missing and one
        // without a translation are both caught by the next check.
        auto own = translations[english];
        if (own.empty()) Logger::error(format("translations.csv has no text in {0} for \"{1}\"", nation, english));
        isSound &= !own.empty();
        return own;
      };
      for (auto& file : loader->files()) loader->UpdateFromRawText(*table, file, translateTable(read(file), translate));
    }
    isSound &= checkSpeakers(folder, *tables.get(LanguageType::English), figures, english);
    for (auto [nation, table] : tables) isSound &= checkLines(folder, *table, nation);
    for (auto [nation, table] : tables)
      files["binlocaldata/" + loader->MakeBinFileName(nation)] = DataSet::saveBinary(*table, false);
  }
  return isSound;
}

// Writes the archives of a build, and their manifest.
class Archives {
 public:
  explicit Archives(WorldFiles& output) : output_(output) {}

  using Files = std::map<std::string, File>;
  void add(const std::string& name, const Files& files) {
    auto hash = write(name, files);
    manifest_.archives.set(name, {.hash = hash});
  }
  // For files that the code reads directly: zips them, and adds their hash as a text asset.
  void addCustom(const std::string& name, const Files& files) {
    // Two zips are nested here. The inner one holds the files, and its hash lies beside it as
    // text; add() wraps both in an archive, whose own hash goes to the manifest. The two hashes
    // therefore differ.
    ZipWriter zip;
    for (auto& [path, content] : files) zip.add(path, content);
    auto bytes = zip.finish();
    auto hash = toText(md5(bytes));
    auto asset = "Assets/Data/_CustomAssetBundles/" + name;
    add("customassetbundles/" + name, {{asset + ".bytes", fileOf(bytes)}, {asset + ".txt", fileOf(hash)}});
  }
  // Must come last, as archives added later would be missing from the written manifest. It calls
  // write() instead of add(), so the manifest doesn't list its own archive.
  void finish() { write("Android", {{"AssetBundleManifest.manifest", fileOf(toJson(manifest_))}}); }

 private:
  std::string write(const std::string& name, const Files& files) {
    ZipWriter zip;
    zip.add("archive.json", bytesOf(Json{{"name", name}, {"dependencies", Json::array()}}.dump()));
    for (auto& [path, content] : files) zip.add(path, content);
    auto bytes = zip.finish();
    auto hash = toText(md5(bytes));
    // A second archive with the same name replaces the first, so the files of an archive must be
    // gathered before it is added.
    output_["archives/" + name] = fileOf(bytes);
    return hash;
  }

  // Not owned: the map must outlive this object, and it receives each archive as soon as it is
  // made.
  WorldFiles& output_;
  Manifest manifest_;
};

// Returns paths relative to the folder, with forward slashes and the prefix in front. With the
// prefix "assets/data/ui/", "shop/a.png" becomes "assets/data/ui/shop/a.png". A missing folder
// counts as empty, so such folders are optional.
Archives::Files filesIn(const Path& folder, const std::string& prefix = "") {
  Archives::Files files;
  if (!std::filesystem::exists(folder)) return files;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file())
      files[prefix + entry.path().lexically_relative(folder).generic_string()] =
          FileSystemDataProvider::loadFile(entry.path().string());
  return files;
}

// Tints the goal areas of a flag battle in the colours of their sides.
Ref<Texture> withGoals(const Texture& map, const GuildPvPData& field) {
  constexpr float border = 3, opacity = 0.4f;  // border in pixels
  auto pixels = map.pixels();
  auto& goals = field.flagGoalAreas();
  for (int side = 0; side < goals.size(); ++side) {
    auto colour = MonsterTeamFlagType::getColor(side);
    auto middle = field.calcMinimapPosition(goals[side]->pos, 1);
    auto reach = goals[side]->size * field.minimapScale;
    for (int y = 0; y < map.height(); ++y)
      for (int x = 0; x < map.width(); ++x) {
        // The distance in pixels to the nearest edge of the area, positive inside. Positions count
        // from the middle of the picture, with y upwards, and the size reaches from the middle of
        // the area to its edge. With a reach of 10, a pixel 8 from the middle is 2 from the edge
        // and belongs to the border.
        float fromEdge = std::min(reach.x - std::abs(float(x - map.width() / 2) - middle.x),
                                  reach.z - std::abs(float(map.height() / 2 - y) - middle.y));
        if (fromEdge <= 0) continue;
        // A pixel has four bytes, of which the loop changes the first three. Within the border the
        // colour replaces the old value; further in, an old value of 100 and a colour of 200 give
        // 100 + 0.4 * 100 = 140.
        int at = 4 * (y * map.width() + x);
        for (float part : {colour.r, colour.g, colour.b}) {
          auto& value = pixels[at++];
          value = uint8_t(std::lerp(float(value), 255 * part, fromEdge <= border ? 1 : opacity));
        }
      }
  }
  return make<Texture>(map.width(), map.height(), std::move(pixels));
}

Archives::Files screensAndMaps(const Path& folder) {
  Archives::Files files;
  for (std::string kind : {"ui", "sfx", "bgm", "voice", "story"})
    files.merge(filesIn(folder / kind, "assets/data/" + kind + "/"));
  // Runs after the folders are read, so a drawn map replaces a picture of the same name from
  // "ui/minimap".
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) {
    auto path = mapOf(folder / "table", *field).string();
    auto map = FieldMap(path, field->sizex, field->sizez).smallMap();
    if (auto* battle = dynamic_cast<const GuildPvPData*>(field.get())) map = withGoals(*map, *battle);
    files["assets/data/ui/minimap/" + id.str() + ".png"] = fileOf(map->toPng());
  }
  return files;
}

// Adds an archive with all effects, and a table of the effects in each folder.
void addEffects(Archives& archives, const Path& folder) {
  using Loader = EffectPathTableLoader;
  constexpr std::string_view root = "assets/data/";
  std::string bundle(Loader::bundlename);
  auto effects = filesIn(folder / bundle, std::string(root) + bundle + "/");
  EffectPathTable table;
  // The table lists an effect under its folder without the root: "assets/data/fx/fire/a.x" goes
  // under "fx/fire".
  for (auto& [name, content] : effects) table.Add(name.substr(root.size(), name.rfind('/') - root.size()), name);
  archives.add(bundle, effects);
  archives.addCustom("bineffectpathtable", {{std::string(Loader::binfilename), DataSet::saveBinary(table, false)}});
}

// Adds each asset to the archive that belongs to its path.
void addAssets(Archives& archives, const Archives::Files& assets) {
  constexpr std::string_view root = "assets/data/";
  // Groups the assets first, because adding them one by one would leave just the last one in each
  // archive. The name without the root decides the archive, but the asset keeps its full name
  // inside.
  std::map<std::string, Archives::Files> bundles;
  for (auto& [name, content] : assets) bundles[AssetPath(name.substr(root.size())).bundle().str()][name] = content;
  for (auto& [name, files] : bundles) archives.add(name, files);
}

// Several fields may share a map. Its ground is that of the field with the same name, or else of the first one.
void addFields(Archives& archives, const Path& folder, const Archives::Files& figures) {
  Dict<Text, List<Ptr<const FieldData>>> maps = empty;
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) maps.getOrAdd(field->map).add(field.get());
  Archives::Files grass;
  for (auto [map, fields] : maps) {
    // The lists can't be empty, since a map is entered together with its first field. The chosen
    // field gives the size of the ground and its look, while the stages below are made from all
    // fields on the map.
    auto shown = fields.find([&](auto& field) { return field->id == map; });
    auto& field = shown ? **shown : *fields.first();
    FieldMap ground(mapOf(folder, field).string(), field.sizex, field.sizez);
    archives.add("map/" + lower(map), groundScene(field, ground));
    grass[map.str() + ".zip"] = grassFile(field, ground);
    archives.add("map/" + lower(map) + "_battlestages", stageScene(map, fields, folder / "FieldDatas", figures));
  }
  archives.addCustom("grass", grass);
}

// Adds what the first screens show before anything is downloaded, and removes it from the files of the archives.
void addBuiltIn(const Path& folder, SceneFiles& figures, WorldFiles& files) {
  constexpr int width = 40, height = 24;
  FieldMap map((folder / "campfire.map").string(), width, height);
  auto scene = FileSystemDataProvider::loadFile((folder / "campfire.json").string());
  // Replaces the root "assets/data/" with "builtin/". The figures are erased only afterwards,
  // because the scene is made from them.
  for (auto& [name, content] : campfireScene(textOf(scene), map, figures))
    files["builtin/" + name.substr(std::string_view("assets/data/").size())] = content;
  std::erase_if(figures, [](auto& file) { return file.first.starts_with("assets/data/login/"); });
}

// Tables expect their fields in encoded form, so this encodes the JSON files when they are read.
class SealedFields {
 public:
  // Replaces the providers of Data for as long as this object lives, so it must exist while tables
  // are read. The new functions work on copies of the old providers and pass on what isn't about
  // fields.
  SealedFields() {
    auto files = plain_;
    files.list = [plain = plain_](auto bundle, auto folder, auto extension) {
      auto paths = plain.list(bundle, folder, extension);
      // A search for encoded fields also finds the JSON files, which the function below converts
      // when they are read. The shield is looked up only then, so it must be set before the first
      // field is read.
      if (folder == "FieldDatas" && extension == ".bytes")
        std::ranges::copy(plain.list(bundle, folder, ".json"), std::back_inserter(paths));
      return paths;
    };
    files.binary = [plain = plain_](auto bundle, auto path) {
      auto bytes = plain.binary(bundle, path);
      if (!path.ends_with(".json")) return bytes;
      return fileOf(
          SerializerHelper::encodeData(*readField(std::string(path), textOf(bytes)), FileShield(Data::shield())));
    };
    Data::setProviders(files);
  }
  ~SealedFields() { Data::setProviders(plain_); }

 private:
  const DataProviders plain_ = Data::providers();
};

// Logs misspelt members, which programs ignore.
bool checkSettings(const Path& folder) {
  // These objects only tell the strict reader which members exist; their values are dropped.
  KelvoBuildSetting build;
  ShieldSettings shields;
  bool isSound = true;
  for (auto& [file, settings] : {std::pair<const char*, Record&>("build.json", build), {"shields.json", shields}}) {
    auto path = (folder / file).string();
    isSound &= KelvoBattleLib::detail::readStrictly(path, textOf(FileSystemDataProvider::loadFile(path)), settings);
  }
  return isSound;
}

// Collects the paths of all pictures that tables refer to.
struct NamedPictures {
  NamedPictures() {
    // Accepts each path for now and notes it, without ".png", so that the step for figures can
    // draw or report it later. The function keeps a pointer to this object, which must therefore
    // stay in place until its destructor clears the checker.
    resourceChecker = [this](const AssetPath& path) {
      constexpr std::string_view extension = ".png";
      if (auto name = path.path().str(); name.ends_with(extension))
        paths.insert(name.substr(0, name.size() - extension.size()));
      return true;
    };
  }
  ~NamedPictures() { resourceChecker = nullptr; }
  std::set<std::string> paths;
};

// Returns where a table first refers to `name`.
std::string placeInTables(const Path& tables, const std::string& name) {
  // placeOf() returns the bare path if it finds nothing, so any other result is a hit. If no file
  // has the name, the folder itself is returned.
  for (auto& entry : std::filesystem::recursive_directory_iterator(tables))
    if (auto place = placeOf(entry.path(), name); place != entry.path().string()) return place;
  return tables.string();
}

// Returns the files of `output` in a folder.
Archives::Files partOf(const WorldFiles& output, const std::string& folder) {
  Archives::Files files;
  // With the folder "bintable", "bintable/tables_a.bin" becomes "tables_a.bin". The slash in the
  // comparison keeps out folders whose names merely start the same. The files are copied and also
  // stay in the output.
  for (auto& [path, content] : output)
    if (path.starts_with(folder + "/")) files[path.substr(folder.size() + 1)] = content;
  return files;
}

}  // namespace

WorldFiles buildWorld(const Path& data, const std::function<void(std::string_view)>& onStep) {
  auto folder = std::filesystem::absolute(data).lexically_normal();
  auto tables = folder / "table";
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, tables.string());
  for (std::string part : {"localstring", "localdata"})
    FileSystemDataProvider::addAssetBundleFolder("customassetbundles/" + part, (folder / part).string());
  // The shield must be set before any field is encoded, and the folders above must be registered
  // before anything is loaded from them.
  Data::setShield(loadShieldSettings((folder / "shields.json").string()));
  SealedFields sealed;

  if (!checkFormats(folder)) return {};  // further errors might only be consequences
  // Later steps run even after an error, so that an author sees all errors at once.
  WorldFiles files;
  bool isSound = true;
  // Turns an exception into a logged error and a failed build, so that the next step still runs.
  // The flag is shared by all steps and can't become true again.
  auto step = [&](const char* name, auto work) {
    if (onStep) onStep(name);
    try {
      isSound &= work();
    } catch (...) {
      Logger::error(messageOf(std::current_exception()));
      isSound = false;
    }
  };
  Figures figures;
  // Must exist before the tables are compiled, since it collects the pictures they name for the
  // step after that.
  NamedPictures pictures;
  step("settings", [&] { return checkSettings(folder); });
  step("tables", [&] {
    auto set = compileTables();
    for (auto& setting : KelvoBuildSetting::instance().settings)  // each build stage loads the set with its name
      files[format("bintable/tables_{0}.bin", lower(toText(setting->runtimeStage)))] = set;
    return !set.empty();
  });
  step("figures and pictures", [&] {  // drawn ones replace those from the .json files
    // Pictures that lie as .png files in the data folder needn't be drawn, so only the other names
    // go to buildFigures(). What it can't draw either comes back as missing.
    std::erase_if(pictures.paths, [&](auto& name) { return std::filesystem::exists(folder / (name + ".png")); });
    figures = buildFigures(folder / "figures", pictures.paths);
    for (auto& [name, content] : filesIn(folder / "figures", "assets/data/figures/"))
      if (!name.ends_with(".json")) figures.files[lower(name)] = content;
    for (auto& name : figures.missing)
      Logger::error(format("{0}: there is no picture {1}", placeInTables(tables, name), name));
    return figures.isSound && figures.missing.empty();
  });
  step("references", [&] { return checkReferences(tables, figures.files); });
  // Filled by the step for texts and then read by the one for tables with texts, so these two
  // can't change places.
  LocalStringTable english;
  step("texts", [&] { return buildTexts(tables, english, files); });
  step("tables with texts", [&] { return buildLocalTables(folder / "localdata", figures.files, english, files); });
  step("paths through the fields", [&] { return buildGrids(tables, files); });
  // Nothing is packed if a step has failed, as the archives would contain incomplete tables.
  if (!isSound) return {};

  step("first screens", [&] {
    addBuiltIn(folder / "login", figures.files, files);
    return true;
  });
  Archives archives(files);
  step("archives", [&] {
    // Packs what the earlier steps have put into the map. The fields' grids and paths are among
    // it, so buildGrids() must have run.
    for (auto part : {"bintable", "binlocalstring", "binlocaldata", "collisiondata", "precomputemap"})
      archives.addCustom(part, partOf(files, part));
    addEffects(archives, folder);
    auto lists = filesIn(folder / "etclist");
    lists["spriteatlaslist.txt"] = {};
    archives.addCustom("etclist", lists);
    archives.addCustom("video", filesIn(folder / "video"));
    // These archives have no assets, but are added so that the manifest lists them.
    for (auto name : {"effect", "font", "misc"}) archives.add(name, {});
    auto assets = screensAndMaps(folder);
    // Moves the figures over, except those whose names are already taken, so files from the data
    // folder win. Afterwards figures.files is no longer complete, which is why addFields() gets
    // the assets instead.
    assets.merge(figures.files);
    addAssets(archives, assets);
    archives.add("shaders", filesIn(folder / "Shaders", "assets/data/Shaders/"));
    for (auto& [name, scene] : filesIn(folder / "map"))
      archives.add("map/" + lower(Path(name).stem().string()), {{"assets/data/map/" + name, scene}});
    addFields(archives, tables, assets);
    archives.finish();
    return true;
  });
  // Asked again because the last two steps may have failed too.
  return isSound ? files : WorldFiles();
}

void writeWorld(const WorldFiles& files, const Path& output) {
  std::set<std::string> folders;
  for (auto& [name, content] : files) folders.insert(name.substr(0, name.find('/')));
  // Removes what an earlier build left in the folders that are about to be written, while other
  // folders in the output stay. An empty map, as from a failed build, removes nothing. This must
  // be finished before the first file is written.
  for (auto& folder : folders) std::filesystem::remove_all(output / folder);
  for (auto& [name, content] : files) {
    auto path = output / name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    // Flushing here makes errors such as a full disk show up in the condition; the destructor
    // would hide them. A file that couldn't be opened fails here as well.
    if (!file.write(reinterpret_cast<const char*>(content.data()), std::streamsize(content.size())).flush())
      throw Error("can't write " + path.string());
  }
}

std::string showTables(const std::string& file, std::string_view name, std::string_view key) {
  auto set = DataSet::loadBinary(FileSystemDataProvider::loadFile(file), file, false);
  if (!set) throw Error(file + " can't be read");
  Data::use(set);
  std::string text;
  bool isKnown = false;
  for (int i = 0; i < DataSet::size; ++i) {
    auto& loader = *DataSet::loaders()[i];
    // Loaders and tables have the same order, so one index serves both. An empty name selects all
    // tables that can be printed. Opaque ones are skipped even if named, and asking for one ends
    // in the error below.
    if (loader.isOpaque() || (!name.empty() && !equalsIgnoreCase(loader.name(), name))) continue;
    isKnown = true;
    if (name.empty()) text += format("--- {0}\n", loader.name());
    loader.print(*set->tables[i], key, text);
  }
  if (!isKnown) throw Error(format("there is no table {0}", name));
  return text;
}

}  // namespace Kelvo
