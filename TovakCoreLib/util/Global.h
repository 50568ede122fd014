#pragma once

namespace TovakCoreLib {

namespace Global {

// A battle entity with more errors is removed from the battle. Below 1, there is no limit.
inline int MaxEntityErrorCount = 10;
inline constexpr int GuildChatDBSaveCount = 3;
inline constexpr int MaxUserPerServer = 3000;
inline constexpr int MaxPacketSize = 20480;
inline constexpr int DefaultMaxUserPerField = 60;
inline constexpr int InfinityTick = -1;
inline constexpr int NullChannelNumber = -1;

constexpr float CalcRatio(float val, float max) { return val / max; }
constexpr float MultRatio(float val, float ratio) { return val * ratio; }

constexpr bool checkType(int srcType, int tarType) { return (srcType & tarType) == tarType; }
constexpr bool checkTypeOr(int srcType, int tarType) { return (srcType & tarType) > 0; }  // ignores the sign bit
constexpr bool isFlagSet(int value, int check) { return (value & check) != 0; }
constexpr bool isFlatSet(int value, int check) { return isFlagSet(value, check); }

}  // namespace Global

// Maximum lengths of texts that players enter, in UTF-16 units.
namespace TextLength {

inline constexpr int TeamName = 12;
inline constexpr int PetName = 12;
inline constexpr int GuildName = 12;
inline constexpr int GuildNotice = 70;
inline constexpr int GuildChat = 70;
inline constexpr int Chat = 70;

}  // namespace TextLength
}  // namespace TovakCoreLib
