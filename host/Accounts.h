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

// The records of one account and its characters.
struct Account : Record {
  uint64_t userNid = 0;
  uint64_t selectedTeamId = 0;  // the character played last
  Ref<CashSchema> cash = make<CashSchema>();
  Ref<UserPointsSchema> userPoints = make<UserPointsSchema>();
  List<Ref<TeamInfo>> characters = empty;
  FIELDS(userNid, selectedTeamId, cash, userPoints, characters)

  Ref<TeamInfo> find(uint64_t teamId) const;
};

// All accounts, each stored in a file of its own. Host::save() writes them.
class Accounts {
 public:
  // Loads all accounts. A file that can't be read is left unchanged, and open() throws for that account.
  explicit Accounts(Journal& journal);

  Ref<Account> open(uint64_t userNid);        // creates a missing account; throws if its file can't be read
  void addToJournal(const Account& account);  // adds the account to the journal if it has changed
  void revert(Account& account);              // drops unsaved changes, but keeps the objects of its characters
  // Returns a character of any account, online or not, or null if there is none.
  Ref<TeamInfo> character(uint64_t teamId) const;
  // Also finds names that look like this one, so that nobody can imitate another player.
  Ref<TeamInfo> character(const Text& name) const;
  std::vector<Ref<TeamInfo>> all() const;  // characters of all accounts

 private:
  Journal& journal_;
  std::map<uint64_t, Ref<Account>> accounts_;  // null if the file can't be read
};

}  // namespace host
