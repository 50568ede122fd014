#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct MailSchema;
}

// What a mail says, in the player's language: most kinds have a text of their own, into which the mail puts a name.
namespace Kelvo::MailDescTool {

Text BuildTitle(const MailSchema& mail);
Text BuildMessage(const MailSchema& mail);  // empty when the mail can't be read

}  // namespace Kelvo::MailDescTool
