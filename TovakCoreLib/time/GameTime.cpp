/*
 * Derives the server's ticks from the local clock and one pair of simultaneous readings, which a
 * thread with its own clock keeps for itself. Both readings start at 0, so until they are set the
 * game tick equals the local one.
 */
#include "TovakCoreLib/time/GameTime.h"

#include "TovakCoreLib/time/ThreadClock.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace TovakCoreLib::GameTime {

namespace {

struct Sync {
  bool synced = false;
  // The time on both clocks at the same moment.
  int64_t serverTicks = 0;
  int64_t localTicks = 0;
};
Sync& sync() {
  static Sync shared;
  thread_local Sync own;
  return TimeUtil::hasThreadClock() ? own : shared;
}

}  // namespace

int64_t getLocalTick() { return TimeUtil::NowTicks(); }
int64_t getGameTick() {
  auto& clocks = sync();
  return getLocalTick() + clocks.serverTicks - clocks.localTicks;
}

// If the request was sent at 1000 and it is now 1400, server tick 5000 is paired with local tick
// 1200, so the game tick is 5200 at once.
void setServerTick(int64_t gametick, int64_t sentLocalTick) {
  sync() = {true, gametick, sentLocalTick + (getLocalTick() - sentLocalTick) / 2};
}
void setServerTick(int64_t gametick) { sync().serverTicks = gametick; }
void addTestLocalTick(int64_t t) { sync().localTicks += t; }

bool isSynced() { return sync().synced; }
void setSynced(bool value) { sync().synced = value; }
void Logout() { sync().synced = false; }

}  // namespace TovakCoreLib::GameTime
