#pragma once
#include <cstdint>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Number.h"

namespace TovakCoreLib {

// The battle clock: local ticks, converted to those of the game server.
namespace GameTime {

inline constexpr float skillReadyDuration = 0.1f;
inline constexpr int64_t skillReadyTicks = 1'000'000;
inline constexpr int64_t TicksPerSec = ticksPerSecond;

constexpr int64_t SecondToTicks(int64_t sec) { return sec * TicksPerSec; }
constexpr uint32_t TicksToSecond(int64_t ticks) { return uint32_t(ticks / TicksPerSec); }
// With the same precision as the server.
constexpr float ticksToSec(int64_t ticks) { return float(double(ticks) * 1e-7); }
constexpr int64_t secToTicks(float sec) { return toLong(sec * 10'000'000.f); }

int64_t getLocalTick();
int64_t getGameTick();

// Synchronizes with the server's ticks, received in the reply to a request that was sent at sentLocalTick. They are
// assumed to be from the middle of the round trip.
void setServerTick(int64_t gametick, int64_t sentLocalTick);
void setServerTick(int64_t gametick);
void addTestLocalTick(int64_t t);  // moves the game tick back

bool isSynced();
void setSynced(bool synced);
void Logout();  // the ticks continue as before, but isSynced() returns false

}  // namespace GameTime
}  // namespace TovakCoreLib
