/*
 * Holds the records of owned pets and vehicles. Both extend the same base with an id and a team,
 * start at level 1, and keep their flags as bits in an int.
 */
#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

// Values are single bits, so they can be combined: a locked and rebought pet has 2 + 4 = 6.
ENUM(PetVehicleFlag, None, Locked = 2, Rebought = 4);

struct PetSchema : TeamUniqueElementSchemaBase {
  PetSchema() = default;
  // Takes the kind by value and moves it, so a temporary isn't copied.
  PetSchema(uint64_t id, uint64_t team, Text kind) : TeamUniqueElementSchemaBase(id, team), type(std::move(kind)) {}

  Text type;
  int level = 1;
  IfSet<int> exp;
  IfSet<uint32_t> searchEndTime;  // 0 while it isn't searching
  Text customName;
  IfSet<uint32_t> periodEndTime;
  IfSet<int> flag;  // bits of PetVehicleFlag
  FIELDS(base<TeamUniqueElementSchemaBase>(this), type, level, exp, searchEndTime, customName, periodEndTime, flag)
};

struct VehicleSchema : TeamUniqueElementSchemaBase {
  VehicleSchema() = default;
  VehicleSchema(uint64_t id, uint64_t team, Text kind) : TeamUniqueElementSchemaBase(id, team), type(std::move(kind)) {}

  Text type;
  IfSet<float> fatigue;
  IfSet<int> grade;
  IfSet<int64_t> lastUpdateTick;
  IfSet<uint32_t> periodEndTime;
  int level = 1;
  IfSet<int> exp;
  IfSet<int> flag;  // bits of PetVehicleFlag
  FIELDS(base<TeamUniqueElementSchemaBase>(this), type, fatigue, grade, lastUpdateTick, periodEndTime, level, exp, flag)
};

// When a pet comes back from its search.
struct SearchEndTime : Record {
  uint64_t petId = 0;
  uint32_t searchEndTime = 0;
  FIELDS(petId, searchEndTime)
};

}  // namespace KelvoBattleLib
