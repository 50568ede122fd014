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
struct GuildJoinStateSchema;
struct SocialGroupInfo;
struct UserPurchaseSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class FamilyList;

// What Session::applyReward() does besides adding the reward. The amounts appear beside the hero's controls.
struct RewardOptions {
  bool showGetItem = true, showGetPoint = true;
  bool autoFeed = false;  // feeds items to the pet or mount that the player has selected
};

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
  static Text teamName();
  static int getHeroLevel();
  static RaceType raceType();
  static Text raceTypeVarient();                      // suffix such as "_human", for images of a single race
  static Ref<GuildJoinStateSchema> guildJoinState();  // also null if the character is in no guild
  static uint64_t guildId();
  static Ref<AvatarGuildSchema> getAvatarGuild();
  static std::unique_ptr<MonsterAbilityContext> GetAbilityContext();  // current abilities of the hero
  static Ref<EventUserInfo> eventUserInfo();
  static Ref<BlockUserInfo> blockUserInfo();
  static Ref<SocialGroupInfo> socialGroup();
  static Ref<FamilyList> familyList();
  static bool IsReady() { return bool(getTeamInfo()); }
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

  const Ref<TeamInfo>& teamInfo() const { return teamInfo_; }
  void applyEventUserInfo(Ref<EventUserInfo> info) { eventUserInfo_ = std::move(info); }
  void setGuildJoinState(Ref<GuildJoinStateSchema> state) { guildJoinState_ = std::move(state); }
  void setSocialGroup(Ref<SocialGroupInfo> group);

  Text UserId() const;
  bool IsAvailableField(Ptr<const FieldData>) const { return true; }

  // Adds the reward to the character, shows it on the screen, and returns what was added. Does nothing and returns null
  // if there is no character, or if the reward is null.
  static Ref<RewardInfo> applyReward(Ref<RewardInfo> reward, const RewardOptions& options = {});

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
