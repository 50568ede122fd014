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

// Character whom the server plays.
struct Person {
  enum class Manner { Agrees, Refuses, KeepsSilent };  // when others want something of him

  Ref<TeamInfo> team;
  Ref<GuildJoinStateSchema> guild;  // at first
  Manner manner{};
  bool online = true;
  FriendType tie{};  // to every new character, seen from there

  uint64_t id() const { return team->Id(); }
  Text name() const { return team->Name(); }
};

// Six of them, so that one player alone can try what takes others. They are the same at each start of the server. Who
// wants something of one asks for a decision, and gets it after a moment:
//
//   if (auto* person = host.people.find(request.teamId))
//     host.people.decide(*person, [&host, id](bool agrees) { agrees ? join(host, id) : refuse(host, id); });
class People {
 public:
  static inline double thinkingTime = 1.5;  // seconds before they act
  explicit People(Host& host);

  std::vector<Person> all;
  List<Ref<GuildSchema>> guilds = empty;  // in which they are then

  Person* find(uint64_t teamId);
  Person* find(const Text& name);
  void decide(const Person& person, std::function<void(bool agrees)> answer);  // never, when he keeps silent
  void later(std::function<void()> action);                                    // about as soon as a person answers
  void settle(Field& field);                                                   // those who live there stand in it

 private:
  void hear(const Text& fieldId, uint64_t id, const NetMsgResult& news);

  Host& host_;
};

Ref<AvatarGuildSchema> avatarOf(Host& host, uint64_t teamId);  // none for somebody who never was
Ref<DetailTeamInfo> detailsOf(const TeamInfo& team, const Ref<GuildJoinStateSchema>& guild);

}  // namespace host
