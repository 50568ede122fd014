#include "TovakCoreLib/time/GameTime.h"

#include "TovakCoreLib/time/TimeUtil.h"

namespace TovakCoreLib::GameTime {

namespace {

bool synced = false;
// Both clocks at the same moment.
int64_t serverTicks = 0;
int64_t localTicks = 0;

}  // namespace

int64_t getLocalTick() { return TimeUtil::NowTicks(); }
int64_t getGameTick() { return getLocalTick() + serverTicks - localTicks; }

void setServerTick(int64_t gametick, int64_t sentLocalTick) {
  serverTicks = gametick;
  localTicks = sentLocalTick + (getLocalTick() - sentLocalTick) / 2;
  synced = true;
}
void setServerTick(int64_t gametick) { serverTicks = gametick; }
void addTestLocalTick(int64_t t) { localTicks += t; }

bool isSynced() { return synced; }
void setSynced(bool value) { synced = value; }
void Logout() { synced = false; }

}  // namespace TovakCoreLib::GameTime
