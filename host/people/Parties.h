#pragma once
#include <map>
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"

namespace KelvoBattleLib {
struct NetMsgResult;
}

namespace host {

class Host;

// Players who play together. Members stay in the party while they are offline. The first member is the leader.
struct Party : Record {
  uint64_t id = 0;
  List<uint64_t> members = empty, invited = empty;
  FIELDS(id, members, invited)
};

// The parties of all players. Members are notified of each change. In a dungeon, players on the same side also form a
// temporary party, whether or not they belong to one. Where players fight each other, only party members do.
class Parties {
 public:
  explicit Parties(Host& host) : host_(host) {}

  uint64_t idOf(uint64_t teamId) const;  // 0 if the character is in no party
  // Returns the members of the temporary party, including this character. Empty without other members.
  std::vector<uint64_t> companionsOf(uint64_t teamId) const;
  void create(uint64_t leader);
  void invite(uint64_t leader, uint64_t teamId);
  void cancel(uint64_t leader, uint64_t teamId);
  bool join(uint64_t teamId, uint64_t partyId);  // returns false if the invitation is no longer valid
  void leave(uint64_t teamId);
  void decline(uint64_t teamId, uint64_t partyId);
  void ban(uint64_t leader, uint64_t teamId);
  void setMaster(uint64_t leader, uint64_t teamId);
  void onReady(uint64_t teamId);  // called when the character is in a field and the client is ready
  void sendStates();              // called once a second

 private:
  List<Ref<Party>>& all() const;
  Ref<Party> find(uint64_t teamId) const;
  Ref<Party> ledBy(uint64_t teamId) const;
  Ref<PartyMemberState> stateOf(uint64_t teamId) const;
  void sendCompanions(uint64_t teamId);
  void endCompanions(uint64_t teamId);
  void send(const Party& party, const Ref<NetMsgResult>& news) const;
  void sendMembers(const Party& party) const;
  void notifyDeclined(uint64_t leader, uint64_t teamId, bool byOption) const;
  void remove(Party& party, uint64_t teamId);
  // Sets the party of the character's unit, by which skills recognise allies.
  void updateHeroParty(uint64_t teamId) const;

  Host& host_;
  std::map<uint64_t, std::vector<uint64_t>> companions_;  // members of the temporary party, as last sent to each player
};

}  // namespace host
