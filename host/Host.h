#pragma once
#include <map>

#include "host/Accounts.h"
#include "host/Books.h"
#include "host/ClientSession.h"
#include "host/fields/Field.h"
#include "host/fields/Timetable.h"
#include "host/Journal.h"
#include "host/Loop.h"
#include "host/people/Bots.h"
#include "host/people/GuildBattles.h"
#include "host/people/Guilds.h"
#include "host/people/Parties.h"
#include "host/people/Rankings.h"
#include "host/people/Rooms.h"
#include "host/people/Unions.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

namespace KelvoBattleLib {
struct ContentsLockInfoScheme;
struct EventDataInfo;
}  // namespace KelvoBattleLib

namespace host {

struct HostOptions {
  std::string address = "127.0.0.1";
  int loginPort = 7001;  // 0 uses any free port
  int gamePort = 7002;
  std::string folder = "build/accounts";  // contains the accounts and books
  int loginQueueLength = 0;               // initial place in the login queue, which advances once a second
  bool fullBags = false;                  // new characters have some of every item
  bool passedTutorials = false;           // new characters skip all tutorials
  bool news = false;                      // server events run, and there are notices to read
  bool managers = false;                  // every player may use the commands for managers
};

// The server, with everything that its clients share.
class Host {
 public:
  explicit Host(const HostOptions& options);

  static constexpr int serverIdx = 1;  // index among all game servers
  Journal journal;
  Accounts accounts;
  Books books;
  Bots bots;
  Parties parties;
  Guilds guilds;
  GuildBattles guildBattles;
  Unions unions;
  Rooms rooms;
  Rankings rankings;
  Timetable timetable;
  std::vector<ClientSession*> sessions;
  int loginPort = 0;
  Text gameAddress;  // sent to clients
  const int loginQueueLength;
  const bool news, fullBags, passedTutorials, managers;
  List<Ref<ContentsLockInfoScheme>> locks = empty;  // features that managers have locked
  List<Ref<EventDataInfo>> testEvents = empty;      // events that managers have created
  void setTimeScale(float scale);                   // applies to all fields, also to later ones; notifies players

  // Returns a ticket for the game port, valid for one sign-in. Clients receive it at the login port.
  int64_t issueTicket(uint64_t userNid);
  bool takeTicket(uint64_t userNid, int64_t ticket);
  static int newKey();
  ClientSession* findPlayer(uint64_t userNid) const;                // the client on the game port, or null
  ClientSession* findTeam(uint64_t teamId) const;                   // the client that plays this character, or null
  void send(uint64_t teamId, const Ref<NetMsgResult>& news) const;  // only if the character is online
  void sendToAll(const Ref<NetMsgResult>& news) const;              // to all players in the game
  // Shows a line on the player's screen. The category "translations" must contain the English text.
  void tell(uint64_t teamId, const Text& text) const;

  // Returns a running field, and creates it if necessary. Throws if there is no such field. Each battle has its own
  // instance of a dungeon, and each channel its own instance of an open field.
  Field& field(const Text& id, uint64_t battleId = 0);
  Field* findField(const Text& id, uint64_t battleId) const;  // null if it isn't running
  Field* fieldOf(uint64_t teamId) const;                      // null if the character isn't in a field
  float luck(HotTimeType type) const;                         // bonus of the current hour as a fraction, see LuckyHours
  Dict<uint64_t, int> channels = empty;  // of characters, for all open fields; 0 if there is no entry

  void advance();  // runs a frame of all fields; called by the loop

  // Saves the account together with all books, and mails the rewards that exceeded a character's limits. Returns false
  // if the disk refuses a change, which is then written later.
  bool save(const Account& account);
  // Returns the account, which may be null, and all books to what was last saved, as if the server had been killed
  // then.
  void revert(const Ref<Account>& account);

 private:
  bool sendParcels();  // returns whether there were any, which changes the books
  void countMinute();
  void endStale();
  void sendGoals();
  void closeGate(uint64_t battleId);  // see Rooms::openGate

  float timeScale_ = 1;
  std::map<uint64_t, int64_t> tickets_;
  std::map<std::string, std::unique_ptr<Field>> fields_;  // fields in use, or awaiting a disconnected player

 public:
  Loop loop;  // destroyed first, since disconnecting clients still use the other members
};

}  // namespace host
