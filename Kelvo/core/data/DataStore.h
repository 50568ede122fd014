#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"

namespace Kelvo {

// Cache of server data about guilds, castles and other players, shared by all screens. It receives messages before the
// callbacks of requests, which therefore find the new data here.
class DataStore : public Component, public IReceiveFilter {
 public:
  static inline Live<DataStore> instance;
  static void init();
  static void release();
  void Clear(uint64_t teamId);  // switches to the data of another character; 0 if none is signed in

  // --- guilds

  using Members = List<Ref<GuildMemberInfo>>;
  // A guild whose data was requested. Later messages update the same object, and replace its records.
  struct Guild : Object {
    static constexpr int MaxNewsCount = 50;

    Ref<GuildSchema> info;
    Members members;
    List<Ref<GuildNewsSchema>> news;  // oldest first
    Dict<int, int> inventory;         // number of each material, by type
    List<Ref<GuildRaidSchema>> raidList;
    Text chatNotice;
    Text castleOwned;

    uint64_t Id() const { return info->Id; }
    int Level() const;
    bool isCastleOwner() const { return !castleOwned.isEmpty(); }
    int getMaterial(int type) const { return inventory.get(type); }
    bool hasMaterial(int type, int num) const { return getMaterial(type) >= num; }
    void addMaterial(int type, int num) { inventory.getOrAdd(type) += num; }
    void removeMaterial(int type, int num);
    int getMemberCount() const;  // doesn't count applicants
    Ref<GuildMemberInfo> getMember(uint64_t memberId) const;
    bool isRaidOpen() const;
    void addRaid(const Ref<GuildRaidSchema>& raid);
    void removeRaid(uint64_t raidId);
    void addNews(const Ref<GuildNewsSchema>& item);
    bool hasSkylight(int stoneReq) const { return info->hasSkylight(stoneReq); }
    void reduceSkylight(int val) { info->skylight -= val; }
  };

  static uint64_t myGuildId();  // 0 if the player has no guild
  Ref<Guild> getGuild(uint64_t guildId) const { return guilds_.get(guildId); }
  Ref<Guild> getMyGuild() const { return getGuild(myGuildId()); }
  Members getGuildMembers(uint64_t guildId) const;                      // empty if the guild is unknown
  GuildSchema::MemberType GetGuildMemberType(uint64_t memberId) const;  // rank in the player's guild
  void onGuildInfo(const GuildGetBasicInfo::Result& reply);
  void removeGuild(uint64_t guildId) { guilds_.remove(guildId); }
  // Updates a member after its guild membership has changed.
  void updateGuildInfoChanged(uint64_t guildId, uint64_t memberId, const Ref<GuildJoinStateSchema>& joinState);
  void onGuildMemberContributionChanged(uint64_t memberId, int point);

  Event<bool> GuildInfoChanged;  // argument: true if the player was banned from the guild
  Event<> GuildMasterChanged;    // raised just before the player loses this rank
  // Argument: members of the player's guild; absent if it was destroyed.
  Event<const Members&> onGuildMemberChangeEvent;

  // --- unions, in order of arrival

  // Raised when a union of the player's guild changes, or a union request that the player may answer. Static like the
  // next event, so that listeners stay registered after another sign-in.
  static inline Event<> onUnionsChanged;
  // Raised when a union of the player's guild has ended. Arguments: id of the guild that ended it, and the union.
  static inline Event<uint64_t, const Ref<GuildUnionSchema>&> onUnionEnded;

  // Finds only a union or request that fromGuildId has started.
  Ref<GuildUnionSchema> GetUnion(uint64_t fromGuildId, uint64_t toGuildId) const;
  Ref<GuildUnionSchema> GetUnion(uint64_t unionUid) const;
  Ref<GuildUnionSchema> DeleteUnion(uint64_t unionUid);  // returns the removed union, or null
  void Set(const GuildUnionSchema& guildUnion);          // stores a copy
  void putUnion(const Ref<GuildUnionSchema>& guildUnion);
  void clearUnions() { guildUnions_.clear(); }
  // Considers only unions that the server has sent, which are those of the player's guild.
  bool areAllied(uint64_t guildId, uint64_t otherId) const;
  // Whether the guild is allied with the player's; also true for the player's own guild if it has any ally.
  bool IsUnion(uint64_t targetGuildId) const;
  // Returns the ids of the guild's unions, oldest change first.
  List<uint64_t> GetUnionGuildUnionIdList(uint64_t guildId) const;
  List<uint64_t> GetUnionRequestUnionIdList(uint64_t guildId) const;  // absent if guildId is 0
  uint64_t GetUnionTargetGuildId(uint64_t unionUid) const;  // guild allied with the player's by this union, or 0

  bool IsUnionChatMuted(uint64_t targetGuildId) const { return mutedUnionGuilds_.contains(targetGuildId); }
  void SetUnionChatMuted(uint64_t guildId, bool muted);  // stored on this device

  // A button for unions that waits for the server's answer. The first answer of that kind runs onAnswer once; pressing
  // the button again before that replaces onAnswer.
  ENUM(UnionAction, Request, Cancel, Reject, Complete, Destroy);
  void setUnionCallback(UnionAction action, Callback<> onAnswer) { unionCallbacks_.set(action, std::move(onAnswer)); }
  std::optional<Callback<>> takeUnionCallback(UnionAction action);

  // --- castles and seasons; times are in Unix seconds

  CastleInfo::Phase castleBattlePhase{};
  uint32_t castleBattlePhaseEndSec = 0;
  int guildPvPSeason = 0;
  GuildPvPSeasonPhase guildPvPPhase{};
  uint32_t guildPvPPhaseEndSec = 0;
  int fieldguidePhase = 0;
  uint32_t fieldguidePhaseEndSec = 0;

  using Castle = CastleStateNotify::Info;
  const Dict<Text, Ref<Castle>>& castles() const { return castles_; }
  Ref<Castle> getCastle(const Text& castleId) const { return castles_.get(castleId); }
  bool isOwnerOfCastle(uint64_t guildId) const;
  // Ignores the id unless it is 0, and returns whether the player's guild bids for a castle.
  bool isBidderOfCastle(uint64_t guildId) const;
  void putCastle(const Ref<Castle>& castle);

  // Arguments: previous phase, new phase and castle.
  Event<CastleInfo::Phase, CastleInfo::Phase, const Ref<Castle>&> CastleStateChanged;
  Event<GuildPvPSeasonPhase> GuildPvPStateChanged;
  Event<int> FieldguideStateChanged;

  // --- other characters

  Ref<DetailTeamInfo> getOtherChar(uint64_t teamId) const { return otherCharInfo_.get(teamId); }
  void putOtherChar(const Ref<DetailTeamInfo>& info);
  bool IsFamily(uint64_t teamId) const;  // whether the character belongs to the player's family

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  List<uint64_t> unionIds(uint64_t guildId, GuildUnionSchema::UnionType type) const;

  Dict<uint64_t, Ref<Guild>> guilds_ = empty;
  List<Ref<GuildUnionSchema>> guildUnions_ = empty;
  Dict<UnionAction, Callback<>> unionCallbacks_ = empty;
  List<uint64_t> mutedUnionGuilds_ = empty;
  Dict<Text, Ref<Castle>> castles_ = empty;
  Dict<uint64_t, Ref<DetailTeamInfo>> otherCharInfo_ = empty;
};

}  // namespace Kelvo
