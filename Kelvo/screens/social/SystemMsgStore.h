#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"

namespace KelvoBattleLib {
struct GainExpInfo;
struct ItemSchema;
struct MaterialSchema;
struct PetSchema;
struct TeamUniqueElementSchemaBase;
struct VehicleSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The system log of the chat. What servers send is of the same kind as these, which are made here.
class SystemMsgStore : public Module<SystemMsgStore> {
 public:
  virtual void Add(Ref<SystemMsgBase> entry) = 0;
};

struct LocalEnterBattleStateLog : SystemMsg<LocalEnterBattleStateLog> {
  Text fieldId;
  FIELDS(fieldId)
};
struct LocalGetExpLog : SystemMsg<LocalGetExpLog> {
  Ref<GainExpInfo> expGain;
  FIELDS(expGain)
};
struct LocalGetItemLog : SystemMsg<LocalGetItemLog> {
  Ref<ItemSchema> item;
  Ref<TeamUniqueElementSchemaBase> feededTo;  // the pet or vehicle that ate it
  FIELDS()
};
struct LocalGetMaterialLog : SystemMsg<LocalGetMaterialLog> {
  Ref<MaterialSchema> mat;
  FIELDS(mat)
};
struct LocalGetPetLog : SystemMsg<LocalGetPetLog> {
  Ref<PetSchema> Pet;
  FIELDS(Pet)
};
struct LocalGetVehicleLog : SystemMsg<LocalGetVehicleLog> {
  Ref<VehicleSchema> Vehicle;
  FIELDS(Vehicle)
};
struct LocalPvpLog : SystemMsg<LocalPvpLog> {
  Ref<AvatarGuildSchema> killer, victim;
  FIELDS()
};

}  // namespace Kelvo
