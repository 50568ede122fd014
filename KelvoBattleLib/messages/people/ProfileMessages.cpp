/*
 * Lists the messages for options, shortcuts, photos and licenses, and copies the data of a license
 * registration into a TeamTable.
 */
#include "KelvoBattleLib/messages/people/ProfileMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(profileMessages, ChangeOption, ChangeOption::Result, ChangeShortcut, ChangeShortcut::Result,
         ChangeShortcutAuto, ChangeShortcutAuto::Result, GetPhoto, GetPhoto::Result, SetPhoto, SetPhoto::Notify,
         RegisterPhoto, RegisterPhoto::Result, RegisterLicense, RegisterLicense::Result)

void RegisterLicense::writeTo(TeamTable& team, const Text& license) const {
  team.gender = gender;
  team.nation = nation;
  team.age = age;
  team.address = address;
  team.photoUid = photoUid;
  team.license = license;
  int place = 0;
  // Spreads the list over five separate members in order: item 0 goes to pref0 and item 4 to
  // pref4.
  for (auto* pref : {&team.pref0, &team.pref1, &team.pref2, &team.pref3, &team.pref4}) *pref = prefs.get(place++);
}

}  // namespace KelvoBattleLib
