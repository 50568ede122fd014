/*
 * Keeps the state that all clients share and drives it with timers on one loop. Each frame
 * advances the running fields, saves and announces what came of it, then drops fields that are no
 * longer needed; slower timers look after sessions, save accounts and books, and end what has
 * expired. Waiting rewards, the parcels, become mails and so part of the books before each save.
 * Fields are created on first use, under a key made of id and battle.
 */
#include "host/Host.h"

#include <algorithm>
#include <random>
#include <set>

#include "host/Announcements.h"
#include "host/Characters.h"
#include "host/Events.h"
#include "host/fields/Contest.h"
#include "host/Goals.h"
#include "host/LuckyHours.h"
#include "host/people/Families.h"
#include "host/people/Mails.h"
#include "host/Sales.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace host {

// In seconds, so advance() runs 20 times a second.
static constexpr double frame = 0.05;

Host::Host(const HostOptions& options)
    : journal(options.folder),
      accounts(journal),
      books(journal),
      bots(*this),
      parties(*this),
      guilds(*this),
      guildBattles(*this),
      unions(*this),
      rooms(*this),
      rankings(*this),
      timetable(*this),
      loginQueueLength(options.loginQueueLength),
      news(options.news),
      fullBags(options.fullBags),
      passedTutorials(options.passedTutorials),
      managers(options.managers) {
  auto createPeer = [this](Link& link) { return std::make_unique<ClientSession>(*this, link); };
  loginPort = loop.listen(options.address, options.loginPort, createPeer);
  // listen() returns the port in use, which differs from the option if that is 0.
  gameAddress = options.address + ':' + std::to_string(loop.listen(options.address, options.gamePort, createPeer));
  loop.post([this] { FieldData::unionChecker = &unions; });  // each thread has its own
  unions.onStart();
  // Offers may have run out while the server was down.
  endStale();
  loop.every(frame, [this] { advance(); });
  // Accounts and books are saved together, since timers change both. After an error in a request, revert() returns to
  // this state.
  auto saveAll = [this] {
    // Comes first, since the mails that it creates belong to the books saved below.
    sendParcels();
    for (auto* session : sessions)
      if (session->team) accounts.addToJournal(*session->account);
    books.save();
  };
  loop.every(1, [this, saveAll] {
    // A copy, because a session that leaves the list during these calls would invalidate iterators
    // of the original.
    for (auto* session : std::vector(sessions)) {
      session->checkSignIn();
      session->advanceLoginQueue();
      session->checkDailyTime();
    }
    parties.sendStates();
    guildBattles.advance();
    timetable.sendChanges();
    for (auto* session : sessions) {
      if (!session->team) continue;
      Goals::updateDay(*session->team);
      Events::updateDay(*session);
    }
    saveAll();
  });
  loop.every(10, [this] {
    for (auto* session : sessions)
      if (session->field) session->field->storeHero(session->team->Id());
  });
  loop.every(60, [this, saveAll] {
    countMinute();
    endStale();
    saveAll();
  });
}

// Returns an unpredictable random number.
static int64_t secret() {
  static std::random_device device;
  // The shift by 31 instead of 32 keeps the sign bit clear before 1 is added, which rules out 0.
  return int64_t(uint64_t(device()) << 31 | device()) + 1;
}

int64_t Host::issueTicket(uint64_t userNid) { return tickets_[userNid] = secret(); }

bool Host::takeTicket(uint64_t userNid, int64_t ticket) {
  auto found = tickets_.find(userNid);
  // A wrong ticket leaves the issued one in place, so its owner can still sign in.
  if (found == tickets_.end() || found->second != ticket) return false;
  tickets_.erase(found);
  return true;
}

// The remainder lies between 0 and 2147483645, so the key lies between 1 and 2147483646: it fits
// an int and is never 0.
int Host::newKey() { return int(secret() % 0x7fff'fffe) + 1; }

ClientSession* Host::findPlayer(uint64_t userNid) const {
  auto found = std::ranges::find_if(sessions, [&](auto* one) { return one->isPlayer() && one->id() == userNid; });
  return found == sessions.end() ? nullptr : *found;
}

ClientSession* Host::findTeam(uint64_t teamId) const {
  auto found = std::ranges::find_if(sessions, [&](auto* one) { return one->team && one->team->Id() == teamId; });
  return found == sessions.end() ? nullptr : *found;
}

void Host::send(uint64_t teamId, const Ref<NetMsgResult>& news) const {
  if (auto* player = findTeam(teamId)) player->Send(news);
}

void Host::tell(uint64_t teamId, const Text& text) const {
  auto news = make<ServerMsgNotify>();
  news->category = "translations";
  news->key = text;
  send(teamId, news);
}

void Host::sendToAll(const Ref<NetMsgResult>& news) const {
  Frame frame;
  for (auto* session : sessions)
    if (session->team) session->Send(news, frame);
}

static std::string keyOf(const Text& fieldId, uint64_t battleId) {
  // Field "a" has the key "a" for battle 0 and "a of 7" for battle 7, so both can run at once.
  return battleId ? format("{0} of {1}", fieldId, battleId) : fieldId.str();
}

Field& Host::field(const Text& id, uint64_t battleId) {
  auto key = keyOf(id, battleId);
  // An open field that is over gives up its plain key, so that newcomers get a fresh one below. If
  // its own id is 42, it goes on as "a of 42" for those still inside.
  if (auto last = fields_.find(key); !battleId && last != fields_.end() && last->second && last->second->isOver()) {
    auto entry = fields_.extract(last);  // exists until its players have left
    entry.key() = keyOf(id, entry.mapped()->param()->id);
    fields_.insert(std::move(entry));
  }
  // Adds a null entry if there is none, and the throw below leaves it behind. Loops over fields_
  // therefore check for null, and advance() erases such entries.
  auto& field = fields_[key];
  if (!field) {
    auto row = Data::row<FieldTable>(id);
    if (!row) throw Error("unknown field " + id.str());
    field = std::make_unique<Field>(row, &books);
    field->battleId = battleId;
    field->timeScale = timeScale_;
    field->hasLuckyHours = news;
    if (!battleId || field->dungeon()) bots.addTo(*field);  // in an open field, only to the first channel
    if (auto* dungeon = field->dungeon()) dungeon->gather(*this, battleId);
  }
  return *field;
}

float Host::luck(HotTimeType type) const { return news ? LuckyHours::bonus(type) : 0; }

Field* Host::findField(const Text& id, uint64_t battleId) const {
  auto found = fields_.find(keyOf(id, battleId));
  return found == fields_.end() ? nullptr : found->second.get();
}

// Server-controlled characters who live in an open field may fight in a dungeon at the same time.
Field* Host::fieldOf(uint64_t teamId) const {
  Field* found = nullptr;
  // A dungeon replaces an open field found earlier, but not the other way round, whatever the
  // order of the keys.
  for (auto& [id, field] : fields_)
    if (field && field->team(teamId) && (!found || field->dungeon())) found = field.get();
  return found;
}

void Host::setTimeScale(float scale) {
  timeScale_ = scale;
  for (auto& [id, field] : fields_)
    if (field) field->timeScale = scale;
  auto news = make<ServerInfo>();
  news->Add("timescale", toText(scale));
  sendToAll(news);
}

void Host::countMinute() {
  for (auto* session : sessions) {
    if (!session->team) continue;
    removeExpired(*this, *session->team);
    Goals::count(*session->team, AchievementTaskType::PlayTimeTotal);
    if (session->field && session->field->data().type == BattleType::NormalDungeon)
      Goals::count(*session->team, AchievementTaskType::NormalDungeonTime);
  }
}

// Ends offers and requests whose time is over, also while the players are offline.
void Host::endStale() {
  unions.cancelStaleOffers();
  endSales(*this);
  endStaleRequests(*this);
}

// Each deed may have changed the character in other ways, too, such as a duel its rating. Saves also those who are
// offline, since the timer doesn't.
void Host::sendGoals() {
  std::set<uint64_t> changed;
  for (auto& deed : Goals::takeDeeds()) {
    Events::count(*this, deed);
    changed.insert(deed.teamId);
  }
  auto newsOfTeams = Goals::takeNews();
  for (auto& [teamId, news] : newsOfTeams) changed.insert(teamId);
  if (changed.empty()) return;
  sendParcels();
  for (auto teamId : changed)
    if (auto team = accounts.character(teamId))  // null if controlled by the server
      accounts.addToJournal(*accounts.open(team->team->userNid));
  books.save();
  // Sent after the save, so that clients don't hear of progress before the server has tried to
  // store it.
  for (auto& [teamId, news] : newsOfTeams)
    for (auto& message : news) send(teamId, message);
}

bool Host::save(const Account& account) {
  sendParcels();
  accounts.addToJournal(account);
  return books.save();
}

void Host::revert(const Ref<Account>& account) {
  // The parcels of the failed request are dropped here, or the next save would mail them.
  takeParcels();
  // Journal::latest() prefers held entries, so those of the failed request must go before anything
  // is read again.
  journal.discard();
  books.revert();
  if (!account) return;
  accounts.revert(*account);
  for (auto& character : account->characters) Goals::discard(character->Id());
}

bool Host::sendParcels() {
  auto parcels = takeParcels();
  for (auto& [teamId, goods, reason] : parcels) sendByMail(*this, teamId, goods, reason);
  return !parcels.empty();
}

void Host::advance() {
  for (auto& [id, field] : fields_) {
    // An error in one field is logged and doesn't keep the others from advancing.
    try {
      if (field) field->advance();
    } catch (...) {
      Logger::exception("In the field " + id);
    }
  }
  sendGoals();
  for (auto& event : takeAnnouncements()) sendToAll(messageOf(event));
  // Finds only parcels that sendGoals() hasn't mailed, since that returns early if no character
  // has changed.
  if (sendParcels()) books.save();
  std::erase_if(fields_, [this](auto& entry) {
    auto* field = entry.second.get();
    if (!field) return true;
    bool mustContinue = field->awaitsReconnect() || (field->dungeon() && field->dungeon()->mustContinue());
    // Players behind a gate that stands here count, too, since others may still want to follow them.
    bool hasPlayers = std::ranges::any_of(sessions, [&](auto* one) {
      // A gate's entity has the battleId of its dungeon as its id. While a session has battleId
      // 42, the field whose world contains entity 42 stays.
      return one->field == field || field->simulation().world().findEntity(one->battleId);
    });
    if (mustContinue || hasPlayers) return false;
    // closeGate() walks the same map during this erasure, so it may change the worlds but must not
    // remove entries.
    if (field->data().type == BattleType::ChaosDungeon) closeGate(field->battleId);
    return true;
  });
}

void Host::closeGate(uint64_t battleId) {
  // Nothing records where the gate stands, so this goes through all running fields.
  for (auto& [id, field] : fields_)
    if (field) field->simulation().world().removeEntity(battleId);
}

}  // namespace host
