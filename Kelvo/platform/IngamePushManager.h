#pragma once
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
struct FamilySchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Notices to the player within the game, which lead to a window. There is one of each kind at most. They wait in a list
// of the character, which the device keeps.
class IngamePushManager : public Module<IngamePushManager>, public ClientSaveData::HeroDependency::IHandle {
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

  struct PushData {
    PushType type{};
    Text id;     // the kind, or the number of a goal
    Text subid;  // of the other player or his family; none where there is none, and empty when read from the device
    Text data;   // for the text and the window: a name, or that of a category
    bool isSame(const PushData& other) const { return id == other.id && subid == other.subid; }
  };

  // The record that it is about, where there is one: raid, dungeon, goal, or what was won.
  virtual void Push(PushType type, Ref<Record> about = nullptr);
  virtual void PushFriend(PushType type, uint64_t id, const Text& teamName);
  virtual void PushFamilyRequest(PushType type, const Ref<FamilySchema>& request, const Text& teamName);
  virtual void PushFamilyMemberNotifyRequest(PushType type, const Ref<FamilyMemberInfo>& member, const Text& teamName);

  // Takes off notices that the player has seen elsewhere.
  void Remove(PushType type);
  void Remove(const Text& id);  // all of its kind
  void RemoveByData(PushType type, const Text& data);
  void RemoveAll();

  void DoExecute(const Text& id);  // leads the player there, and takes it off the list
  bool HasData(const PushData& data) const;
  int Count() const { return storedList_.size(); }
  const List<PushData>& Datas() const { return storedList_; }  // the oldest first
  Event<const PushData&> OnPushedEvent;

  Text serialize() override;
  void deserialize() override;

  Routine Init() override { co_return; }
  void Release() override { save(); }
  void OnLogIn(const Ref<TeamInfo>& teamInfo) override;
  void OnLogOut() override { save(); }

 private:
  bool fill(PushData& notice, const Ref<Record>& about);
  bool isNewStep(int achievementId, int step);
  void store(PushData notice);
  template <class Which>
  void removeIf(Which which);
  void changed();
  void save();

  List<PushData> storedList_ = empty;
  // These two count for the run, whoever plays.
  List<PushData> removedList_ = empty;  // with another party, who may not ask again
  Dict<int, int> achievementSteps_ = empty;
};

}  // namespace Kelvo
