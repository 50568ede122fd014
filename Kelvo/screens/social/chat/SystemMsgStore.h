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

// An event of the log, with the words for it.
struct SystemMsgContainer : Object {
  Ref<SystemMsgBase> msg;
  uint32_t Time = 0;  // Unix seconds
  Ptr<const SystemMsgBuilder> builder;

  Text BuildString() const;  // none when the game has no text for it
  void OnClick() const;
};

// The latest events.
template <class T>
class SystemMsgLog : public Module<T> {
 public:
  Event<const Ref<SystemMsgContainer>&> onLogAdded;

  void Add(const Ref<SystemMsgBase>& msg, uint32_t time = 0);  // 0 for now; drops what nobody has words for
  int GetCount() const { return logs_.Count(); }
  Ref<SystemMsgContainer> GetAt(int idx) const { return logs_.GetAt02(idx); }  // the oldest first
  void OnClear() { logs_.Clear(); }

  Routine Init() override { co_return; }
  void OnLogOut() override { OnClear(); }

 private:
  ChatHistoryList<Ref<SystemMsgContainer>> logs_;
};

// Log of what happened in the world, and to the player. What servers send is of the same kind as the entries below,
// which are made here.
class SystemMsgStore : public SystemMsgLog<SystemMsgStore> {};

// Whom he killed, and who killed him.
class PvpSystemMsgStore : public SystemMsgLog<PvpSystemMsgStore> {
 public:
  void refresh();  // the character keeps the list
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
