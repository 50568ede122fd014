/*
 * Reads and writes upgradable race bonuses whose buffs span several lines, and looks them up by
 * race and level. After loading, the rows are indexed by race, and GetMasteries only reads that
 * index.
 */
#include "KelvoBattleLib/tables/units/MasteryTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(MasteryBuf)
TABLES(MasteryTable)

Ref<const Amount> MasteryBuf::getAmount(int masteryLevel) const {
  // Level 1 is at index 0.
  if (masteryLevel > 0) return valuesByLevel.get(masteryLevel - 1);
  auto first = valuesByLevel.get(0);
  // The zero keeps the type of the first value, so a percentage buff gives 0% and not 0 points.
  return first ? first->SameType(0) : Amount::Point(0);
}

// Each buff has a line. The other columns are only filled in the first line.
void MasteryData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s.all("raceType, masteryType, icon", raceType, masteryType, icon);
  // Passes over the type and icon cells of a further line, so text in them is ignored.
  auto next = [&] {
    bool hasLine = line.nextLine();
    if (hasLine) line.skip(2);
    return hasLine;
  };
  if (!s.reading()) {
    for (int i = 0; i < buffs.size(); ++i) {
      if (i > 0) next();
      s("buff", buffs[i]);
    }
    return;
  }
  // Skips the whole row, so that its further lines aren't taken for another mastery.
  if (!isValid()) return line.skipRow();
  do {
    Ref<const MasteryBuf> buff;
    s("buff", buff);
    // A line without a buff adds nothing, but the lines after it are still read.
    if (buff) buffs.add(buff);
  } while (next());
}

Text MasteryData::MakeId(RaceType race, int masteryType) {
  return std::string(race.rtype()) + '.' + std::to_string(masteryType);
}

void MasteryData::SetId(const Text& id) {
  // Splits at the first dot, so a race name must not contain one.
  auto dot = id.view().find('.');
  if (dot == std::string_view::npos) throw Error("invalid mastery id, expected race.number");
  masteryType = parse<int>(id.view().substr(dot + 1));
  raceType = RaceType(id.view().substr(0, dot));
}

int MasteryData::getMaxLevel() const {
  int highest = 0;
  for (auto& buff : buffs) highest = std::max(highest, buff->valuesByLevel.size());
  return highest;
}

void MasteryTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  // Starts afresh, so that loading again leaves no duplicates or pointers to former rows. The
  // lists don't own the rows.
  datasByRaceType_ = empty;
  for (auto [id, row] : GetAll()) datasByRaceType_.getOrAdd(row->raceType).add(row.get());
}

List<Ptr<const MasteryData>> MasteryTable::GetMasteries(RaceType race) const { return datasByRaceType_.get(race); }

}  // namespace KelvoBattleLib
