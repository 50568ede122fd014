/*
 * Connects the controls of the settings pages with the places that hold their values. Device
 * options go through OptionManager: onWake passes an option to the init of its control.
 * Permissions live in the session's OptionSchema, where a tap changes the field, redraws the page
 * and sends the schema to the server. The info page takes its addresses from the server status,
 * and the language page writes to LocalData. Tables of member pointers pair controls with fields,
 * and the loops over them skip controls that are null.
 */
#include "Kelvo/screens/options/OptionPages.h"

#include <climits>

#include "engine/platform/Device.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/net/WebPlatformClient.h"
#include "Kelvo/platform/KelvoWebWindow.h"
#include "Kelvo/screens/options/CreditsWindow.h"
#include "Kelvo/screens/store/CouponWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(OptionSystemWindow, OptionGameFuncWindow, OptionInfoWindow, OptionNationWindow, OptionNationWindowBtn,
        OptionAccountWindow)

// --- OptionSystemWindow

using Options = OptionManager::Options;
using Page = OptionSystemWindow;
// Pairs a control of the page with its option by member pointers, so that plain and onWake can
// both walk one table.
struct RadioRow {
  Live<OptionRadio> Page::* control;
  const SystemOption Options::* option;
  const char* caption;  // for the plain template, like `texts`
  std::initializer_list<const char*> texts;
};
// The order of the rows is their order on the plain page, and the texts follow the order of the
// choices. A radio that isn't listed here gets no option on waking, unless onWake handles it by
// itself as it does with `downloadvoice`.
static const RadioRow radioRows[] = {
    {&Page::refreshRate, &Options::refreshRate, "Frame rate", {"30", "60"}},
    {&Page::shadow, &Options::shadow, "Shadows", {"Off", "On"}},
    {&Page::antialiasing, &Options::antialiasing, "Smooth edges", {"Off", "1x", "2x"}},
    {&Page::myEffectOnly, &Options::myEffectOnly, "Skill effects", {"Mine", "Party", "All"}},
    {&Page::grapicQuality, &Options::grapicQuality, "Graphics quality", {"Low", "Mid", "High"}},
    {&Page::savingmode, &Options::savingmode, "Save battery", {"Off", "On", "Black"}},
    {&Page::skillVoice, &Options::skillVoice, "Voices in battle", {"Off", "On"}},
    {&Page::grassvisible, &Options::grassVisible, "Grass", {"Off", "On"}},
    {&Page::hudvisible, &Options::hudvisible, "Player names", {"None", "Party", "All"}},
    {&Page::monsterHudVisible, &Options::monsterHudVisible, "Monster names", {"Off", "On"}},
    {&Page::petHudVisible, &Options::petHudVisible, "Pet names", {"Off", "On"}},
    {&Page::dmgvisible, &Options::dmgvisible, "Damage numbers", {"None", "Mine", "All"}},
    {&Page::notification, &Options::notification, "Notifications", {"Off", "On"}},
    {&Page::fixedGamePad, &Options::fixedGamePad, "Fixed joystick", {"Off", "On"}},
    {&Page::enabledRenderTarget, &Options::enableRenderTarget, "Lower resolution when slow", {"Off", "On"}},
    {&Page::cameraShake, &Options::cameraShake, "Camera shake", {"Off", "On"}},
    {&Page::hideCompleteRewards, &Options::hideCompleteRewards, "Hide finished events", {"Off", "On"}},
    {&Page::hudStateVisible, &Options::hudstatevisible, "Status texts", {"Off", "On"}},
    {&Page::hidePlayer, &Options::hidePlayer, "Other players", {"Hide", "Show"}},
    {&Page::autoQuestProgress, &Options::autoQuestProgress, "Auto-continue quests", {"Off", "On"}},
};

void OptionSystemWindow::plain(Node& node) {
  auto& rows = addPlainScroll(node, "rows").node();
  rows.add<PlainLayout>();
  rows.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  for (auto& row : radioRows) {
    auto& radio = addPlain<OptionRadio>(rows, row.caption);
    OptionRadio::plainChoices(radio.node(), row.texts);
    // Stores the new control in the field that the row names, for instance `shadow` for "Shadows".
    this->*row.control = radio;
  }
  downloadvoice = addPlain<OptionRadio>(rows, "Download voices");
  bgm = addPlain<OptionSlider>(rows, "Music");
  sfx = addPlain<OptionSlider>(rows, "Sounds");
  voice = addPlain<OptionSlider>(rows, "Voices");
}

void OptionSystemWindow::onWake() {
  auto& options = OptionManager::options();
  for (auto& row : radioRows)
    if (auto control = this->*row.control) control->init(options.*row.option);
  const std::pair<Live<OptionSlider>, const SystemOption*> volumes[] = {
      {bgm, &options.bgm}, {sfx, &options.sfx}, {voice, &options.voice}};
  for (auto& [slider, option] : volumes)
    if (slider) slider->init(*option);
  // Kept out of the table because its init takes a second argument, which tells the player that a
  // restart is needed.
  if (downloadvoice) downloadvoice->init(options.downloadvoice, [] { Toast::ShowMsg(Toast::Key("needrestart")); });
}

// The quest pop-up may have changed this option.
void OptionSystemWindow::onEnable() {
  if (autoQuestProgress) autoQuestProgress->updateSelected();
}

// --- OptionGameFuncWindow

struct OptionGameFuncWindow::Permission {
  Live<TabMenu> OptionGameFuncWindow::* toggle;
  bool OptionSchema::* field;
};
// Ties each toggle to its field: onWake uses the table to write a change, DoInvalidate to show the
// state. A toggle without a row would get no handler and no update from them.
const OptionGameFuncWindow::Permission OptionGameFuncWindow::permissions[] = {
    {&OptionGameFuncWindow::allowWhisper, &OptionSchema::allowWhisper},
    {&OptionGameFuncWindow::allowFriend, &OptionSchema::allowFriend},
    {&OptionGameFuncWindow::allowPartyInvite, &OptionSchema::allowInvite},
    {&OptionGameFuncWindow::allowProposeInvite, &OptionSchema::allowPropose},
    {&OptionGameFuncWindow::allowaAdoptInvite, &OptionSchema::allowAdopt},
    {&OptionGameFuncWindow::allowProposePopup, &OptionSchema::allowProposePopup},
    {&OptionGameFuncWindow::allowCheckStat, &OptionSchema::allowCheckStat},
};

void OptionGameFuncWindow::plain(Node& node) {
  miniChatWorldOn = addPlain<OptionRadio>(node, "Hide world chat");
  monsterChatBalloon = addPlain<OptionRadio>(node, "Hide monster speech");
  auto& allowed = PlainParts::addPart(node, "allowed", {}, {look.column, look.line});
  PlainParts::addCaptionedRow(allowed, "Permissions");
  allowWhisper = addPlain<TabMenu>(allowed, "Whispers");
  allowFriend = addPlain<TabMenu>(allowed, "Friend requests");
  allowPartyInvite = addPlain<TabMenu>(allowed, "Party invites");
  allowProposeInvite = addPlain<TabMenu>(allowed, "Proposals");
  allowaAdoptInvite = addPlain<TabMenu>(allowed, "Adoptions");
  allowProposePopup = addPlain<TabMenu>(allowed, "Proposal pop-ups");
  allowCheckStat = addPlain<TabMenu>(allowed, "Show my stats");
  allowed.add<PlainLayout>();
  skipPlainFields(node, {"autoBattleSight"});  // this option has no effect
}

// Returns the session's own object, so a write through it is what DoInvalidate reads next. The
// result is null without a team, which callers must check.
static Ref<OptionSchema> characterOptions() {
  auto team = Session::getTeamInfo();
  return team ? team->options : nullptr;
}

void OptionGameFuncWindow::onWake() {
  // The plain page has no such slider; a template that has one gets the range 0 to 20.
  if (autoBattleSight) autoBattleSight->setRange(0, 20);
  for (auto& permission : permissions) {
    auto toggle = this->*permission.toggle;
    if (!toggle) continue;
    toggle->callback.add(*this, [field = permission.field](OptionGameFuncWindow& self, TabMenu& tab) {
      auto options = characterOptions();
      if (!options) return;
      // Writes the opposite of what the tab shows: a selected tab stores false. DoInvalidate then
      // sets the tab from the field, so it has to run after this line or it would show the old
      // state.
      options.get()->*field = !tab.selected();
      self.DoInvalidate();
      auto request = make<ChangeOption>();
      // Sends the whole schema, with the other permissions too. The new value already applies
      // locally, without waiting for a reply.
      request->options = options;
      NetMsgExtension::Request(request);
    });
  }
  auto& options = OptionManager::options();
  // These two are options of OptionManager, unlike the permissions above, so they need no team.
  if (miniChatWorldOn) miniChatWorldOn->init(options.miniChatWorldOn);
  if (monsterChatBalloon) monsterChatBalloon->init(options.monsterChatBalloon);
}

void OptionGameFuncWindow::DoInvalidate() {
  auto options = characterOptions();
  if (!options) return Logger::log("no teamInfo");
  for (auto& permission : permissions)
    if (auto toggle = this->*permission.toggle) toggle->setSelected(options.get()->*permission.field);
}

// --- OptionInfoWindow

static Ref<UrlsInfo> pages() {
  // Any link of this chain may be null. Falling back to a fresh UrlsInfo spares the callers a null
  // check; they test the single addresses for being empty.
  auto versions = VersionCheckModule::Instance;
  auto info = versions && versions->serverstatus ? versions->serverstatus->ServerInfo : nullptr;
  return info && info->Urls ? info->Urls : make<UrlsInfo>();
}

void OptionInfoWindow::plain(Node& node) {
  for (auto [label, caption] : {std::pair(&tmp_userid, "My ID"), {&tmp_buildNum, "Version"}}) {
    auto& row = PlainParts::addPart(node, caption, {}, {});
    PlainParts::setFixedLayout(row, {look.column, look.line});  // keeps the buttons out of its line
    *label = PlainParts::addText(row, caption, look.normal);
    (*label)->rect().fill({look.gap, 0});
    PlainParts::addCaption(**label, "captions", caption);
  }
  auto holder = make<Node>("");  // created outside of the page, since it isn't one of its controls
  auto& credits = addPlain<CreditsWindow>(*holder, "credits");
  credits.node().setParent(&node, false);
  Rect::of(credits.node()).fill();
  this->credits = credits;
}

void OptionInfoWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_LogOut, *this,
                              [](OptionInfoWindow&) { MessageWindow::ask("confirm_logout", DoLogout); });
  GUIHelper::AddButtonHandler(Btn_SelectCharacter, *this, [](OptionInfoWindow&) {
    MessageWindow::ask("confirm_selectcharacter", DoGoToChrSelect);
  });
  GUIHelper::AddButtonHandler(Btn_CopyUserId, *this, [](OptionInfoWindow&) {
    if (!Session::instance) return;
    device().setClipboard(Session::instance->UserId());
    Toast::ShowMsg(Toast::Key("clipboardcopied"));
  });
  GUIHelper::AddButtonHandler(Btn_ChangeChannel, *this,
                              [](OptionInfoWindow&) { Toast::ShowMsg(Toast::Key("help.changechannel")); });
  if (credits) credits->node().setIndex(INT_MAX);  // in front of the page
  GUIHelper::AddButtonHandler(Btn_Credits, *this, [](OptionInfoWindow& self) {
    if (self.credits) self.credits->Show(true);
  });
  const std::pair<Live<Button>, Text UrlsInfo::*> links[] = {{Btn_CS, &UrlsInfo::CS},
                                                             {Btn_Help, &UrlsInfo::Help},
                                                             {Btn_TermsOfService, &UrlsInfo::Terms},
                                                             {Btn_Coupon, &UrlsInfo::Coupon}};
  // `page` is captured by value, since `links` is gone when a button is clicked. The address
  // itself is looked up at the click, so a server status that arrives after waking counts.
  for (auto& [button, page] : links)
    GUIHelper::AddButtonHandler(button, *this, [page](OptionInfoWindow& self) {
      // With the coupon window in use the click ends here, even if no window could be had, and the
      // web address of the coupons is ignored.
      if (page == &UrlsInfo::Coupon && self.useCouponWindow) {
        if (auto coupons = WindowManager::getOverlay<CouponWindow>(true)) coupons->Show(true);
        return;
      }
      // Copies the text, because a UrlsInfo freshly made by pages() is gone after this statement.
      auto address = (*pages()).*page;
      if (KelvoWebWindow::instance && !address.isEmpty()) KelvoWebWindow::instance->ShowWeb(address, true);
    });
}

void OptionInfoWindow::Show(bool show) {
  // Runs for showing and hiding alike, so the page opens without the credits even if it was closed
  // while they were open.
  SceneHelper::setActive(credits, false);
  WidgetWindow::Show(show);
}

void OptionInfoWindow::DoInvalidate() {
  auto urls = pages();
  SceneHelper::setActive(Btn_CS, !urls->CS.isEmpty());
  SceneHelper::setActive(Btn_Help, !urls->Help.isEmpty());
  SceneHelper::setActive(Btn_TermsOfService, !urls->Terms.isEmpty());
  // The coupon button needs no address while the coupon window is in use.
  SceneHelper::setActive(Btn_Coupon, useCouponWindow || !urls->Coupon.isEmpty());
  // An empty text hides the label. Without a session this hides the user ID, and the two channel
  // labels below stay hidden.
  auto write = [](Live<Label> label, const Text& text) {
    if (label) label->setText(text);
    SceneHelper::setActive(label, !text.isEmpty());
  };
  write(tmp_buildNum, VersionCheckModule::appVersion());
  write(tmp_userid, Session::instance ? Session::instance->UserId() : Text(""));
  write(tmp_channel, "");  // no server provides a channel
  write(tmp_channelstatus, "");
}

// Logging out and changing the character send the same GoToSelectChr request and differ only in
// the scene. It is loaded by the reply handler, so not before the server has answered.
template <SceneType next>
static void leave() {
  GameTime::Logout();
  NetMsgExtension::RequestWithLock(make<GoToSelectChr>(), [](auto&) { SceneLoader::instance().Load(next); });
}
void OptionInfoWindow::DoLogout() { leave<SceneType::LoginScene>(); }
void OptionInfoWindow::DoGoToChrSelect() { leave<SceneType::SelectScene>(); }

void OptionAccountWindow::DoInvalidate() {
  // Without a login `user` is null and doesn't count as a guest, so both buttons are disabled.
  auto user = LoginModule::Instance ? LoginModule::Instance->platformSvr() : nullptr;
  bool isGuest = user && user->accountType == int(AccountType::Guest);
  for (auto& button : {Btn_Google, Btn_Facebook}) GUIHelper::SetInteractable(button, isGuest);
}

// --- OptionNationWindow

static List<LanguageType> languagesOf(BuildStage stage, const List<LanguageType>& others) {
  using enum LanguageType;
  // The first match decides: stage number 10 gives English alone, unless it is TOVAK or counts as
  // Korean. A stage that matches nothing gets `others`, the list set on the window.
  int number = int(stage);
  if (stage == BuildStage::TOVAK) return {English, Korean, Thai};
  if (number == 2) return {Thai};
  if (isKorean(stage)) return {Korean};
  if (number >= 9 && number <= 11) return {English};
  return others;
}

void OptionNationWindowBtn::plain(Node& node) {
  // Must run first, because the "Off" node that is looked up next has to exist already.
  TabMenu::plain(node);
  node.findBelow("Off")->get<Image>()->bare = look.row;  // visible on the background of a list
}

void OptionNationWindow::DoInvalidate() {
  auto languages = languagesOf(KelvoBuildSetting::runtimeStage(), flags);
  grid->show<OptionNationWindowBtn>(*this, languages, [](OptionNationWindow& self, auto language, auto& button) {
    button.Set(language);
    // A choice runs DoInvalidate again, which can bring the same button here. Without clearing,
    // its handlers would pile up and one tap would change the language several times.
    button.callback.clear();
    button.callback.add(self, [language](OptionNationWindow& self, TabMenu&) {
      if (LocalData::Instance) LocalData::Instance->changeNationFlag(language);
      // Moves the selection: Set compares the language of a button with the current one, so the
      // old button is deselected as the new one is selected.
      self.DoInvalidate();
    });
  });
}

void OptionNationWindowBtn::Set(LanguageType language) {
  // The list names languages by text alone, so a flag image in the template is hidden.
  SceneHelper::setActive(flag, false);
  _languageType = language;
  setSelected(language == LocalData::CurNation());
  setText(LocalStringMgr::getString("nationName", toText(language)));
}

}  // namespace Kelvo
