#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/MailRecords.h"

namespace Kelvo {

// The player's mailbox, as far as it was looked into.
namespace MailStock {
using Mails = List<Ref<MailSchema>>;
inline constexpr float RefreshMailStocksPeriod = 300;  // seconds

inline Event<> onMailListChanged, onNewMail;
inline bool needRefresh = false;  // there is more than was seen

const Mails& mails();  // the newest first
Mails getMails(MailCategoryType category);
int mailCount();   // in the box
bool hasMore();    // than mails()
bool isWaiting();  // for a page

void refreshMailStatus();           // asks how many there are
void refreshMails(bool fromStart);  // asks for a page, or for the next one. Nothing while one is on its way
void receive(const Mails& mailsToReceive, Callback<> callback);  // what is attached; an absent list stands for all
void remove(const Mails& mails, Callback<> callback);

void StaticInit();
void OnLogIn();           // each sign-in may bring another client
void ClearMails();        // for another character
void clearRequestFlag();  // as if no page were on its way
void OnNewMail(uint32_t mailTime, int count);
void addMails(const Mails& page);
}  // namespace MailStock

}  // namespace Kelvo
