#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct MailSchema;
}

// Texts of mails, in the player's language: most kinds have one of their own, into which the mail puts a name.
namespace Kelvo::MailDescTool {

Text BuildTitle(const MailSchema& mail);
Text BuildMessage(const MailSchema& mail);  // empty when the mail can't be read

}  // namespace Kelvo::MailDescTool
