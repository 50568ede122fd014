#include "Kelvo/Classes.h"

#include "Kelvo/screens/social/CompanyWidget.h"
#include "Kelvo/screens/social/PartyInviteListWidget.h"
#include "Kelvo/screens/social/PartyMemberWidget.h"
#include "Kelvo/screens/social/PartyWidget.h"
#include "Kelvo/screens/social/SimpleTextWidget.h"
#include "Kelvo/screens/social/SystemLogItem.h"

namespace Kelvo {

void addSocialClasses() {
  addComponentClasses({
      &componentClass<CompanyMemberWidget>(),
      &componentClass<CompanyWidget>(),
      &componentClass<PartyInviteListWidget>(),
      &componentClass<PartyInviteWidget>(),
      &componentClass<PartyMemberWidget>(),
      &componentClass<PartyPopUpMenu>(),
      &componentClass<PartyWidget>(),
      &componentClass<SimpleTextWidget>(),
      &componentClass<SystemLogItem>(),
      &componentClass<TextSizeElement>(),
  });
}

}  // namespace Kelvo
