/*
 * Keeps the mails loaded so far, newest first, beside the number of mails on the server. A push or
 * a status reply goes through OnNewMail, which stores the count and sets needRefresh but loads
 * nothing; the mails come once a listener calls refreshMails, whose reply ends in addMails. Taking
 * and deleting change the list and the count together, so that hasMore can compare the two.
 * isAsking admits one request for a page at a time, so whatever ends or abandons a request has to
 * clear it.
 */
#include "Kelvo/screens/social/mail/MailStock.h"

#include <algorithm>

#include "engine/ResetAtStart.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo::MailStock {

static Mails& held = resetAtStart(empty);
static int& totalCount = resetAtStart(0);
static bool& isAsking = resetAtStart(false);

const Mails& mails() { return held; }
int mailCount() { return totalCount; }
bool hasMore() { return held.size() < totalCount; }
bool isWaiting() { return isAsking; }

// Max stands for all categories. The result is a list of its own, so it doesn't shrink when mails
// are removed here later.
Mails getMails(MailCategoryType category) {
  Mails found = empty;
  for (auto& mail : held)
    if (category == MailCategoryType::Max || mail->categoryType() == category) found.add(mail);
  return found;
}

static void tellBadge() { NotifierManager::Notify(NotifierManager::NotifyType::Mail); }

// --- lifecycle

static void onPush(Mail_NewMail::Result& news) {
  Toast::ShowMsg(Toast::Key("mail.newmail"));
  // The push is taken as one more mail, so a count of 4 becomes 5 before the mail itself is
  // loaded.
  OnNewMail(news.mailTimeSec, totalCount + 1);
}

void OnLogIn() {
  static Subscription pushes;
  if (auto client = GameClient::Instance()) pushes = client->packets<Mail_NewMail::Result>().listen(onPush);
  // A request from before the sign-in may stay unanswered, and its flag would then block all
  // further pages.
  isAsking = false;
}

void ClearMails() {
  held = empty;
  isAsking = false;
}
void clearRequestFlag() { isAsking = false; }

// --- loading

void refreshMailStatus() {
  NetMsgExtension::Request(make<Mail_GetStatus>(),
                           [](Mail_GetStatus::Result& reply) { OnNewMail(reply.lastTime, reply.totalCount); });
}

void OnNewMail(uint32_t mailTime, int count) {
  totalCount = count;
  auto& latest = ClientSaveData::LastestMailTime;
  // The saved time moves forward only, except that 0 resets it: with 70 saved, 60 is ignored and
  // 80 is stored.
  if (mailTime == 0 || mailTime > latest.get()) latest.set(mailTime);
  needRefresh = true;
  // Both flags are set before the event, because a listener may call refreshMails at once. That
  // call needs isAsking to be false, and it clears needRefresh itself.
  isAsking = false;
  onNewMail.raise();
  tellBadge();
}

// Pages go back in time. The first one begins slightly in the future, in case the clock of the device is slow.
void refreshMails(bool fromStart) {
  constexpr int ahead = 600;  // seconds
  if (std::exchange(isAsking, true)) return;
  needRefresh = false;
  auto request = make<Mail_GetList>();
  // With mails of the times 70, 60 and 40 loaded, the next older page starts at 40. A mail that
  // comes twice because of this is dropped by addMails.
  request->startTime = fromStart || held.isEmpty() ? uint32_t(TimeUtil::GetCurrentUSec() + ahead)
                                                   : std::ranges::min(held, {}, &MailSchema::createSec)->createSec;
  NetMsgExtension::Request(
      request,
      [](Mail_GetList::Result& reply) {
        // Cleared before addMails raises its event, so that listeners find isWaiting() false and
        // may request another page.
        isAsking = false;
        addMails(reply.mails);
        tellBadge();
      },
      [](const ReqError&) { isAsking = false; });
}

void addMails(const Mails& page) {
  uint32_t now = uint32_t(TimeUtil::GetCurrentUSec());
  // For a known id the object already held stays, so references to it remain valid for comparison.
  for (auto& mail : page)
    if (mail && !held.any([&](auto& one) { return one->Id == mail->Id; })) held.add(mail);
  // An expireSec of 0 means that the mail doesn't expire. One that expires in this very second is
  // still kept.
  held.removeIf([&](auto& mail) { return mail->expireSec != 0 && mail->expireSec < now; });
  std::ranges::stable_sort(held, std::greater(), &MailSchema::createSec);
  totalCount = std::max(totalCount, held.size());
  onMailListChanged.raise();
}

// --- receiving and deleting

static List<uint64_t> idsOf(const Mails& mails) {
  // Absent and empty differ: an absent list is passed on as null and means all mails, an empty one
  // names none.
  if (mails.isAbsent()) return nullptr;
  return mails.convertAll([](auto& mail) { return mail->Id; });
}

static void onReceived(const Mail_ReceiveReward::Result& reply) {
  Session::applyReward(reply.reward);
  bool isFull = false, isGone = false;
  for (auto& one : reply.results) {
    isGone |= one->result == ApplyRewardResult::NotExist && reply.results.size() == 1;
    if (one->result != ApplyRewardResult::Success && one->result != ApplyRewardResult::NotExist) {
      isFull = true;
      continue;
    }
    // Counts by result and not by removed mail, since taking all mails also covers those that were
    // never loaded.
    --totalCount;
    held.removeIf([&](auto& mail) { return mail->Id == one->mailUid; });
  }
  Toast::ShowMsg(Toast::Key(isFull   ? "receivemail.inventoryfull"
                            : isGone ? "receivemail.notexist"
                                     : "receivemail.success"));
  totalCount = std::max(totalCount, 0);
}

void receive(const Mails& mailsToReceive, Callback<> callback) {
  auto request = make<Mail_ReceiveReward>();
  request->mailUids = idsOf(mailsToReceive);
  Callback<Mail_ReceiveReward::Result&> onReply = [callback](Mail_ReceiveReward::Result& reply) {
    onReceived(reply);
    tellBadge();
    if (callback) callback();
  };
  NetMsgExtension::RequestWithLock(request, onReply);
}

// Removes the mails locally at once. If the server refuses, the next refresh restores them.
void remove(const Mails& mails, Callback<> callback) {
  auto request = make<Mail_Delete>();
  request->mailUids = idsOf(mails);
  Callback<Mail_Delete::Result&> onReply = [callback](Mail_Delete::Result&) {
    if (callback) callback();
  };
  NetMsgExtension::RequestWithLock(request, onReply);
  auto gone = mails;  // a copy, since `mails` may refer to `held`
  for (auto& mail : gone) held.remove(mail);
  totalCount = std::max(totalCount - gone.size(), 0);
  tellBadge();
}

}  // namespace Kelvo::MailStock
