#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// Finding, founding, joining and leading a guild.
namespace KelvoBattleLib {

struct AvatarGuildSchema;
struct DetailTeamInfo;

struct GuildCreate : Request<178> {
  Text name;
  uint64_t mark = 0;
  FIELDS(name, mark)

  struct Result : Reply<987> {
    Ref<GuildJoinStateSchema> guildJoinState;
    FIELDS(guildJoinState)
  };
};

struct GuildDestroy : Request<179> {
  Text name;
  FIELDS(name)

  struct Result : GuildResult<988> {
    FIELDS()
  };
};

struct GuildGetList : Request<176> {
  Text filter;  // search text
  int page = 0;
  FIELDS(filter, page)

  struct Result : Reply<985> {
    List<Ref<GuildSchema>> guilds;
    List<int> guildMemberNums;  // member counts of the guilds
    FIELDS(guilds, guildMemberNums)
  };
};

// Finds the guild by its ID or by its name.
struct GuildGetBasicInfo : Request<177> {
  uint64_t id = 0;
  Text guildName;
  FIELDS(id, guildName)

  struct Result : Reply<986> {
    Ref<GuildSchema> guildInfo;
    Text chatNotice;
    List<Ref<GuildMemberInfo>> members;
    List<Ref<GuildNewsSchema>> news;
    Dict<int, int> inventory;  // number of each donated material
    Text castleOwned;
    FIELDS(named("info", guildInfo), chatNotice, members, news, inventory, castleOwned)
  };
};

struct GuildGetMemberInfo : Request<184> {
  uint64_t memberId = 0;
  FIELDS(memberId)

  struct Result : Reply<992> {
    Ref<DetailTeamInfo> teamInfo;
    FIELDS(named("monsterInfo", teamInfo))
  };
};

struct GetAvatarGuild : Request<326> {
  uint64_t teamId = 0;
  int hash = 0;  // hash of the cached copy; 0 if there is none
  FIELDS(teamId, hash)

  struct Result : Reply<1103> {
    uint64_t teamId = 0;
    Ref<AvatarGuildSchema> avatar;
    FIELDS(teamId, avatar)
  };
};

// --- joining, ranks and leaving

struct GuildRequestJoin : Request<186> {
  uint64_t guildId = 0;
  FIELDS(guildId)

  struct Result : GuildResult<994> {
    Ref<GuildJoinStateSchema> guildJoinState;
    FIELDS(guildJoinState)
  };

  // New entry in the list of members: an applicant or a new member.
  struct Notify : GuildResult<995> {
    Ref<GuildMemberInfo> memberInfo;
    FIELDS(memberInfo)
  };
};

// Also accepts an applicant.
struct GuildChangeMemberClassType : Request<183> {
  uint64_t memberId = 0;
  GuildSchema::MemberType type{};
  bool degrade = false;  // demotes an officer or the master for long absence
  FIELDS(named("memberid", memberId), type, degrade)

  struct Result : GuildResult<991> {
    uint64_t memberId = 0;
    GuildSchema::MemberType type{};
    FIELDS(memberId, type)
  };
};

struct GuildBanMember : Request<188> {
  uint64_t memberId = 0;
  FIELDS(named("memberid", memberId))

  struct Result : GuildResult<997> {
    uint64_t memberId = 0;
    FIELDS(memberId)
  };
};

// Also withdraws an application.
struct GuildLeave : Request<187> {
  FIELDS()

  struct Result : GuildResult<996> {
    uint64_t memberId = 0;
    FIELDS(memberId)
  };
};

// The character now belongs to the guild with the ID guildId, or to none if that is 0, whatever guildName says.
struct GuildInfoChangedNotify : GuildResult<195> {
  uint64_t memberId = 0;
  uint64_t mark = 0;
  Text guildName;
  Ref<GuildJoinStateSchema> joinState;
  FIELDS(memberId, mark, guildName, joinState)
};

// --- options

struct GuildChangeOption : Request<182> {
  GuildSchema::JoinType joinType{};
  Text notice;
  int limitLevel = 0;  // minimum level of new members
  Text chatNotice;
  FIELDS(joinType, notice, limitLevel, chatNotice)

  struct Result : GuildResult<990> {
    GuildSchema::JoinType joinType{};
    Text notice;
    int limitLevel = 0;
    Text chatNotice;
    FIELDS(joinType, notice, limitLevel, chatNotice)
  };
};

struct GuildChangeMark : Request<181> {
  uint64_t idx = 0;
  FIELDS(idx)

  struct Result : GuildResult<989> {
    uint64_t idx = 0;
    FIELDS(idx)
  };
};

}  // namespace KelvoBattleLib
