/*
 * Shows the mailbox and the windows for writing mails. MailWindow holds a MailListWidget, which
 * copies the mails from MailStock and shows them through a grid of MailItemWidget rows. A row
 * reports presses through onReceive and onDelete; the list passes them to MailStock, whose events
 * and callbacks make it draw again. The list reads the time of the last mail seen when it is shown
 * and saves it when it is disabled, and the rows use it to mark new mails. The writing windows
 * share their checks and their clean-up through MailWriteWindow.
 */
#include "Kelvo/screens/social/mail/MailWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/GameContentsModule.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/social/mail/MailDescTool.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

RECORDS(MailItemWidget, MailListWidget, MailWindow, MailWriteWindow, MailWriteMsgWindow, MailWriteGuildWindow)

using SceneHelper::setActive;

// --- MailItemWidget

static constexpr float rowHeight = 92;

// From left to right: type of sender, attachment, texts, then the remaining time and the buttons.
void MailItemWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 press{104, 40};
  // Room kept free on both sides of the texts, for the icon on the left and for the buttons with
  // their gaps on the right.
  constexpr float left = look.icon + 3 * look.gap, right = press.x + 2 * look.gap;
  setFixedLayout(node, {400, rowHeight}, look.row);
  for (auto [mark, name, colour] :
       {std::tuple(&senderSystem, "senderSystem", look.faint), {&senderGm, "senderGm", look.title}}) {
    *mark = addPicture(node, name, {}, {}, colour).node();
    stretch(**mark, {0, 0.15f}, {0, 0.85f}, {2, 0}, {-5, 0});
  }
  rewardIcon = addPicture(node, "rewardIcon", {}, {look.icon, look.icon}, {0, 0, 0, 0});
  // The icon takes presses itself, since onWake gives it another action than the rest of the row.
  rewardIcon->hitTarget = true;
  pin(rewardIcon->node(), {0, 0.5f}, {look.gap + 4, 0});
  auto& head = addPart(node, "head", {}, {});
  stretch(head, {0, 0.62f}, {1, 0.98f}, {left, 0}, {right, 0});
  head.add<Mask>();  // clips titles that are longer than the row
  tmp_labelTitle = addText(head, "tmp_labelTitle", look.normal, TextSide::Left);
  tmp_labelTitle->rect().fill();
  shrinkToFit(*tmp_labelTitle);
  constexpr float line = 22, more = 24;
  auto& letter = addPart(node, "letter", {}, {});
  // The text begins 0.38 * 92, about 35, below the top of the row. Two lines of 22 end at about
  // 79, which leaves a small margin below.
  below(letter, 0.38f * rowHeight, 2 * line, {left, right});
  letter.add<Mask>();
  tmp_labelMsg = addText(letter, "tmp_labelMsg", look.small, TextSide::Left);
  // The 24 units left free on the right hold the dots that mark a shortened text.
  stretch(tmp_labelMsg->node(), {0, 0}, {1, 1}, {}, {more, 0});
  tmp_labelMsg->setWraps(true);
  tmp_labelMsg->height = TextHeight::Top;
  tmp_labelMsg->colour = look.faint;
  auto& rest = addText(letter, "rest", {}, {more, line}, look.small);
  rest.setText("…");
  pin(rest.node(), {1, 0}, {});
  this->rest = rest.node();
  tmp_labelRemainTime = addText(node, "tmp_labelRemainTime", {}, {press.x, 28}, look.small);
  pin(tmp_labelRemainTime->node(), {1, 1}, {-look.gap, -4});
  auto add = [&](const char* name, const char* caption) -> Live<Button> {
    return pin(addTextButton(node, name, {}, press, caption), {1, 0}, {-look.gap, look.gap});
  };
  // Both buttons lie in the same place, because Set shows exactly one of them.
  Btn_Receive = add("Btn_Receive", "Take it");
  Btn_Delete = add("Btn_Delete", "Delete");
  auto& mark = addPicture(node, "newMark", {}, {10, 10}, look.title, 5);
  pin(mark.node(), {0, 1}, {left - 14, -13});
  newMark = mark.node();

  auto& detail = addPlate(node, "rewardDetail", look.panel, look.round);
  // Lets the plate take presses, which close the details, instead of leaving them to the row
  // behind it.
  detail.hitTarget = true;
  rewardDetail = detail.node();
  auto& things = addPart(detail.node(), "rewardDetailGrid", {}, {});
  auto& scroll = wrapInScrollView(things);
  scroll.horizontal = true;
  scroll.vertical = false;
  stretch(scroll.node(), {0, 0}, {1, 1}, {4, 4}, {right, 4});
  Rect::of(things).setAnchors({0, 0}, {0, 1});
  auto& grid = things.add<GridLayout>();
  grid.setLines(GridLines::Rows, 1);
  grid.setCell({64, 64});
  grid.setSpacing({4, 4});
  grid.setAlign({0, 0.5f});
  things.add<FitContent>().setFit(Axis::Horizontal, Fit::Preferred);
  rewardDetailGrid = grid;
  auto& close = addTextButton(detail.node(), "Btn_Detail", {}, press, "Take it");
  pin(close.node(), {1, 0.5f}, {-look.gap, 0});
  // The button carries two captions in one place: its own, which is its first child, and the OK
  // added below. OnOpenRewardDetail shows one of them.
  objBtnTextAccept = close.node().child(0);
  auto& ok = addText(close.node(), "ok", {}, press, look.small);
  ok.setText("OK");
  objBtnTextOK = ok.node();
  detail.node().setActive(false);
}

void MailItemWidget::onWake() {
  if (rewardIcon)
    GUIHelper::AddButtonHandler(Live<Node>(rewardIcon->node()), *this, &MailItemWidget::OnOpenRewardDetail);
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](MailItemWidget& self) {
    // The full text opens only while the dots are visible, so pressing a row with a short text
    // does nothing.
    if (self.rest && self.rest->active()) MessageWindow::ShowOkMsg(self.tmp_labelMsg->text());
  });
  GUIHelper::AddButtonHandler(Btn_Receive, *this, &MailItemWidget::OnReceive);
  GUIHelper::AddButtonHandler(Btn_Delete, *this, &MailItemWidget::OnDelete);
  // The button of the details has no field of its own, so it is found from its caption.
  if (auto button = objBtnTextOK ? objBtnTextOK->getAbove<Button>() : nullptr)
    GUIHelper::AddButtonHandler(button, *this, &MailItemWidget::closeDetail);
  // Pressing the plate closes the details without taking anything, whereas the button on it goes
  // through closeDetail, which may take the reward.
  auto hideDetail = [](MailItemWidget& self) { setActive(self.rewardDetail, false); };
  GUIHelper::AddButtonHandler(rewardDetail, *this, hideDetail);
  Layer::add(rewardDetail, *this, hideDetail);
  hideDetail(*this);
}

// Returns null if the reward can't be parsed.
static Ref<RewardInfo> rewardOf(const MailSchema& mail) {
  // Rows call this while the list is drawn, so an exception from one unreadable mail would keep
  // the others from being shown.
  try {
    return mail.ParseReward(0);
  } catch (...) {
    Logger::exception("Can't parse the rewards of a mail");
    return nullptr;
  }
}

static Ptr<const RewardData> chestOf(const MailSchema& mail) {
  return mail.chestid.isEmpty() ? nullptr : Data::row<RewardTable>(mail.chestid);
}

bool MailItemWidget::hasReward(const MailSchema& mail) { return rewardOf(mail) || chestOf(mail); }

void MailItemWidget::Set(const Ref<MailSchema>& mail, uint32_t readTime) {
  // A redraw with the same mail leaves open details open. If the row gets another mail they are
  // closed, since they would show the contents of the former one. Comparing references works
  // because MailStock keeps the object of a mail it already holds.
  if (mail_ != mail) setActive(rewardDetail, false);
  mail_ = mail;
  reward_ = rewardOf(*mail);
  auto chest = chestOf(*mail);
  // With a readTime of 70, a mail of 70 counts as read and one of 71 is new.
  setActive(newMark, readTime < mail->createSec);
  setActive(Btn_Receive, reward_ || chest);
  setActive(Btn_Delete, !reward_ && !chest);
  if (tmp_labelTitle) tmp_labelTitle->setText(MailDescTool::BuildTitle(*mail));
  if (tmp_labelMsg) tmp_labelMsg->setText(MailDescTool::BuildMessage(*mail));
  UITimeUpdater::SetRemainTime(tmp_labelRemainTime, mail->expireSec, true);
  // A mail with an expireSec of 0 doesn't expire, so it has no time to show.
  setActive(tmp_labelRemainTime, mail->expireSec > 0);
  bool isFromGame = mail->categoryType() == MailCategoryType::Operation;
  setActive(senderSystem, isFromGame);
  setActive(senderGm, !isFromGame);
  // A parsed reward takes precedence over a chest. The icon of the chest is set only if there is
  // no such reward.
  if (reward_) return RewardWidget::Set(reward_, rewardIcon, {}, {});
  setActive(rewardIcon, bool(chest));
  if (chest) GUIHelper::setSprite(rewardIcon, chest->chestIcon);
}

void MailItemWidget::onLateFrame() {
  // Compares the height that the wrapped text needs with that of its clipped area. In the plain
  // layout the area is 44 high, so two lines fit, and the dots appear once the text needs more
  // than 45. The extra 1 keeps rounding from showing them too early.
  if (rest) setActive(rest, tmp_labelMsg->preferredHeight() > rest->parent()->rect()->size().y + 1);
}

void MailItemWidget::OnOpenRewardDetail() {
  if (!rewardDetail || !rewardDetailGrid) return;
  rewardDetail->setActive(true);
  // A reward can be taken from here, so the button says so. For a chest it says OK and only closes
  // the details; the chest is taken with the button of the row.
  setActive(objBtnTextAccept, bool(reward_));
  setActive(objBtnTextOK, !reward_);
  if (reward_)
    RewardWidget::Set(reward_, *rewardDetailGrid, RewardWidget::RewardPointType::WithBg, RewardWidget::GridOption::All);
  else
    RewardWidget::SetGrid(chestOf(*mail_), *rewardDetailGrid);
}

void MailItemWidget::closeDetail() {
  // Hidden before the request goes out, so the details don't stay open while the reply is awaited.
  setActive(rewardDetail, false);
  if (reward_) OnReceive();
}

void MailItemWidget::OnReceive() {
  // Calls a copy, because the callback may lead to a redraw or to the end of this row, either of
  // which replaces or clears onReceive while it is still running.
  if (auto callback = onReceive) callback(*this);
}
void MailItemWidget::OnDelete() {
  if (auto callback = onDelete) callback(*this);
}

// --- MailListWidget

void MailListWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_ReceiveAll, *this, &MailListWidget::OnReceiveAll);
  GUIHelper::AddButtonHandler(Btn_DeleteAll, *this, &MailListWidget::OnDeleteAll);
  MailStock::onMailListChanged.add(*this, [](MailListWidget& self) {
    // Another first mail means that the rows have shifted, for example by one when a new mail
    // arrives on top. onMoved then guards against deleting the wrong mail. An older page is added
    // below and moves nothing, so a plain redraw is enough.
    bool hasNewMail = !self.mails_.isEmpty() && self.mails_.first() != MailStock::mails().get(0);
    hasNewMail ? self.onMoved() : self.Invalidate();
  });
  MailStock::onNewMail.add(*this, &MailListWidget::OnNewMail);
  // While a page is on its way, an empty list doesn't yet mean an empty mailbox, so the text for
  // it waits.
  if (grid) grid->SetEmptyChecker([] { return MailStock::mails().isEmpty() && !MailStock::isWaiting(); });
  if (grid && grid->scroll) grid->scroll->onChanged.add(*this, &MailListWidget::OnListScrollChanged);
}

void MailListWidget::Show(bool show) {
  if (!show) return WidgetBase::Show(false);
  // Starts from 0, so that a team without a saved time doesn't inherit the one that was read for
  // another team.
  readMailTime_ = 0;
  tryParse(ClientSaveData::HeroDependency::Get<MailListWidget>(Session::teamId()), readMailTime_);
  // Makes sure that opening the list requests the newest page, even if an earlier request is still
  // marked as open.
  MailStock::clearRequestFlag();
  MailStock::refreshMails(true);
  WidgetBase::Show(true);
  if (grid) grid->setPos(0);
}

// Marks the mails in the list as read.
void MailListWidget::onDisable() {
  if (!Session::teamId() || mails_.isEmpty()) return;
  // The first mail is the newest one. The maximum keeps the time from going back: if 80 was stored
  // and that mail has been deleted, a remaining mail of 70 doesn't lower it.
  readMailTime_ = std::max(readMailTime_, mails_.first()->createSec);
  ClientSaveData::HeroDependency::Set(Session::teamId(), typeName<MailListWidget>(), format("{0}", readMailTime_));
}

void MailListWidget::OnNewMail() {
  // A hidden list sends no request. needRefresh stays set, and the next drawing of the list acts
  // on it.
  if (isActiveAndEnabled()) MailStock::refreshMails(true);
}

void MailListWidget::refreshList() {
  mails_ = MailStock::getMails(MailCategoryType::Max);
  setActive(Btn_ReceiveAll, !mails_.isEmpty());
  setActive(Btn_DeleteAll, !mails_.isEmpty());
}

constexpr float hintRoom = 36;  // space below the last mail

// Shows the hint for older mails only at the end of the list, where it doesn't cover a mail.
static void showHint(MailListWidget& list) {
  auto scroll = list.grid ? list.grid->scroll : nullptr;
  float below = 0;
  if (scroll && scroll->content)
    below = scroll->normalized().y * (scroll->content->size().y - Rect::of(scroll->node()).size().y);
  setActive(list.hasMoreObj, MailStock::hasMore() && !MailStock::mails().isEmpty() && below < hintRoom);
}

void MailListWidget::DoInvalidate() {
  if (!isActiveAndEnabled()) return;
  // The reply raises onMailListChanged and so leads back here. This doesn't go round in circles,
  // because refreshMails has cleared needRefresh when it sent the request. If another request is
  // open, the flag stays set for a later drawing.
  if (MailStock::needRefresh) MailStock::refreshMails(true);
  refreshList();
  if (grid)
    grid->show<MailItemWidget>(*this, mails_, [](MailListWidget& self, auto& mail, MailItemWidget& row) {
      row.Set(mail, self.readMailTime_);
      // The reply may arrive after the list is gone, hence whileAlive. It calls onMoved rather
      // than Invalidate, because the mail below moves up to where the player has just pressed.
      row.onReceive = [moved = whileAlive(self, &MailListWidget::onMoved)](MailItemWidget& pressed) {
        MailStock::receive({pressed.mail()}, moved);
      };
      row.onDelete =
          whileAlive(self, [](MailListWidget& self, MailItemWidget& pressed) { self.onDelete(pressed.mail()); });
    });
  NotifierManager::Notify(NotifierManager::NotifyType::Mail);
  showHint(*this);
}

void MailListWidget::onMoved() {
  movedAt_ = frameTime.sinceStart;
  Invalidate();
}

// Players take one attachment after the other by pressing the same place again and again. A letter that moves there
// must not be deleted, so this ignores presses until the player pauses.
void MailListWidget::onDelete(const Ref<MailSchema>& mail) {
  constexpr double pause = 0.5;  // seconds
  // Each ignored press starts the pause anew. If the rows moved at 10.0, presses at 10.3 and 10.7
  // are ignored, and one at 11.3 deletes the mail.
  if (frameTime.sinceStart < movedAt_ + pause)
    movedAt_ = frameTime.sinceStart;
  else
    MailStock::remove({mail}, whileAlive(*this, &MailListWidget::Invalidate));
}

// Pulling the list beyond its lower end loads the next page.
void MailListWidget::OnListScrollChanged(const Vector2& place) {
  showHint(*this);
  // The position falls below 0 only when the list is pulled past its end. This runs repeatedly
  // during one pull, but refreshMails ignores the calls while a page is on its way.
  if (place.y < 0 && MailStock::hasMore()) MailStock::refreshMails(false);
}

void MailListWidget::OnReceiveAll() {
  if (mails_.isEmpty()) {
    Toast::ShowMsg(Toast::Key("mail.nothingtoreceive"));
    return NotifierManager::Notify(NotifierManager::NotifyType::Mail);
  }
  // The absent list also covers mails on pages that were never loaded. If some remain on the
  // server, the loaded list may lack them, so the next drawing has to fetch the newest page. The
  // flag is set even if this list is gone by then.
  MailStock::receive(nullptr, [self = Live(*this)] {
    if (MailStock::mailCount() > 0) MailStock::needRefresh = true;
    if (self) self->Invalidate();
  });
}

// Keeps all mails with attachments, even those that only a newer client can read.
void MailListWidget::OnDeleteAll() {
  MailStock::Mails letters = empty;
  for (auto& mail : mails_)
    if (mail->reward.isEmpty() && mail->chestid.isEmpty()) letters.add(mail);
  if (letters.isEmpty()) return;
  MailStock::remove(letters, whileAlive(*this, &MailListWidget::Invalidate));
}

// --- MailWindow

void MailWindow::plain(Node& node) {
  auto& grid = addPlainGrid(node, "mails", {400, rowHeight});
  grid.setEmptyText("etcmsg", "nomail");
  auto padding = grid.node().get<GridLayout>()->padding();
  // Lets the last mail scroll clear of the hint, which is 28 high and sits 4 above the lower edge,
  // so it needs 32 of these 36.
  padding.bottom = hintRoom;
  grid.node().get<GridLayout>()->setPadding(padding);
  auto& list = grid.scroll->node().add<MailListWidget>();
  list.grid = grid;
  list.Btn_ReceiveAll = addPlain<Button>(node, "Btn_TakeAll");
  list.Btn_DeleteAll = addPlain<Button>(node, "Btn_DeleteAll");
  constexpr Vector2 hint{280, 28};
  auto& more = PlainParts::addPicture(grid.scroll->node(), "hasMore", {}, hint, look.panel, look.round);
  PlainParts::pin(more.node(), {0.5f, 0}, {0, 4});
  PlainParts::addText(more.node(), "text", {}, hint, look.small).setText("Pull up to load older mail");
  list.hasMoreObj = more.node();
  node.get<MailWindow>()->list = list;
}

void MailWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Write, *this, [](MailWindow&) { WindowManager::open<MailWriteMsgWindow>(); });
  GUIHelper::AddButtonHandler(Btn_WriteToGuild, *this,
                              [](MailWindow&) { WindowManager::open<MailWriteGuildWindow>(); });
}

void MailWindow::Show(bool show) {
  if (show) {
    using enum GuildSchema::MemberType;
    auto guild = Session::guildJoinState();
    setActive(Btn_WriteToGuild, GuildJoinStateSchema::hasJoinedGuild(guild, Member));
    if (auto contents = GameContentsModule::Instance) contents->resetMailRefreshTime();
    if (list) list->Show(true);
    if (auto notices = IngamePushManager::Instance) notices->Remove(IngamePushManager::PushType::Mail_Receive);
  }
  WidgetWindow::Show(show);
  if (show && list) list->Invalidate();  // the list isn't drawn while the window is inactive
}

// --- writing mails

void MailWriteWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Send, *this, &MailWriteWindow::OnSend);
  GUIHelper::AddButtonHandler(Btn_Close, *this, &MailWriteWindow::Close);
}

bool MailWriteWindow::isWritten() const {
  bool hasTitle = !title->text().isEmpty(), hasText = !msg->text().isEmpty();
  // Shows one toast at a time: if both are missing, the player is told about the title first.
  if (!hasTitle || !hasText) Toast::ShowMsg(Toast::Key(hasTitle ? "sendmail.nomsg" : "sendmail.notitle"));
  return hasTitle && hasText;
}

// Runs once the server has accepted the mail. After an error the fields keep their texts, so the
// player can correct them and send again.
void MailWriteWindow::finish() {
  title->setText("");
  msg->setText("");
  Close();
}

void MailWriteMsgWindow::finish() {
  // The base class doesn't know this field, so it is emptied here before the base empties the
  // others and closes the window.
  receiver->setText("");
  MailWriteWindow::finish();
}

void MailWriteMsgWindow::OnSend() {
  if (!isWritten()) return;
  if (receiver->text().isEmpty()) return Toast::ShowMsg(Toast::Key("sendmail.noreceiver"));
  auto request = make<Mail_SendMsg>();
  request->title = title->text();
  request->receiverName = receiver->text();
  request->msg = msg->text();
  NetMsgExtension::RequestWithLock(request, *this, [](MailWriteMsgWindow& self, Mail_SendMsg::Result& reply) {
    // An unknown receiver leaves the window open with all its texts, so that only the name has to
    // be corrected.
    if (reply.error == Mail_SendMsg::Error::NoReceiver) return Toast::ShowMsg(Toast::Key("sendmail.invalidreceiver"));
    // The window may have been destroyed before the reply came, and its fields must not be touched
    // then.
    if (!self.isDestroyed()) self.finish();
  });
}

void MailWriteGuildWindow::OnSend() {
  if (!isWritten()) return;
  auto request = make<Mail_SendGuild>();
  request->title = title->text();
  request->msg = msg->text();
  NetMsgExtension::RequestWithLock(request, *this, [](MailWriteGuildWindow& self, Mail_SendGuild::Result& reply) {
    // The player may no longer be in a guild when the mail is sent, although the button was
    // visible when the mailbox was opened. The text stays in the window in this case.
    if (reply.error == Mail_SendGuild::Error::NoGuild) return Toast::ShowMsg(Toast::Key("guild.notjoined"));
    if (!self.isDestroyed()) self.finish();
  });
}

}  // namespace Kelvo
