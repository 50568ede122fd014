#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Entity as bytes: its kind, then what Entity::sync writes.
struct EntitySnapshot : Record {
  Bytes buf;
  EntitySnapshot() = default;
  explicit EntitySnapshot(Bytes bytes) : buf(std::move(bytes)) {}
  FIELDS(buf)
};

// Command as bytes, beside its kind.
struct CmdSnapshot : Record {
  int type = 0;  // a CmdTypes
  Bytes buf;
  CmdSnapshot() = default;
  CmdSnapshot(int kind, Bytes bytes) : type(kind), buf(std::move(bytes)) {}
  FIELDS(type, buf)
};

// A running battle, for who enters it late.
struct BattleSnapshot : Record {
  int64_t starttick = 0;
  int64_t pauseUntil = 0;  // below 0: without end
  float timeScale = 0;
  List<Ref<CmdSnapshot>> cmds = empty;
  List<Ref<EntitySnapshot>> entities = empty;
  FIELDS(starttick, pauseUntil, timeScale, cmds, entities)
};

}  // namespace KelvoBattleLib
