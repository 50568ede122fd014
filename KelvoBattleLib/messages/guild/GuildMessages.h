#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// Guilds: how they are found, founded, joined and led.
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
  Text filter;  // what the player searches for
  int page = 0;
  FIELDS(filter, page)

  struct Result : Reply<985> {
    List<Ref<GuildSchema>> guilds;
    List<int> guildMemberNums;  // of each of them
    FIELDS(guilds, guildMemberNums)
  };
};

// By id or by name.
struct GuildGetBasicInfo : Request<177> {
  uint64_t id = 0;
  Text guildName;
  FIELDS(id, guildName)

  struct Result : Reply<986> {
    Ref<GuildSchema> guildInfo;
    Text chatNotice;
    List<Ref<GuildMemberInfo>> members;
    List<Ref<GuildNewsSchema>> news;
    Dict<int, int> inventory;  // how many of each donated material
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
  int hash = 0;  // of the copy at hand; 0 without one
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

  // New entry in the list of members: who asks to join, or who was let in.
  struct Notify : GuildResult<995> {
    Ref<GuildMemberInfo> memberInfo;
    FIELDS(memberInfo)
  };
};

// Also lets an applicant in.
struct GuildChangeMemberClassType : Request<183> {
  uint64_t memberId = 0;
  GuildSchema::MemberType type{};
  bool degrade = false;  // of an officer who stays away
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

// Also takes a request to join back.
struct GuildLeave : Request<187> {
  FIELDS()

  struct Result : GuildResult<996> {
    uint64_t memberId = 0;
    FIELDS(memberId)
  };
};

// The character belongs to the guild guildId now; with 0 to none, whatever name comes along.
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
  int limitLevel = 0;  // the lowest that may join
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
