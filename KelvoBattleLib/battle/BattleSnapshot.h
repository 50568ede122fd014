#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Serialized entity: its type, then what Entity::sync writes.
struct EntitySnapshot : Record {
  Bytes buf;
  EntitySnapshot() = default;
  explicit EntitySnapshot(Bytes bytes) : buf(std::move(bytes)) {}
  FIELDS(buf)
};

// Serialized command with its type.
struct CmdSnapshot : Record {
  int type = 0;  // a CmdTypes value
  Bytes buf;
  CmdSnapshot() = default;
  CmdSnapshot(int kind, Bytes bytes) : type(kind), buf(std::move(bytes)) {}
  FIELDS(type, buf)
};

// State of a running battle, for players who join late.
struct BattleSnapshot : Record {
  int64_t starttick = 0;
  int64_t pauseUntil = 0;  // below 0: paused without a time limit
  float timeScale = 0;
  List<Ref<CmdSnapshot>> cmds = empty;
  List<Ref<EntitySnapshot>> entities = empty;
  FIELDS(starttick, pauseUntil, timeScale, cmds, entities)
};

}  // namespace KelvoBattleLib
