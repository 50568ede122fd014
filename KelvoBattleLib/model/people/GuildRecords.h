#pragma once
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace KelvoBattleLib {

struct FieldInfoData;
struct GuildExpDungeonData;
struct GuildRaidData;

// The stored row of a guild.
struct GuildSchema : SchemaBase {
  TYPE_CODE(412)
  ENUM(JoinType, Open, NeedAllow, InviteOnly);
  // The rank of a character in the guild. Rules require a minimum rank.
  ENUM(MemberType, None, Waiting, Member, Elder, Master_Old, SubMaster = 9, Master, Rejected = 999);
  static constexpr uint64_t CustomMarkIdx = 10000;  // stands for a mark that the guild has uploaded

  Text guildName;
  uint64_t masterId = 0;
  Text masterName;
  uint32_t createDate = 0;
  uint64_t mark = 0;
  Text notice;
  JoinType joinType{};
  int joinReqLevel = 0;
  int exp = 0;
  int activePoint = 0;
  int activePointDay = 0;
  int skylight = 0;
  int ranking = 0;
  int weeklyScore = 0;
  int weeklyRank = 0;
  int totalGuildNum = 0;
  int numCastle = 0;
  int guildPvPSeason = 0;
  int guildPvPPoint = 0;
  int guildPvPWin = 0;
  int guildPvPLose = 0;
  int guildPvPDraw = 0;
  FIELDS(base<SchemaBase>(this), guildName, masterId, masterName, createDate, mark, notice, joinType, joinReqLevel, exp,
         activePoint, activePointDay, skylight, ranking, weeklyScore, weeklyRank, totalGuildNum, numCastle,
         guildPvPSeason, guildPvPPoint, guildPvPWin, guildPvPLose, guildPvPDraw)

  struct GuildPvPScores {
    int point = 0;
    int win = 0;
    int lose = 0;
    int draw = 0;
    friend bool operator==(const GuildPvPScores&, const GuildPvPScores&) = default;
  };

  int GetActivePoint(int day);  // first reduces the stored points for each day that has passed
  bool hasSkylight(int reqNum) const { return skylight >= reqNum; }
  GuildPvPScores GetGuildPvPScores(int curSeason) const;  // all 0 unless curSeason is the stored season
  void SetGuildPvPScores(int curSeason, const GuildPvPScores& scores);
};

// A union of two guilds, from the request until it is dissolved.
struct GuildUnionSchema : SchemaBase {
  TYPE_CODE(1457)
  static constexpr DbIndex dbIndexes[] = {{"Id", true}, {"unionUid"}};
  ENUM(UnionType, None, Request, Complete, Destroy = 10, Cancel, Reject, Auto_Reject);
  // The reason why a union failed, as given in a reply.
  ENUM(UnionErrorType, None, eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_EMPTY = 10501,
       eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_SELF, eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_STATE,
       eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_FULL_GUILD_1, eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_FULL_GUILD_2);

  uint64_t unionUid = 0;
  uint64_t fromGuildId = 0;
  uint64_t toGuildId = 0;
  UnionType unionType{};
  uint32_t changeTime = 0;
  FIELDS(base<SchemaBase>(this), unionUid, fromGuildId, toGuildId, unionType, changeTime)

  bool allies(uint64_t guildId, uint64_t otherId) const {  // in either direction
    return unionType == UnionType::Complete &&
           ((fromGuildId == guildId && toGuildId == otherId) || (fromGuildId == otherId && toGuildId == guildId));
  }
  void UnionComplete(UnionType type, uint32_t time) {  // sets any new state, not only Complete
    unionType = type;
    changeTime = time;
  }
};

// Summary of a guild, for castles, duels and rankings.
struct GuildSimpleInfo : Record {
  uint64_t id = 0;
  Text name;
  int level = 0;
  int memberCount = 0;
  uint64_t mark = 0;
  FIELDS(id, name, level, memberCount, mark)
};

// A character's membership in a guild, or its request to join.
struct GuildJoinStateSchema : TeamComponentSchemaBase {
  TYPE_CODE(366)
  using MemberType = GuildSchema::MemberType;
  using TeamComponentSchemaBase::TeamComponentSchemaBase;
  GuildJoinStateSchema(const GuildSchema& guild, uint64_t team, MemberType type);  // joined at the current time

  uint64_t guildId = 0;
  Text guildName;
  uint32_t joined = 0;
  uint32_t attendanceTime = 0;
  uint64_t mark = 0;
  AsNumber<MemberType> memberType;
  int contributionOfWeek = 0;
  int thisWeek = 0;
  int totalContribution = 0;
  int totalSkylight = 0;
  FIELDS(base<TeamComponentSchemaBase>(this), guildId, guildName, joined, attendanceTime, mark, memberType,
         contributionOfWeek, thisWeek, totalContribution, totalSkylight)

  // Also true for rejected requests, since Rejected is the highest value. To exclude them, check memberType.
  bool isMember(MemberType member) const { return memberType >= member; }
  static bool hasJoinedGuild(const Ref<GuildJoinStateSchema>& state, MemberType member);
  static bool hasJoinedGuild(const Ref<GuildJoinStateSchema>& state, MemberType member, uint64_t guildId);

  void AddContribution(int week, int pt);
  int GetContribution(int week) const { return week == thisWeek ? contributionOfWeek : 0; }
  bool CanDegrade() const;  // may degrade others, after some days in the guild

  static std::string BuildAllGuildWhere(uint64_t guild);
};

// An entry in a guild's member list, with the member's contributions.
struct GuildMemberInfo : ITeamIdName {
  uint64_t teamId = 0;
  int contributionOfWeek = 0;
  int thisWeek = 0;
  int totalContribution = 0;
  int totalSkylight = 0;
  AsNumber<GuildSchema::MemberType> memberType;
  uint32_t joinDate = 0;
  Ref<AvatarGuildSchema> avatar;
  FIELDS(named("name", teamId), contributionOfWeek, thisWeek, totalContribution, totalSkylight, memberType, joinDate,
         avatar)

  GuildMemberInfo() = default;
  GuildMemberInfo(const Ref<GuildJoinStateSchema>& joinInfo, Ref<AvatarGuildSchema> avatarInfo);
  void LoadFrom(const GuildJoinStateSchema& joinInfo);  // updates everything that can change

  uint64_t GetId() const override { return teamId; }
  Text GetName() const override;
  FriendType GetFriendType() const override { return FriendType::Guild; }
  uint32_t GetLastLoginTime() const;
  int GetContribution(int week) const { return week == thisWeek ? contributionOfWeek : 0; }
  bool CanBeDegraded() const;  // true for officers who haven't signed in for some days
};

ENUM(GuildNewsType, None = -1, Create, ChangeMark, ChangeLimitLevel, ChangeJoinType, GuildLevelUp, Join = 10, Leave,
     ChangeMemberType, ChangeMaster, JoinReject, RaidCreated = 20, RaidSuccess, RaidFailed, CastleAcquire = 30,
     CastleLost, CastleKeep, CastleFailedtoAcqurire, CastleBidSuccess = 40, GuildPvPWin = 50, GuildPvPLose,
     ExpDungeonOpen = 60, ExpDungeonClose, Union_Request = 70, Union_Request_Receive, Union_Request_Cancel,
     Union_Request_Cancel_Receive, Union_Complete, Union_Complete_Receive, Union_Request_Reject,
     Union_Request_Reject_Receive, Union_Destroy, Union_Destroy_Receive, Union_Auto_Cancel_Send,
     Union_Auto_Cancel_Receive, Union_Auto_Cancel_Send_TargetFull, Union_Auto_Cancel_Receive_TargetFull);

struct GuildNewsSchema : GuildUniqueElementSchemaBase {
  TYPE_CODE(415)
  using GuildUniqueElementSchemaBase::GuildUniqueElementSchemaBase;

  GuildNewsType type{};
  uint64_t idArg = 0;
  Text strArg = "";
  int narg0 = 0;
  int narg1 = 0;
  uint32_t time = 0;
  // The ids are on the wire twice.
  FIELDS(base<GuildUniqueElementSchemaBase>(this), Id, guildId, type, idArg, strArg, narg0, narg1, time)

  // Creates news with the current time.
  static Ref<GuildNewsSchema> create(uint64_t guildId, GuildNewsType type, uint64_t idArg, int narg0, int narg1,
                                     Text strArg);
};

struct GuildDonateHistory : GuildUniqueElementSchemaBase {
  TYPE_CODE(1504)
  using GuildUniqueElementSchemaBase::GuildUniqueElementSchemaBase;

  uint64_t teamId = 0;
  int skylight = 0;
  uint32_t time = 0;
  // The ids are on the wire twice.
  FIELDS(base<GuildUniqueElementSchemaBase>(this), Id, guildId, teamId, skylight, time)
};

// A guild's stock of one material, whose type is stored in subId.
struct GuildItemSchema : GuildCombinedElementSchemaBase {
  TYPE_CODE(413)
  using GuildCombinedElementSchemaBase::GuildCombinedElementSchemaBase;

  int num = 0;
  FIELDS(base<GuildCombinedElementSchemaBase>(this), num)

  int type() const { return subId; }
};

struct GuildSkillSchema : Record {
  int skillType = 0;
  int level = 0;
  FIELDS(skillType, level)
};

// A stored line of the guild's chat.
struct GuildChatScheme : SchemaBase {
  TYPE_CODE(377)
  uint64_t guildId = 0;
  uint64_t senderId = 0;
  Text senderName;
  Text msg;
  bool notice = false;
  FIELDS(base<SchemaBase>(this), guildId, senderId, senderName, msg, notice)

  static std::string BuildAllWhere(uint64_t guild) { return where("guildId", guild); }
};

// --- raids and experience dungeons

// A raid that a guild has opened. The record is kept until the cooldown ends; then the guild may open a new raid.
struct GuildRaidSchema : SchemaBase {
  TYPE_CODE(418)
  static constexpr DbIndex dbIndexes[] = {{"Id", true}, {"guildId"}};
  ENUM(State, Empty, Activated, InCooltime);

  uint64_t guildId = 0;
  Text fieldId;
  uint32_t created = 0;
  uint32_t timeLimit = 0;  // end of the cooldown
  float remainHp = 0;      // remaining HP of the boss, from 0 to 1
  int curPlayers = 0;
  float bossMaxHp = 0;
  FIELDS(base<SchemaBase>(this), guildId, fieldId, created, timeLimit, remainHp, curPlayers, bossMaxHp)
  uint64_t battleStateId = 0;  // id of the running battle; not on the wire

  Ptr<const GuildRaidData> data() const;  // null if unknown; throws if the field is no raid
  Ptr<const FieldInfoData> infodata() const;
  float duration() const;  // time limit in seconds; 0 if the field is unknown
  uint32_t raidPlayEndTime() const;
  bool isCleared() const { return remainHp == 0; }
  bool isActive() const;
  bool isInCooltime() const;
  static State GetState(const Ref<GuildRaidSchema>& info);

  static std::string BuildAllWhere(uint64_t guild) { return where("guildId", guild); }
  static std::string BuildActiveWhere(uint64_t guild, uint32_t now);
  static std::string BuildFinishedWhere(uint64_t guild, uint32_t now);
};

struct GuildExpDungeonSchema : SchemaBase {
  TYPE_CODE(1360)
  static constexpr DbIndex dbIndexes[] = {{"Id", true}, {"guildId"}};
  ENUM(State, Empty, Activated, InCooltime);

  uint64_t guildId = 0;
  Text fieldId;
  uint32_t created = 0;
  uint32_t timeLimit = 0;  // end of the cooldown
  int curPlayers = 0;
  FIELDS(base<SchemaBase>(this), guildId, fieldId, created, timeLimit, curPlayers)

  Ptr<const GuildExpDungeonData> data() const;
  Ptr<const FieldInfoData> infodata() const;
  float duration() const;
  uint32_t PlayEndTime() const;
  bool isActive() const;
  bool isInCooltime() const;
  // Depends on how often the guild may still open the dungeon today, not on the cooldown.
  static State GetState(const Ref<GuildExpDungeonSchema>& info, int remainCount);

  static std::string BuildAllWhere(uint64_t guild) { return where("guildId", guild); }
  static std::string BuildActiveWhere(uint64_t guild, uint32_t now);
  static std::string BuildFinishedWhere(uint64_t guild, uint32_t now);
};

// Damage and rewards of a member in one raid.
struct GuildRaidParticipant : ISchema {
  TYPE_CODE(417)
  static constexpr DbIndex dbIndexes[] = {{"teamId, raidId"}};
  uint64_t teamId = 0;
  uint64_t raidId = 0;
  float dmg = 0;
  int rewardCount = 0;
  FIELDS(teamId, raidId, dmg, rewardCount)

  GuildRaidParticipant() = default;
  GuildRaidParticipant(uint64_t team, uint64_t raid) : teamId(team), raidId(raid) {}
  static std::string BuildTeamWhere(uint64_t team) { return where("teamId", team); }
  static std::string BuildRaidWhere(uint64_t raid) { return where("raidId", raid); }
  std::string QueryWhere() const override { return BuildTeamWhere(teamId) + " AND " + BuildRaidWhere(raidId); }
};

struct GuildHistoryInfo : Record {
  Ref<GuildRaidSchema> raidInfo;
  Ref<GuildRaidParticipant> myParticipant;
  int rank = 0;
  FIELDS(raidInfo, myParticipant, rank)
};

}  // namespace KelvoBattleLib
