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

// People who play together, whether they are there or not. The first member leads.
struct Party : Record {
  static constexpr int mostMembers = 7;
  uint64_t id = 0;
  List<uint64_t> members = empty, invited = empty;
  FIELDS(id, members, invited)
};

// Parties of all players. Whatever changes is told to the members. Those who fight side by side in a dungeon are one
// for as long as it lasts, however they have met.
class Parties {
 public:
  explicit Parties(Host& host) : host_(host) {}

  uint64_t idOf(uint64_t teamId) const;  // 0 for who is in none
  void create(uint64_t leader);
  void invite(uint64_t leader, uint64_t teamId);
  void cancel(uint64_t leader, uint64_t teamId);
  bool join(uint64_t teamId, uint64_t partyId);  // false when he isn't invited any more
  void leave(uint64_t teamId);
  void decline(uint64_t teamId, uint64_t partyId);
  void ban(uint64_t leader, uint64_t teamId);
  void setMaster(uint64_t leader, uint64_t teamId);
  void comeIn(uint64_t teamId);  // he stands in a field, and his client is ready
  void tellStates();             // once a second

 private:
  List<Ref<Party>>& all() const;
  Ref<Party> find(uint64_t teamId) const;
  Ref<Party> ledBy(uint64_t teamId) const;
  Ref<PartyMemberState> stateOf(uint64_t teamId) const;
  std::vector<uint64_t> companionsOf(uint64_t teamId) const;
  void tellCompanions(uint64_t teamId);
  void endCompanions(uint64_t teamId);
  void tell(const Party& party, const Ref<NetMsgResult>& news) const;
  void tellMembers(const Party& party) const;
  void remove(Party& party, uint64_t teamId);
  void mark(uint64_t teamId) const;  // his figure, by which skills know their friends

  Host& host_;
  std::map<uint64_t, std::vector<uint64_t>> companions_;  // in a dungeon, as each player knows them
};

}  // namespace host
