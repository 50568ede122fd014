#pragma once
#include <map>

#include "host/Accounts.h"
#include "host/Books.h"
#include "host/fields/Field.h"
#include "host/fields/Timetable.h"
#include "host/Journal.h"
#include "host/Loop.h"
#include "host/people/GuildBattles.h"
#include "host/people/Guilds.h"
#include "host/people/Parties.h"
#include "host/people/People.h"
#include "host/people/Rankings.h"
#include "host/people/Rooms.h"
#include "host/people/Unions.h"
#include "host/Visitor.h"

namespace KelvoBattleLib {
struct ContentsLockInfoScheme;
}

namespace host {

struct HostOptions {
  std::string address = "127.0.0.1";
  int loginPort = 7001;  // 0 takes any free one
  int gamePort = 7002;
  std::string folder = "build/accounts";  // of the accounts
  int line = 0;                           // who wants to play waits so many seconds in line
  bool fullBags = false;                  // new characters have some of everything
  bool passedTutorials = false;           // nothing is explained to new characters
  bool news = false;                      // events run, and there is something to read
  bool managers = false;                  // everybody may do what managers do
};

// Server with all that its visitors share.
class Host {
 public:
  explicit Host(const HostOptions& options);

  static constexpr int serverIdx = 1;  // among all game servers
  Journal journal;
  Accounts accounts;
  Books books;
  People people;
  Parties parties;
  Guilds guilds;
  GuildBattles guildBattles;
  Unions unions;
  Rooms rooms;
  Rankings rankings;
  Timetable timetable;
  std::vector<Visitor*> visitors;
  int loginPort = 0;
  Text gameAddress;  // as clients are told
  const int line;
  const bool news, fullBags, passedTutorials, managers;
  List<Ref<ContentsLockInfoScheme>> locks = empty;  // of parts of the game, which managers close
  void setTimeScale(float scale);                   // of all fields, also of those to come; players are told

  // Ticket for the game port, given at the login port. It is good for one sign-in.
  int64_t issueTicket(uint64_t userNid);
  bool takeTicket(uint64_t userNid, int64_t ticket);
  static int newKey();
  Visitor* findPlayer(uint64_t userNid) const;                      // on the game port
  Visitor* findTeam(uint64_t teamId) const;                         // who plays with that character now
  void tell(uint64_t teamId, const Ref<NetMsgResult>& news) const;  // if he is there
  void tellAll(const Ref<NetMsgResult>& news) const;                // who play now

  // Throws for one that there isn't. Of a dungeon there is one for each battle.
  Field& field(const Text& id, uint64_t battleId = 0);
  Field* fieldOf(uint64_t teamId) const;  // none for who is in none

  // The account and all books at once, with what takeReward found no room for. False when that has to wait for a
  // disk that takes it.
  bool save(const Account& account);

 private:
  bool sendParcels();  // whether there were any, so that the books have changed
  void advance();
  void countMinute();
  void tellGoals();

  float timeScale_ = 1;
  std::map<uint64_t, int64_t> tickets_;
  std::map<std::string, std::unique_ptr<Field>> fields_;  // where somebody is, or may come back to

 public:
  Loop loop;  // its end is the first, since visitors still need all the others then
};

}  // namespace host
