#pragma once
#include <cstdint>
#include <string_view>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

ENUM(IDType, Unique, Entity, Content);

// Kind of a thing in the battle world, as bits of its Uid.
ENUM(EntityIdFlag, PC = 0, Boss = 1, AI = 2, BossMark = 4, Etc = 8, Shop = 0x10, TempObject = 0x20, Npc = 0x40);
constexpr EntityIdFlag operator|(EntityIdFlag a, EntityIdFlag b) { return EntityIdFlag(int32_t(a) | int32_t(b)); }

ENUM(ContentIdFlag, BattleState = 1, CastleState = 2, GuildPvP = 4, Fieldguide = 8, ShowDownSingle = 0x10);

// The 64-bit ids of everything: units, items, pets, mail, news. Client and server build and read them alike.
//
//   bits 0-22   sequence: a counter, or for NPCs a hash of their string id
//        23-24  IDType
//        25-32  flags, or the index of the game server
//        32-63  local time of creation: second 6 bits, minute 6, hour 5, day 5, month 4, year 6
//
// All parts are joined by OR. A negative sequence is widened with its sign, so it sets every bit from 23 on: many NPC
// ids look like that, and their time can't be read.
class Uid {
 public:
  static constexpr int32_t seqMax = 0x800000;

  // Ids that no generator gives.
  static constexpr uint64_t CHAOSTEST = 100'000'000'000'000;  // the gate of a chaos dungeon's test battle
  static constexpr uint64_t TESTPLAYERID = CHAOSTEST + 1;
  static constexpr uint64_t TEMPLICENSE = CHAOSTEST + 2;  // a dating profile that is only being previewed

  // Teams that no player leads.
  static constexpr uint64_t npcalliesTeamFlag = 0;
  static constexpr uint64_t monstersTeamFlag = 1;

  static void init(uint8_t gameSvrIdx);
  static void resetSeq();

  static uint64_t genUnique(const DateTime& now = localNow());
  static uint64_t testitem() { return genUnique(); }  // for an item that a test makes up
  static uint64_t genMon(EntityIdFlag flags, const DateTime& now = localNow());
  // For ids that spawn points keep: all of one day.
  static uint64_t genSpawn(EntityIdFlag flags);
  // Always the same for the same NPC.
  static uint64_t genNpc(const Text& sid);
  static uint64_t genDynamicContentsId(ContentIdFlag flags, const DateTime& now = localNow());
  static constexpr uint64_t genStaticContentsId(ContentIdFlag flags) {
    return uint64_t(IDType::Content) << 23 | uint64_t(flags) << 25;
  }

  static constexpr bool isBoss(uint64_t uid) { return has(uid, EntityIdFlag::Boss); }
  static constexpr bool isAI(uint64_t uid) { return has(uid, EntityIdFlag::AI); }
  // The local time of creation. Throws for an id that holds none.
  static DateTime getTime(uint64_t uid);
  // Reads an id's parts from the top down: the bits from minBit up to maxBit, which then moves down to minBit.
  static int32_t getMasked(uint64_t id, int32_t& maxBit, int32_t minBit);

  // The same on every device and in every run. Stored data holds hashes by the same formula from another seed.
  static int32_t getDeterministicHashCode(std::string_view text, uint32_t seed = 352654597);

 private:
  static constexpr bool has(uint64_t uid, EntityIdFlag flag) {
    return (uid >> 23 & 3) != uint64_t(IDType::Unique) && (uid >> 25 & uint64_t(flag));
  }
};

// States of content that exist once.
struct ContentsIds {
  static constexpr uint64_t CastleState = Uid::genStaticContentsId(ContentIdFlag::CastleState);
  static constexpr uint64_t GuildPvP = Uid::genStaticContentsId(ContentIdFlag::GuildPvP);
  static constexpr uint64_t FieldguideState = Uid::genStaticContentsId(ContentIdFlag::Fieldguide);
  static constexpr uint64_t ShowDownSingle = Uid::genStaticContentsId(ContentIdFlag::ShowDownSingle);
};

}  // namespace TovakCoreLib
