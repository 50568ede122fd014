#pragma once
#include <memory>

#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {
struct BlockUserInfo;
struct EventUserInfo;
struct FriendInfo;
struct GainExpInfo;
struct GuildJoinStateSchema;
struct PointReward;
struct SocialGroupInfo;
struct UserPurchaseSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class FamilyList;

// The character that is signed in on this device. All screens share its records, which are changed in place.
class Session : public Component {
 public:
  static inline Live<Session> instance;
  Session();
  static void init();  // replaces an existing session
  static void release();
  static bool HasInstance() { return bool(instance); }

  // These return null, 0 or "" if there is no session.
  static Ref<TeamInfo> getTeamInfo();
  static uint64_t teamId();
  static uint64_t userNid();
  static RaceType raceType();
  static bool IsManager();
  static void SetManager(bool manager);
  static Text CurrentServerName();
  static void setCurrentServerName(const Text& name);

  // The account has signed in on another device, so don't reconnect.
  static inline bool& KickFromServer = resetAtStart(false);
  bool SwitchingApp = false;  // the player switches to another app for a moment, such as the gallery
  bool PausingApp = false;
  DateTime pausedTime;  // start of the last pause, by the device's clock
  int PacketCount = 0;
  float battleFatigueSpeed = 0, resrcFatigueSpeed = 0;  // points per second

  void setTeamInfo(Ref<TeamInfo> teamInfo, Ref<EventUserInfo> eventUserInfo, Ref<GuildJoinStateSchema> guildJoinState,
                   List<Ref<FriendInfo>> friends, List<Ref<UserPurchaseSchema>> userPurchases);
  void Logout();  // clears the character, but keeps the records of the account
  bool IsReady() const { return bool(teamInfo_); }

  const Ref<TeamInfo>& teamInfo() const { return teamInfo_; }
  const Ref<EventUserInfo>& eventUserInfo() const { return eventUserInfo_; }
  const Ref<GuildJoinStateSchema>& guildJoinState() const { return guildJoinState_; }
  const Ref<BlockUserInfo>& blockUserInfo() const { return blockUserInfo_; }
  const Ref<SocialGroupInfo>& socialGroup() const { return socialGroup_; }
  const Ref<FamilyList>& familyList() const { return familyList_; }  // never null
  void applyEventUserInfo(Ref<EventUserInfo> info) { eventUserInfo_ = std::move(info); }
  void setGuildJoinState(Ref<GuildJoinStateSchema> state) { guildJoinState_ = std::move(state); }
  void setSocialGroup(Ref<SocialGroupInfo> group);

  Text UserId() const;
  Text teamName() const;
  uint64_t guildId() const;
  int getHeroLevel() const;
  Text raceTypeVarient() const;  // suffix such as "_human", for images of a single race
  Ref<AvatarGuildSchema> getAvatarGuild() const;
  std::unique_ptr<MonsterAbilityContext> GetAbilityContext() const;  // current abilities of the hero
  bool IsAvailableField(Ptr<const FieldData>) const { return true; }

  // Adds the reward to the character, shows it on the screen, and returns what was added.
  Ref<RewardInfo> applyReward(Ref<RewardInfo> reward, bool showGetItem, bool showGetPoint, bool autoFeed);

  // Purchases of a store entry by the account in the current day, week or month. After that period, reading the count
  // resets it.
  Ref<UserPurchaseSchema> findUserPurchase(const Text& storeId) const;
  int GetUserPurchaseCount(const Text& storeId, StoreRestrictResetType restrictResetType) const;
  Ref<UserPurchaseSchema> AddUserPurchase(const Text& storeId, StoreRestrictResetType restrictResetType, int count);

  // Static, so that listeners stay registered when a reconnect replaces the session.
  static inline Event<> onModifiedInventory;
  // Call this after changing the inventory directly.
  static void fireInventoryModified() { onModifiedInventory.raise(); }
  static inline Event<> onDungeonWaitingRoomChanged;
  static void fireDungeonWaitingRoomChanged() { onDungeonWaitingRoomChanged.raise(); }
  static inline Event<> onPhotoLoaded;
  static inline Event<Ref<RewardInfo>> onApplyReward;

  void pauseApp();
  void resumeApp();

  void onWake() override;
  void onFrame() override;

 private:
  void requestGuildState();
  void updateTempInventory();
  void updateFatigue();
  void showGainedExp(const GainExpInfo& exp, bool showGetPoint);
  void showGainedItems(const RewardInfo& reward, bool showGetItem, bool autoFeed);
  void showGainedPoints(const PointReward& points, bool showGetPoint);
  void applyUnlocks(const RewardInfo& reward);

  static inline bool& isManager_ = resetAtStart(false);
  Ref<TeamInfo> teamInfo_;
  Ref<EventUserInfo> eventUserInfo_;
  Ref<GuildJoinStateSchema> guildJoinState_;
  Ref<BlockUserInfo> blockUserInfo_;
  Ref<SocialGroupInfo> socialGroup_;
  const Ref<FamilyList> familyList_;
  List<Ref<UserPurchaseSchema>> userPurchases_ = empty;
  bool pauseUpdateTempInventory_ = false;  // true until the server has answered a report of expired items
};

}  // namespace Kelvo
