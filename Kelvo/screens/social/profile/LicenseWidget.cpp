/*
 * Fills a player's profile card from an avatar record and a license record, and lets the owner
 * create a profile or pay for another photo. Set() stores both records and DoInvalidate() draws
 * from them, so the ways that change the card, such as showOwn() after the creation window and
 * changePhoto() after the reply, end there. A photo change goes from openChangePhoto(), through a
 * question about the price if there is one, to the photo panel, whose callback sends the request.
 * OtherChrInfoLicensePanel wraps a card without the owner's buttons.
 */
#include "Kelvo/screens/social/profile/LicenseWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/profile/RegisterLicense_Photo.h"
#include "Kelvo/screens/social/profile/RegisterLicensePages.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/game/SystemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/LicenseAttrTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LicenseWidget, OtherChrInfoLicensePanel)

using SceneHelper::setActive;

// --- plain template

static constexpr Vector2 plainSize{400, 300};  // without buttons
static constexpr float plainHead = 84, line = 30, foot = 72, caption = 90;

void LicenseWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 press{190, look.line}, size{plainSize.x, plainSize.y + foot};
  setFixedLayout(node, size);
  notregistered = addText(node, "notregistered", look.normal).node();
  notregistered->get<Label>()->setText("This player has no profile yet.");
  registered = addPane(node, "registered");
  auto& page = *registered;
  avatar = addPlain<AvatarWidget>(page, "avatar");
  avatar->showOtherInfoWindow = false;
  stretch(avatar->node(), {0, 1}, {1, 1}, {0, -72});
  // Distance from the top of the page to the next row. Only add() moves it on, so after three rows
  // it is 84 + 3 * 30 = 174, and the caption "Likes" stands level with the top of its grid.
  float down = plainHead;
  auto name = [&](const char* what) {
    auto& title = below(addText(page, "caption", look.small, TextSide::Left), down, line, {look.gap, -caption}, {0, 0});
    title.setText(what);
    title.colour = look.faint;
  };
  auto add = [&](Live<Label>& label, const char* part, const char* what) {
    name(what);
    label = below(addText(page, part, look.normal, TextSide::Left), down, line, {caption, 0});
    down += line;
  };
  add(tmp_uniqueId, "tmp_uniqueId", "Profile");
  add(tmp_age, "tmp_age", "Age");
  add(tmp_area, "tmp_area", "Home");
  name("Likes");
  prefGrid = addPlain<SmartGrid>(page, "prefGrid");
  prefGrid->setEmptyText({}, {});  // the button for creating a profile is below
  stretch(prefGrid->scroll->node(), {0, 0}, {1, 1}, {caption, foot}, {0, down + look.gap});
  auto& cells = *prefGrid->node().get<GridLayout>();
  cells.setStretches(false);
  cells.setCell({72, 104});
  cells.setSpacing({4, 4});
  cells.setPadding({4, 4, 4, 4});
  btn_CreateLicense = addTextButton(page, "btn_CreateLicense", {}, press, "Create a profile");
  pin(btn_CreateLicense->node(), {0, 0}, {0, look.gap});
  btn_ChangePhoto = addTextButton(page, "btn_ChangePhoto", {}, press, "Change photo").node();
  pin(*btn_ChangePhoto, {1, 0}, {0, look.gap});
  changePhotoPrice = addPrice(page, "changePhotoPrice");  // in the place of btn_CreateLicense
  auto& price = changePhotoPrice->node();
  // Sits left of the photo button and is centred on its height: a price 20 high beside a button 40
  // high is raised by 10 above the button's lower edge.
  pin(price, {1, 0}, {-press.x - look.gap, look.gap + (press.y - Rect::of(price).size().y) / 2});
  auto& points = price.add<OpenInfoBar>();
  points.coin = points.cash = true;
  registPhoto = addPlain<RegisterLicense_Photo>(node, "registPhoto");
  auto& panel = registPhoto->node();
  Rect::of(panel).fill();
  panel.get<Image>()->bare = look.panel;
  // The card handles only Btn_Prev of this panel and gets the photo through the callback of
  // Show(), so the other two buttons would have no use here.
  for (auto& button : {registPhoto->Btn_Next, registPhoto->Btn_Confirm}) destroyNow(button->node());
  panel.setActive(false);
  // These fields stay unset in the plain layout, so code that uses them has to check them first,
  // as Set() and DoInvalidate() do.
  skipPlainFields(node, {"tmp_charm", "tmp_matching", "prefTab", "btnItems"});
}

// Builds the whole card and then removes the owner's parts, so both kinds share one layout. The
// removed fields are empty afterwards, and the methods below must keep allowing for that.
LicenseWidget& LicenseWidget::addPlainReadOnly(Node& column, const char* name) {
  auto& card = addPlain<LicenseWidget>(column, name);
  destroyNow(card.registPhoto->node());
  destroyNow(card.btn_CreateLicense->node());
  destroyNow(*card.btn_ChangePhoto);
  destroyNow(card.changePhotoPrice->node());
  Rect::of(card.node()).setSize(plainSize);
  // Without buttons the grid may reach the bottom edge, hence 0 instead of `foot`. The top repeats
  // the sum that plain() reaches in `down`, 174 plus the gap, so another row there needs a change
  // of the 3 here.
  PlainParts::stretch(card.prefGrid->scroll->node(), {0, 0}, {1, 1}, {caption, 0},
                      {0, plainHead + 3 * line + look.gap});
  return card;
}

// --- LicenseWidget

static const StorePriceInfo& priceOfPhoto() { return *Data::table<GameParameters>()->licenseChangeCost; }

void LicenseWidget::onWake() {
  if (prefTab) prefTab->callback.add(*this, [](LicenseWidget&, TabMenu& tab) { tab.setSelected(!tab.selected()); });
  GUIHelper::AddButtonHandler(btnItems, *this, [](LicenseWidget& self) {
    if (self.prefTab) self.prefTab->setSelected(false);
  });
  GUIHelper::AddButtonHandler(btn_CreateLicense, *this, &LicenseWidget::OnCreateLicense);
  GUIHelper::AddButtonHandler(btn_ChangePhoto, *this, &LicenseWidget::openChangePhoto);
  if (registPhoto) GUIHelper::AddButtonHandler(registPhoto->Btn_Prev, *this, &LicenseWidget::hidePhotoPanel);
  setActive(changePhotoPrice, false);
  if (license_) DoInvalidate();  // Set() may have been called before
}

// Otherwise the card would come back with the photo panel still covering it.
void LicenseWidget::onDisable() { hidePhotoPanel(); }
void LicenseWidget::hidePhotoPanel() { setActive(registPhoto, false); }

// The records must be stored before DoInvalidate(), which reads nothing else about the shown
// player. The list of interests is closed so that it does not stay open from the player shown
// before.
void LicenseWidget::Set(const Ref<AvatarGuildSchema>& avatarInfo, const Ref<LicenseInfo>& license) {
  avatarInfo_ = avatarInfo;
  license_ = license;
  if (prefTab) prefTab->setSelected(false);
  DoInvalidate();
}

// Makes a new LicenseInfo from the team of the session, so a profile that was just created
// appears. Without a team the card stays as it is.
void LicenseWidget::showOwn() {
  if (auto team = Session::getTeamInfo()) Set(Session::getAvatarGuild(), make<LicenseInfo>(*team->team));
}

// Without a ContentsUnlockStore nothing counts as locked. `lockedBy` is only filled because
// getState() asks for it.
static bool canCreate() {
  UnlockParamType lockedBy{};
  auto contents = ContentsUnlockStore::Instance;
  return !contents || contents->getState(ContentType::CreateLicense, false, lockedBy) != ContentLockState::Lock;
}

// An unknown key is never shown, since a cheating client may have sent any text, with markup, instead of a key.
static Text areaOf(const LicenseInfo& license) {
  // Numbers below 1 mean that no nation is set. Otherwise the lower-case nation selects the table
  // of addresses: "English" leads to "addresses_english".
  if (license.nation < 1) return "-";
  auto nation = lower(toText(Nationality(license.nation)));
  bool isKnown = LocalStringMgr::hasString("addresses_" + nation, license.address);
  return isKnown ? SystemDescTool::GetAddress(nation, license.address) : "-";
}

// May run before Set(), when license_ is still null. Then only the pane for a missing profile is
// shown, and the return keeps the lines below from using the null record.
void LicenseWidget::DoInvalidate() {
  setActive(notregistered, !license_);
  setActive(registered, bool(license_));
  if (!license_) return;
  auto write = [](Live<Label>& label, const Text& text) {
    if (label) label->setText(text);
  };
  // A record with an empty license text differs from a null record: the card is shown, together
  // with the button to create the profile, unless that content is locked.
  setActive(btn_CreateLicense, license_->license.isEmpty() && canCreate());
  if (avatar && avatarInfo_) {
    avatar->SetReqTeamId(avatarInfo_->teamId, avatarInfo_->teamName);
    avatar->SetAvatarInfo(avatarInfo_);
  }
  write(tmp_age, RegisterLicense_Age::buildString(license_->age));
  write(tmp_area, areaOf(*license_));
  write(tmp_uniqueId, license_->license);
  write(tmp_charm, "-");
  write(tmp_matching, "-");
  auto team = Session::getTeamInfo();
  // Follows the same rule as openChangePhoto(): photoUid 0 means that there is no photo yet, so
  // the next one is free and no price appears. This looks at the player of the session, not at the
  // one on the card.
  bool costs = team && team->team->photoUid != 0;
  // The price is only set when it is about to appear, and later redraws skip this. It relies on
  // onWake() having hidden the widget first.
  if (changePhotoPrice && costs && !changePhotoPrice->isActive()) changePhotoPrice->Set(priceOfPhoto(), 1);
  setActive(changePhotoPrice, costs);
  showPrefs();
}

void LicenseWidget::showPrefs() {
  if (!prefGrid) return;
  List<int> ids = empty;
  for (int i = 0; i < license_->getPrefsCount(); ++i) ids.add(license_->prefs[i]);
  prefGrid->show<RegisterLicense_PrefsItem>(ids, [](int id, RegisterLicense_PrefsItem& item) {
    // An id without a row in the table still takes up a cell, but the cell is not filled.
    if (auto row = Data::row<LicenseAttrTable>(id)) item.Set(*row);
  });
}

// --- actions of the owner

void LicenseWidget::OnCreateLicense() {
  auto window = WindowManager::open<RegisterLicenseWindow>();
  if (!window) return;
  // The window may outlive the card, so the callback is tied to the card's life.
  window->onClosed = whileAlive(*this, &LicenseWidget::showOwn);
}

// The first photo is free.
void LicenseWidget::openChangePhoto() {
  auto team = Session::getTeamInfo();
  if (!registPhoto || !team) return;
  if (team->team->photoUid == 0) return openChangePhotoSub();
  auto& price = priceOfPhoto();
  auto point = StoreDescTool::BuildPointName(price.paymentType);
  // Having exactly the price is enough: with a price of 100, 99 points end in the message and 100
  // lead to the question.
  if (team->getPoint(price.paymentType) < price.price)
    return Toast::ShowMsg(Toast::KeyWithParam("license.changephotofail", {point}));
  MessageWindow::ask("license.changephoto", {point, GUIHelper::buildInt(price.price, true)}, *this,
                     &LicenseWidget::openChangePhotoSub);
}

void LicenseWidget::openChangePhotoSub() { registPhoto->Show(whileAlive(*this, &LicenseWidget::changePhoto)); }

// Closes the panel first, since another photo would cost again. There is no time limit, because the server charges for
// the photo even if its reply is late.
void LicenseWidget::changePhoto(uint64_t photoUid) {
  hidePhotoPanel();
  auto request = make<SetPhoto>();
  request->photoUid = photoUid;
  // Runs after success and after an error. The reply can come when the card is destroyed or the
  // session is over, so both are checked before anything is read.
  auto refresh = [](LicenseWidget& self) {
    if (self.isDestroyed() || !Session::instance) return;
    self.avatarInfo_ = Session::getAvatarGuild();
    self.DoInvalidate();
  };
  NetMsgExtension::RequestWithLock(
      request, *this,
      [refresh](LicenseWidget& self, SetPhoto::Result& reply) {
        // Must come before refresh(), since DoInvalidate() reads this id: after the free first
        // photo it is no longer 0, and the price for the next one appears.
        if (auto team = Session::getTeamInfo()) team->team->photoUid = reply.photoUid;
        refresh(self);
      },
      [refresh](LicenseWidget& self, const ReqError&) { refresh(self); });
}

// --- OtherChrInfoLicensePanel

void OtherChrInfoLicensePanel::plain(Node& node) {
  Rect::of(node).setSize(plainSize);
  node.add<FitContent>();
  auto& card = LicenseWidget::addPlainReadOnly(node, "license");
  Rect::of(card.node()).fill();
  node.get<OtherChrInfoLicensePanel>()->license = card;
}

// Null details leave the card unchanged, while details without a license show that there is no
// profile.
void OtherChrInfoLicensePanel::Set(const Ref<DetailTeamInfo>& info) {
  if (info && license) license->Set(make<AvatarGuildSchema>(*info, nullptr), info->license);
}

}  // namespace Kelvo
