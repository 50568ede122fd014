#pragma once
#include <cstdint>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Number.h"

namespace TovakCoreLib {

// The battle clock: the local ticks, moved to those of the game server.
namespace GameTime {

inline constexpr float skillReadyDuration = 0.1f;
inline constexpr int64_t skillReadyTicks = 1'000'000;
inline constexpr int64_t TicksPerSec = ticksPerSecond;

constexpr int64_t SecondToTicks(int64_t sec) { return sec * TicksPerSec; }
constexpr uint32_t TicksToSecond(int64_t ticks) { return uint32_t(ticks / TicksPerSec); }
// In the server's precision.
constexpr float ticksToSec(int64_t ticks) { return float(double(ticks) * 1e-7); }
constexpr int64_t secToTicks(float sec) { return toLong(sec * 10'000'000.f); }

int64_t getLocalTick();
int64_t getGameTick();

// The server's ticks came as the answer to a question sent at sentLocalTick, so they belong to the middle of the way.
void setServerTick(int64_t gametick, int64_t sentLocalTick);
void setServerTick(int64_t gametick);
void addTestLocalTick(int64_t t);  // moves the game tick back

bool isSynced();
void setSynced(bool synced);
void Logout();  // the ticks go on as before, but no longer count as synchronised

}  // namespace GameTime
}  // namespace TovakCoreLib
