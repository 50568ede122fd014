#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
struct FamilySchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Notices to the player within the game, which lead to a window.
class IngamePushManager : public Module<IngamePushManager> {
 public:
  ENUM(PushType, Guild_JoinConfirm, Guild_JoinDeny, Guild_Ban, Guild_Destroy, Guild_RaidOpen, Guild_RaidSuccess,
       Guild_RaidFail, Guild_BattleOpen, Guild_SiegeOpen, Guild_ExpDungeonOpen, Guild_ExpDungeonClose,
       Achievement_Complete = 100, Mission_Complete = 200, Mail_Receive = 300, Character_SkillPointAvailable = 400,
       Character_UnlockSkillSlot, Collection_FullImprintable = 500, Friend_Requested = 600, Friend_Accepted,
       Friend_Broken, Friend_RequestSent, Friend_Request_Refuse, Friend_Request_Refused, Friend_Request_Cancel,
       Propose_Requested = 700, Propose_Accepted, Propose_Refuse, Propose_RequestSent, Adopt_Spouse_Requested,
       Adopt_Spouse_Accepted, Adopt_Child_Accepted, Adopt_Child_Refuse, Adopt_Child_Request_Refuse,
       Family_MyMarriageFamily_Broken, Family_ParentFamily_Divorced, Family_ParentFamily_Expelled, Family_Destroy,
       Family_Leave, Family_Leave_Member);
  virtual void Push(PushType type, Ref<Record> about = nullptr) = 0;
  virtual void PushFamilyRequest(PushType, const Ref<FamilySchema>& /*request*/, const Text& /*teamName*/) {}
  virtual void PushFamilyMemberNotifyRequest(PushType, const Ref<FamilyMemberInfo>& /*member*/,
                                             const Text& /*teamName*/) {}
};

}  // namespace Kelvo
