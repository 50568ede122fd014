#pragma once
#include "KelvoBattleLib/messages/Message.h"

// Donations, attendance, news, history and chat of a guild.
namespace KelvoBattleLib {

struct GuildDonateHistory;
struct GuildHistoryInfo;
struct GuildNewsSchema;
struct MaterialSchema;

struct GuildDonate : Request<190> {
  List<Ref<MaterialSchema>> mat;
  FIELDS(mat)

  struct Result : GuildResult<999> {
    uint64_t memberId = 0;
    int point = 0;
    List<Ref<MaterialSchema>> mat;
    FIELDS(memberId, point, mat)
  };
};

struct GuildGetDonateHistories : Request<1503> {
  uint64_t teamId = 0;
  FIELDS(teamId)

  struct Result : Reply<1505> {
    List<Ref<GuildDonateHistory>> histories;
    FIELDS(histories)
  };
};

struct GuildAttendance : Request<191> {
  FIELDS()

  struct Result : GuildResult<1000> {
    uint64_t memberId = 0;
    uint32_t attendanceTime = 0;
    int point = 0;
    FIELDS(memberId, attendanceTime, point)
  };
};

struct GuildMemberContributionNotify : GuildResult<1162> {
  // Current values of a member.
  struct Elem : Record {
    uint64_t memberId = 0;
    int thisWeek = 0;
    int contributionOfWeek = 0;
    int totalContribution = 0;
    int totalSkylight = 0;
    FIELDS(memberId, thisWeek, contributionOfWeek, totalContribution, totalSkylight)
  };

  List<Ref<Elem>> list;
  FIELDS(list)

  int Count() const { return list.size(); }
  void Add(uint64_t memberId, int thisWeek, int contributionOfWeek, int totalContribution, int totalSkylight);
};

struct GuildSkylightNotify : GuildResult<180> {
  int skylight = 0;  // total of the guild
  FIELDS(skylight)
};

// --- history and news

struct GetGuildHistory : Request<185> {
  uint64_t guildId = 0;
  FIELDS(guildId)

  struct Result : Reply<993> {
    List<Ref<GuildHistoryInfo>> histories;
    FIELDS(histories)
  };
};

struct GuildNewsNotify : GuildResult<1161> {
  Ref<GuildNewsSchema> news;
  int exp = 0;  // experience gained by the event
  int totalExp = 0;
  FIELDS(news, exp, totalExp)
};

// --- chat

struct GuildChatItem : Record {
  uint64_t chatNid = 0;  // contains the time of sending
  uint64_t senderId = 0;
  Text senderName;
  Text msg;
  FIELDS(chatNid, senderId, senderName, msg)

  uint32_t sendTime() const;  // Unix seconds
  bool isEmotion() const;     // msg has the name of an emotion instead of text
  Text emotion() const;       // absent if it is a text
};

struct GuildChat : Request<193> {
  Text msg;
  Text emotion;
  FIELDS(msg, emotion)

  // Chat line as sent to all members, including the sender.
  struct Result : GuildResult<1001> {
    Ref<GuildChatItem> chat;
    FIELDS(chat)
  };
};

struct GuildChatHistory : Request<194> {
  int index = 0;  // part of the history to load; 0 for the first one
  FIELDS(index)

  struct Result : Reply<1002> {
    int totalCount = 0;
    List<Ref<GuildChatItem>> chatmsgs;
    FIELDS(totalCount, chatmsgs)
  };
};

}  // namespace KelvoBattleLib
