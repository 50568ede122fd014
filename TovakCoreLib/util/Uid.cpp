#include "TovakCoreLib/util/Uid.h"

#include <atomic>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

namespace {

std::atomic<uint32_t> sequence = 0;  // continues at 0 after an overflow
std::atomic<uint8_t> gameServer = 0;

int32_t nextSequence() { return int32_t((sequence.fetch_add(1) + 1) % uint32_t(Uid::seqMax)); }

uint64_t assemble(int32_t seq, IDType type, int32_t flags, const DateTime& time) {
  // only six bits of the year fit
  uint32_t packed = uint32_t(time.year()) << 26 | time.month() << 22 | time.day() << 17 | time.hour() << 12 |
                    time.minute() << 6 | time.second();
  return uint64_t(int64_t(seq)) | uint64_t(type) << 23 | uint64_t(flags) << 25 | uint64_t(packed) << 32;
}

DateTime fixedDay() { return DateTime(2018, 1, 1); }

}  // namespace

void Uid::init(uint8_t gameSvrIdx) { gameServer = gameSvrIdx; }
void Uid::resetSeq() { sequence = 0; }

uint64_t Uid::genUnique(const DateTime& now) { return assemble(nextSequence(), IDType::Unique, gameServer, now); }
uint64_t Uid::genMon(EntityIdFlag flags, const DateTime& now) {
  return assemble(nextSequence(), IDType::Entity, int32_t(flags), now);
}
uint64_t Uid::genSpawn(EntityIdFlag flags) { return genMon(flags, fixedDay()); }
uint64_t Uid::genNpc(const Text& sid) {
  if (sid.isAbsent()) throwNull("sid");
  return assemble(getDeterministicHashCode(sid) % seqMax, IDType::Entity, int32_t(EntityIdFlag::Npc), fixedDay());
}
uint64_t Uid::genDynamicContentsId(ContentIdFlag flags, const DateTime& now) {
  return assemble(nextSequence(), IDType::Content, int32_t(flags), now);
}

DateTime Uid::getTime(uint64_t uid) {
  int32_t bit = 64;
  int year = 1984 + getMasked(uid, bit, 58);
  int month = getMasked(uid, bit, 54);
  int day = getMasked(uid, bit, 49);
  int hour = getMasked(uid, bit, 44);
  int minute = getMasked(uid, bit, 38);
  int second = getMasked(uid, bit, 32);
  return DateTime(year, month, day, hour, minute, second, DateKind::Local);
}

int32_t Uid::getMasked(uint64_t id, int32_t& maxBit, int32_t minBit) {
  uint64_t upper = ~uint64_t(0) >> ((64 - maxBit) & 63);
  maxBit = minBit;
  return int32_t((id & upper) >> (minBit & 63));
}

int32_t Uid::getDeterministicHashCode(std::string_view text, uint32_t seed) {
  uint32_t hashes[] = {seed, seed};  // for even and odd positions
  int place = 0;
  for (char16_t unit : toUtf16(text)) {
    auto& hash = hashes[place++ % 2];
    hash = hash * 33 ^ unit;
  }
  return int32_t(hashes[0] + hashes[1] * 1566083941);
}

}  // namespace TovakCoreLib
