/*
 * Turns the text of a team file into spawn entries, checks them against the loaded tables, and
 * hands out the places where units stand. Read() cleans and splits each line and passes it to
 * read(), which changes the last entry of the list, so the order of the lines decides which entry
 * a value belongs to. Parsing throws at the first invalid value, while validateTeam() takes the
 * finished list and collects messages, using the line numbers stored during parsing.
 */
#include "KelvoBattleLib/balance/BalanceTeam.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"

namespace KelvoBattleLib {

std::string BalanceTextParser::DeleteSpacing(std::string str) {
  for (size_t at; (at = str.find(' ')) != str.npos && at > 0;) str.erase(at, 1);
  return str;
}

namespace {

template <class N>
N number(std::string_view text) {
  N value;
  if (!tryParse(text, value)) throw FormatError(format("{0} isn't a number", text));
  return value;
}

// Parses an enumerator by name or number.
template <class E>
E constant(std::string_view text) {
  E value;
  if (!tryParseEnum(text, false, value)) throw FormatError("unknown name " + std::string(text));
  return value;
}

// Calls `take` for each "name=value" of the line, with the name and a function that returns the value.
template <class Take>
void eachProperty(const std::vector<std::string_view>& parts, Take take) {
  for (auto& part : parts) {
    auto equals = part.find('=');
    auto name = lower(part.substr(0, equals));
    // The value comes from a function so that a missing one matters only if the caller asks for
    // it. In "item,type=3" the first part is the name "item" without a value, which neither caller
    // asks for, so nothing is thrown.
    take(name, [&] {
      if (equals == part.npos) throw FormatError(name + " has no value");
      return part.substr(equals + 1);
    });
  }
}

void read(SpawnUnit& unit, const std::vector<std::string_view>& parts, int line) {
  auto key = lower(parts[0]);
  if (key == "race") {
    unit.racestr = parts[1];
    unit.line = line;
  } else if (key == "count") {
    unit.count = number<int>(parts[1]);
  } else if (key == "level") {
    unit.level = number<int>(parts[1]);
  } else if (key == "item") {
    SpawnUnit::Item item{.line = line};
    eachProperty(parts, [&](auto& name, auto value) {
      if (name == "type") item.type = constant<ItemType>(value());
      if (name == "strengthen") item.strengthen = number<uint8_t>(value());
      if (name == "grade") item.optionSlotNum = constant<OptionSlotNum>(value());
    });
    unit.itemlist.add(item);
  } else if (key == "skill") {
    SpawnUnit::Skill skill{.line = line};
    eachProperty(parts, [&](auto& name, auto value) {
      if (name == "type") skill.type = number<int>(value());
      if (name == "level") skill.level = number<int>(value());
    });
    unit.skilllist.add(skill);
  } else {
    // An unknown key doesn't stop the parser, so that validateTeam() can report it along with its
    // other messages.
    unit.unknown.add({Text(parts[0]), line});
  }
}

}  // namespace

List<SpawnUnit> BalanceTextParser::Read(std::string_view text, std::string_view name) {
  List<SpawnUnit> units = empty;
  int number = 0;
  if (constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF"; text.starts_with(byteOrderMark))
    text.remove_prefix(byteOrderMark.size());
  for (auto raw : split(text, "\n")) {
    ++number;
    if (raw.ends_with('\r')) raw.remove_suffix(1);
    if (raw == "break") break;
    auto line = DeleteSpacing(std::string(raw));
    if (line == "//") {
      units.add({});
      continue;
    }
    auto parts = split(line, ",");
    // read() uses parts[1], so a line without a comma must not reach it. Blank lines end here too,
    // without creating an entry.
    if (parts.size() < 2) continue;
    // The first entry needs no "//" before it. A "//" at the very end leaves an entry without a
    // race, which gets no units.
    if (units.isEmpty()) units.add({});
    try {
      read(units.last(), parts, number);
    } catch (const Error& wrong) {
      throw Error(format("{0}:{1}: {2}", name, number, wrong.message()));
    }
  }
  return units;
}

List<SpawnUnit> BalanceTextParser::ReadFile(const std::string& path) {
  auto bytes = FileSystemDataProvider::loadFile(path);
  return Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, path);
}

List<Text> validateTeam(const List<SpawnUnit>& team, std::string_view name) {
  List<Text> errors = empty;
  for (auto& unit : team) {
    auto addError = [&](int line, const std::string& what) { errors.add(format("{0}:{1}: {2}", name, line, what)); };
    for (auto& [key, line] : unit.unknown) addError(line, format("unknown key \"{0}\"", key));
    if (unit.racestr.isEmpty()) continue;
    for (auto& item : unit.itemlist)
      if (!Data::GetItemData(item.type)) addError(item.line, format("unknown item {0}", item.type));
    auto race = Data::row<ChrTable>(RaceType(unit.racestr));
    if (!race) {
      addError(unit.line, "unknown race " + unit.racestr.str());
      continue;
    }
    for (auto& skill : unit.skilllist) {
      // Level 1 serves to test whether the race has the skill at all; the requested level is only
      // checked for its range.
      if (!Data::table<SkillTable>()->GetSkillByLevel(race->GetSkillId(), skill.type, 1))
        addError(skill.line, format("{0} has no skill {1}", unit.racestr, skill.type));
      // TeamBattle stores the level in a uint8_t, where 256 would turn into 0.
      if (skill.level < 0 || skill.level > 255)
        addError(skill.line, format("a skill can't have the level {0}", skill.level));
    }
    if (unit.skilllist.isEmpty() && !Data::table<SkillTable>()->GetSkillByLevel(race->GetSkillId(), 0, 1))
      addError(unit.line, unit.racestr.str() + " has no skill to fight with");
  }
  if (!team.any([](auto& unit) { return !unit.racestr.isEmpty() && unit.count > 0; }))
    errors.add(format("{0}: the team is empty", name));
  return errors;
}

// --- BalanceGrid

void BalanceGrid::Init(const Vector3& startpos) {
  currentPos_ = startpos;
  direction_ = Vector3::forward;
  currentDirCount_ = maxDirCount_ = 1;
  dirChangeCount_ = 0;
  isFirst_ = true;
}

// Walks in straight runs with a quarter turn after each, and makes the runs one step longer after
// every second turn: 1, 1, 2, 2, 3, 3 steps. From 0,0,0 with a forward of 0,0,1 and distances of
// 3, the first x,z pairs are 0,0, then 0,3, then 3,3, then 3,0 and 3,-3. The first call after
// Init() returns the start itself.
Vector3 BalanceGrid::GetPos() {
  if (std::exchange(isFirst_, false)) return currentPos_;
  if (currentDirCount_ < 1) {
    // Turning a zero vector would leave it zero and the position would never move, so a grid
    // without a direction takes forward.
    direction_ = direction_ == Vector3() ? Vector3::forward : Vector3{direction_.z, 0, -direction_.x};
    if (++dirChangeCount_ > 1) {
      ++maxDirCount_;
      dirChangeCount_ = 0;
    }
    currentDirCount_ = maxDirCount_;
  }
  --currentDirCount_;
  return currentPos_ += direction_ * (direction_.x != 0 ? width : height);
}

}  // namespace KelvoBattleLib
