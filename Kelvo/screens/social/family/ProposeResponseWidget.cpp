/*
 * Shows one of four forms in a shared panel: a proposal that has arrived, the player's own
 * proposal as sent, a marriage, or an adoption request. The static Show replaces the previous
 * window, lets Set choose and fill the form, and only then makes it visible. The request is looked
 * up again through request() whenever it is needed, so one that has ended meanwhile gets no
 * answer. The buttons wired in onWake answer through answer or answerAdoption, which both finish
 * in end, or they close the window or open the list in the chat. ProposeNoticeWidget is a separate
 * short message with its own timer.
 */
#include "Kelvo/screens/social/family/ProposeResponseWidget.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/family/FamilyDescTool.h"
#include "Kelvo/screens/social/family/FamilyTree.h"
#include "Kelvo/screens/social/family/PlainAvatar.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ProposeNoticeWidget, ProposeResponseWidget, ProposeResponseWidget::CompleteWidget,
        ProposeResponseWidget::SuccessWidget, ProposeResponseWidget::ArrivedFamilyAdoptWidget)

using SceneHelper::setActive;

// Skips labels that the layout doesn't have, so callers needn't check them.
static void write(Live<Label> label, const char* category, const char* key, const FormatArgs& args) {
  if (label) label->setText(LocalStringMgr::getFormat(category, key, args));
}
// Leaves the icon as it is when the request has ended.
static void showRing(Live<ItemIconWidget> icon, const Ref<FamilySchema>& request) {
  if (icon && request) icon->Set(ItemType(request->wedding_ring_item_type), 1);
}

// --- plain template

// The window opens on its own, so it is placed above the hero and doesn't block touches outside its panel.
void ProposeResponseWidget::plain(Node& node) {
  using namespace PlainParts;
  addCanvas(node, 890);  // behind message windows
  coverScreen(node);
  constexpr Vector2 size{440, 236};
  constexpr float margin = look.margin;
  auto& panel = addPart(node, "panel", {}, size);
  pin(panel, {0.5f, 1}, {0, -116});
  auto& back = addPlate(panel, "back", look.panel, 2 * look.round);
  back.hitTarget = true;
  bgObj = back.node();

  // Makes a wrapped text line with the same margin on both sides, placed by its distance from the
  // top of the form.
  auto line = [](Node& root, const char* name, float top, float height, const Colour& colour = look.text) {
    auto& label = below(addText(root, name, look.small), top, height, {margin, margin});
    label.setWraps(true);
    label.colour = colour;
    return Live<Label>(label);
  };
  auto press = [](Node& root, const char* name, float x, const char* caption) {
    return Live(pin(addTextButton(root, name, {}, {124, look.line}, caption), {0.5f, 0}, {x, margin}));
  };
  auto icon = [](Node& root, float top) {
    auto& made = addPlain<ItemIconWidget>(root, "ring");
    Rect::of(made.node()).setSize(Vector2::one * look.icon);
    return Live(pin(made, {0.5f, 1}, {0, -top}));
  };

  // The forms lie in the same panel, and Set activates the one that matches the window type.
  auto& arrived = addPane(panel, "arrived");
  arrivedWidget = arrived;
  txt_title = line(arrived, "title", 8, 30, look.title);
  txt_message = line(arrived, "message", 38, 44);
  ringIcon = icon(arrived, 90);
  txt_remaintime = line(arrived, "remaining", 148, 24, look.faint);
  btn_accept = press(arrived, "Btn_Accept", -136, "Accept");
  btn_reject = press(arrived, "Btn_Refuse", 0, "Refuse");
  btn_show_list = press(arrived, "Btn_List", 136, "Proposals");

  auto& complete = addPane(panel, "complete");
  // The values follow the order of the fields in CompleteWidget: root, name, message, OK, list.
  // The two labels and the two buttons have the same types, so swapped fields would still compile.
  completeProposeWidget = {complete, line(complete, "name", 16, 30, look.title), line(complete, "msg", 50, 100),
                           press(complete, "Btn_Ok", -70, "OK"), press(complete, "Btn_List", 70, "Proposals")};

  auto& success = addPane(panel, "success");
  // Follows the order of the fields in SuccessWidget, so the ring bonus comes before the marriage
  // bonus and the icon is last.
  successProposeWidget = {success, line(success, "ringbuffs", 36, 40), line(success, "spousebuffs", 136, 40),
                          press(success, "Btn_Ok", 0, "OK"), icon(success, 78)};
  // The title has a fixed text, so no member keeps it.
  line(success, "title", 8, 30, look.title)->setText("You are married");

  auto& adopt = addPane(panel, "adopt");
  auto parent = [&](const char* name, float left) {
    // The father spans 0.01 to 0.46 and the mother 0.46 to 0.91, so they adjoin without
    // overlapping and leave room at the right for the close button.
    return Live(below(addNarrowAvatar(adopt, name), 8, 64, {}, {left, left + 0.45f}));
  };
  auto& parts = arrivedFamilyAdoptWidget;
  parts.root = adopt;
  parts.fatherIcon = parent("father", 0.01f);
  parts.motherIcon = parent("mother", 0.46f);
  parts.txt_message01 = line(adopt, "message01", 76, 44);
  parts.txt_message02 = line(adopt, "message02", 120, 24);
  parts.txt_remaintime = line(adopt, "remaining", 146, 24, look.faint);
  parts.btn_accept = press(adopt, "Btn_Accept", -136, "Accept");
  parts.btn_reject = press(adopt, "Btn_Refuse", 0, "Refuse");
  parts.btn_show_list = press(adopt, "Btn_List", 136, "Adoptions");
  parts.btn_close = addTextButton(adopt, "Btn_Close", {}, {32, 32}, "×");
  pin(parts.btn_close->node(), {1, 1}, {-6, -6});

  auto& notice = addPane(panel, "notice");
  noticeWidget = notice.add<ProposeNoticeWidget>();
  noticeWidget->txt_message = line(notice, "message", 60, 60);
  noticeWidget->stampTimeline = addGauge(notice, "time", {0, -60}, {380, 6}, look.button);
}

void ProposeResponseWidget::onWake() {
  using Self = ProposeResponseWidget;
  Layer::add(node(), *this, &Self::Close);  // closing keeps the request in the player's list
  auto wire = [this](Live<Button> button, auto action) { GUIHelper::AddButtonHandler(button, *this, action); };
  wire(btn_accept, [](Self& self) { self.answer(true); });
  wire(btn_reject, [](Self& self) { self.answer(false); });
  // These forms only report a result, so OK sends nothing to the server. It closes the window and
  // runs the callback with true.
  for (auto& done : {completeProposeWidget.btn_accept, successProposeWidget.btn_accept})
    wire(done, [](Self& self) { self.end(true); });
  auto& adoption = arrivedFamilyAdoptWidget;
  wire(adoption.btn_accept, [](Self& self) { self.answerAdoption(true); });
  wire(adoption.btn_reject, [](Self& self) { self.answerAdoption(false); });
  wire(adoption.btn_close, &Self::Close);
  for (auto& list : {btn_show_list, completeProposeWidget.btn_show_list, adoption.btn_show_list})
    wire(list, &Self::ShowList);
}

// --- content

Live<ProposeResponseWidget> ProposeResponseWidget::Show(WindowType type, const Text& name, uint64_t teamId,
                                                        Callback<bool> responseCallback) {
  // The old window goes first, so it is gone even if the new one can't be loaded. Callers must
  // expect null in that case.
  CloseWnd();
  if (!AssetLoader::Instance) return nullptr;
  wnd_ = AssetLoader::Instance->LoadUI<ProposeResponseWidget>(ResourcePath("ui/ProposeResponseWindow"), nullptr, false);
  if (!wnd_) return nullptr;
  SoundPlayer::play("message_box");
  // Filled before it is shown, so the player doesn't see the forms of the template.
  wnd_->Set(type, name, teamId, std::move(responseCallback));
  wnd_->Show(true);
  return wnd_;
}

void ProposeResponseWidget::CloseWnd() {
  // wnd_ is emptied before Destroy, so code that runs during the destruction finds no current
  // window.
  if (auto old = std::exchange(wnd_, nullptr)) old->Destroy();
}

// Also closes the message about the player's own proposal, once it has been answered.
void ProposeResponseWidget::closeEnded(const FamilySchema& request) {
  // The success form stays open, because it reports a marriage and no longer waits for an answer.
  bool isOpen = wnd_ && wnd_->isActive() && wnd_->windowType_ != WindowType::Success;
  if (isOpen && wnd_->proposerId_ == request.char_nid) wnd_->Close();
}

USec ProposeResponseWidget::endOf(const FamilySchema& request) {
  // Counts from the last update, so a change to last_update_time also moves the end. Seven days
  // are 7 * 86400 = 604800 seconds.
  return request.last_update_time + daysToAnswer * TimeUtil::Const_SecPerDay;
}

Ref<FamilySchema> ProposeResponseWidget::request() const {
  // Searched on each call instead of being stored, so the result reflects the list as it is now.
  // Callers must check for null.
  return Session::familyList()->FindRequest(proposerId_, Session::teamId());
}

void ProposeResponseWidget::Set(WindowType type, const Text& name, uint64_t teamId, Callback<bool> responseCallback) {
  windowType_ = type;
  // Must be set before the show methods run, because request() searches by this id.
  proposerId_ = teamId;
  responseCallback_ = std::move(responseCallback);
  setActive(noticeWidget, false);
  for (auto& [form, of] : {std::pair(arrivedWidget, WindowType::Arrived),
                           {completeProposeWidget.root, WindowType::Completed},
                           {successProposeWidget.root, WindowType::Success},
                           {arrivedFamilyAdoptWidget.root, WindowType::ArrivedAdopt}})
    setActive(form, of == type);
  if (type == WindowType::Arrived) showArrived(name);
  if (type == WindowType::Success) showSuccess();
  if (type == WindowType::ArrivedAdopt) showAdoption(name);
  // The rest fills the form for the player's own proposal, which needs only the name and no
  // request.
  if (type != WindowType::Completed) return;
  write(completeProposeWidget.txt_name, "ProposeWindow", "complete.name", {name});
  write(completeProposeWidget.txt_msg, "ProposeWindow", "complete.msg", {name});
}

void ProposeResponseWidget::showArrived(const Text& name) {
  write(txt_title, "ChatWindow", "ResponseWidget.Text_title", {name});
  write(txt_message, "ChatWindow", "ResponseWidget.Text_message", {daysToAnswer});
  // Passes the end time and not the remaining time, unlike showAdoption, which works out the
  // remaining time once.
  if (auto asked = request()) UITimeUpdater::SetRemainTime(txt_remaintime, endOf(*asked));
  showRing(ringIcon, request());
}

void ProposeResponseWidget::showSuccess() {
  using enum FamilyTreeIcon::RelationType;
  auto& form = successProposeWidget;
  for (auto& [label, bond] : {std::pair(form.txt_weddingring_buff_val, Ring), {form.txt_spouse_buff_val, Spouse}})
    if (label) label->setText(FamilyDescTool::BuildFamilyBufText(int(bond)));
  showRing(form.iconWidget, request());
}

void ProposeResponseWidget::showAdoption(const Text& name) {
  auto asked = request();
  // Without the request there is no end time and no second parent to show, so the form keeps its
  // texts.
  if (!asked) return;
  auto& form = arrivedFamilyAdoptWidget;
  // The remaining time in whole minutes. An expired request gives a negative difference, which is
  // raised to 0.
  int left = std::max(0, int(int64_t(endOf(*asked)) - TimeUtil::GetCurrentUSec())) / 60;
  int days = left / (24 * 60);
  // For 183900 seconds, left is 3065 minutes, which gives 2 days, 51 % 24 = 3 hours and 3065 % 60
  // = 5 minutes.
  write(form.txt_remaintime, "ChatWindow", "responsewidget.remaintime", {days, left / 60 % 24, left % 60});
  write(form.txt_message02, "family", "child.adopt.msg02", {days});
  for (auto& [icon, id] : {std::pair(form.fatherIcon, proposerId_), {form.motherIcon, asked->spouseId}}) {
    // An id of 0 means that there is no such parent, so the avatar is hidden.
    setActive(icon, id != 0);
    if (icon && id) icon->Set(id, "");
  }
  // The second parent's name arrives through a callback. It captures the label as a Live handle
  // and not the window, so write can skip it if the window has closed by then.
  AvatarManager::Get(asked->spouseId, node(), [name, label = form.txt_message01](uint64_t, auto& spouse) {
    write(label, "family", "child.adopt.msg01", {name, spouse ? spouse->teamName : Text(""), daysToAnswer});
  });
}

// --- answers

Routine ProposeResponseWidget::enableAnswersLater() {
  auto enable = [this](bool on) {
    for (auto& button : {btn_accept, btn_reject}) GUIHelper::SetInteractable(button, on);
  };
  // The buttons are off from the start of the routine until a second of real time has passed.
  enable(false);
  co_await realSeconds(1);
  enable(true);
}

void ProposeResponseWidget::answer(bool accepted) {
  // When isMarried holds for the proposer, accepting does nothing and the window stays open.
  // Refusing still works.
  if (accepted && Session::familyList()->isMarried(proposerId_)) return;
  if (auto asked = request()) {
    auto message = make<FamilyProposeAnswer>();
    message->proposerId = asked->char_nid;
    message->accepted = accepted;
    // The callback captures nothing from the window, because end closes it without waiting for the
    // reply.
    NetMsgExtension::Request(message, [](FamilyRequestResult&) {
      WindowManager::Invalidate();
      MainUI::InvalidateChatWindow();
    });
  }
  // Also runs when the request has ended and nothing was sent, so the window closes and the
  // callback still gets the player's choice.
  end(accepted);
}

void ProposeResponseWidget::answerAdoption(bool accepted) {
  // Works like answer, but sends the id as that of the family and doesn't wait for the result.
  if (auto asked = request()) {
    auto message = make<FamilyAdoptAnswerToParent>();
    message->familyId = asked->char_nid;
    message->accepted = accepted;
    NetMsgExtension::Request(message);
  }
  end(accepted);
}

void ProposeResponseWidget::end(bool accepted) {
  Close();
  // The callback is taken out before it is called, so it runs at most once, even if it opens the
  // next window. Closing with Close or ShowList doesn't run it.
  if (auto respond = std::exchange(responseCallback_, {})) respond(accepted);
}

void ProposeResponseWidget::ShowList() {
  Close();
  // Adoptions have their own tab. The other types lead to the proposals.
  auto tab = windowType_ == WindowType::ArrivedAdopt ? UserListTab::Child : UserListTab::Propose;
  if (auto chat = MainUI::chatWindow()) chat->Show(0, ChatWindow::MenuCategory::UserList, tab);
}

// --- ProposeNoticeWidget

void ProposeNoticeWidget::Set(const Text& name, bool isPropose) {
  // Restarts the time, so a notice that replaces a visible one gets its full duration.
  start_ = frameTime.sinceStart;
  GUIHelper::setValue(stampTimeline, 0);
  write(txt_message, "ProposeWindow", isPropose ? "arrived.propose" : "arrived.joinfamily", {name});
  Show(true);
}

void ProposeNoticeWidget::onFrame() {
  // The share of the time that has passed, which also fills the bar: 1.5 of 3 seconds give 0.5. It
  // is capped at 1, where the notice hides itself and can be used again through Set.
  float share = std::min(float(frameTime.sinceStart - start_) / stampCoolTime, 1.f);
  GUIHelper::setValue(stampTimeline, share);
  if (share >= 1) Show(false);
}

}  // namespace Kelvo
