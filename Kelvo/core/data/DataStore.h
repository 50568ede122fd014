#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"

namespace Kelvo {

// Cache of what the server has told about guilds, castles and other players, for all screens alike. It listens by
// itself, before anybody else: who asked for something finds it here when the reply comes.
class DataStore : public Component, public IReceiveFilter {
 public:
  static inline Live<DataStore> instance;
  static void init();
  static void release();
  void Clear(uint64_t teamId);  // for another character; 0 for none

  // --- guilds

  using Members = List<Ref<GuildMemberInfo>>;
  // A guild that somebody has looked at. It stays the same object, and its records are those of the last message.
  struct Guild : Object {
    static constexpr int MaxNewsCount = 50;

    Ref<GuildSchema> info;
    Members members;
    List<Ref<GuildNewsSchema>> news;  // the oldest first
    Dict<int, int> inventory;         // how many of each material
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
    int getMemberCount() const;  // without those who ask to join
    Ref<GuildMemberInfo> getMember(uint64_t memberId) const;
    bool isRaidOpen() const;
    void addRaid(const Ref<GuildRaidSchema>& raid);
    void removeRaid(uint64_t raidId);
    void addNews(const Ref<GuildNewsSchema>& item);
    bool hasSkylight(int stoneReq) const { return info->hasSkylight(stoneReq); }
    void reduceSkylight(int val) { info->skylight -= val; }
  };

  static uint64_t myGuildId();  // 0 for none
  Ref<Guild> getGuild(uint64_t guildId) const { return guilds_.get(guildId); }
  Ref<Guild> getMyGuild() const { return getGuild(myGuildId()); }
  Members getGuildMembers(uint64_t guildId) const;                      // empty for an unknown guild
  GuildSchema::MemberType GetGuildMemberType(uint64_t memberId) const;  // in the player's guild
  void onGuildInfo(const GuildGetBasicInfo::Result& reply);
  void forgetGuild(uint64_t guildId) { guilds_.remove(guildId); }
  // A character's tie to its guild has changed.
  void updateGuildInfoChanged(uint64_t guildId, uint64_t memberId, const Ref<GuildJoinStateSchema>& joinState);
  void onGuildMemberContributionChanged(uint64_t memberId, int point);

  Event<bool> GuildInfoChanged;                    // whether the player was banned
  Event<> GuildMasterChanged;                      // the player is about to lose that rank
  Event<const Members&> onGuildMemberChangeEvent;  // of the player's guild; absent when it is gone

  // --- unions, in the order in which they came

  // Of the player's guild, or requests that he may answer. Like the next one it outlives a sign-in.
  static inline Event<> onUnionsChanged;
  static inline Event<uint64_t, const Ref<GuildUnionSchema>&> onUnionEnded;  // and by which guild

  Ref<GuildUnionSchema> GetUnion(uint64_t fromGuildId, uint64_t toGuildId) const;  // asked for in that direction
  Ref<GuildUnionSchema> GetUnion(uint64_t unionUid) const;
  Ref<GuildUnionSchema> DeleteUnion(uint64_t unionUid);  // gives what it was
  void Set(const GuildUnionSchema& guildUnion);          // copies it
  void putUnion(const Ref<GuildUnionSchema>& guildUnion);
  void clearUnions() { guildUnions_.clear(); }
  bool areAllied(uint64_t guildId, uint64_t otherId) const;  // as far as the player's guild hears of it
  bool IsUnion(uint64_t targetGuildId) const;  // with the player's guild, which is its own ally when it has any
  // The oldest change first.
  List<uint64_t> GetUnionGuildUnionIdList(uint64_t guildId) const;
  List<uint64_t> GetUnionRequestUnionIdList(uint64_t guildId) const;  // absent without a guild
  uint64_t GetUnionTargetGuildId(uint64_t unionUid) const;            // the player's partner, or 0

  bool IsUnionChatMuted(uint64_t targetGuildId) const { return mutedUnionGuilds_.contains(targetGuildId); }
  void SetUnionChatMuted(uint64_t guildId, bool muted);  // this device remembers it

  // Button of a union that waits for its answer. The first answer of that kind says what it has done, once; a second
  // press before that takes its place.
  ENUM(UnionPress, Request, Cancel, Reject, Complete, Destroy);
  void awaitUnion(UnionPress press, Callback<> onAnswer) { unionPresses_.set(press, std::move(onAnswer)); }
  std::optional<Callback<>> takeUnionPress(UnionPress press);

  // --- castles and seasons. Times are Unix seconds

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
  bool isBidderOfCastle(uint64_t guildId) const;  // whether the player's guild bids; never for 0
  void putCastle(const Ref<Castle>& castle);

  Event<CastleInfo::Phase, CastleInfo::Phase, const Ref<Castle>&> CastleStateChanged;  // the phase before, and now
  Event<GuildPvPSeasonPhase> GuildPvPStateChanged;
  Event<int> FieldguideStateChanged;

  // --- others

  Ref<DetailTeamInfo> getOtherChar(uint64_t teamId) const { return otherCharInfo_.get(teamId); }
  void putOtherChar(const Ref<DetailTeamInfo>& info);
  bool IsFamily(uint64_t teamId) const;  // of the character

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  List<uint64_t> unionIds(uint64_t guildId, GuildUnionSchema::UnionType type) const;

  Dict<uint64_t, Ref<Guild>> guilds_ = empty;
  List<Ref<GuildUnionSchema>> guildUnions_ = empty;
  Dict<UnionPress, Callback<>> unionPresses_ = empty;
  List<uint64_t> mutedUnionGuilds_ = empty;
  Dict<Text, Ref<Castle>> castles_ = empty;
  Dict<uint64_t, Ref<DetailTeamInfo>> otherCharInfo_ = empty;
};

}  // namespace Kelvo
