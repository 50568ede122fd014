/*
 * Cross-checks the loaded game tables against each other, against files in the data folder and
 * against the texts, and logs each problem with its place in the source file. Every public check
 * creates a Checker, passes it through the rows it is concerned with and returns whether no error
 * was recorded. The Checker remembers the current file and row, so these must be set through
 * each() or in() before something is reported. A report then lets placeOf read that file again to
 * find line and column. An error doesn't end the run, so one call can log many problems, and
 * warnings leave the result unchanged.
 */
#include "Kelvo/devtools/world/References.h"

#include <algorithm>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/assets/Asset.h"
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/quests/QuestLineTables.h"
#include "Kelvo/ui/game/MonsterAttibuteUtil.h"
#include "Kelvo/world/npcs/NpcChatBalloonTable.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/SceneTransitionTables.h"
#include "KelvoBattleLib/tables/content/SeqTable.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "KelvoBattleLib/tables/presentation/DialogTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/presentation/SoundTables.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "KelvoBattleLib/tables/units/MasteryTable.h"
#include "KelvoBattleLib/tables/units/PetAbilityTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {

// Finds the value only where it fills a whole cell or string, and returns its offset or npos.
// Looking for "2" in "12,112,2" skips the matches at 1 and 5, which follow a digit, and returns 7.
// At offset 0, at - 1 wraps to the largest size_t, which is beyond the line and so counts as an
// edge.
static size_t findWhole(std::string_view line, std::string_view value, std::string_view edges) {
  for (size_t at = line.find(value); at != line.npos; at = line.find(value, at + 1)) {
    auto isEdge = [&](size_t place) { return place >= line.size() || edges.find(line[place]) != edges.npos; };
    if (isEdge(at - 1) && isEdge(at + value.size())) return at;
  }
  return line.npos;
}

// Chooses the best place it can find, as path:line:column counted from 1. A match inside the
// wanted row wins, then comes the first line of that row, then the first match anywhere, and
// finally the bare path. The last case also covers a file that can't be opened, since the loop
// then reads nothing.
std::string placeOf(const std::filesystem::path& path, const Text& value, std::string_view row) {
  std::ifstream file(path);
  // In CSV files a cell ends at a comma, and parts of a cell at a semicolon. The carriage return
  // is an edge because getline leaves it at the end of lines that were written with CRLF. In other
  // files, such as JSON, only quoted strings match.
  std::string_view edges = path.extension() == ".csv" ? ",;\"\r" : "\"";
  std::string anywhere, ofRow;
  bool isInRow = false;
  int line = 0;
  for (std::string text; std::getline(file, text);) {
    ++line;
    auto place = [&](size_t at) { return format("{0}:{1}:{2}", path.string(), line, at + 1); };
    // Without a comma, find returns npos and the whole line is the key.
    auto key = std::string_view(text).substr(0, text.find(','));
    if (!key.empty()) isInRow = equalsIgnoreCase(key, row);  // else the line continues the row above
    // Remembers where the row begins, for values that aren't found in it.
    if (isInRow && ofRow.empty()) ofRow = place(0);
    // An empty value means that the report concerns the row as a whole, so there is nothing to
    // look for and the start of the row is used.
    auto at = value.isEmpty() ? text.npos : findWhole(text, value, edges);
    if (at == text.npos) continue;
    // Without a row, the first match in the file is good enough. With one, a match in another row
    // is only kept as a fallback, because the same name may occur in many rows.
    if (isInRow || row.empty()) return place(at);
    if (anywhere.empty()) anywhere = place(at);
  }
  // The right row without a column is preferred to an exact match in a wrong row.
  if (!ofRow.empty()) return ofRow;
  return anywhere.empty() ? path.string() : anywhere;
}

namespace {

// Tables omit the extension.
Text asWritten(const AssetPath& path) { return path.path().str().substr(0, path.path().view().rfind('.')); }

// Collects the result of one run and knows where the checks currently are. The small methods look
// up one kind of name each and end in reportMissing, which passes the name on both as part of the
// message and as the text that placeOf searches for. So names must be handed over as they are
// written in the file, or the place becomes less exact.
class Checker {
 public:
  Checker(const std::filesystem::path& tables, const SceneFiles& files) : tables_(tables), files_(files) {}
  // Starts as true and can only become false, so it sums up all checks made with this object.
  bool isSound() const { return isSound_; }

  // Sets the file that contains the names checked next, and the key of their row.
  void in(std::string file, std::string row = {}) {
    file_ = std::move(file);
    row_ = std::move(row);
  }
  // Visits all rows of a table, which was loaded from `file`.
  template <class Table, class Visit>
  void each(const char* file, Visit visit) {
    // A table that isn't loaded has no rows to visit and isn't reported here.
    if (auto table = Data::table<Table>())
      for (auto [id, row] : table->GetAll()) {
        // The key is set before the visit, so that reports made by the visitor point to this row.
        // placeOf compares it with the first cell of the lines, ignoring case.
        in(file, FormatValue(id).text(""));
        visit(*row);
      }
    // Drops the last key. Otherwise later reports about the file would be attributed to its last
    // row.
    in(file);
  }

  // Ignores an empty key.
  template <class Table>
  void row(const Text& key, const char* what) {
    if (!key.isEmpty() && !Data::row<Table>(key)) reportMissing(key, what);
  }
  // An absent or random race names no certain row in ChrTable, so both are accepted without a
  // lookup.
  void race(RaceType race) {
    if (!race.isAbsent() && !race.isRandom() && !Data::row<ChrTable>(race)) reportMissing(Text(race.rtype()), "race");
  }
  void reward(const Text& id) { row<RewardTable>(id, "reward"); }
  void field(const Text& id) {
    // A field counts as present if it has its own JSON file, even when FieldTable has no row for
    // it. Only without that file does the table decide. An empty id passes, because row ignores
    // it.
    if (!std::filesystem::exists(tables_ / "FieldDatas" / (id.str() + ".json"))) row<FieldTable>(id, "field");
  }
  // Unlike row, this has no exception for an empty key: 0 is looked up like any other number.
  // Callers for which 0 means "no quest" must handle it first, as checkOrder does.
  void quest(int id) {
    if (!Data::row<QuestTable>(id)) reportMissing(std::to_string(id), "quest");
  }
  // Checks only assets that are built together with the tables.
  void asset(const AssetPath& path) {
    constexpr std::string_view built = "figures/", extension = ".template";
    auto name = lower(path.path());
    // Paths outside figures/ are skipped rather than reported. The comparison uses the lower-case
    // name, so the case in the table doesn't matter.
    if (!name.starts_with(built) || files_.contains(assetName(name))) return;
    // Multiplying by the bool cuts the extension only if it is there. For "figures/wolf.template",
    // 21 - 9 * 1 leaves 12 characters, "figures/wolf". The text is cut from the original path, so
    // its case is kept for the message and for placeOf.
    reportMissing(path.path().str().substr(0, name.size() - extension.size() * name.ends_with(extension)), "figure");
  }
  void reportMissing(const Text& name, const char* what) {
    reportError(name, format("there is no {0} {1}", what, name));
  }
  // Logs like a warning, but also makes the whole run fail.
  void reportError(const Text& name, const std::string& text) {
    warn(name, text);
    markFailed();
  }
  void markFailed() { isSound_ = false; }  // for errors that are already logged
  // Logs something that an author should know, although it isn't an error.
  void warn(const Text& name, const std::string& text) {
    // Warnings share the log level of errors; the difference is only that isSound_ stays as it is.
    // The normalisation resolves names such as "../table/QuestDatas/quests.csv", which
    // checkSpeakers uses, and an absolute file_ replaces the folder.
    Logger::error(format("{0}: {1}", placeOf((tables_ / file_).lexically_normal(), name, row_), text));
  }
  // Resolves names against the parent of the table folder, where the other data folders lie beside
  // it.
  std::filesystem::path dataFile(const std::string& name) const { return tables_.parent_path() / name; }
  // Checks a template that exists as a file.
  void templateFile(const AssetPath& path) { existingFile(path, "template"); }
  void sound(const SoundPath& path) { existingFile(path, "sound"); }

 private:
  void existingFile(const AssetPath& path, const char* what) {
    // An absent path is fine, since not every row needs such a file. The name is reported without
    // its extension, because that is the form to search for in the table.
    if (!path.isAbsent() && !std::filesystem::exists(dataFile(path.path().str()))) reportMissing(asWritten(path), what);
  }

  // Both are references, so the folder and the file set that are passed to the constructor must
  // outlive the checker.
  const std::filesystem::path& tables_;
  const SceneFiles& files_;
  // Where reports are placed. An empty row_ means that the whole file is searched.
  std::string file_, row_;
  bool isSound_ = true;
};

// Gathers the races from all three operations of a skill. Their names stand in one string,
// separated by commas or semicolons.
List<RaceType> summonedRaces(const SkillData& skill) {
  List<RaceType> races = empty;
  for (auto* oper : {&skill.oper0, &skill.oper1, &skill.operSelf}) {
    // Each operation is optional, and so is its summoning part.
    if (!*oper || !(*oper)->summonOp) continue;
    std::string_view names = (*oper)->summonOp->raceType;
    for (size_t at = 0; at < names.size();) {
      // The last name has no separator after it, so the end is limited to the length. For
      // "wolf;bear", the first round takes 0 to 4, the second 5 to 9, and then at is 10 and the
      // loop ends.
      auto end = std::min(names.find_first_of(",;", at), names.size());
      // Skips the empty pieces that come from doubled or leading separators.
      if (end > at) races.add(RaceType(names.substr(at, end - at)));
      at = end + 1;
    }
  }
  return races;
}

// Returns whether units summoned by the skill, directly or through others, can use it, too. They would multiply
// endlessly.
bool summonsItself(const SkillData& skill) {
  // Serves as a work list: races found on the way are appended and visited later by the same loop.
  // If a skill summons B, B can summon C, and C has the skills of the first race, the list grows
  // from B to B, C, and C gives the answer.
  auto called = summonedRaces(skill);
  // The loop goes by index and asks for the size each time, because the list grows while it runs.
  for (int i = 0; i < called.size(); ++i) {
    auto chr = Data::row<ChrTable>(called[i]);
    // A race without a row can't be followed further. Unknown names are reported by checkUnits.
    if (!chr) continue;
    // Units get their skills by this id, which may be another race than their own. So the id is
    // compared, not the summoned race.
    if (chr->GetSkillId() == skill.raceType) return true;
    // Races that are already listed aren't added again, which lets the search end when two races
    // summon each other.
    for (auto& next : Data::table<SkillTable>()->GetSkills(chr->GetSkillId()))
      for (auto race : summonedRaces(*next))
        if (!called.contains(race)) called.add(race);
  }
  return false;
}

void checkReaction(Checker& check, const SkillData& row) {
  // The rules below concern passive skills only.
  if (!row.isPassive()) return;
  auto name = format("{0} {1}", row.raceType, row.skillType);
  // The same two values as in name, but joined as they are in the table, so that placeOf can find
  // them there.
  auto key = format("{0},{1}", row.raceType, row.skillType);
  // Leaves the method at the first operation with timings, so a skill gets one such report, even
  // if both operations have them.
  if (row.cooltime > 0)
    for (auto* oper : {&row.oper0, &row.oper1})
      if (*oper && !(*oper)->timings.isEmpty())
        return check.reportError(
            key, format("skill {0} reacts with a cool-down, so its operations can't have timings", name));
  // One value gives only the lower bound of the trigger.
  if (row.triggerType == MonsterSkillTriggerType::HpTrigger && row.triggerSubInfo.size() == 1)
    check.reportError(key, format("the HpTrigger of skill {0} lacks its upper bound", name));
}

// Most projectiles take effect on arrival. With timings, their operation would also run when they are fired.
void checkShot(Checker& check, const SkillData& row) {
  if (!row.projectile) return;
  check.row<ProjectileTable>(row.projectile->projectileName, "projectile");
  // Null if the projectile is unknown, which the line above has reported. The timings are still
  // checked then.
  auto shot = Data::row<ProjectileTable>(row.projectile->projectileName);
  if (shot && (shot->ext_BloodSucking || shot->ext_GhostStorm)) return;  // these are only shown
  for (auto* oper : {&row.oper0, &row.oper1})
    if (*oper && !(*oper)->timings.isEmpty())
      check.reportError(format("{0},{1}", row.raceType, row.skillType),
                        format("each shot of skill {0} {1} hits twice", row.raceType, row.skillType));
}

// Also returns true if the unit has no sequences at all.
bool hasSequence(const ChrData& unit, const Text& name) {
  auto table = Data::table<SeqTable>();
  // A missing table or unknown sequence id must not lead to a report for each skill of the unit;
  // checkUnits reports the id once, at the unit.
  auto sequences = table ? table->GetSeqs(unit.GetSeqId()) : nullptr;
  return !sequences || sequences->has(name);
}

// Returns true if there is no such file, as the panel may have another name.
bool hasSkillIcon(const std::filesystem::path& panel, int skillType) {
  std::ifstream file(panel);
  if (!file) return true;
  // With these arguments, parse doesn't throw on invalid JSON but returns a discarded value.
  // Flattened, it has no matching key, so a broken panel counts as one without the icon.
  // Flattening turns nested nodes into paths such as "/children/2/skillType", so the search needs
  // no recursion.
  auto nodes = nlohmann::json::parse(file, nullptr, false).flatten();
  return std::ranges::any_of(nodes.items(), [&](auto& entry) {
    return std::string_view(entry.key()).ends_with("/skillType") && entry.value() == skillType;
  });
}

// Covers units, their models, pets, vehicles and skills. ChrTable and SkillTable must be loaded,
// because some visitors use them without asking whether they exist.
void checkUnits(Checker& check) {
  check.each<ChrTable>("ChrTable.csv", [&](const ChrData& row) {
    auto sequences = row.GetSeqId();
    // A unit may do without sequences, but if it names some, they must exist.
    if (!sequences.isAbsent() && !Data::row<SeqTable>(sequences))
      check.reportMissing(Text(sequences.rtype()), "sequences of");
    // The model has no such exception: every unit needs one.
    if (!Data::row<ChrModelTable>(row.GetModelId())) check.reportMissing(Text(row.GetModelId().rtype()), "model");
    // This id says whose skills the unit uses, so it must be a known race, too.
    check.race(row.GetSkillId());
  });
  check.each<ChrModelTable>("ChrModelTable.csv", [&](const ChrModelData& row) {
    for (auto* path : {&row.defaultbody, &row.animationres}) check.asset(*path);
    // The separate parts are optional as a group, and so is the default weapon below.
    if (auto parts = row.defaultmeshes)
      for (auto* path : {&parts->head, &parts->face, &parts->body, &parts->hand, &parts->foot, &parts->weapon})
        check.asset(*path);
    if (row.defaultWeapon) check.asset(row.defaultWeapon->resrcPath);
  });
  check.each<PetTable>("PetTable.csv", [&](const PetData& row) { check.race(row.raceType); });
  check.each<PetAbilityTable>("PetAbilityTable.csv",
                              [&](const PetAbilityData& row) { check.row<PetTable>(row.id, "pet"); });
  check.each<VehicleTable>("VehicleTable.csv", [&](const VehicleData& row) {
    check.asset(row.model);
    // Any hero may ride, so each of them needs the riding sequence. The return ends the visit at
    // the first hero without it, which gives one report per vehicle instead of one per hero.
    for (auto [race, unit] : Data::table<ChrTable>()->GetAll())
      if (unit->hero() && !hasSequence(*unit, row.rideani)) return check.reportMissing(row.rideani, "sequence");
  });
  check.each<VehicleAbilityTable>("VehicleAbilityTable.csv",
                                  [&](const VehicleAbilityData& row) { check.row<VehicleTable>(row.id, "vehicle"); });
  check.each<SkillTable>("SkillTable.csv", [&](const SkillData& row) {
    check.race(row.raceType);
    // Checks the names inside the operations, too, since summonsItself passes over unknown ones
    // silently.
    for (auto race : summonedRaces(row)) check.race(race);
    if (summonsItself(row))
      check.reportError(row.seq,
                        format("skill {0} {1} summons units that can use it, too", row.raceType, row.skillType));
    checkReaction(check, row);
    checkShot(check, row);
    auto chr = Data::row<ChrTable>(row.raceType);
    // Can only be checked if the race has a row in ChrTable, as the row leads to its sequences.
    if (!row.seq.isEmpty() && chr && !hasSequence(*chr, row.seq)) check.reportMissing(row.seq, "sequence");
  });
  check.each<SkillLevelValueTable>(
      "SkillLevelValueTable.csv", [&](const SkillLevelValueData& row) { check.row<SkillTable>(row.GetId(), "skill"); });
  check.each<SkillTreeTable>("SkillTreeTable.csv", [&](const SkillTreeData& row) {
    // For a race called Knight, this is "ui/templates/skilltreepanel_knight.template" in the data
    // folder. The race is written in lower case, as in the file name.
    auto panel = "ui/templates/skilltreepanel_" + lower(row.raceType.rtype()) + ".template";
    if (!hasSkillIcon(check.dataFile(panel), row.skillType))
      check.reportError(format("{0},{1}", row.raceType, row.skillType),
                        format("{0} has no icon for skill {1}, so nobody can learn it", panel, row.skillType));
  });
}

// Checks the tables that add something to a race.
void checkRaces(Checker& check) {
  check.each<MonsterInitialEquipTable>("MonsterInitialEquipTable.csv",
                                       [&](const MonsterInitialItemData& row) { check.race(row.raceType); });
  check.each<MonsterInitialCostumeTable>("MonsterInitialCostumeTable.csv",
                                         [&](const MonsterInitialItemData& row) { check.race(row.raceType); });
  check.each<MasteryTable>("MasteryTable.csv", [&](const MasteryData& row) { check.race(row.raceType); });
  // The row belongs to an attacker and lists defenders; both sides must be known races.
  check.each<DamageClassAdTable>("DamageClassAdTable.csv", [&](const DamageClassData& row) {
    check.race(RaceType(row.attackerId));
    for (auto& rate : row.items) check.race(rate->defender);
  });
}

// A line whose level is missing has no effect. Its level would need no experience, or couldn't be reached.
void checkLevels(Checker& check) {
  // Generic, since one table identifies its rows by an id and the other by a grade. The empty name
  // makes placeOf point to the first line of the row.
  auto report = [&](const auto& row, int level) {
    check.reportError({}, format("{0} has no line for level {1}", row, level));
  };
  check.each<LevelTable>("LevelTable.csv", [&](const LevelData& row) {
    // Index 0 holds level 1 here, so a gap at index 4 is reported as level 5.
    for (int i = 0; i < row.expLines.size(); ++i)
      if (!row.expLines[i]) report(row.id, i + 1);
  });
  check.each<ItemStrengthenTable>("ItemStrengthenTable.csv", [&](const ItemStrengthenData& row) {
    // Here the index is the level itself, and entry 0 is left out. Gaps can only be noticed below
    // the highest level that the row has.
    for (int level = 1; level < row.upgradeDatas.size(); ++level)
      if (!row.upgradeDatas[level]) report(row.grade, level);
  });
}

void checkSounds(Checker& check) {
  // Each sequence has up to four sounds; the unused ones are absent and pass.
  check.each<SeqTable>("SeqTable.csv", [&](const SeqData& row) {
    for (auto [name, seq] : row.dic)
      for (auto* path : {&seq->sound1, &seq->sound2, &seq->sound3, &seq->sound4}) check.sound(*path);
  });
  check.each<SoundTable>("SoundTable.csv", [&](const SoundData& row) { check.sound(row.path); });
}

// Checks the effects of skills, states and projectiles.
void checkEffects(Checker& check, const std::filesystem::path& folder) {
  // The effects are optional, and iterating over a missing folder would throw.
  if (!std::filesystem::exists(folder)) return;
  Set<Text> skills = empty;  // as in file names: "mosswolf/skill0"
  // Written in lower case, like the names compared with them below, so that the case of file names
  // doesn't matter.
  for (auto [id, row] : Data::table<SkillTable>()->GetAll())
    skills.add(lower(format("{0}/skill{1}", row->raceType, row->skillType)));
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    auto path = entry.path().string();
    // Removes the folder and its separator, leaving a name such as "mosswolf/skill0_hit.json".
    auto skill = path.substr(folder.string().size() + 1);
    // Cuts at the first underscore, which leaves "mosswolf/skill0" in this example. The search
    // starts at 1 so that an underscore at the very beginning doesn't leave an empty name.
    skill = skill.substr(0, skill.find('_', 1));
    // Names without "/skill" belong to other effects, so no skill is expected for them. The
    // message is logged directly, because the path itself is the problem and there is no line to
    // point to.
    if (skill.find("/skill") != skill.npos && !skills.has(lower(skill))) {
      Logger::error(format("{0}: there is no such skill", path));
      check.markFailed();
    }
    EffectData effect;
    if (!KelvoBattleLib::detail::readStrictly(path, textOf(FileSystemDataProvider::loadFile(path)), effect))
      check.markFailed();
    // Must come before the next check, so that its report names this effect file instead of the
    // table that was visited last.
    check.in(path);
    check.templateFile(effect.eff);
  }
}

void checkOffer(Checker& check, const StoreData& offer) {
  // The reward ids only matter to offers of this category.
  if (offer.category == StoreCategory::Reward)
    for (auto* id : {&offer.rewardId1, &offer.rewardId2}) check.reward(*id);
  bool isRead = offer.priceInfo.paymentType != RewardType::None;  // false after an error in the line
  // The item is only demanded if the line could be read; otherwise one mistake would cause a
  // second, misleading report.
  if (isRead && offer.category == StoreCategory::Item && !Data::GetItemData(offer.itemType))
    check.reportError({}, format("the offer {0} has no item", offer.id));
  // Only a warning, since a free offer can be intended.
  if (isRead && offer.priceInfo.price <= 0) check.warn({}, format("the offer {0} is free", offer.id));
  auto item = Data::GetItemData(offer.itemType);
  // Prices can only be compared if buying and selling both use gold.
  bool isInGold = item && item->sellPriceType == RewardType::Gold && offer.priceInfo.paymentType == RewardType::Gold;
  // With a selling price of 30 and 10 pieces, a price of 250 is an error, since the pieces bring
  // 300. A price of exactly 300 is accepted, as nothing is gained.
  if (isInGold && offer.priceInfo.price < item->sellPrice * offer.count1)
    check.reportError({}, format("players can sell the offer {0} for more than it costs", offer.id));
  // A default DateTime means that the offer has no end.
  if (offer.periodEnd != DateTime() && offer.periodEnd < offer.periodStart)
    check.reportError({}, format("the offer {0} ends before it begins", offer.id));
}

void checkEntries(Checker& check, const RewardData& reward) {
  for (auto& entry : reward.items) {
    if (entry->max < 1) check.reportError({}, format("an entry of the reward {0} has no number of pieces", reward.id));
    // With this pick type, each entry has its own probability from 0 to 1. For other types, larger
    // values aren't reported.
    if (reward.pickType == RewardPickType::EachProb && entry->prob > 1)
      check.reportError({}, format("the reward {0} has a probability of {1}; 50% is 0.5", reward.id, entry->prob));
    for (auto race : entry->raceTypes) check.race(race);
    // The description is worded so that the message reads "there is no row in
    // StrengthenProbTable.csv for" and then the id. Entries without an id pass.
    check.row<StrengthenProbTable>(entry->strengthenProbId, "row in StrengthenProbTable.csv for");
  }
}

// Checks the id of an item, pet or vehicle in a table that has all of them.
void checkPossession(Checker& check, const Text& id, bool isPet, bool isVehicle) {
  // Filled by find with the number of the item type. The data is only looked up if the name was
  // found, so the 0 is never taken for a result.
  int32_t type = 0;
  if (isPet)
    check.row<PetTable>(id, "pet");
  else if (isVehicle)
    check.row<VehicleTable>(id, "vehicle");
  else if (!enumNames<ItemType>().find(id, true, type) || !Data::GetItemData(ItemType(type)))
    check.reportMissing(id, "item");
}

void checkRecipe(Checker& check, const CraftData& recipe) {
  check.reward(recipe.rewardId);
  // The empty list needs its own test, because any is false for it.
  if (recipe.materials.isEmpty() || recipe.materials.any([](auto& material) { return material->count < 1; }))
    check.reportError({}, format("the recipe {0} lacks materials or their numbers", recipe.id));
}

void checkItems(Checker& check) {
  check.each<RewardTable>("RewardDatas/rewards.csv", [&](const RewardData& row) { checkEntries(check, row); });
  check.each<ItemTable>("ItemTable.csv", [&](const ItemData& row) {
    check.reward(row.rewardId);
    // The model is looked up through the item, so a missing one is reported at the item's own row.
    if (!row.model()) check.reportError(row.strId, format("ItemModelTable.csv has no {0}", row.strId));
    // An item without a skill has 0 here.
    if (row.itemSkill && !Data::row<ItemSkillTable>(row.itemSkill)) check.reportMissing(row.strId, "skill for");
  });
  check.each<ItemSkillTable>("ItemSkillTable.csv", [&](const ItemSkillData& row) {
    using enum MonsterAbilityType;
    // Pairs each kind of healing with the slot it needs. A row that heals HP must have the
    // buffType of HpPotion, and one that restores MP that of MpPotion; a row that does both can't
    // satisfy both and is reported.
    for (auto [heals, place] : {std::pair(HpHeal, BuffItemSlotType::HpPotion), {MpHeal, BuffItemSlotType::MpPotion}})
      if (row.buffType != int(place) && row.buffs.any([&](auto& buff) { return buff->abilityType == heals; }))
        check.reportError(asWritten(row.icon),
                          format("{0} of {1} only works with buffType {2}", heals, row.id, int(place)));
  });
  check.each<ItemModelTable>("ItemModelTable.csv", [&](const ItemModelData& row) {
    for (auto& look : row.equipInfos) {
      for (auto race : look->races) check.race(race);
      for (auto& part : look->equips) check.asset(part->resrcPath);
    }
  });
  check.each<CraftTable>("CraftTable.csv", [&](const CraftData& row) { checkRecipe(check, row); });
  check.each<ExtractTable>("ExtractTable.csv", [&](const ExtractData& row) {
    // The type of the row decides in which table the id is looked up; whatever is neither pet nor
    // vehicle is taken as an item.
    checkPossession(check, row.id, row.extractType == ExtractType::Pet, row.extractType == ExtractType::Vehicle);
  });
  check.each<CollectionTable>("CollectionTable.csv", [&](const CollectionData& row) {
    for (auto& material : row.materials)
      checkPossession(check, material->matId, row.type == CollectionType::Pet, row.type == CollectionType::Vehicle);
  });
  check.each<ItemCombineTable>("ItemCombineTable.csv", [&](const ItemCombineData& row) { check.reward(row.rewardId); });
  // The offers themselves are checked here; the groups below only have to refer to existing ones.
  check.each<StoreTable>("StoreTable.csv", [&](const StoreData& row) { checkOffer(check, row); });
  check.each<StoreTable_Group>("StoreTable_Group.csv", [&](const StoreData_Group& row) {
    for (auto& unit : row.units) check.row<StoreTable>(unit->storeid, "store entry");
  });
}

// In some fields, auto battle asks the player to choose a spawn area, and can't start if there is none.
void checkChoice(Checker& check, const FieldData& field) {
  bool hasPlaces = field.npcs.any([](auto& point) { return point->npcType == NpcType::MonsterSpawnArea; });
  // A field without monsters needs no spawn area, and neither does one that doesn't show the
  // window.
  if (field.shouldShowAutoBattleWindow() && !field.spawns.isEmpty() && !hasPlaces)
    check.reportError(field.id, format("{0} has monsters, but no MonsterSpawnArea for auto battle", field.id));
}

// Auto gather only collects what lies near the areas that the player has chosen.
void checkGathering(Checker& check, const FieldData& field) {
  // Each kind of gathering point with the kind of area that belongs to it. A new kind of point
  // only needs another pair here.
  constexpr std::pair<NpcType, NpcType> kinds[] = {{NpcType::Resource, NpcType::ResourceSpawnArea},
                                                   {NpcType::FishingPoint, NpcType::FishingSpawnArea}};
  for (auto& point : field.npcs)
    for (auto& [kind, area] : kinds) {
      // Points for quests are exempt, and so are all points in quest dungeons.
      if (point->npcType != kind || point->isForQuest() || field.isQuestDungeon()) continue;
      // An area only serves points of the same resource, so an area for one ore doesn't help
      // another.
      auto isItsArea = [&](auto& other) { return other->npcType == area && other->resourceId == point->resourceId; };
      if (!field.npcs.any(isItsArea))
        check.reportError(point->id,
                          format("{0} has {1}, but no {2} for auto gather", field.id, point->resourceId, area));
    }
}

// Returns the shortest sight range of all heroes.
float sightOfHeroes() {
  // Stays at this value if there is no hero, and then every monster counts as visible.
  float minSight = std::numeric_limits<float>::max();
  for (auto [race, row] : Data::table<ChrTable>()->GetAll())
    if (row->hero()) minSight = std::min(minSight, row->sight);
  return minSight;
}

// In a dungeon, auto battle goes from one visible monster to the next, and waits for those that approach. A monster
// that is out of sight and doesn't approach would block it forever.
void checkReach(Checker& check, const FieldData& field) {
  // In these fields, the player is led by the spawn areas or by other means, so the chain from
  // monster to monster isn't needed.
  bool isShownTheWay = field.shouldShowAutoBattleWindow() || field.type == BattleType::QuestDungeon_Escort ||
                       field.type == BattleType::TutorialDungeon;
  if (isShownTheWay) return;
  // The shortest sight is used, so that the result holds for each hero.
  float sight = sightOfHeroes();
  for (auto& area : field.areas) {
    if (!area->pos) continue;
    // Places that auto battle can get to, beginning with the position of the area. It grows with
    // each monster that is met.
    List<Vector3> reached{Vec3::ToVector3(*area->pos)};
    auto left = field.spawns;
    // Leaves only the monsters of this area that have a position. Those that the field treats as
    // VIPs needn't be reached.
    left.removeIf([&](auto& one) { return one->area != area->area || !one->pos || field.isVip(one->monsterUid); });
    auto meet = [&](const Ref<const SpawnPointData>& one) {
      auto pos = Vec3::ToVector3(*one->pos);
      auto kind = one->spawnInfoData();
      // Either side may notice the other: the hero sees the monster, or the monster sees the hero
      // and approaches. So the longer range counts. A monster without spawn info only has the
      // hero's sight.
      float range = std::max(sight, kind ? kind->sightRange : 0);
      bool met = reached.any([&](auto& from) { return Vector3::Distance(from, pos) < range; });
      // The fight ends near this monster, so others may be in range from there.
      if (met) reached.add(pos);
      return met;
    };
    // Repeats until a pass removes nothing, so the order of the monsters doesn't matter. Take a
    // start at 0, a range of 10 and monsters listed at 18 and 9: the first pass only meets the one
    // at 9, the second meets the one at 18 from there, and the third finds nothing and ends the
    // loop.
    while (left.removeIf(meet)) {
    }
    for (auto& one : left)
      check.reportError(one->spawnInfoId,
                        format("{0} in area {1} is out of reach of auto battle", one->spawnInfoId, area->area));
  }
}

// Checks the fields themselves first, then the tables that refer to them or fill them. FieldTable,
// GameParameters and SkillTable must be loaded, since they are used directly.
void checkFields(Checker& check) {
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) {
    // Each field has a file of its own, so the file changes with each step and there is no row
    // key.
    check.in("FieldDatas/" + id.str() + ".json");
    checkChoice(check, *field);
    checkGathering(check, *field);
    bool hasGate = field->npcs.any([](auto& point) { return point->npcType == NpcType::WarpPointIn; });
    // There is no wrong name to show, so the report points to the "npcs" list, where the gate has
    // to be added. The next one points to "spawns" for the same reason.
    if (field->type == BattleType::Field && !hasGate)
      check.reportError("npcs", format("players can't leave {0}, since it has no WarpPointIn", id));
    bool hasBoss = field->spawns.any([](auto& spawn) { return spawn->boss; });
    // A dungeon without any monsters is exempt.
    if (field->type == BattleType::NormalDungeon && !field->spawns.isEmpty() && !hasBoss)
      check.reportError("spawns", format("players can't win {0}, since no monster has \"boss\": true", id));
    checkReach(check, *field);
  }
  check.in("GameParameters.txt");
  for (auto& town : Data::table<GameParameters>()->townIds) check.field(town);
  check.each<SpawnInfoTable>("SpawnInfoTable.csv", [&](const SpawnInfoData& row) {
    check.field(row.fieldId);
    check.race(row.race);
    for (auto& id : row.rewardIds) check.reward(id);
    for (auto* id : {&row.rewardIdByDice, &row.rewardIdByRank}) check.reward(*id);
    if (row.level < 1)
      check.reportError(Text(row.race.rtype()), format("the {0} in {1} has no level", row.race, row.fieldId));
    auto unit = Data::row<ChrTable>(row.race);
    // Asks by the skill id, not by the race, because several units can share skills.
    if (unit && Data::table<SkillTable>()->GetSkills(unit->GetSkillId()).isEmpty())
      check.reportError(Text(row.race.rtype()), format("{0} can't attack, since it has no skill", row.race));
  });
  check.each<FieldInfoTable>("FieldInfoTable.csv", [&](const FieldInfoData& row) {
    check.field(row.id);
    // A negative time stands for one that couldn't be read, so either end being negative is an
    // error.
    if (row.periods.any([](auto& period) { return period->startSec < 0 || period->endSec < 0; }))
      check.reportError({}, format("the opening hours of {0} must be written as in 1830", row.id));
  });
  check.each<FieldRewardTable>("FieldRewardTable.csv", [&](const FieldRewardData& row) {
    check.field(row.id.fieldId);
    check.reward(row.commonRewardId);
    for (auto& reward : row.rankRewards) check.reward(reward->rewardId);
  });
  check.each<ResourceTable>("ResourceTable.csv", [&](const ResourceData& row) {
    check.reward(row.reward);
    check.asset(row.model);
  });
  check.each<InfTowerTable>("InfTowerTable.csv", [&](const InfTowerData& row) {
    check.reward(row.reward);
    for (auto& wave : row.waves)
      for (auto& spawn : wave->spawns)
        if (!Data::row<InfTowerSpawnInfoTable>(spawn->group))
          check.reportMissing(std::to_string(spawn->group), "group");
  });
  check.each<InfTowerSpawnInfoTable>("InfTowerSpawnInfoTable.csv", [&](const InfTowerSpawnInfoData& row) {
    for (auto& info : row.infos) check.race(info->race);
  });
  check.each<SceneTransitionTable>("SceneTransitionTable.csv", [&](const SceneTransitionData& row) {
    for (auto& path : row.transition) {
      // The tag is optional, while each path that is given must lead to a file.
      check.row<SceneTransitionCommonTable>(path->tag, "common transition");
      check.templateFile(path->path);
    }
  });
  check.each<SceneTransitionCommonTable>("SceneTransitionCommonTable.csv", [&](const SceneTransitionCommonData& row) {
    for (auto& path : row.transitions) check.templateFile(path);
  });
}

// Returns whether the quest can only begin after itself.
bool followsItself(const QuestData& quest) {
  auto& table = *Data::table<QuestTable>();
  auto before = Data::row<QuestTable>(quest.preQuest);
  // The number of steps is limited because the chain may run into a circle that doesn't contain
  // this quest. If 2 and 3 follow each other and 1 follows 2, the walk from 1 never returns to 1;
  // it stops after as many steps as there are quests, and the result is false.
  for (int i = 0; before && i < table.Count(); ++i) {
    if (before->id == quest.id) return true;
    before = Data::row<QuestTable>(before->preQuest);
  }
  return false;
}

void checkOrder(Checker& check, const QuestData& quest) {
  auto& table = *Data::table<QuestTable>();
  // Places the reports at the number of the previous quest, which is the value to correct.
  auto report = [&](const std::string& text) { check.reportError(std::to_string(quest.preQuest), text); };
  // 0 means that no quest comes before. Only one quest of the main story may have it, because the
  // story has a single start; other categories may have many. The rest compares with the previous
  // quest, so it is skipped.
  if (quest.preQuest == 0) {
    auto start = table.InitQuest_Main();
    if (quest.category == QuestCategory::Main && start && start->id != quest.id)
      report(format("the story can't begin with quest {0} and quest {1}; one needs a previous quest", quest.id,
                    start->id));
    return;
  }
  check.quest(quest.preQuest);
  // The table gives one follower for each quest. If this isn't the current one, two quests claim
  // the same place, and the other one takes it.
  auto next = table.getNextQuest(quest.preQuest);
  if (next && next->id != quest.id)
    report(format("quest {0} never begins, since quest {1} already follows quest {2}", quest.id, next->id,
                  quest.preQuest));
  // Each circle has a quest that follows one with a higher number.
  if (quest.preQuest >= quest.id && followsItself(quest))
    report(
        format("quest {0} never begins, since it follows quest {1}, which comes after it", quest.id, quest.preQuest));
}

void checkTask(Checker& check, const QuestTask& task) {
  // Both ids are optional; empty ones pass.
  check.field(task.fieldId);
  check.field(task.dungeonId);
  for (auto race : task.raceTypes) check.race(race);
  auto field = Data::row<FieldTable>(task.fieldId);
  // What follows looks into the field, so a task without one is finished here.
  if (!field) return;
  if (!task.npcId.isEmpty() && !field->findNpc(task.npcId)) check.reportMissing(task.npcId, "person");
  // A monster fits if its race is any of those in the task. Spawns without spawn info can't fit.
  auto isWanted = [&](auto& spawn) {
    auto monster = spawn->spawnInfoData();
    return monster && task.raceTypes.contains(monster->race);
  };
  // One source is enough, whether a normal spawn or a field boss. The message only names the first
  // race, although none of them was found.
  if (!task.raceTypes.isEmpty() && !field->spawns.any(isWanted) && !field->fieldBosses.any(isWanted))
    check.reportError(Text(task.raceTypes[0].rtype()),
                      format("no {0} appears in {1}", task.raceTypes[0], task.fieldId));
  bool isGathered = field->npcs.any([&](auto& point) { return point->resourceId == task.resourceId; });
  // Without a resource in the task, the result above has no meaning, so this is tested first.
  if (!task.resourceId.isEmpty() && !isGathered)
    check.reportError(task.resourceId, format("there is no {0} in {1}", task.resourceId, task.fieldId));
}

void checkGuide(Checker& check, const FieldGuideData& entry) {
  // Only for hunts are these ids races.
  if (entry.type == FieldGuideType::Hunt)
    for (auto& target : entry.thumbnails) check.race(RaceType(target->tid));
  for (auto& reward : entry.rewards) {
    int32_t type = 0;
    // Points and items are named by different enums, so the flag selects the list of names. The
    // number that find writes to type isn't needed, only whether the name exists.
    auto& names = reward->isPointType ? enumNames<RewardType>() : enumNames<ItemType>();
    if (!names.find(reward->kind, true, type)) check.reportMissing(reward->kind, "reward");
  }
}

void checkUnlock(Checker& check, const ContentsUnlockData& content) {
  using enum UnlockParamType;
  for (auto& condition : content.param) {
    int number = 0;
    bool needsNumber = condition->type == Level || condition->type == Quest || condition->type == QuestChapter;
    // The values are stored as text, since other conditions need words. For these three kinds, a
    // text that can't be parsed could never be met.
    if (needsNumber && !tryParse(condition->val, number))
      check.reportError(condition->val,
                        format("{0} never opens, since its {1} isn't a number", content.id, condition->type));
  }
}

void checkGoals(Checker& check) {
  check.each<FieldGuideTable>("FieldGuideTable.csv", [&](const FieldGuideData& row) { checkGuide(check, row); });
  check.each<ContentsUnlockTable>("ContentsUnlockTable.csv",
                                  [&](const ContentsUnlockData& row) { checkUnlock(check, row); });
  check.each<GuildPvPRankRewardTable>("GuildPvPRankRewardTable.csv",
                                      [&](const GuildPvPRankRewardData& row) { check.reward(row.rewardId); });
  check.each<AchievementTable>("AchievementTable.csv", [&](const AchievementData& row) {
    for (auto& step : row.stepDatas) check.reward(step->rewardId);
  });
  check.each<QuestChapterTable>("QuestChapterTable.csv", [&](const QuestChapterData& row) {
    check.field(row.fieldId);
    check.reward(row.reward);
  });
  check.each<QuestTable>("QuestDatas/quests.csv", [&](const QuestData& row) {
    for (auto& id : row.reward) check.reward(id);
    // Every quest needs a chapter, so 0 isn't exempt.
    if (!Data::row<QuestChapterTable>(row.chapter)) check.reportMissing(std::to_string(row.chapter), "chapter");
    for (auto& task : row.tasks) checkTask(check, *task);
    checkOrder(check, row);
    // Equal limits are fine: the quest is then for a single level.
    if (row.levelMin > row.levelMax)
      check.reportError({}, format("quest {0} is for levels {1} to {2}", row.id, row.levelMin, row.levelMax));
    if (row.tasks.isEmpty()) check.reportError({}, format("quest {0} has no tasks", row.id));
  });
}

// Reports each value that differs between two forms of a record, by its full path: "friend.expBonus".
void compare(const Json& raw, const Json& packed, const std::string& way,
             FunctionRef<void(const std::string&)> report) {
  // Goes through the raw form only, so a value that exists just in the packed form isn't reported.
  for (auto& [name, value] : raw.items()) {
    auto here = way.empty() ? name : way + '.' + name;
    // The end iterator means that the packed form lacks the name. Both branches test for it before
    // they look at the value.
    auto other = packed.find(name);
    // Goes deeper only if both sides are objects. If a whole group is missing, it is reported once
    // by its own name, and arrays are compared as a whole.
    if (other != packed.end() && value.is_object() && other->is_object())
      compare(value, *other, here, report);
    else if (other == packed.end() || *other != value)
      report(here);
  }
}

// Clients only have the packed tables, which don't contain all parameters.
void checkParameters(Checker& check) {
  for (int i = 0; i < DataSet::size; ++i) {
    // Loaders and tables share their index, so both must be taken from the same position.
    auto& loader = *DataSet::loaders()[i];
    auto table = Data::current()->tables[i];
    // Skips all tables that aren't made of names and values, and also those that aren't loaded,
    // because the cast of a null pointer is null.
    if (!dynamic_cast<KeyValueTable*>(table.get())) continue;
    std::string raw, packed;
    loader.print(*table, "", raw);
    auto asClientsHaveIt = loader.loadBinary(ILoader::saveBinary(*table));
    // Must run before printing, so that the table is completed after loading and not compared
    // half-finished.
    asClientsHaveIt->OnPostLoadData(false);
    loader.print(*asClientsHaveIt, "", packed);
    check.in(loader.files()[0]);
    compare(Json::parse(raw), Json::parse(packed), "", [&](const std::string& way) {
      // Only the last part of the path is a name in the file: "friend.expBonus" is searched for as
      // "expBonus". Without a dot, npos + 1 wraps to 0 and the whole name is kept. This is a
      // warning, so it doesn't make the run fail.
      check.warn(way.substr(way.rfind('.') + 1),
                 format("{0} isn't in the packed tables, so clients use its default", way));
    });
  }
}

}  // namespace

// Runs all parts with one Checker, even after errors, so the result covers all of them. The tables
// must be loaded into Data before; the folder is needed for places in messages and for files
// beside it.
bool checkReferences(const std::filesystem::path& tables, const SceneFiles& files) {
  Checker check(tables, files);
  for (auto* part :
       {checkUnits, checkRaces, checkLevels, checkSounds, checkItems, checkFields, checkGoals, checkParameters})
    part(check);
  // Called separately, because it needs the folder of the effects as well.
  checkEffects(check, tables.parent_path() / "effectdata");
  return check.isSound();
}

// For checkers that don't look up figures. It is static because Checker keeps a reference to it.
static const SceneFiles noFiles;

// Goes through the loaded tables and demands a text for everything that has a name or description.
bool checkTexts(const std::filesystem::path& tables, LocalStringTable& texts) {
  Checker check(tables, noFiles);
  auto require = [&](const char* category, const Text& key) {
    // Keys are looked up in lower case, while the report keeps the original form, so that placeOf
    // can find it in the table.
    if (texts.GetCategory(category, true)->GetString(lower(key)).isAbsent())
      check.reportError(key, format("texts.csv has no {0} in the category {1}", key, category));
  };
  check.each<SceneTransitionTable>("SceneTransitionTable.csv", [&](const SceneTransitionData& row) {
    for (auto& key : row.descs) require("loadingdescs", key);
  });
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) {
    check.in("FieldDatas/" + id.str() + ".json");
    require("fieldnames", id);
  }
  check.each<QuestTable>("QuestDatas/quests.csv", [&](const QuestData& row) {
    require("questnames", std::to_string(row.id));
    // The tasks are counted from 0, so the first two of quest 12 need the texts "12-0" and "12-1".
    // Reward tasks need none, but they still count: if task 0 is one, the next key is still
    // "12-1".
    for (int i = 0; i < row.tasks.size(); ++i)
      if (row.tasks[i]->type != QuestTaskType::Reward) require("questnames", format("{0}-{1}", row.id, i));
  });
  check.each<CraftTable>("CraftTable.csv", [&](const CraftData& row) { require("craftcategories", row.category); });
  check.each<AchievementTable>("AchievementTable.csv", [&](const AchievementData& row) {
    for (auto* category : {"achievements", "achievementsdetail"}) require(category, std::to_string(row.id));
  });
  check.each<FieldGuideTable>("FieldGuideTable.csv", [&](const FieldGuideData& row) {
    require("systemmsg", format("{0}.{1}", ContentType::FieldGuide, row.week));
  });
  check.each<ChrTable>("ChrTable.csv", [&](const ChrData& row) { require("characternames", Text(row.id.rtype())); });
  check.each<PetTable>("PetTable.csv", [&](const PetData& row) { require("petnames", row.id); });
  check.each<VehicleTable>("VehicleTable.csv", [&](const VehicleData& row) { require("vehiclenames", row.id); });
  check.each<ItemTable>("ItemTable.csv", [&](const ItemData& row) { require("itemnames", row.strId); });
  check.each<ItemSkillTable>("ItemSkillTable.csv",
                             [&](const ItemSkillData& row) { require("itemskillnames", std::to_string(row.id)); });
  check.each<SkillTable>("SkillTable.csv", [&](const SkillData& row) {
    // Collects the effects of all operations before checking, in the same way as the game's own
    // helper names them.
    MonsterAttibuteUtil::SkillAttrs effects = empty;
    for (auto* oper : {row.oper0.get(), row.oper1.get(), row.operSelf.get()})
      if (oper) MonsterAttibuteUtil::DoAddSkillOperAttributes(effects, *oper);
    for (auto& [effect, kind] : effects) {
      require("monsterattibutes", effect);
      // Each effect needs an image as well as a text; both are missing separately and are reported
      // separately.
      if (!Data::row<ImgTable>(effect)) check.reportMissing(effect, "image of");
    }
  });
  check.each<SkillTreeTable>("SkillTreeTable.csv", [&](const SkillTreeData& row) {
    for (auto* category : {"skillnames", "skilldescs"}) require(category, row.GetId());
  });
  check.each<StoreTable>("StoreTable.csv", [&](const StoreData& row) {
    for (auto* category : {"storenames", "storedescs"}) require(category, row.id);
  });
  return check.isSound();
}

static void checkDialog(Checker& check, const DialogData& dialog, const SceneFiles& files, LocalStringTable& texts) {
  // Fetched once for all steps of the dialog.
  auto names = texts.GetCategory("characternames", true);
  for (auto& step : dialog.steps) {
    for (auto* picture : {&step->talkerL, &step->talkerR}) {
      auto name = lower(picture->path());
      // A picture may be among the given files or lie as a file in the data folder; either is
      // enough.
      bool exists = files.contains(assetName(name)) || std::filesystem::exists(check.dataFile(name));
      // The name was looked up before this test, but the result only counts if a picture is given.
      if (!picture->isAbsent() && !exists) check.reportMissing(asWritten(*picture), "picture");
    }
    if (!step->talkerName.isEmpty() && names->GetString(lower(step->talkerName)).isAbsent())
      check.reportError(step->talkerName,
                        format("texts.csv has no {0} in the category characternames", step->talkerName));
  }
}

// Recognises the table by its dynamic type and runs the checks for that type. Any other table
// passes without a check. The game tables that it refers to, such as FieldTable and QuestTable,
// must be loaded in Data.
bool checkSpeakers(const std::filesystem::path& folder, const ITableBase& table, const SceneFiles& files,
                   LocalStringTable& texts) {
  Checker check(folder, noFiles);
  if (auto* kinds = dynamic_cast<const CombatantChatBalloonTable*>(&table)) {
    check.in("CombatantChatBalloonTable.csv");
    // The keys of this table are races themselves.
    for (auto [id, row] : kinds->GetAll()) check.race(RaceType(id));
  } else if (auto* people = dynamic_cast<const NpcChatBalloonTable*>(&table)) {
    check.in("NpcChatBalloonTable.csv");
    auto& fields = Data::table<FieldTable>()->fields;
    // A person may stand in any field, so it is only missing if no field knows it.
    for (auto [id, row] : people->GetAll())
      if (!fields.any([&](auto& field) { return bool(field->findNpc(id)); })) check.reportMissing(id, "person");
  } else if (auto* helpers = dynamic_cast<const QuestChatBalloonTable*>(&table)) {
    check.in("QuestChatBalloonTable.csv");
    for (auto [id, row] : helpers->GetAll()) check.quest(row->questId);
  } else if (auto* quests = dynamic_cast<const QuestDescTable*>(&table)) {
    check.in("QuestDescTable.csv");
    // Checks both directions: first that each text belongs to a quest, then that each quest has a
    // text. The file is changed in between, because the second kind of error is placed at the
    // quest.
    for (auto [id, row] : quests->GetAll()) check.quest(id);
    check.in("../table/QuestDatas/quests.csv");
    for (auto [id, quest] : Data::table<QuestTable>()->GetAll())
      if (!quests->Get(id))
        check.reportError(std::to_string(id), format("QuestDescTable.csv has no text for quest {0}", id));
  } else if (auto* dialogs = dynamic_cast<const DialogTable*>(&table)) {
    // The first loop looks for dialogs that tasks mention but the table lacks, so its reports
    // belong to the file of the quests.
    check.in("../table/QuestDatas/quests.csv");
    for (auto [id, quest] : Data::table<QuestTable>()->GetAll())
      for (auto& task : quest->tasks)
        if (!task->dlg.isEmpty() && !dialogs->Get(task->dlg)) check.reportMissing(task->dlg, "dialog");
    for (auto [id, dialog] : dialogs->GetAll()) {
      // Sets the row as well, so that a speaker or picture that occurs in many dialogs is found in
      // this one.
      check.in("DialogTable.csv", id.str());
      checkDialog(check, *dialog, files, texts);
    }
  }
  return check.isSound();
}

// Checks that every step of every dialog has a text for the given language. Tables other than
// DialogTable pass.
bool checkLines(const std::filesystem::path& folder, const ITableBase& table, LanguageType nation) {
  Checker check(folder, noFiles);
  check.in("DialogTable.csv");
  if (auto* dialogs = dynamic_cast<const DialogTable*>(&table))
    for (auto [id, dialog] : dialogs->GetAll())
      if (dialog->steps.any([&](auto& step) { return step->msg.GetMsg(supportedLanguage(nation)).isEmpty(); }))
        check.reportError(id, format("a line of {0} has no text in {1}", id, toText(nation)));
  return check.isSound();
}

}  // namespace Kelvo
