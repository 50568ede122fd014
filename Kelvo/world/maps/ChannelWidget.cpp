/*
 * Shows the number of the current channel of a field, and a panel in which the player can pick
 * another one. Opening the panel first asks the server for the number of users in each channel,
 * and the panel appears only with the reply. `Invalidate` then fills the grid with one
 * `ChannelItem` for each channel, whose click comes back to `OnClickChannelItem`. That sends the
 * request to change, and its reply closes the panel and sets the new number. The rows learn the
 * current channel from a static number that `setChannelNumber` keeps up to date.
 */
#include "Kelvo/world/maps/ChannelWidget.h"

#include "engine/play/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ChannelItem, ChannelWidget)

// --- ChannelItem

void ChannelItem::plain(Node& node) {
  m_highlight = PlainParts::addPlate(node, "m_highlight", PlainParts::chosen).node();
  m_name = addPlain<Label>(node, "m_name");
  PlainParts::localize(*m_name, "channel", "number");
  m_state = addPlain<Label>(node, "m_state");
  m_state->side = TextSide::Right;
}

Text ChannelItem::ChannelText::GetStateText(State state) {
  return LocalStringMgr::getString("channel_state_text", toText(state));
}
Text ChannelItem::ChannelText::GetStateHexColor(State state) {
  return LocalStringMgr::getString("channel_state_color", toText(state));
}
Text ChannelItem::ChannelText::ConvertTextToColorText(State state) {
  // Rich text: a colour of "00FF00" and a text of "Free" give "<color=#00FF00>Free</color>".
  return format("<color=#{0}>{1}</color>", GetStateHexColor(state), GetStateText(state));
}

void ChannelItem::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ChannelItem::OnClickItem); }

void ChannelItem::Set(int maxUser, int channelNumber, int channelUserCount, Callback<int> onClickItem) {
  maxUser_ = maxUser;
  channelNumber_ = channelNumber;
  channelUserCount_ = channelUserCount;
  onClickItem_ = std::move(onClickItem);
  // Must come last, since it draws the row from the values stored above.
  DoInvalidate();
}

Text ChannelItem::GetStateText() const {
  using State = ChannelText::State;
  // Each state covers a third of the allowed users, rounded down. With 50 users the third is 16,
  // so 16 users still give the first state, and 17 the second.
  for (int state = 0, third = maxUser_ / 3; state < int(State::COUNT); ++state)
    if (channelUserCount_ <= third * (state + 1)) return ChannelText::ConvertTextToColorText(State(state));
  return "";
}

void ChannelItem::DoInvalidate() {
  bool isCurrent = channelNumber_ == CurrentChannelNumber;
  GUIHelper::setFormat(m_name, {ChannelWidget::GetChannelNumber(channelNumber_)});
  if (m_state) m_state->setText(GetStateText());
  SceneHelper::setActive(m_highlight, isCurrent);
  // The player can't choose the channel they are in, or one that the policy refuses. Only the
  // second case has a message for the player, since the highlight already explains the first.
  GUIHelper::SetInteractable(Live<Node>(node()), !isCurrent && !FilterPolicy(),
                             isCurrent ? ToastKey() : Toast::Key("channel.not_enough_space"));
}

void ChannelItem::OnClickItem() {
  // The policy is asked again at the moment of the click, and a row without a callback ignores it.
  if (!FilterPolicy() && onClickItem_) onClickItem_(channelNumber_);
}

// --- ChannelWidget

// Placed below the minimap.
void ChannelWidget::plain(Node& node) {
  using namespace HudLook;
  constexpr float width = 320, height = 330;
  node.add<FitContent>();
  auto& rect = Rect::of(node);
  rect.setAnchors({1, 1}, {1, 1});
  rect.setPivot({1, 1});
  // Leaves room for the status and a gap within the width of the map.
  rect.setSize({map - status.x - gap, status.y});
  rect.setAnchoredPos({-edge, -edge - map - gap});
  // The image is fully transparent and not a hit target, so it doesn't catch clicks itself.
  node.add<Image>().bare = {0, 0, 0, 0};
  node.get<Image>()->hitTarget = false;

  channelOpen = addPlain<Button>(node, "channelOpen");
  auto& open = channelOpen->node();
  open.rect()->fill();
  makeGlass(open);
  open.get<Image>()->round = look.round / 2;
  // Removes the button's own caption, as the channel number takes its place.
  if (auto caption = open.findBelow("Text")) destroyNow(*caption);
  channelNumber = addPlain<Label>(open, "channelNumber");
  channelNumber->rect().fill();
  channelNumber->setText("");
  channelNumber->side = TextSide::Centre;
  channelNumber->setSize(textSize);
  // The label covers the whole button, and would otherwise take its clicks.
  channelNumber->hitTarget = false;
  auto& panel = create("channelChange", &node);
  panel.add<Image>().bare = look.panel;
  PlainParts::stretch(panel, {1, 0}, {1, 0}, {-width, -height - look.gap}, {0, look.gap});
  channelChange = panel;
  auto& title = PlainParts::addText(panel, "title", look.normal, TextSide::Left);
  title.setText("Change channel");
  title.colour = look.title;
  PlainParts::shrinkToFit(title);
  PlainParts::below(title, 0, look.line, {look.gap, look.line + look.gap});
  channelClose = addPlain<Button>(panel, "Btn_Close");
  PlainParts::stretch(channelClose->node(), {1, 1}, {1, 1}, {-look.line, -look.line});
  smartGrid = addPlain<SmartGrid>(panel, "smartGrid");
  PlainParts::stretch(smartGrid->scroll->node(), {0, 0}, {1, 1}, {}, {0, look.line});
}

Text ChannelWidget::GetChannelText(int number) { return format("CH.{0}", GetChannelNumber(number)); }

void ChannelWidget::onWake() {
  GUIHelper::AddButtonHandler(channelOpen, *this, &ChannelWidget::OnOpenChannelChange);
  GUIHelper::AddButtonHandler(channelClose, *this, &ChannelWidget::OnCloseChannelChange);
  // The layer closes the panel in the same way as its button does, so the list of channels is
  // discarded in both cases.
  Layer::add(channelChange, *this, &ChannelWidget::OnCloseChannelChange);
  SceneHelper::setActive(channelChange, false);
}

// Width for the tweens, which must therefore not start before this has run.
void ChannelWidget::onBegin() { initSize_ = Rect::of(node()).size(); }
void ChannelWidget::onDisable() { finishTweens(&node()); }

// A number of -1 means that there is no channel: the label is hidden and the panel can't be
// opened.
void ChannelWidget::setChannelNumber(int number) {
  currentChannelNumber_ = number;
  SceneHelper::setActive(channelNumber, number != -1);
  if (channelNumber) channelNumber->setText(GetChannelText(number));
  ChannelItem::CurrentChannelNumber = number;
  if (IsOpened()) Show(false);
  // Must follow `Show(false)`, which enables the button even if the number is -1.
  EnableChannelOpenButton(number != -1);
}

bool ChannelWidget::IsOpened() const { return channelChange && channelChange->active(); }
void ChannelWidget::EnableChannelOpenButton(bool on) { GUIHelper::SetInteractable(channelOpen, on); }

void ChannelWidget::Show(bool on) {
  SceneHelper::setActive(channelChange, on);
  // The button is disabled while the panel is open, so a second click can't send another request.
  EnableChannelOpenButton(!on);
  if (on) Invalidate();
}

void ChannelWidget::Invalidate() {
  auto field = WorldProxy::getFieldData();
  // An absent list differs from an empty one: the reply makes it empty before filling it, so an
  // absent one has nothing to show yet.
  if (channelInfos_.isAbsent() || !smartGrid || !field) return;
  smartGrid->show<ChannelItem>(
      *this, channelInfos_,
      [maxUsers = field->maxUserPerInstance()](ChannelWidget& self, const ChannelInfo& info, ChannelItem& row) {
        row.Set(maxUsers, info.Number, info.UserCount, whileAlive(self, &ChannelWidget::OnClickChannelItem));
      });
  smartGrid->setPos(0);
}

void ChannelWidget::OnOpenChannelChange() {
  // Discards the previous list first, so that old user counts can't be shown while the reply is on
  // its way.
  ClearChannelInfo();
  maxChannelNumber_ = -1;
  auto request = make<FieldChannelInfo>();
  request->fieldId = WorldProxy::getFieldId();
  request->currentChannelNumber = currentChannelNumber_;
  NetMsgExtension::Request(request, *this, [](ChannelWidget& self, auto& reply) {
    // The widget may have been destroyed while the request was running. Its fields must not be
    // touched then.
    if (self.isDestroyed()) return;
    self.maxChannelNumber_ = reply.maxChannelNumber;
    self.channelInfos_ = empty;
    // The reply has no channel numbers. The position of a count is the number of its channel,
    // starting at 0.
    for (int i = 0; i < reply.channelUserCounts.size(); ++i) self.channelInfos_.add({i, reply.channelUserCounts[i]});
    self.Show(true);
  });
}

void ChannelWidget::OnCloseChannelChange() {
  ClearChannelInfo();
  Show(false);
}

void ChannelWidget::OnClickChannelItem(int channelNumber) {
  if (channelNumber == -1 || channelNumber == currentChannelNumber_) return;
  constexpr int64_t ticksPerSecond = 10'000'000;
  // Time since the last request to change, in ticks of 100 nanoseconds.
  int64_t passed = TimeUtil::NowTicks() - clickCooltimeTicks_;
  constexpr int pause = CHANNEL_CHANGE_COOLTIME_SECONDS;
  // Whole seconds are subtracted, so the message never promises 0 seconds. If the pause were 10
  // seconds and 3.4 had passed, it would say that 7 are left.
  if (passed < pause * ticksPerSecond)
    return Toast::ShowMsg(
        Toast::KeyWithParam("channel.change_cooltime", {pause, pause - toInt(passed / ticksPerSecond)}));
  // The pause starts with the request and not with its reply, so impatient clicks in between are
  // refused too.
  clickCooltimeTicks_ = TimeUtil::NowTicks();
  auto request = make<ChangeFieldChannel>();
  request->fieldId = WorldProxy::getFieldId();
  request->currentChannelNumber = currentChannelNumber_;
  request->newChannelNumber = channelNumber;
  request->changeKind = ChangeFieldChannel::Kind::UI;
  NetMsgExtension::Request(request, *this, [](ChannelWidget& self, auto& reply) {
    if (self.isDestroyed()) return;
    self.OnCloseChannelChange();
    // Takes the number from the reply and not the one requested, so the widget shows what the
    // server has decided.
    self.setChannelNumber(reply.channelNumber);
  });
}

void ChannelWidget::OpenTween(Callback<> callback) { tweenWidth(0, initSize_.x, 0.3f, std::move(callback)); }
void ChannelWidget::CloseTween(Callback<> callback) { tweenWidth(initSize_.x, 0, 0.2f, std::move(callback)); }

void ChannelWidget::tweenWidth(float from, float to, float seconds, Callback<> callback) {
  auto show = [this](float width) { Rect::of(node()).setSize(Axis::Horizontal, width); };
  // Sets the first width at once, so the widget isn't seen at its old width before the tween
  // starts.
  show(from);
  // Bound to the node, whose tweens `onDisable` finishes.
  tween([from] { return from; }, show, to, seconds).ease(Ease::OutSine).onDone(std::move(callback)).boundTo(node());
}

}  // namespace Kelvo
