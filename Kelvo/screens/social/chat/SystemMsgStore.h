#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/people/ChatHistoryList.h"

namespace KelvoBattleLib {
struct GainExpInfo;
struct TeamUniqueElementSchemaBase;
}  // namespace KelvoBattleLib

namespace Kelvo {

struct SystemMsgBuilder;

// An event in the log, with the builder of its text.
struct SystemMsgContainer : Object {
  Ref<SystemMsgBase> msg;
  uint32_t Time = 0;  // Unix seconds
  Ptr<const SystemMsgBuilder> builder;

  Text BuildString() const;  // absent if there is no text for the event
  void OnClick() const;
};

// Base of the logs, which keep the latest events.
template <class T>
class SystemMsgLog : public Module<T> {
 public:
  Event<const Ref<SystemMsgContainer>&> onLogAdded;

  void Add(const Ref<SystemMsgBase>& msg, uint32_t time = 0);  // 0 stands for now; ignores events without a builder
  int GetCount() const { return logs_.Count(); }
  Ref<SystemMsgContainer> GetAt(int idx) const { return logs_.GetAt02(idx); }  // oldest first
  void OnClear() { logs_.Clear(); }

  Routine Init() override { co_return; }
  void OnLogOut() override { OnClear(); }

 private:
  ChatHistoryList<Ref<SystemMsgContainer>> logs_;
};

// Log of events in the world, and of the player's own. The server sends records of the same kind as those below, which
// the client creates itself.
class SystemMsgStore : public SystemMsgLog<SystemMsgStore> {};

// Log of the players whom the player killed, and of those who killed him.
class PvpSystemMsgStore : public SystemMsgLog<PvpSystemMsgStore> {
 public:
  void refresh();  // reads the list again, which is stored with the character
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
  Ref<TeamUniqueElementSchemaBase> feededTo;  // the pet or vehicle to which it was fed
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
