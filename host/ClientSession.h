#pragma once
#include <map>

#include "host/Accounts.h"
#include "host/Loop.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
struct FieldData;
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace host {

class Field;
class Host;
enum class AccessLevel;

// A client connected to one of the ports. Exists as long as the connection.
class ClientSession final : public Peer, public INetMsgSession {
 public:
  ClientSession(Host& host, Link& link);
  ~ClientSession() override;

  Host& host;
  Ref<Account> account;  // null before the sign-in
  Ref<TeamInfo> team;    // the character being played, or null
  Field* field = nullptr;
  Ptr<const FieldData> destination;  // the field that the client is loading or has loaded
  uint64_t battleId = 0;             // of the dungeon that the player is in or entering
  bool isMaster = false;             // led the room from which the party entered the dungeon
  int difficulty = 0;                // of the dungeon, as selected in that room
  Text queuedFor;                    // the dungeon whose queue the player is in, or empty
  int placeInQueue = 0;
  Set<uint64_t> combined = empty;       // ids of pets and mounts that came from combining others
  float corrected = 0;                  // metres by which the client has lately corrected the hero's position
  int64_t correctedAt = 0;              // game tick of the last correction
  int64_t messagesUntil = 0;            // Unix time that rises with each message to others; see checkFrequency()
  std::map<ItemType, uint32_t> usedAt;  // when the character last used an item with a cooldown, in Unix seconds

  Monster& hero() const;                    // in the field; refuses the request if there is none
  Monster& livingHero() const;              // also refuses the request if the hero is dead
  Ref<AvatarGuildSchema> avatar() const;    // the character as other players see it
  void refreshHero() const;                 // updates the hero after changes to equipment or skills
  Ref<ItemSchema> item(uint64_t id) const;  // from the bag; refuses the request if it isn't there

  // Signs the client in. On the game port, all later requests must carry the key.
  void signIn(Ref<Account> owned, int authKey = 0);
  bool isPlayer() const { return authKey_ != 0; }  // has signed in on the game port
  void disconnectForNewSignIn();                   // disconnects, since another client signs in with this account
  void play(Ref<TeamInfo> character);              // starts playing a character; null stops playing
  // Sends the player to a field, which the client loads before onFieldLoaded() is called. Starts a new dungeon, unless
  // `joined` is the id of a running battle.
  void enterField(const Text& fieldId, uint64_t joined = 0);
  void onFieldLoaded();  // called when the client has loaded the field
  void leaveField();
  // Takes one ticket, or a minute of the daily time for this content.
  void payEntrance(ContentType content);
  // Returns the player to an open field when the daily time is used up, and reports the new time after midnight.
  void checkDailyTime();

  void checkSignIn();  // disconnects a client that hasn't signed in for a minute; called once a second

  // Login queue of a full server. The client is notified of its place, and finally of the game server's address.
  int joinLoginQueue();
  void leaveLoginQueue() { placeInLoginQueue_ = 0; }
  void advanceLoginQueue();

  void answer(const NetMsgBase& request, const Ref<NetMsgResponse>& reply);
  void Send(const Ref<NetMsgResult>& message) override;
  // For a message that several clients receive: encodes it only if `frame` is empty, and otherwise sends the frame.
  void Send(const Ref<NetMsgResult>& message, Frame& frame);
  Frame seal(Record& record);  // encrypted for clients

  uint64_t id() const override { return account ? account->userNid : 0; }
  uint32_t sessionIdx() const override { return index_; }
  bool isAuthd() const override { return bool(account); }
  void Close() override { link_.close(); }
  // Sections aren't needed, since all players of a field receive all its messages.
  void AddToSection(uint64_t, int, int) override {}
  void LeaveSection(uint64_t, int, int) override {}

  void onBytes(ByteView& unread) override;

 private:
  ContentType timedContent() const;  // the content whose daily time is running, or None
  void payDailyTime();
  void onDisconnected();  // keeps the player's place in a dungeon, even in one that is still loading
  void handle(const NetMsgBase& request);
  AccessLevel accessLevel() const;

  Link& link_;
  const uint32_t index_;
  ServerPacketShield shield_;
  int authKey_ = 0;
  int64_t changesBefore_ = 0;  // journal changes before the current request
  int placeInLoginQueue_ = 0;  // 0 if not waiting
  int secondsToSignIn_ = 60;
  uint32_t enteredAt_ = 0;  // when the player entered the field, in Unix seconds
  int checkedDay_ = 0;      // game day of the last check of the daily time
  bool isWarned_ = false;   // has been notified that the daily time is running out
};

}  // namespace host
