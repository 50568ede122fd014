#pragma once
#include <map>
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/protocol/Frame.h"

namespace host {

class Journal;

// Account with its characters.
struct Account : Record {
  uint64_t userNid = 0;
  uint64_t selectedTeamId = 0;  // the character that played last
  Ref<CashSchema> cash = make<CashSchema>();
  Ref<UserPointsSchema> userPoints = make<UserPointsSchema>();
  List<Ref<TeamInfo>> characters = empty;
  FIELDS(userNid, selectedTeamId, cash, userPoints, characters)

  Ref<TeamInfo> find(uint64_t teamId) const;
};

// The accounts, each in a file of its own. Host::save stores them.
class Accounts {
 public:
  explicit Accounts(Journal& journal);  // reads them all; one that can't be read stays as it is, and closed

  Ref<Account> open(uint64_t userNid);  // a new one when there is none; throws for one that can't be read
  void note(const Account& account);    // in the journal, when it has changed
  // Whoever it belongs to, and whether he plays or not; none for an unknown one.
  Ref<TeamInfo> character(uint64_t teamId) const;
  Ref<TeamInfo> character(const Text& name) const;
  std::vector<Ref<TeamInfo>> all() const;  // of all accounts

 private:
  struct Entry {
    Ref<Account> account;  // none for one that can't be read
    std::vector<uint8_t> saved;
  };
  Journal& journal_;
  std::map<uint64_t, Entry> accounts_;
};

}  // namespace host
