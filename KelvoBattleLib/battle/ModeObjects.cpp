/*
 * Computes the state of the mode objects from start values and passes events on to their proxies.
 * Storm and DropBox derive the elapsed time anew in each update and let countIntervals() decide
 * whether to call Damage(), so uneven frames don't add up to an error. They differ in their clock:
 * the storm uses the device's, the box the battle time. The tower only counts, starting from the
 * number in its table.
 */
#include "KelvoBattleLib/battle/ModeObjects.h"

#include <algorithm>

#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

// Returns true if another damage interval has passed since the last call.
static bool countIntervals(float seconds, int& count) {
  // The fraction is cut off: with an interval of 3 s, 2.9 s give 0 and 5.9 s give 1.
  int passed = toInt(seconds / Data::table<ShowDownSingleTable>()->StormDamageInterval);
  // Several intervals passed at once give a single true, since only the change of the count
  // matters.
  return std::exchange(count, passed) != passed;
}

Storm::Storm(IStormProxy* proxy, BattleWorld& world, int64_t spawnedTime, float radius, float reduceSpeed)
    : FieldObject(world), spawnedTime_(spawnedTime), initRadius_(radius), reduceSpeed_(reduceSpeed) {
  uid_ = Uid::genMon(EntityIdFlag::Etc);
  setProxy(proxy);
}

// With a radius of 100 and a speed of 2, 10 s leave 80. The limit keeps the radius from going
// negative after 50 s.
float Storm::CalcRadius() const { return std::max(initRadius_ - GetElapsedTime() * reduceSpeed_, 0.f); }
float Storm::GetElapsedTime() const { return TimeUtil::GetElapsedSeconds(spawnedTime_); }

void Storm::Damage() {
  if (auto* proxy = getProxy<IStormProxy>()) proxy->Damage();
}

void Storm::update(float, int64_t) {
  if (countIntervals(GetElapsedTime(), count_)) Damage();
}

void Storm::sync(ISynchronizer& s) {
  Entity::sync(s);
  // A reader can compute the radius from these values alone. The interval count isn't stored, so
  // it begins at 0 there.
  s.all("_uid, _initRadius, _reduceSpeed, _spawnedTime", uid_, initRadius_, reduceSpeed_, spawnedTime_);
}

DropBox::DropBox(IDropBoxProxy* proxy, BattleWorld& world, float radius) : FieldObject(world), radius_(radius) {
  uid_ = Uid::genMon(EntityIdFlag::Etc);
  setProxy(proxy);
}

void DropBox::Damage() {
  if (auto* proxy = getProxy<IDropBoxProxy>()) proxy->Damage();
}

void DropBox::update(float, int64_t now) {
  // The start is the first frame, not the construction. It isn't synced either, so a copy counts
  // from its own first frame.
  if (spawnedTime_ == 0) spawnedTime_ = now;
  if (countIntervals(TimeUtil::TickToSeconds(now - spawnedTime_), count_)) Damage();
}

void DropBox::sync(ISynchronizer& s) {
  Entity::sync(s);
  s.all("_uid, _radius", uid_, radius_);
}

// The count is looked up by type_, which works only because type_ is declared, and so initialized,
// before remainCount_.
SkyLightTower::SkyLightTower(ISkyLightTowerProxy* proxy, BattleWorld& world, Text type)
    : FieldObject(world), type_(std::move(type)), remainCount_(fullCount()) {
  uid_ = Uid::genMon(EntityIdFlag::Etc);
  setProxy(proxy);
}

int SkyLightTower::fullCount() const { return Data::table<GuildBattleFieldTable>()->GetSkyLightTower(type_)->count; }

float SkyLightTower::GetRemainRate() const { return float(remainCount_) / float(fullCount()); }

// Captures beyond the last one leave the count at 0.
void SkyLightTower::OnCaptured() { remainCount_ = std::max(remainCount_ - 1, 0); }

void SkyLightTower::SetRemainCount(int remainCount) {
  // Takes the count as given, without limits, and notifies the proxy even if nothing has changed.
  remainCount_ = remainCount;
  if (auto* proxy = getProxy<ISkyLightTowerProxy>()) proxy->OnRemainCountChanged();
}

void SkyLightTower::sync(ISynchronizer& s) {
  Entity::sync(s);
  s.all("_uid, _type, _remainCount", uid_, type_, remainCount_);
}

}  // namespace KelvoBattleLib
