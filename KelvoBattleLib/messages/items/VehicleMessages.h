#pragma once
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {

struct MaterialSchema;
struct RewardInfo;
struct VehicleSchema;

struct ChangeVehicle : Request<317> {
  uint64_t vehicleId = 0;  // 0 for none
  FIELDS(vehicleId)

  struct Result : Reply<1098> {
    uint64_t vehicleId = 0;
    FIELDS(vehicleId)
  };
};

struct RideVehicle : Request<318> {
  uint64_t vehicleId = 0;  // 0 to dismount
  FIELDS(vehicleId)

  // Tells everybody around; the rider's client hasn't waited for it.
  struct Result : Push<1099> {
    uint64_t monsterUid = 0;
    Text vehicleType;  // absent: on foot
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
  List<uint64_t> itemUids;  // fed to it, as are the materials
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
    uint64_t mailId = 0;  // not 0 when the reward went to the mailbox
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
