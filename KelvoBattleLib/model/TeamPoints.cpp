/*
 * Reads and changes the point balances of a character, which are spread over the team row, the
 * user's points and the cash row. A small table maps a point type to its error code and, for some
 * types, to a field of the team row; the other types are handled by branches. Additions and
 * payments go through setPoint, except for crystals, which have their own path because they
 * consist of bought and free parts. Changes can be recorded in a caller's log and reported to the
 * optional checkValidValue callback.
 */
#include <algorithm>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StorageRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

namespace {

struct PointKind {
  RewardType type;
  BuyItem::ResultType insufficient;
  int TeamTable::* balance = nullptr;  // set for balances of 32 bits
};
using enum BuyItem::ResultType;
// Gold, crystals and mileage have no field pointer here, so getPoint and setPoint must name them
// explicitly. A new 32-bit balance of the team row needs only a line in this table.
constexpr PointKind pointKinds[] = {
    {RewardType::Gold, InsufficientGold},
    {RewardType::Crystal, InsufficientCrystal},
    {RewardType::Mileage, InsufficientMileage},
    {RewardType::Topaz, InsufficientTopaz, &TeamTable::topaz},
    {RewardType::WarpPoint, InsufficientWarpPoint, &TeamTable::warppoint},
    {RewardType::ArenaPoint, InsufficientArenaPoint, &TeamTable::arenapoint},
    {RewardType::SkyLight, InsufficientSkyLight, &TeamTable::skylight},
};

PointKind kindOf(RewardType type) {
  auto* kind = std::ranges::find(pointKinds, type, &PointKind::type);
  // A type without an entry gets a null balance pointer and the general error code, so callers
  // needn't handle a miss.
  return kind != std::end(pointKinds) ? *kind : PointKind{type, InsufficientPoint};
}

}  // namespace

int64_t TeamInfo::getPoint(RewardType type) const {
  if (auto balance = kindOf(type).balance) return (*team).*balance;
  switch (type) {
    case RewardType::Gold:
      return team->gold;
    case RewardType::Mileage:
      return userPoints->mileage;
    case RewardType::Crystal:
      return cash->GetTotalCash(platform);
    default:
      return 0;
  }
}

void TeamInfo::setPoint(RewardType type, int64_t val, int64_t change) {
  if (auto balance = kindOf(type).balance)
    (*team).*balance = int(val);
  else if (type == RewardType::Gold)
    team->gold = val;
  else if (type == RewardType::Mileage)
    userPoints->mileage = val;
  else
    return;
  // Reached only when a balance was stored. Crystals and types without a balance have returned
  // already, so they are never reported from here.
  if (checkValidValue) checkValidValue(type, val, change);
}

void TeamInfo::addPoint(const Ref<PointElem>& change, PointLog& log) {
  // setPoint ignores crystals, so they have to be added to the free part of the cash row.
  if (change->type == RewardType::Crystal)
    addFreeCrystal(change->point);
  else
    setPoint(change->type, getPoint(change->type) + change->point, change->point);
  // The change is logged even for a type that has no balance, such as Exp.
  log.add(change);
}

void TeamInfo::addPoint(const Ref<PointElem>& change) {
  PointLog log;
  addPoint(change, log);
}

void TeamInfo::addFreeCrystal(int64_t free) {
  cash->cash_free += free;
  if (checkValidValue) checkValidValue(RewardType::Crystal, cash->cash_free, free);
}

void TeamInfo::addCashCrystal(const CashPurchaseInfo& purchased) {
  // Bought crystals are booked per platform and, unlike free ones, are not reported to
  // checkValidValue here.
  cash->AddBought(purchased.platform, purchased.crystal);
}

std::optional<CashUseInfo> TeamInfo::reducePoint(RewardType type, int64_t point, PointLog& log) {
  if (type == RewardType::Crystal) return reduceCrystal(point, log);
  auto balance = getPoint(type);
  // Checked before anything is changed, so a refused payment leaves the balance and the log as
  // they were.
  if (balance < point) throw Error(format("insufficientpoint_{0}", type));
  setPoint(type, balance - point, -point);
  log.add(make<PointElem>(type, -point));
  // Only crystals have a split between bought and free to report; other types return an empty
  // optional.
  return {};
}

CashUseInfo TeamInfo::reduceCrystal(int64_t crystal, PointLog& log) {
  if (cash->GetTotalCash(platform) < crystal) throw Error("insufficientpoint_crystal");
  auto remaining = crystal;
  CashUseInfo paid;
  // Bought crystals go first, and both calls lower remaining. Paying 52 from 50 bought and 7 free
  // takes it from 52 to 2 to 0, and the callback gets the free balance 5 with the change -52.
  paid.realCash = cash->UseRealCash(platform, remaining);
  paid.noneRealCash = cash->UseFreeCash(remaining);
  if (checkValidValue) checkValidValue(RewardType::Crystal, cash->cash_free, remaining - crystal);
  log.add(make<PointElem>(RewardType::Crystal, -crystal));
  return paid;
}

bool TeamInfo::hasPoint(const PointElem& price) const { return hasPoint(price.type, price.point); }
// A negative price is refused here, whereas the overload with an error code compares only the
// balance.
bool TeamInfo::hasPoint(RewardType type, int64_t point) const { return point >= 0 && getPoint(type) >= point; }

bool TeamInfo::hasPoint(RewardType type, int64_t point, BuyItem::ResultType& err) const {
  bool enough = getPoint(type) >= point;
  err = enough ? Ok : kindOf(type).insufficient;
  return enough;
}

int TeamInfo::getWrappingPaperPoint() const {
  auto paper = inventory->findMaterial(StorageRules::wrappingPaper);
  return paper ? paper->num : 0;
}

}  // namespace KelvoBattleLib
