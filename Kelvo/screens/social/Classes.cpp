/*
 * Makes the window, screen and component classes of the social screens known to the game, in one
 * function that passes them as template arguments to four registration calls. The includes supply
 * the definitions of those classes, and some headers define several of them, so a class need not
 * have a header of its own name. Which call a class goes to depends on its kind: whole windows,
 * screens found by a path, or parts placed inside others.
 */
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
  // The compiler reports a name here that no longer exists, but not a class that was left out, so
  // a new window has to be entered by hand.
  addWindows<ChatWindow, FamilyLeaveWindow, FamilyWindow, InviteWindow, MailWindow, MailWriteGuildWindow,
             MailWriteMsgWindow, ProposeRequestWindow, RegisterLicenseWindow>();
  // Here the text is just the folder, shared by whatever classes are listed.
  addScreens<BadUserReportUI>("ui/");
  // Has a call of its own because the last part of the path, ProposeResponseWindow, differs from
  // the class name.
  addScreenAt<ProposeResponseWidget>("ui/ProposeResponseWindow");
  // Parts rather than whole windows. The RegisterLicense_ classes, for example, include the steps
  // and cells that RegisterLicenseWindow shows.
  addComponents<ChatFindUserWidget, ChatHotkeyItem, ChatItemWidget, ChatLogList, ChatLogWidget, ChatNotifierWidget,
                ChatTab, ChatUserTab, ChatWidget, ChatWindowMini, CompanyMemberWidget, CompanyWidget,
                ConfirmProposeWidget, ConsentWidget, EmotionBtn, EmotionWidget, FamilyBasicWidget, FamilyTreeIcon,
                FamilyTreePanelWidget, FamilyUserListItem, LicenseWidget, MacroChatEditor, MacroChatItem,
                MacroChatWidget, MailItemWidget, MailListWidget, OtherChrInfoLicensePanel, PartyInviteListWidget,
                PartyInviteWidget, PartyMemberWidget, PartyPopUpMenu, PartyWidget, ProposeNoticeWidget,
                RegisterLicense_Address, RegisterLicense_AddressItem, RegisterLicense_Age, RegisterLicense_Check,
                RegisterLicense_Gender, RegisterLicense_Nation, RegisterLicense_Photo, RegisterLicense_Prefs,
                RegisterLicense_PrefsItem, SimpleTextWidget, SocialMemberNotifier, SocialWidget, SystemLogItem,
                TextSizeElement, UserListItem, UserListWidget, WhisperMenu, WhisperNotifierWidget, WhisperTab,
                WorldChatWidget>();
}

}  // namespace Kelvo
