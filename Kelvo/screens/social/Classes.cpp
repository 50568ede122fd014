#include "Kelvo/Classes.h"

#include "Kelvo/screens/social/chat/ChatFindUserWidget.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatRows.h"
#include "Kelvo/screens/social/chat/ChatTab.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/chat/EmotionWidget.h"
#include "Kelvo/screens/social/chat/MacroChatWidget.h"
#include "Kelvo/screens/social/chat/WhisperMenu.h"
#include "Kelvo/screens/social/chat/WorldChatWidget.h"
#include "Kelvo/screens/social/ChatWindow.h"
#include "Kelvo/screens/social/CompanyWidget.h"
#include "Kelvo/screens/social/family/FamilyLeaveWindow.h"
#include "Kelvo/screens/social/family/FamilyTree.h"
#include "Kelvo/screens/social/family/FamilyUserListItem.h"
#include "Kelvo/screens/social/family/FamilyWindow.h"
#include "Kelvo/screens/social/family/ProposeRequestWindow.h"
#include "Kelvo/screens/social/family/ProposeResponseWidget.h"
#include "Kelvo/screens/social/InviteWindow.h"
#include "Kelvo/screens/social/PartyInviteListWidget.h"
#include "Kelvo/screens/social/PartyMemberWidget.h"
#include "Kelvo/screens/social/PartyWidget.h"
#include "Kelvo/screens/social/SimpleTextWidget.h"
#include "Kelvo/screens/social/SystemLogItem.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/screens/social/UserListWidget.h"

namespace Kelvo {

void addSocialClasses() {
  addComponentClasses({
      &componentClass<ChatFindUserWidget>(),
      &componentClass<ChatHotkeyItem>(),
      &componentClass<ChatItemWidget>(),
      &componentClass<ChatLogList>(),
      &componentClass<ChatLogWidget>(),
      &componentClass<ChatNotifierWidget>(),
      &componentClass<ChatTab>(),
      &componentClass<ChatUserTab>(),
      &componentClass<ChatWidget>(),
      window<ChatWindow>(),
      &componentClass<ChatWindowMini>(),
      &componentClass<CompanyMemberWidget>(),
      &componentClass<CompanyWidget>(),
      &componentClass<ConfirmProposeWidget>(),
      &componentClass<ConsentWidget>(),
      &componentClass<EmotionBtn>(),
      &componentClass<EmotionWidget>(),
      &componentClass<FamilyBasicWidget>(),
      window<FamilyLeaveWindow>(),
      &componentClass<FamilyTreeIcon>(),
      &componentClass<FamilyTreePanelWidget>(),
      &componentClass<FamilyUserListItem>(),
      window<FamilyWindow>(),
      window<InviteWindow>(),
      &componentClass<MacroChatEditor>(),
      &componentClass<MacroChatItem>(),
      &componentClass<MacroChatWidget>(),
      &componentClass<PartyInviteListWidget>(),
      &componentClass<PartyInviteWidget>(),
      &componentClass<PartyMemberWidget>(),
      &componentClass<PartyPopUpMenu>(),
      &componentClass<PartyWidget>(),
      &componentClass<ProposeNoticeWidget>(),
      window<ProposeRequestWindow>(),
      {&componentClass<ProposeResponseWidget>(), "ui/ProposeResponseWindow.template"},
      &componentClass<SimpleTextWidget>(),
      &componentClass<SystemLogItem>(),
      &componentClass<TextSizeElement>(),
      &componentClass<UserListItem>(),
      &componentClass<UserListWidget>(),
      &componentClass<WhisperMenu>(),
      &componentClass<WhisperNotifierWidget>(),
      &componentClass<WhisperTab>(),
      &componentClass<WorldChatWidget>(),
  });
}

}  // namespace Kelvo
