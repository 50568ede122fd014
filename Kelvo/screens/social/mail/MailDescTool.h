#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct MailSchema;
}

// Localized texts of mails. Most types of mail have a text of their own, into which the mail inserts a name.
namespace Kelvo::MailDescTool {

Text BuildTitle(const MailSchema& mail);
Text BuildMessage(const MailSchema& mail);  // empty if the mail can't be parsed

}  // namespace Kelvo::MailDescTool
