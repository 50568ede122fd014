#pragma once
#include "host/Accounts.h"
#include "host/Loop.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct FieldData;
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace host {

class Field;
class Host;
enum class Asker;

// A client on one of the ports, from its first byte to its last.
class Visitor final : public Peer, public INetMsgSession {
 public:
  Visitor(Host& host, Link& link);
  ~Visitor() override;

  Host& host;
  Ref<Account> account;  // once he has signed in
  Ref<TeamInfo> team;    // the character with which he plays
  Field* field = nullptr;
  Ptr<const FieldData> destination;  // the field that his client loads, or has loaded
  uint64_t battleId = 0;             // of the dungeon where he is, or goes to
  bool isMaster = false;             // of the room from which he goes there
  Text queuedFor;                    // the dungeon for which he stands in line, if any
  int placeInQueue = 0;

  Monster& hero() const;                    // in the field; refuses the request of who isn't in any
  Monster& standingHero() const;            // also refuses that of who is dead
  void renewHero() const;                   // in the field, once he wears or can do something else
  Ref<ItemSchema> item(uint64_t id) const;  // of his bag; refuses the request of who hasn't got it

  // He has signed in; on the game port each request from now on has to carry the key.
  void admit(Ref<Account> owned, int authKey = 0);
  bool isPlayer() const { return authKey_ != 0; }  // he has come to the game port
  void giveWay();                                  // to another game that plays with his account
  void play(Ref<TeamInfo> character);              // from here on, or nobody
  // He is told, and comes when his client has loaded it. A dungeon begins anew, unless he joins the battle of others.
  void enterField(const Text& fieldId, uint64_t joined = 0);
  void stepIn();  // his client has loaded it
  void leaveField();
  // It costs a ticket, or at least a minute of the time that one has there.
  void payEntrance(ContentType content);
  void watchTime();  // takes him out of where he gathers once his time of the day is over
  void keep();       // stores where he is, which no reply confirms

  // Waiting line of a full server. The player is told where he stands, and at last where to go.
  int standInLine();
  void leaveLine() { place_ = 0; }
  void moveUpInLine();

  void answer(const NetMsgBase& request, const Ref<NetMsgResponse>& reply);
  void Send(const Ref<NetMsgResult>& message) override;
  Frame seal(Record& record);  // as he can open it

  uint64_t id() const override { return account ? account->userNid : 0; }
  uint32_t sessionIdx() const override { return index_; }
  bool isAuthd() const override { return bool(account); }
  void Close() override { link_.close(); }
  // Everybody in a field hears all of it.
  void AddToSection(uint64_t, int, int) override {}
  void LeaveSection(uint64_t, int, int) override {}

  void onBytes(ByteView& unread) override;

 private:
  ContentType timedContent() const;  // where he stays on his time of the day; None elsewhere
  void payTime();
  void loseLink();  // he may come back, and a dungeon waits for him, also one that he hasn't reached yet
  void handle(const NetMsgBase& request);
  Asker asker() const;

  Link& link_;
  const uint32_t index_;
  ServerPacketShield shield_;
  int authKey_ = 0;
  int64_t changesBefore_ = 0;  // the request that is answered now
  int place_ = 0;              // in line
  uint32_t cameAt_ = 0;        // into his field, in Unix seconds
  bool isWarned_ = false;      // that his time there ends
};

}  // namespace host
