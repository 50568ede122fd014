#include "Kelvo/Classes.h"

#include "Kelvo/screens/social/BadUserReportUI.h"
#include "Kelvo/screens/social/chat/ChatFindUserWidget.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatRows.h"
#include "Kelvo/screens/social/chat/ChatTab.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/chat/EmotionWidget.h"
#include "Kelvo/screens/social/chat/MacroChatWidget.h"
#include "Kelvo/screens/social/chat/SimpleTextWidget.h"
#include "Kelvo/screens/social/chat/SystemLogItem.h"
#include "Kelvo/screens/social/chat/WhisperMenu.h"
#include "Kelvo/screens/social/chat/WorldChatWidget.h"
#include "Kelvo/screens/social/family/FamilyLeaveWindow.h"
#include "Kelvo/screens/social/family/FamilyTree.h"
#include "Kelvo/screens/social/family/FamilyUserListItem.h"
#include "Kelvo/screens/social/family/FamilyWindow.h"
#include "Kelvo/screens/social/family/ProposeRequestWindow.h"
#include "Kelvo/screens/social/family/ProposeResponseWidget.h"
#include "Kelvo/screens/social/mail/MailWindow.h"
#include "Kelvo/screens/social/party/CompanyWidget.h"
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "Kelvo/screens/social/party/PartyInviteListWidget.h"
#include "Kelvo/screens/social/party/PartyMemberWidget.h"
#include "Kelvo/screens/social/party/PartyWidget.h"
#include "Kelvo/screens/social/profile/LicenseWidget.h"
#include "Kelvo/screens/social/profile/RegisterLicense_Photo.h"
#include "Kelvo/screens/social/profile/RegisterLicensePages.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/screens/social/UserListWidget.h"

namespace Kelvo {

void addSocialClasses() {
  addComponentClasses({
      {&componentClass<BadUserReportUI>(), "ui/BadUserReportUI"},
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
      &componentClass<LicenseWidget>(),
      &componentClass<MacroChatEditor>(),
      &componentClass<MacroChatItem>(),
      &componentClass<MacroChatWidget>(),
      &componentClass<MailItemWidget>(),
      &componentClass<MailListWidget>(),
      window<MailWindow>(),
      window<MailWriteGuildWindow>(),
      window<MailWriteMsgWindow>(),
      &componentClass<OtherChrInfoLicensePanel>(),
      &componentClass<PartyInviteListWidget>(),
      &componentClass<PartyInviteWidget>(),
      &componentClass<PartyMemberWidget>(),
      &componentClass<PartyPopUpMenu>(),
      &componentClass<PartyWidget>(),
      &componentClass<ProposeNoticeWidget>(),
      window<ProposeRequestWindow>(),
      {&componentClass<ProposeResponseWidget>(), "ui/ProposeResponseWindow.template"},
      &componentClass<RegisterLicense_Address>(),
      &componentClass<RegisterLicense_AddressItem>(),
      &componentClass<RegisterLicense_Age>(),
      &componentClass<RegisterLicense_Check>(),
      &componentClass<RegisterLicense_Gender>(),
      &componentClass<RegisterLicense_Nation>(),
      &componentClass<RegisterLicense_Photo>(),
      &componentClass<RegisterLicense_Prefs>(),
      &componentClass<RegisterLicense_PrefsItem>(),
      window<RegisterLicenseWindow>(),
      &componentClass<SimpleTextWidget>(),
      &componentClass<SocialMemberNotifier>(),
      &componentClass<SocialWidget>(),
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
