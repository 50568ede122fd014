#pragma once
#include <cstdint>
#include <string_view>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

ENUM(IDType, Unique, Entity, Content);

// The kind of a battle entity, as flags in its Uid.
ENUM(EntityIdFlag, PC = 0, Boss = 1, AI = 2, BossMark = 4, Etc = 8, Shop = 0x10, TempObject = 0x20, Npc = 0x40);
constexpr EntityIdFlag operator|(EntityIdFlag a, EntityIdFlag b) { return EntityIdFlag(int32_t(a) | int32_t(b)); }

ENUM(ContentIdFlag, BattleState = 1, CastleState = 2, GuildPvP = 4, Fieldguide = 8, ShowDownSingle = 0x10);

// The 64-bit ids of units, items, pets, mails, news and everything else. Client and server create and read them the
// same way.
//
//   bits 0-22   sequence: a counter, or for NPCs a hash of their string id
//        23-24  IDType
//        25-32  flags, or the index of the game server
//        32-63  local time of creation: second 6 bits, minute 6, hour 5, day 5, month 4, year 6
//
// All parts are combined with OR. A negative sequence is sign-extended, so it sets all bits from 23 on. Many NPC ids
// are like that; their time can't be read.
class Uid {
 public:
  static constexpr int32_t seqMax = 0x800000;

  // Ids that are never generated.
  static constexpr uint64_t CHAOSTEST = 100'000'000'000'000;  // the gate of a chaos dungeon's test battle
  static constexpr uint64_t TESTPLAYERID = CHAOSTEST + 1;
  static constexpr uint64_t TEMPLICENSE = CHAOSTEST + 2;  // a dating profile that is only being previewed

  // Sides in a fight that no player leads.
  static constexpr uint64_t npcalliesTeamFlag = 0;
  static constexpr uint64_t monstersTeamFlag = 1;

  static void init(uint8_t gameSvrIdx);
  static void resetSeq();

  static uint64_t genUnique(const DateTime& now = localNow());
  static uint64_t testitem() { return genUnique(); }  // for items that are created for tests
  static uint64_t genMon(EntityIdFlag flags, const DateTime& now = localNow());
  // For ids that spawn points store. Their date is always the same.
  static uint64_t genSpawn(EntityIdFlag flags);
  // Returns the same id for the same NPC.
  static uint64_t genNpc(const Text& sid);
  static uint64_t genDynamicContentsId(ContentIdFlag flags, const DateTime& now = localNow());
  static constexpr uint64_t genStaticContentsId(ContentIdFlag flags) {
    return uint64_t(IDType::Content) << 23 | uint64_t(flags) << 25;
  }

  static constexpr bool isBoss(uint64_t uid) { return has(uid, EntityIdFlag::Boss); }
  static constexpr bool isAI(uint64_t uid) { return has(uid, EntityIdFlag::AI); }
  // Returns the local time of creation. Throws if the id doesn't contain one.
  static DateTime getTime(uint64_t uid);
  // Returns the bits from minBit up to, but not including, maxBit, and then sets maxBit to minBit. Repeated calls read
  // the parts of an id from the top down.
  static int32_t getMasked(uint64_t id, int32_t& maxBit, int32_t minBit);

  // Returns a hash that is the same on every device and in every run. Stored data contains hashes that were computed in
  // the same way with another seed.
  static int32_t getDeterministicHashCode(std::string_view text, uint32_t seed = 352654597);

 private:
  static constexpr bool has(uint64_t uid, EntityIdFlag flag) {
    return (uid >> 23 & 3) != uint64_t(IDType::Unique) && (uid >> 25 & uint64_t(flag));
  }
};

// Ids of content states of which there is only one.
struct ContentsIds {
  static constexpr uint64_t CastleState = Uid::genStaticContentsId(ContentIdFlag::CastleState);
  static constexpr uint64_t GuildPvP = Uid::genStaticContentsId(ContentIdFlag::GuildPvP);
  static constexpr uint64_t FieldguideState = Uid::genStaticContentsId(ContentIdFlag::Fieldguide);
  static constexpr uint64_t ShowDownSingle = Uid::genStaticContentsId(ContentIdFlag::ShowDownSingle);
};

}  // namespace TovakCoreLib
