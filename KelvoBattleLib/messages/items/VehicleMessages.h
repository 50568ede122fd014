#pragma once
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {

struct MaterialSchema;
struct RewardInfo;
struct VehicleSchema;

struct ChangeVehicle : Request<317> {
  uint64_t vehicleId = 0;  // 0 for no vehicle
  FIELDS(vehicleId)

  struct Result : Reply<1098> {
    uint64_t vehicleId = 0;
    FIELDS(vehicleId)
  };
};

struct RideVehicle : Request<318> {
  uint64_t vehicleId = 0;  // 0 to dismount
  FIELDS(vehicleId)

  // Sent to all players nearby. The client of the rider doesn't wait for it.
  struct Result : Push<1099> {
    uint64_t monsterUid = 0;
    Text vehicleType;  // absent when the unit has dismounted
    FIELDS(monsterUid, vehicleType)
  };
};

struct LockVehicle : Request<1482> {
  uint64_t id = 0;
  bool islocked = false;
  FIELDS(id, islocked)

  struct Result : Reply<1485> {
    bool islocked = false;
    FIELDS(islocked)
  };
};

struct LevelUpVehicle : Request<1319> {
  uint64_t vehicleId = 0;
  List<uint64_t> itemUids;  // items to feed to the vehicle, like the materials
  List<Ref<MaterialSchema>> materials;
  FIELDS(vehicleId, itemUids, materials)

  struct Result : Reply<1320> {
    Ref<VehicleSchema> vehicle;
    FIELDS(vehicle)
  };
};

struct CombineVehicle : Request<1247> {
  List<uint64_t> materialVehicles;
  FIELDS(materialVehicles)

  struct Result : Reply<1248> {
    int successCount = 0;
    Ref<RewardInfo> reward;
    uint64_t mailId = 0;  // 0 unless the reward was sent by mail
    FIELDS(successCount, reward, mailId)
  };
};

struct SellVehicle : Request<319> {
  List<uint64_t> vehicleId;
  FIELDS(vehicleId)

  struct Result : Reply<1100> {
    FIELDS()
  };
};

}  // namespace KelvoBattleLib
