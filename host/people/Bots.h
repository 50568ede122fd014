#pragma once
#include <functional>
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
struct DetailTeamInfo;
struct GuildSchema;
}  // namespace KelvoBattleLib

namespace host {

class Field;
class Host;
struct Guild;

// A character controlled by the server.
struct Bot {
  enum class Manner { Agrees, Refuses, KeepsSilent };  // how the character responds to requests

  Ref<TeamInfo> team;
  Ref<GuildJoinStateSchema> guild;  // initial membership
  Manner manner{};
  bool online = true;
  FriendType friendship{};  // initial friendship with each new character

  uint64_t id() const { return team->Id(); }
  Text name() const { return team->Name(); }
};

// Six server-controlled characters, so that a single player can try features that need others. They are the same at
// each start of the server. Ask one for a decision, which arrives after a moment:
//
//   if (auto* person = host.bots.find(request.teamId))
//     host.bots.decide(*person, [&host, id](bool agrees) { agrees ? join(host, id) : refuse(host, id); });
class Bots {
 public:
  static inline double thinkingTime = 1.5;  // seconds until they respond
  static constexpr int minActivity = 60;    // activity points that the guilds led by them always have
  explicit Bots(Host& host);

  std::vector<Bot> all;
  List<Ref<GuildSchema>> guilds = empty;  // their initial guilds

  Bot* find(uint64_t teamId);
  Bot* find(const Text& name);
  void decide(const Bot& bot, std::function<void(bool agrees)> answer);  // no call if the character keeps silent
  void later(std::function<void()> action);                              // runs the action after thinkingTime
  void addTo(Field& field);                                              // adds the characters who live in this field

  bool lead(const Guild& guild) const;  // whether the guild's master is a server-controlled character
  // Returns up to `count` characters of this level who fight for the guild: its server-controlled members first, then
  // made-up characters of the rankings. A guild has at least 30 of them.
  std::vector<Ref<TeamInfo>> fightersOf(const Guild& guild, int count, int level) const;
  // Returns the guild of a made-up character, who isn't in the guild's list of members. Null for others.
  Ref<GuildJoinStateSchema> membershipOfMadeUp(uint64_t teamId) const;

 private:
  void handleMessage(const Text& fieldId, uint64_t id, const NetMsgResult& news);

  Host& host_;
};

// Returns a copy of the character at this level, with full health and new equipment.
Ref<TeamInfo> fighterLike(const Bot& bot, int level);

// These return the character of a player or a server-controlled one, or null if there is none.
Ref<TeamInfo> characterOf(Host& host, uint64_t teamId);
Ref<TeamInfo> characterOf(Host& host, const Text& name);
Ref<AvatarGuildSchema> avatarOf(Host& host, uint64_t teamId);  // also of the made-up characters in rankings
Ref<DetailTeamInfo> detailsOf(Host& host, TeamInfo& team);
bool isOnline(Host& host, uint64_t teamId);  // false while the hero of a player awaits a reconnect

}  // namespace host
