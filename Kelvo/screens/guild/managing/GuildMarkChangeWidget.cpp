/*
 * Lets a leader pick a built-in guild mark or a photo and pays for the change after a question.
 * The pick is held in selectedMark_, and HasChanged, cost and the highlights are derived from it,
 * so a handler that changes it must redraw. A built-in mark goes straight to change, while a photo
 * is first uploaded and its new id is then passed to change. isRequesting_ spans both steps and
 * blocks further confirmations.
 */
#include "Kelvo/screens/guild/managing/GuildMarkChangeWidget.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/social/profile/PictureUpload.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildMarkUploadCustomWidget, GuildMarkChangeWidget)

static constexpr auto CustomMarkIdx = GuildMarkWidget::CustomMarkIdx;

// --- GuildMarkUploadCustomWidget

void GuildMarkUploadCustomWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = PhotoWidget::photoSize;
  setFixedLayout(node, {look.column, side});
  img = addPicture(node, "photo", {}, {side, side}, look.field);
  pin(img->node(), {0, 0.5f}, {});
  float left = side + look.gap;
  // Each button takes half of the height, starting at low: Btn_Camera from 0.5 to 1 and
  // Btn_SelectPicture from 0 to 0.5. The left inset keeps both clear of the photo.
  for (auto [button, name, caption, low] : {std::tuple(&Btn_Camera, "Btn_Camera", "Take a photo", 0.5f),
                                            {&Btn_SelectPicture, "Btn_SelectPicture", "Choose a picture", 0.f}}) {
    *button = addTextButton(node, name, {}, {}, caption);
    (*button)->node().children()[0]->get<Rect>()->fill();
    stretch((*button)->node(), {0, low}, {1, low + 0.5f}, {left, 2}, {0, 2});
  }
}

void GuildMarkUploadCustomWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Camera, *this, [](GuildMarkUploadCustomWidget& self) { self.pick(true); });
  GUIHelper::AddButtonHandler(Btn_SelectPicture, *this, [](GuildMarkUploadCustomWidget& self) { self.pick(false); });
}

void GuildMarkUploadCustomWidget::Show(Callback<> onGuildMarkSelected) {
  onGuildMarkSelected_ = std::move(onGuildMarkSelected);
  Show(true);
}

void GuildMarkUploadCustomWidget::pick(bool fromCamera) {
  // The answer can arrive after the widget is gone, hence the Live check. Texture and bytes are
  // replaced together, so the preview and the later upload are the same picture, and both are set
  // before the callback, which reads tex().
  PictureUpload::pick(fromCamera ? PictureSource::Camera : PictureSource::Gallery,
                      [self = Live(*this)](const OwnPicture& picture) {
                        if (!self) return;
                        self->tex_ = picture.tex;
                        self->photoBuf_ = picture.photoBuf;
                        GUIHelper::setTexture(self->img, picture.tex);
                        if (auto callback = self->onGuildMarkSelected_) callback();
                      });
}

void GuildMarkUploadCustomWidget::Upload(Callback<uint64_t> onUploadCompleted) {
  PictureUpload::upload(photoBuf_, Toast::Key("guild.markuploadfail"), std::move(onUploadCompleted));
}

// --- GuildMarkChangeWidget

void GuildMarkChangeWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 64;
  node.name = "MarkWindow";
  auto& head = addPart(node, "own", {}, {look.column, side + 8});
  head.add<FitContent>();
  customMark = addPlain<GuildMarkWidget>(head, "photo");
  Rect::of(customMark->node()).setSize({side, side});
  pin(customMark->node(), {0, 0.5f}, {4, 0});
  auto caption = addLine(head, "caption", {0, 0}, {1, 1}, side + look.margin);
  localize(*caption, "GuildWindow", "mark.own");
  uploadCustom = addPlain<GuildMarkUploadCustomWidget>(node, "upload");
  guildMarkGrid = addMarks(node);
  addBuyButton(node, "Btn_TakeIt", *this, &GuildMarkChangeWidget::Btn_Confirm, &GuildMarkChangeWidget::price);
}

// Static, so it works without a GuildMarkChangeWidget. The cells hold marks 1 to MaxMarkNum, and a
// selected value outside that range highlights none of them.
void GuildMarkChangeWidget::showMarks(Live<SmartGrid> grid, uint64_t guildId, uint64_t selected,
                                      Callback<uint64_t> onPick) {
  if (!grid) return;
  List<uint64_t> marks = empty;
  for (uint64_t mark = 1; mark <= GuildMarkWidget::MaxMarkNum; ++mark) marks.add(mark);
  grid->show<GuildMarkWidget>(marks, [=](uint64_t mark, GuildMarkWidget& cell) {
    cell.Set(guildId, mark);
    SceneHelper::setActive(cell.selected, mark == selected);
    cell.SetCallback(onPick);
  });
}

void GuildMarkChangeWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &GuildMarkChangeWidget::OnConfirm);
  if (customMark) customMark->SetCallback(whileAlive(*this, &GuildMarkChangeWidget::OnShowUploadCustom));
}

// Starts a new choice with nothing changed, since both marks are equal. isRequesting_ is left
// alone, because an earlier request may still be open.
void GuildMarkChangeWidget::Set(uint64_t guildId, uint64_t mark) {
  customMarkChanged_ = false;
  guildId_ = guildId;
  initMark_ = selectedMark_ = mark;
  if (customMark) customMark->Set(guildId, mark);
}

void GuildMarkChangeWidget::Show(bool show) {
  // The photo buttons are hidden on opening and on closing, so they appear only after a tap on
  // customMark.
  SceneHelper::setActive(uploadCustom, false);
  GuildWidget::Show(show);
  if (show && guildMarkGrid) guildMarkGrid->setPos(0);
}

// With mark 3 at the start, picking 5 is a change and going back to 3 is not, even if a photo was
// picked in between. The second part counts a new photo when the starting mark is CustomMarkIdx
// too, where comparing the marks would find no difference.
bool GuildMarkChangeWidget::HasChanged() const {
  return selectedMark_ != initMark_ || (selectedMark_ == CustomMarkIdx && customMarkChanged_);
}

// Depends on the selection alone, so there is a price to show even before anything has changed.
const PriceInfo& GuildMarkChangeWidget::cost() const {
  auto& rules = *Data::table<GameParameters>()->guildParameters;
  return selectedMark_ == CustomMarkIdx ? *rules.changeCustomMarkPrice : *rules.changeMarkPrice;
}

void GuildMarkChangeWidget::DoInvalidate() {
  showMarks(guildMarkGrid, guildId_, selectedMark_, whileAlive(*this, &GuildMarkChangeWidget::onMarkClicked));
  if (customMark) SceneHelper::setActive(customMark->selected, selectedMark_ == CustomMarkIdx);
  auto& asked = cost();
  if (price) price->Set(asked, 1);
  // Confirming needs both a change and enough of the price's currency. The currency type is
  // captured by value, because the callback may run after this method has returned.
  GUIHelper::SetInteractable(Btn_Confirm, {make<ButtonChecker>(HasChanged()),
                                           make<ButtonChecker>(asked.type, asked.point,
                                                               [type = asked.type] { return GoToShop::Offer(type); })});
}

void GuildMarkChangeWidget::onMarkClicked(uint64_t mark) {
  selectedMark_ = mark;
  InvalidateNow();
}

// Opening the photo buttons doesn't select anything. The selection moves to CustomMarkIdx only
// when a photo has been picked.
void GuildMarkChangeWidget::OnShowUploadCustom() {
  if (uploadCustom) uploadCustom->Show(whileAlive(*this, &GuildMarkChangeWidget::onCustomMarkSelected));
}

// Runs from the callback in pick, so uploadCustom exists and its texture is already the new one.
void GuildMarkChangeWidget::onCustomMarkSelected() {
  customMarkChanged_ = true;
  selectedMark_ = CustomMarkIdx;
  if (customMark) customMark->SetTex(uploadCustom->tex());
  Invalidate();
}

// --- requests

void GuildMarkChangeWidget::OnConfirm() {
  // Stops a press while a request is open. The flag isn't set yet while the question is on screen,
  // so the answer checks it again.
  if (isRequesting_ || !HasChanged()) return;
  bool isPhoto = selectedMark_ == CustomMarkIdx;
  auto question = isPhoto ? "guild.uploadcustom.confirm" : "guild.changemark.confirm";
  // Mark and kind are captured at the press, so the answer applies to what the question was about.
  MessageWindow::ask(question, *this, [mark = selectedMark_, isPhoto](GuildMarkChangeWidget& self) {
    if (self.isRequesting_) return;
    isPhoto ? self.upload() : self.change(mark);
  });
}

void GuildMarkChangeWidget::upload() {
  isRequesting_ = true;
  uploadCustom->Upload([self = Live(*this)](uint64_t photoId) {
    if (!self) return;
    // Cleared before the id is checked, so that the player can try again after an error, which
    // arrives as 0. With a valid id, change sets the flag again at once.
    self->isRequesting_ = false;
    if (photoId != 0) self->change(photoId);
  });
}

// Takes a built-in mark or the id of an uploaded photo, and the request carries both in the same
// field.
void GuildMarkChangeWidget::change(uint64_t mark) {
  isRequesting_ = true;
  auto request = make<GuildChangeMark>();
  request->idx = mark;
  NetMsgExtension::RequestWithLock(
      request, *this,
      [](GuildMarkChangeWidget& self, GuildChangeMark::Result&) {
        self.isRequesting_ = false;
        if (!self.isDestroyed()) self.Close();
      },
      [](GuildMarkChangeWidget& self, const ReqError&) { self.isRequesting_ = false; });
}

}  // namespace Kelvo
