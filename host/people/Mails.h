#pragma once
#include "host/Characters.h"

namespace host {

class Host;

Ref<MailSchema> sendByMail(Host& host, uint64_t teamId, const Ref<RewardInfo>& goods, const MailReason& reason = {});
// Tells an offline character that a guild or player has refused a request. Online players receive a notice instead.
void mailRefusal(Host& host, uint64_t teamId, MailType type, const Text& by);
// Replaces an earlier letter with the same text, so that the mailbox contains it only once. Clients translate the
// English texts if their category "translations" contains them.
void sendLetter(Host& host, uint64_t teamId, const Text& title, const Text& msg);
void removeMails(Host& host, uint64_t teamId);  // called when the character is deleted
// Removes items, pets and vehicles whose time has run out, such as the initial clothes, and tells the player by mail.
void removeExpiredItems(Host& host, TeamInfo& team);

}  // namespace host
