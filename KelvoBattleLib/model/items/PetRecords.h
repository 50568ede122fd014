#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

struct PetData;
struct VehicleData;

ENUM(PetVehicleFlag, None, Locked = 2, Rebought = 4);

// Base of pets and vehicles. Those of better grades can be exchanged for another random one ("rebuy").
struct IRebuyable : TeamUniqueElementSchemaBase {
  IRebuyable() = default;
  IRebuyable(uint64_t id, uint64_t team, Text kind) : TeamUniqueElementSchemaBase(id, team), type(std::move(kind)) {}

  Text type;  // id of the design row
  int level = 1;
  OmitIfZero<int> exp;
  OmitIfZero<uint32_t> periodEndTime;
  OmitIfZero<int> flag;  // bits of PetVehicleFlag

  // The level that all rules use, whatever the stored one is.
  int GetLevel() const { return 10; }

  void SetFlag(PetVehicleFlag f) { flag.value |= int(f); }
  void UnsetFlag(PetVehicleFlag f) { flag.value &= ~int(f); }
  bool GetFlag(PetVehicleFlag f) const { return (flag.value & int(f)) > 0; }

  bool IsRebought() const { return GetFlag(PetVehicleFlag::Rebought); }
  void SetRebought() { SetFlag(PetVehicleFlag::Rebought); }
  virtual bool IsRebuyable() const = 0;
};

struct PetSchema : IRebuyable {
  TYPE_CODE(426)
  using IRebuyable::IRebuyable;

  OmitIfZero<uint32_t> searchEndTime;  // 0 if the pet isn't searching
  Text customName;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), type, level, exp, searchEndTime, customName, periodEndTime, flag)
  void CopyFrom(const PetSchema& other);  // copies everything except the keys and the type
  friend std::string toText(const PetSchema& pet);

  Ptr<const PetData> data() const;  // null for an unknown type
  bool isBetterThan(const PetSchema& other) const;
  bool IsRebuyable() const override;

  bool isSearching() const { return searchEndTime.value != 0; }
  bool isSearchingFinished() const;
  void stopSearching() { searchEndTime = 0; }
  float calcSearch() const;  // the pet's search ability
};

struct VehicleSchema : IRebuyable {
  TYPE_CODE(437)
  using IRebuyable::IRebuyable;

  OmitIfZero<float> fatigue;
  OmitIfZero<int> grade;
  OmitIfZero<int64_t> lastUpdateTick;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), type, fatigue, grade, lastUpdateTick, periodEndTime, level, exp, flag)
  void CopyFrom(const VehicleSchema& other);
  friend std::string toText(const VehicleSchema& vehicle);

  Ptr<const VehicleData> data() const;
  bool isBetterThan(const VehicleSchema& other) const;
  bool IsRebuyable() const override;
  float maxFatigue() const;
};

// The time at which a pet returns from its search.
struct SearchEndTime : Record {
  uint64_t petId = 0;
  uint32_t searchEndTime = 0;
  FIELDS(petId, searchEndTime)
};

}  // namespace KelvoBattleLib
