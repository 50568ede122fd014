#pragma once
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
struct FamilySchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Notices that open a window when they are tapped. There is at most one of each type. The list belongs to the
// character, and is stored on the device.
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
    Text id;     // the type, or the id of an achievement
    Text subid;  // id of the other player or family; otherwise absent, or empty after loading
    Text data;   // for the text and the window: a name or a category
    bool isSame(const PushData& other) const { return id == other.id && subid == other.subid; }
  };

  // `about` is the subject, if there is one: a raid, dungeon, achievement or received item.
  virtual void Push(PushType type, Ref<Record> about = nullptr);
  virtual void PushFriend(PushType type, uint64_t id, const Text& teamName);
  virtual void PushFamilyRequest(PushType type, const Ref<FamilySchema>& request, const Text& teamName);
  virtual void PushFamilyMemberNotifyRequest(PushType type, const Ref<FamilyMemberInfo>& member, const Text& teamName);

  // Removes notices that the player has already seen elsewhere.
  void Remove(PushType type);
  void Remove(const Text& id);  // removes all of the same type
  void RemoveByData(PushType type, const Text& data);
  void RemoveAll();

  void DoExecute(const Text& id);  // opens the window of the notice, and removes the notice
  bool HasData(const PushData& data) const;
  bool Has(PushType type) const {
    return storedList_.any([=](auto& notice) { return notice.type == type; });
  }
  int Count() const { return storedList_.size(); }
  const List<PushData>& Datas() const { return storedList_; }  // oldest first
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
  // These two are kept until the program ends, for all characters.
  List<PushData> removedList_ = empty;  // from other players, who can't cause the same notice again
  Dict<int, int> achievementSteps_ = empty;
};

}  // namespace Kelvo
