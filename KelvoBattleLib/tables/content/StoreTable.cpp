/*
 * Loads store offers, indexes them by menu and returns those on sale. OnPostLoadData fills
 * listByMenu_, which the menu and guild searches read, while findBy goes through the whole table.
 * These searches pass their candidates to onSale, which keeps the rows whose period includes the
 * present moment and which match the caller's condition. CheckTableError logs offers that refer to
 * missing rewards, events or recipes.
 */
#include "KelvoBattleLib/tables/content/StoreTable.h"

#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

TABLES(StoreTable)

void StoreData::sync(ISynchronizer& s) {
  ISynchronizer::visitLists(s, *this);
  // The raw table has no order column, so the line number takes its place; other forms carry the
  // value as a field.
  if (s.reading() && s.lists() == ISynchronizer::Lists::Columns) order = Cells::of(s).lineNumber();
}

bool StoreData::IsActivated(const DateTime& now) const {
  // A default periodEnd means that the offer has no end.
  return periodStart <= now && (periodEnd == DateTime() || now <= periodEnd);
}

bool StoreData::checkByBuildStage(const Text& buildStage) const {
  // The filter applies only if both the offer and the caller name a stage.
  return buildStageFilters.isEmpty() || buildStage.isEmpty() || buildStageFilters.contains(buildStage);
}

bool StoreData::showPackageResultEff() const {
  return menu.contains(StoreMenuCategory::Package) && category != StoreCategory::ContentOpen;
}

void StoreTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  listByMenu_ = empty;
  for (auto [id, row] : GetAll())
    for (auto menu : row->menu) {
      auto& goods = listByMenu_.getOrAdd(menu);
      // Adds the row only once if it lists a menu twice.
      if (goods.isEmpty() || goods.last() != row.get()) goods.add(row.get());
    }
}

static StoreTable::Goods onSale(StoreTable::Goods goods, FunctionRef<bool(const StoreData&)> match) {
  // Read once, so that all rows are judged by the same moment.
  auto now = TimeUtil::ConvertToDateTime(TimeUtil::NowTicks()).clock();
  StoreTable::Goods found = empty;
  for (auto& row : goods)
    if (row->IsActivated(now) && match(*row)) found.add(row);
  return found;
}

StoreTable::Goods StoreTable::findBy(FunctionRef<bool(const StoreData&)> match) const {
  Goods all = empty;
  for (auto [id, row] : GetAll()) all.add(row.get());
  return onSale(all, match);
}
StoreTable::Goods StoreTable::findByMenuCategory(StoreMenuCategory menu, const Text& buildStage) const {
  return onSale(listByMenu_.get(menu), [&](auto& row) { return row.checkByBuildStage(buildStage); });
}
StoreTable::Goods StoreTable::findGuildStore(int level) const {
  // The castle store passes -1 and so gets the offers of level 0 as well, but not those of other
  // guild levels.
  return onSale(listByMenu_.get(StoreMenuCategory::Guild),
                [&](auto& row) { return row.guildLevel == level || row.guildLevel == 0; });
}

// Returns which column is invalid if rewardId1 doesn't exist, and an empty text otherwise.
static std::string_view findError(const StoreData& row) {
  auto id = lower(row.rewardId1);
  // An id only needs to contain the event's name, whatever its own letter case: My_PremiumPass_3
  // counts as a premium pass.
  auto names = [&](std::string_view event) { return id.find(event) != id.npos; };
  switch (row.category) {
    case StoreCategory::SystemSupport:
      return SystemSupport::getSupportType(id) == SystemSupport::SupportType::None ? "rewardId1(SystemSupport)" : "";
    case StoreCategory::ContentOpen:
      using namespace EventDataTypeString;
      return names(StarterPack) || names(LevelCheckAchievement) || names(PremiumPass) ? "" : "rewardId1(ContentOpen)";
    default:
      return Data::row<RewardTable>(row.rewardId1) ? "" : "rewardId1";
  }
}

bool StoreTable::CheckTableError() {
  auto invalid = [](const StoreData& row, std::string_view what, const Text& value) {
    Logger::error(format("[StoreTable] {0}'s {1} is invalid {2}", row.id, what, value));
  };
  // Goes on after an error, so one run logs the problems of all rows.
  for (auto [id, row] : GetAll()) {
    if (row->menu.isAbsent()) Logger::error("[StoreTable] " + id + " menu is empty");
    if (row->category == StoreCategory::CraftRecipe && !Data::row<CraftTable>(row->itemType))
      Logger::error(format("[StoreTable] {0} is craftrecipe for {1}, but no craftdata", id, row->itemType));
    // An empty reward id isn't an error; only filled ones are looked up.
    if (!row->rewardId1.isEmpty())
      if (auto error = findError(*row); !error.empty()) invalid(*row, error, row->rewardId1);
    if (!row->rewardId2.isEmpty() && !Data::row<RewardTable>(row->rewardId2))
      invalid(*row, "rewardId2", row->rewardId2);
  }
  // The result comes from the base class; the loop above reports through the log alone.
  return DataTable::CheckTableError();
}

}  // namespace KelvoBattleLib
