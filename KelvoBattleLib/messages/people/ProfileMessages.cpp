#include "KelvoBattleLib/messages/people/ProfileMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(profileMessages, ChangeOption, ChangeOption::Result, ChangeShortcut, ChangeShortcut::Result,
         ChangeShortcutAuto, ChangeShortcutAuto::Result, GetPhoto, GetPhoto::Result, SetPhoto, SetPhoto::Notify,
         RegisterPhoto, RegisterPhoto::Result, RegisterLicense, RegisterLicense::Result)

}  // namespace KelvoBattleLib
