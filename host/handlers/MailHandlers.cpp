/*
 * Keeps the mails of all characters in one MailBook and answers the requests to list, receive,
 * delete and send them. Each mail starts in write(), which gives it an expiry date, and attach()
 * or keep() lifts that date where a loss would hurt. Players' requests to list or receive go
 * through mailsOf(), which first drops expired mails and writes the welcome mails, so even a
 * request for the status can change the book. Other parts of the host add mails through
 * sendByMail(), mailRefusal() and sendLetter(). removeExpired() takes overdue items, pets and
 * vehicles from a character and reports each by mail.
 */
#include <algorithm>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// The mailbox.
namespace host {

struct MailBook : Record {
  static constexpr const char* file = "mails";
  List<Ref<MailSchema>> mails = empty;  // of all characters
  // Ids of the characters that have had their welcome mails. It is separate from `mails`, so that
  // a player who deletes these mails doesn't get them again.
  List<uint64_t> welcomed = empty;
  FIELDS(mails, welcomed)
};

RECORDS(MailBook)

static MailBook& book(ClientSession& session) { return session.host.books.open<MailBook>(); }

// Mails expire after 30 days, except those passed to keep().
static Ref<MailSchema> write(MailBook& book, uint64_t teamId, MailType type, const Text& title, int secondsAgo) {
  constexpr int daysToRead = 30;
  auto& mail = book.mails.add(make<MailSchema>(Uid::genUnique(), teamId));
  mail->type = type;
  mail->title = title;
  mail->createSec = uint32_t(TimeUtil::GetCurrentUSec() - secondsAgo);
  mail->expireSec = mail->createSec + TimeUtil::DayToUSec(daysToRead);
  return mail;
}
// Keeps the mail until the player deletes it or receives its goods, even after a year's absence.
static void keep(MailSchema& mail) { mail.expireSec = 0; }
static void attach(MailSchema& mail, Text reward) {
  mail.reward = std::move(reward);
  keep(mail);
}

// Builds one element of a reward's JSON array, with the numbers as strings: entry("equip", 7, 1)
// gives {"type":"equip","id":"7","count":"1"}. The caller adds brackets and commas.
static std::string entry(const char* type, int id, int count) {
  return std::string("{\"type\":\"") + type + "\",\"id\":\"" + std::to_string(id) + "\",\"count\":\"" +
         std::to_string(count) + "\"}";
}

// Adds mails of the types that clients display differently.
static void writeKinds(MailBook& book, uint64_t teamId) {
  const struct {
    MailType type;
    Text title, msg, chest;
    int quest = 0;
  } kinds[] = {
      {MailType::EventReward, "Harvest feast", "", "chest_feast"},
      {MailType::ExpiredInfo, format("I/{0}", int(ItemType::HPPotion_01)), "1700000000", ""},
      {MailType::GuildRaidReward, "", "638700000000000000/HollowKing", ""},
      {MailType::DungeonReward, "hollow", "", ""},
      {MailType::QuestReward, "", "", "", 2},
  };
  // The five kinds are dated 2 to 6 minutes back. Together with the notice of this moment, the
  // armoury of 1 minute ago and the greetings of whole hours ago, no two welcome mails share a
  // second, so pages can end between any of them.
  int minutes = 2;
  for (auto& kind : kinds) {
    auto mail = write(book, teamId, kind.type, kind.title, 60 * minutes++);
    mail->msg = kind.msg;
    mail->chestid = kind.chest;
    // A chest is a reward too, but it doesn't pass through attach(), so it is kept here.
    if (!kind.chest.isEmpty()) keep(*mail);
    mail->questId = kind.quest;
  }
}

// A new character receives one mail. With `full`, for testing, there are three pages of mails, and one with more items
// than fit into any bag.
static void welcome(MailBook& book, const TeamInfo& team, bool full) {
  auto teamId = team.Id();
  constexpr int mails = 25, pause = 3600, tooMany = 300;
  if (book.welcomed.contains(teamId)) return;
  book.welcomed.add(teamId);
  write(book, teamId, MailType::Notice, "", 0);  // clients have its texts in all languages
  if (!full) return;
  for (int i = 1; i < mails; ++i) {
    auto mail = write(book, teamId, i % 5 ? MailType::OperationTool : MailType::GuildMessage,
                      format("Greetings {0}", i), i * pause);
    mail->msg = "The soup is still warm.";
    // Every fifth greeting is a plain letter, which expires. The others carry goods and stay:
    // number 3 has 300 gold, number 4 has 4 potions.
    if (i % 5)
      attach(*mail, "[" +
                        (i % 2 ? entry("point", int(RewardType::Gold), 100 * i)
                               : entry("material", int(ItemType::HPPotion_01), i)) +
                        "]");
  }
  writeKinds(book, teamId);
  int weapon = int(Data::table<MonsterInitialEquipTable>()->getItems(team.raceType)[0]);
  std::string swords;
  for (int i = 0; i < tooMany; ++i) swords += (i ? "," : "[") + entry("equip", weapon, 1);
  attach(*write(book, teamId, MailType::OperationTool, "An armoury", 60), swords + "]");
}

// Returns the player's mails, newest first.
static List<Ref<MailSchema>> mailsOf(ClientSession& session) {
  auto id = session.team->Id();
  auto& all = book(session);
  // Cleans up for all characters, not only for this one, so the mails of players who stay away
  // disappear as well.
  all.mails.removeIf(
      [now = TimeUtil::GetCurrentUSec()](auto& mail) { return mail->expireSec && mail->expireSec <= now; });
  welcome(all, *session.team, session.host.fullBags);
  List<Ref<MailSchema>> own = empty;
  for (auto& mail : all.mails)
    if (mail->teamId == id) own.add(mail);
  // Stable, so mails of the same second keep the order in which they were written.
  std::ranges::stable_sort(own, std::greater(), &MailSchema::createSec);
  return own;
}

static Ref<Mail_GetStatus::Result> mailGetStatus(ClientSession& session, const Mail_GetStatus&) {
  auto mails = mailsOf(session);
  auto reply = make<Mail_GetStatus::Result>();
  reply->totalCount = mails.size();
  reply->lastTime = mails.isEmpty() ? 0 : mails[0]->createSec;
  return reply;
}

// Never splits mails of the same second, since clients request the next page by that time. If they don't fit into one
// reply, the rest is shown once these have been removed.
static Ref<Mail_GetList::Result> mailGetList(ClientSession& session, const Mail_GetList& request) {
  constexpr int page = 10;
  auto reply = make<Mail_GetList::Result>();
  reply->mails = empty;
  size_t size = 0;
  for (auto& mail : mailsOf(session)) {
    // startTime is exclusive. A client begins with the lastTime of the status plus one and goes on
    // with the createSec of the last mail it got.
    if (mail->createSec >= request.startTime) continue;
    auto isOfSecond = [&](auto& other) { return other->createSec == mail->createSec; };
    // A page ends after ten mails only where the second changes. If the tenth and eleventh share
    // one, the page has at least eleven.
    if (reply->mails.size() >= page && !isOfSecond(reply->mails.last())) break;
    size += toBytes(*mail).size();
    if (size > maxListSize) {
      // The mail that no longer fits takes the others of its second out with it, so that the next
      // page shows them together. If the reply consists of that second alone, it stays as it is,
      // because an empty reply would look like the end of the list.
      if (!reply->mails.isEmpty() && !isOfSecond(reply->mails.first())) reply->mails.removeIf(isOfSecond);
      break;
    }
    reply->mails.add(mail);
  }
  return reply;
}

// Receiving everything skips letters without a reward, which stay until they are read.
static Ref<Mail_ReceiveReward::Result> mailReceiveReward(ClientSession& session, const Mail_ReceiveReward& request) {
  auto mails = mailsOf(session);
  auto reply = make<Mail_ReceiveReward::Result>();
  reply->results = empty;
  reply->reward = make<RewardInfo>();
  auto ids = request.mailUids;
  // Absent ids mean all mails with goods, whereas an empty list asks for none.
  if (ids.isAbsent()) {
    ids = empty;
    for (auto& mail : mails)
      if (!mail->reward.isEmpty() || !mail->chestid.isEmpty()) ids.add(mail->Id);
  }
  for (auto id : ids) {
    auto& result = *reply->results.add(make<Mail_ReceiveReward::ResultElem>());
    result.mailUid = id;
    auto mail = mails.getIf([&](auto& one) { return one->Id == id; });
    if (!mail) {
      result.result = ApplyRewardResult::NotExist;
      continue;
    }
    // A chest is rolled only now, and the roll isn't stored. If the gift doesn't fit, the mail
    // stays and the next attempt rolls again.
    auto chest = Data::row<RewardTable>(mail->chestid);
    auto gift = chest ? rollReward(*session.team, chest) : mail->ParseReward(session.team->Id());
    // Checked before anything is taken, and for one mail after the other, so the goods of earlier
    // mails are already in the bag. A failure concerns this mail only and the loop goes on.
    result.result = session.team->checkApplyReward(gift, false);
    if (result.result != ApplyRewardResult::Success) continue;
    if (gift) {
      takeReward(*session.team, gift);
      reply->reward->Merge(gift);
    }
    // Removed from both lists: from the book, so that the mail is gone for good, and from the
    // local copy, so that an id given twice yields NotExist the second time instead of a second
    // reward.
    book(session).mails.remove(mail);
    mails.remove(mail);
  }
  return reply;
}

static Ref<Mail_Delete::Result> mailDelete(ClientSession& session, const Mail_Delete& request) {
  auto id = session.team->Id();
  // Checks the owner as well, since the ids come from the client. Ids of other characters' mails
  // are ignored without an error.
  book(session).mails.removeIf([&](auto& mail) { return mail->teamId == id && request.mailUids.contains(mail->Id); });
  return make<Mail_Delete::Result>();
}

// Tells the client only the time of the new mail. Its content comes with the next Mail_GetList.
static void notifyReceiver(Host& host, const MailSchema& mail) {
  auto news = make<Mail_NewMail::Result>();
  news->mailTimeSec = mail.createSec;
  host.send(mail.teamId, news);
}

Ref<MailSchema> sendByMail(Host& host, uint64_t teamId, const Ref<RewardInfo>& goods, const MailReason& reason) {
  // Works on a clone, so that preparing the parcel leaves the caller's goods as they are.
  auto parcel = clone(goods);
  parcel->prepareToSendMail();
  auto mail = write(host.books.open<MailBook>(), teamId, MailType::StoreMail, "", 0);
  attach(*mail, JsonSerialize::serializeToJson(*parcel, {.enumNumbers = true}));
  // The mail has no title yet, so the reason has to fill it in before the receiver is notified.
  reason.fillUp(*mail);
  notifyReceiver(host, *mail);
  return mail;
}

void mailRefusal(Host& host, uint64_t teamId, MailType type, const Text& by) {
  // Writes only for existing characters who aren't in the game at the moment, so there is nobody
  // to notify.
  if (host.accounts.character(teamId) && !host.findTeam(teamId))
    keep(*write(host.books.open<MailBook>(), teamId, type, by, 0));
}

void sendLetter(Host& host, uint64_t teamId, const Text& title, const Text& msg) {
  if (!host.accounts.character(teamId)) return;  // controlled by the server
  auto& book = host.books.open<MailBook>();
  // An identical letter replaces the earlier one. These letters never expire, so repeated ones
  // would otherwise pile up.
  book.mails.removeIf([&](auto& mail) {
    return mail->teamId == teamId && mail->type == MailType::OperationTool && mail->title == title && mail->msg == msg;
  });
  auto mail = write(book, teamId, MailType::OperationTool, title, 0);
  mail->msg = msg;
  keep(*mail);
  notifyReceiver(host, *mail);
}

void removeMails(Host& host, uint64_t teamId) {
  auto& book = host.books.open<MailBook>();
  book.mails.removeIf([=](auto& mail) { return mail->teamId == teamId; });
  // Forgets the welcome too, or the list would keep ids of removed characters.
  book.welcomed.remove(teamId);
}

// Notifies the player, also by mail, and updates the hero in case it used the thing. `kind` is the notice's expireType.
static void reportExpired(Host& host, uint64_t teamId, int kind, const auto& owned,
                          MailType type = MailType::ExpiredInfo) {
  auto title = format("{0}/{1}", std::string_view("IPV").substr(size_t(kind), 1), owned.type);
  auto mail = write(host.books.open<MailBook>(), teamId, type, title, 0);
  mail->msg = std::to_string(owned.periodEndTime.value);
  notifyReceiver(host, *mail);
  auto news = make<PeriodExpireInfoNotify>();
  news->expireType = kind;
  news->expiredId = owned.Id;
  host.send(teamId, news);
  if (auto* field = host.fieldOf(teamId)) field->refreshHero(teamId);
}

void removeExpired(Host& host, TeamInfo& team) {
  auto isOver = [](const auto& owned) { return IPeriodItemUtil::isEndPeriod(owned); };
  for (auto& item : team.inventory->FindAllItems(isOver, true)) {
    // The thing must be gone before reportExpired() runs, because that refreshes the hero. The
    // loops here remove from the team's collections, so they have to run over separate lists of
    // results.
    team.inventory->removeItem(item->Id);
    reportExpired(host, team.Id(), 0, *item,
                  item->initialCostume() ? MailType::ExpiredInitialCostume : MailType::ExpiredInfo);
  }
  for (auto& pet : filtered<PetSchema>(team.petList, isOver)) {
    team.removePet(pet->Id);
    reportExpired(host, team.Id(), 1, *pet);
  }
  for (auto& vehicle : filtered<VehicleSchema>(team.vehicleList, isOver)) {
    team.removeVehicle(vehicle->Id);
    reportExpired(host, team.Id(), 2, *vehicle);
  }
}

// The server writes all mails to its disk together, so their number must be limited.
static bool isFull(const MailBook& book, uint64_t teamId) {
  constexpr int maxLetters = 100;  // from other players
  // Counts only letters that players write, so rewards and notices still arrive in a mailbox with
  // 100 letters.
  return book.mails.count([=](auto& mail) {
    return mail->teamId == teamId && (mail->type == MailType::Normal || mail->type == MailType::GuildMessage);
  }) >= maxLetters;
}

// Names the sender, for whom the record has no field. Otherwise a letter could seem to come from the game.
static Text titleOf(const ClientSession& session, const Text& title) {
  return format("{0}: {1}", session.team->Name(), title);
}

static Ref<Mail_SendMsg::Result> mailSendMsg(ClientSession& session, const Mail_SendMsg& request) {
  checkTextLength(request.title);
  checkTextLength(request.msg);
  auto& host = session.host;
  auto team = characterOf(host, request.receiverName);
  auto reply = make<Mail_SendMsg::Result>();
  if (!team) {
    reply->error = Mail_SendMsg::Error::NoReceiver;
    return reply;
  }
  // Comes after the search for the receiver, so a mistyped name is answered with NoReceiver first.
  checkFrequency(session);
  // Precedes the test for a full mailbox, so a blocked sender gets the usual reply in that case
  // too.
  if (team->blockUserInfo->isBlock(session.team->Id())) return reply;  // without telling the sender
  if (isFull(book(session), team->Id())) throw Refusal("mail.full");
  auto mail = write(book(session), team->Id(), MailType::Normal, titleOf(session, request.title), 0);
  mail->msg = request.msg;
  notifyReceiver(host, *mail);
  return reply;
}

static Ref<Mail_SendGuild::Result> mailSendGuild(ClientSession& session, const Mail_SendGuild& request) {
  checkTextLength(request.title);
  checkTextLength(request.msg);
  auto& host = session.host;
  auto guild = host.guilds.of(session.team->Id());
  auto reply = make<Mail_SendGuild::Result>();
  // The guild found may be one where the player has only applied, so has() must confirm the
  // membership.
  if (!guild || !guild->has(session.team->Id())) {
    reply->error = Mail_SendGuild::Error::NoGuild;
    return reply;
  }
  checkFrequency(session);
  for (auto& member : guild->info->members) {
    bool isApplicant = !guild->has(member->teamId);
    // Full mailboxes are skipped without failing the whole request, unlike in mailSendMsg(). The
    // sender isn't excluded and gets a copy.
    if (isApplicant || isFull(book(session), member->teamId)) continue;
    auto mail = write(book(session), member->teamId, MailType::GuildMessage, titleOf(session, request.title), 0);
    mail->msg = request.msg;
    notifyReceiver(host, *mail);
  }
  return reply;
}

Handlers mailHandlers() {
  // The handlers are static, so this list is their only way out of the file. A new one must be
  // added here.
  return handlers<mailGetStatus, mailGetList, mailReceiveReward, mailDelete, mailSendMsg, mailSendGuild>();
}

}  // namespace host
