#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/MailRecords.h"

namespace Kelvo {

// The player's mailbox, as far as its pages have been loaded.
namespace MailStock {
using Mails = List<Ref<MailSchema>>;
inline constexpr float RefreshMailStocksPeriod = 300;  // seconds

inline Event<> onMailListChanged, onNewMail;
inline bool& needRefresh = resetAtStart(false);  // new mails haven't been loaded yet

const Mails& mails();  // newest first
Mails getMails(MailCategoryType category);
int mailCount();   // number of mails on the server
bool hasMore();    // whether the server has more than mails()
bool isWaiting();  // whether a page has been requested

void refreshMailStatus();           // requests the number of mails
void refreshMails(bool fromStart);  // requests the newest page, or the next older one; no-op while a request is open
// Collects the attachments; an absent list stands for all mails.
void receive(const Mails& mailsToReceive, Callback<> callback);
void remove(const Mails& mails, Callback<> callback);

void OnLogIn();           // called at each sign-in, which may create a new client
void ClearMails();        // called when another character is selected
void clearRequestFlag();  // allows the next request for a page
void OnNewMail(uint32_t mailTime, int count);
void addMails(const Mails& page);
}  // namespace MailStock

}  // namespace Kelvo
