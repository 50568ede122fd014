/*
 * Lets the player see the key of an account in one pop-up and enter it in the other. Each pop-up
 * is loaded by its Show(), connects its buttons in onWake() and draws its first state in
 * onBegin(). A routine then sends the request made by requestOf(), waits frame by frame for the
 * reply or a network error, and stores the outcome in fields. refresh() derives the texts and most
 * button states from these fields, so it must run after they change.
 */
#include "Kelvo/login/LoginMappingKey.h"

#include "engine/platform/Device.h"
#include "engine/ui/Control.h"
#include "engine/ui/Font.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PacketMappingCreate, PacketMappingJoin, LoginMappingKeyDisplayPopUp, LoginMappingKeyLinkPopUp)

// --- keys

Text LoginMappingKeyUtil::ConvertToSubmit(const Text& mappingKey) {
  std::string key = mappingKey.str();
  // Only hyphens are removed; spaces and the case of letters stay as typed.
  std::erase(key, '-');
  return key;
}

Text LoginMappingKeyUtil::ConvertToDisplay(const Text& mappingKey) {
  auto shown = ConvertToSubmit(mappingKey).str();
  auto letters = lettersOf(shown);
  // Hyphens are inserted from the back, so the offsets of the letters before them stay valid. Six
  // letters give 5 / 4 * 4 = 4, hence one hyphen before the fifth. Eight letters also give 4, so
  // none is added at the end, and an empty key skips the loop.
  for (int i = (letters.size() - 1) / 4 * 4; i > 0; i -= 4) shown.insert(letters[i].start, 1, '-');
  return shown;
}

WebPlatformRequest LoginMappingKeyUtil::requestOf(std::string_view url) {
  // Needs the PlatformSvr step of the sign-in, which holds the account.
  auto account = LoginModule::Instance->platformSvr();
  auto request = WebPlatformRequest::ofAccount(url, account->accountType, account->accountId, account->idToken);
  request.insertParam("guestKey", LoginModule::Instance->getGuestKey().reveal());
  return request;
}

// Connects the check box that keeps both pop-ups from appearing again.
static void connectHiding(Live<TabMenu> tab, Component& owner) {
  if (!tab) return;
  tab->callback.add(owner, [](Component&, TabMenu& pressed) {
    // The saved setting decides, not the look of the check box: a press inverts the setting, and
    // the box follows it.
    bool hide = !ClientSaveData::LoginMappingPopUpHide.get();
    ClientSaveData::LoginMappingPopUpHide.set(hide);
    pressed.setSelected(hide);
  });
}

// While a pop-up is open, another call does nothing. Closing destroys the node, which empties the
// Live instance, so the pop-up can be loaded again.
template <class PopUp>
static void showOnce(const char* path) {
  if (!PopUp::instance && AssetLoader::Instance)
    PopUp::instance = AssetLoader::Instance->LoadUI<PopUp>(ResourcePath(path), nullptr, false);
}

// Returns the reason for a refusal. The service may send codes that this version doesn't know.
static Text resultText(const Text& category, int resultCode) {
  // For code 3, this looks up "resultCode3" in the category of the pop-up.
  auto text = LocalStringMgr::getString(category, format("resultCode{0}", resultCode), true);
  return text.isEmpty() ? LocalStringMgr::getString("errormsgs", "UnknownError") : text;
}

// The back key presses the close button, which is hidden or disabled while the pop-up must stay.
template <class PopUp>
static void connectClosing(PopUp& popUp) {
  GUIHelper::AddButtonHandler(popUp.Btn_Close, popUp, [](PopUp& self) { destroy(self.node()); });
  Layer::add(popUp.node(), popUp, [](PopUp& self) {
    auto& button = self.Btn_Close->node();
    // Only a hidden button is handled here. A disabled one is left to its ButtonHandler, which
    // ignores the call.
    if (button.active()) button.template get<ButtonHandler>()->onClick();
  });
}

// Both pop-ups need a canvas of their own, since they aren't part of another screen. Their node names give them the
// plain look of windows.
static constexpr int canvasOrder = 870;

// --- LoginMappingKeyDisplayPopUp, in the old application

void LoginMappingKeyDisplayPopUp::plain(Node& node) {
  node.name = "TakeYourAccountAlongWindow";
  PlainParts::addCanvas(node, canvasOrder);
  mappingKey = addPlain<Label>(node, "Code");
  mappingKey->side = TextSide::Right;
}

void LoginMappingKeyDisplayPopUp::SetMapping(Secret<Text> key, int date) {
  // Set even for an empty key. Whether there is a key to show is decided by hasKey().
  MappingKeySet = true;
  MappingKey = std::move(key);
  MappingDate = date;
}

void LoginMappingKeyDisplayPopUp::Show() { showOnce<LoginMappingKeyDisplayPopUp>("Ui/LoginMappingKeyDisplayPopUp"); }

// "0" also stands for a missing key, so fetch() requests one.
bool LoginMappingKeyDisplayPopUp::hasKey() { return !MappingKey.reveal().isEmpty() && MappingKey.reveal() != "0"; }

void LoginMappingKeyDisplayPopUp::onWake() {
  using Self = LoginMappingKeyDisplayPopUp;
  connectClosing(*this);
  GUIHelper::AddButtonHandler(Btn_GoToDownloadNewApp, *this,
                              [](Self& self) { device().openAddress(self.downloadLink_); });
  GUIHelper::AddButtonHandler(Btn_Copy, *this, [](Self&) {
    // Copies the key without the display's grouping; the other pop-up groups it again when it is
    // entered.
    device().setClipboard(MappingKey.reveal());
    Toast::ShowMsg(Toast::Key("clipboardcopied"));
  });
  connectHiding(tab_hide, *this);
}

void LoginMappingKeyDisplayPopUp::onBegin() {
  refresh();
  start(fetch());
}

Routine LoginMappingKeyDisplayPopUp::fetch() {
  // A key from the sign-in or an earlier request is static and is used again without a new
  // request.
  if (!hasKey()) {
    SceneHelper::setActive(loading, true);
    auto request = LoginMappingKeyUtil::requestOf(WebPlatformRequest::Url_MappingCreate);
    auto result = LoginMappingKeyUtil::Request<PacketMappingCreate>(request);
    while (!result->done()) co_await nextFrame();
    // Empty after a reply, so an error is then left only if the result code sets one below.
    error_ = result->error;
    if (result->Result) {
      MappingKey = result->Result->mappingKey;
      if (int code = result->Result->resultCode; code != 0) error_ = resultText("LoginMappingKeyDisplayPopUp", code);
    }
  }
  SceneHelper::setActive(loading, false);
  refresh();
}

void LoginMappingKeyDisplayPopUp::refresh() {
  // Also provides downloadLink_, which the download button reads when it is pressed.
  bool blocked = VersionCheckModule::Instance->IsAppBlocked(downloadLink_);
  mappingKey->setText(hasKey() ? LoginMappingKeyUtil::ConvertToDisplay(MappingKey.reveal()) : "");
  errorMsg->setText(error_);
  SceneHelper::setActive(Btn_Close, !blocked);
  // An error enables the button as well; otherwise a failed request would leave the player stuck
  // in the pop-up.
  GUIHelper::SetInteractable(Btn_Close, hasKey() || !error_.isEmpty());
  SceneHelper::setActive(Btn_GoToDownloadNewApp, blocked);
  SceneHelper::setActive(Btn_Copy, hasKey());
  if (tab_hide) tab_hide->setSelected(ClientSaveData::LoginMappingPopUpHide.get());
}

// --- LoginMappingKeyLinkPopUp, in the new application

void LoginMappingKeyLinkPopUp::plain(Node& node) {
  node.name = "BringYourAccountWindow";
  PlainParts::addCanvas(node, canvasOrder);
}

void LoginMappingKeyLinkPopUp::Show() { showOnce<LoginMappingKeyLinkPopUp>("Ui/LoginMappingKeyLinkPopUp"); }

void LoginMappingKeyLinkPopUp::onWake() {
  using Self = LoginMappingKeyLinkPopUp;
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, [](Self& self) {
    if (!self.input_mappingKey->text().isEmpty()) self.start(self.join());
  });
  connectClosing(*this);
  GUIHelper::AddButtonHandler(Btn_Restart, *this, [](Self&) { AppHelper::Quit(); });
  connectHiding(tab_hide, *this);
}

void LoginMappingKeyLinkPopUp::onBegin() {
  SceneHelper::setActive(Btn_Restart, false);
  // Input can end with a submit or by leaving the field, and both must group the key.
  input_mappingKey->onSubmit.add(*this, &LoginMappingKeyLinkPopUp::OnTyped);
  input_mappingKey->onEnd.add(*this, &LoginMappingKeyLinkPopUp::OnTyped);
  refresh();
}

void LoginMappingKeyLinkPopUp::OnTyped(Text typed) {
  // Old hyphens are removed before new ones are set, so "abäc-de" stays the same when both events
  // arrive for one input.
  input_mappingKey->setText(LoginMappingKeyUtil::ConvertToDisplay(typed));
  refresh();
}

// After a success, the player can only restart the application.
Routine LoginMappingKeyLinkPopUp::join() {
  // Set before the first wait, so that refresh() disables Btn_Confirm and no second request can be
  // started.
  requesting_ = true;
  refresh();
  auto request = LoginMappingKeyUtil::requestOf(WebPlatformRequest::Url_MappingJoin);
  request.insertParam("mappingKey", LoginMappingKeyUtil::ConvertToSubmit(input_mappingKey->text()));
  auto result = LoginMappingKeyUtil::Request<PacketMappingJoin>(request);
  while (!result->done()) co_await nextFrame();
  if (result->Result && result->Result->resultCode == 0) {
    SceneHelper::setActive(Btn_Restart, true);
    // requesting_ stays true on purpose: it keeps Btn_Confirm and Btn_Close disabled, and with
    // them the back key.
    co_return;
  }
  requesting_ = false;
  // A reply with another code is explained by the texts; without a reply, only the network error
  // is known. The player can then correct the key and try again.
  error_ = result->Result ? resultText("LoginMappingKeyLinkPopUp", result->Result->resultCode) : result->error;
  refresh();
}

void LoginMappingKeyLinkPopUp::refresh() {
  SceneHelper::setActive(loading, requesting_);
  GUIHelper::SetInteractable(Btn_Confirm, !requesting_ && !input_mappingKey->text().isEmpty());
  GUIHelper::SetInteractable(Btn_Close, !requesting_);
  errorMsg->setText(error_);
  if (tab_hide) tab_hide->setSelected(ClientSaveData::LoginMappingPopUpHide.get());
}

}  // namespace Kelvo
