/*
 * Feeds arbitrary bytes to the reader and writes again whatever it accepts. One record has members
 * of many kinds, so that a single entry point reaches most of the format.
 */
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {
namespace {

struct Small {
  bool flag = false;
  Vector3 at;
  bool isNull() const { return !flag; }
  FIELDS(flag, at)
};
struct Everything : Record {
  bool flag = false;
  int8_t tiny = 0;
  OmitIfZero<uint16_t> some;
  TeamId team;
  Text text;
  Bytes bytes;
  Segment segment;
  DateTime time;
  std::optional<Vec3> place;
  List<bool> flags;
  List<int64_t> longs;
  List<Text> texts;
  List<Vector3> path;
  List<Vec3> points;
  Set<int32_t> ids;
  Dict<uint8_t, uint8_t> small;
  // The record contains its own type in maps and in a list, which lets the input nest records up
  // to the depth limit.
  Dict<int32_t, Ref<Everything>> byId;
  Dict<Text, Ref<Everything>> byName;
  List<Ref<Everything>> parts;
  List<Small> smalls;
  Fixed<Small, 3> three;
  FIELDS(flag, tiny, some, team, text, bytes, segment, time, place, flags, longs, texts, path, points, ids, small, byId,
         byName, parts, smalls, three)
};
RECORDS(Small, Everything)

}  // namespace
}  // namespace KelvoBattleLib

// For any input, reading either throws an Error or gives a record that can be written again.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace KelvoBattleLib;
  // Only Error counts as a proper refusal. Other exceptions leave the function, which the fuzzer
  // reports as a crash.
  try {
    Everything record;
    fromBytes({data, size}, record);
    toBytes(record);
  } catch (const Error&) {
  }
  return 0;
}
