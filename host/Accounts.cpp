/*
 * Holds the accounts in memory, by user number, and connects them with their journal files. The
 * constructor reads the stored ones, open() adds those that are new, addToJournal() hands changes
 * to the journal, and revert() returns to the journal's latest content. An account whose file
 * couldn't be read stays in the map as null, so the searches have to skip it.
 */
#include "host/Accounts.h"

#include <charconv>

#include "engine/platform/Files.h"
#include "host/Characters.h"
#include "host/Journal.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/TeamParameter.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace host {

RECORDS(Account)

namespace files = engine::files;

static constexpr std::string_view ending = ".account";
static std::string fileOf(uint64_t userNid) { return std::to_string(userNid) + std::string(ending); }

Ref<TeamInfo> Account::find(uint64_t teamId) const {
  return characters.getIf([&](auto& character) { return character->team->Id == teamId; });
}

static Ref<Account> readAccount(const std::string& file, ByteView content) {
  auto account = make<Account>();
  readStored(file, content, *account);
  // The characters use the cash and points of their account, so these have to be linked again
  // after each reading.
  for (auto& character : account->characters) {
    character->cash = account->cash;
    character->userPoints = account->userPoints;
    completeRecords(*character);
  }
  return account;
}

static Ref<Account> newAccount(uint64_t userNid) {
  auto account = make<Account>();
  account->userNid = userNid;
  account->cash->cash_free = Data::table<TeamParameter>()->initialCrystal;
  return account;
}

Accounts::Accounts(Journal& journal) : journal_(journal) {
  for (auto& name : files::list(journal.folder)) {
    uint64_t userNid = 0;
    auto text = name.view();
    auto end = std::from_chars(text.data(), text.data() + text.size(), userNid).ptr;
    // Parsing stops at the first character that is no digit: "12.account" gives 12 and leaves
    // ".account". Files with another rest are skipped.
    if (std::string_view(end, text.data() + text.size()) != ending) continue;
    // The entry exists before the file is read. If reading throws, it stays null, and open() can
    // tell the account from a new one.
    auto& account = accounts_[userNid];
    try {
      account = readAccount(name.str(), *journal.latest(name.str()));
    } catch (...) {
      Logger::exception("The player of this account can't sign in");
    }
  }
}

Ref<Account> Accounts::open(uint64_t userNid) {
  auto [place, isNew] = accounts_.try_emplace(userNid);
  // Only a number without an entry gets a new account. Replacing a null entry here would let an
  // empty account take the place of the unreadable file.
  if (isNew) place->second = newAccount(userNid);
  if (!place->second) throw Error("the account can't be read");
  return place->second;
}

void Accounts::addToJournal(const Account& account) {
  auto file = fileOf(account.userNid);
  // An account is stored from its first character on, since anybody can open any number of empty accounts.
  if (!account.characters.isEmpty() || journal_.latest(file)) journal_.add(file, account);
}

// Stored values are copied into the character objects in use, and these then take the place of the
// freshly read ones. Characters that aren't in the stored account drop out of the list, and
// removed ones come back as new objects.
void Accounts::revert(Account& account) {
  auto file = fileOf(account.userNid);
  auto* content = journal_.latest(file);
  auto earlier = content ? readAccount(file, *content) : newAccount(account.userNid);
  for (auto& character : earlier->characters)
    if (auto present = account.find(character->Id())) {
      *present = *character;
      character = present;
    }
  account = *earlier;
}

Ref<TeamInfo> Accounts::character(uint64_t teamId) const {
  for (auto& [userNid, account] : accounts_)
    if (auto found = account ? account->find(teamId) : nullptr) return found;
  return nullptr;
}

Ref<TeamInfo> Accounts::character(const Text& name) const {
  Ref<TeamInfo> similar;
  for (auto& one : all()) {
    if (one->Name() == name) return one;
    // The search goes on after a similar name, since an exact match further on takes precedence.
    if (lookAlike(one->Name(), name)) similar = one;
  }
  return similar;
}

std::vector<Ref<TeamInfo>> Accounts::all() const {
  std::vector<Ref<TeamInfo>> found;
  for (auto& [userNid, account] : accounts_)
    if (account) found.insert(found.end(), account->characters.begin(), account->characters.end());
  return found;
}

}  // namespace host
