/*
 * Draws chat messages as rows with a bubble or an animated emoticon, and keeps them in a scrolling
 * list. ChatLogList::Show() hands the logs to a grid of ChatLogWidgets, where getLayoutSize()
 * measures a log and Set() displays it. The size of a text is cached in the ChatLog itself, so it
 * outlives the widget that took it. A jump to the bottom happens twice, at once and again in the
 * next onFrame().
 */
#include "Kelvo/screens/social/chat/ChatLogWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/game/SystemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChatLogWidget, ChatLogList)

using SceneHelper::setActive;
using Kind = ChatLogWidget::Kind;

// The space above a bubble is for the name, and the one on the left for the photo of other players.
static constexpr float head = 32, photo = 72, edge = 12;

void ChatLogWidget::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  avatar = addPart(node, "avatar", {}, {}).add<AvatarWidget>();
  auto& face = addPlain<PhotoWidget>(avatar->node(), "Photo");
  avatar->Photo = face;
  Rect::of(avatar->node()).setSize(Rect::of(face.node()).size());
  pin(avatar->node(), {0, 1}, {look.gap, -4});
  auto addLabel = [&](const char* name, const Colour& colour) -> Live<Label> {
    auto& label = addText(node, name, {}, {}, look.small);
    label.colour = colour;
    return label;
  };
  this->name = addLabel("name", look.title);
  server = addLabel("server", look.faint);
  time = addLabel("time", look.faint);
  auto& holder = addPart(node, "messageHolder", {}, {});
  messageHolder = Rect::of(holder);
  bubble = addPlate(holder, "bubble", {1, 1, 1, 1});
  bubble->round = look.round;
  emoji = addPlate(holder, "emoji", {});
  message = addText(holder, "message", {}, {}, look.small);
  message->hitTarget = true;  // for links in the text
}

void ChatLogWidget::onWake() {
  if (message) TextLinkHandlerHelper::addTextLinkHandler(*message);
}

// --- kind of message

Kind ChatLogWidget::kindOf(const ChatLog& log) {
  // Comes before the channel tests, so a system message in the World channel is System, not World.
  if (log.senderId == 0 || log.isSystemMsg) return Kind::System;
  bool isMine = log.IsMyMsg();
  if (log.type == ChatType::World) return isMine ? Kind::MyWorld : Kind::World;
  if (log.type == ChatType::Global) return isMine ? Kind::MyGlobal : Kind::Global;
  return isMine ? Kind::My : Kind::Other;
}

// Relies on the order of Kind: Other (4), World (5) and Global (6) come last and go left, while
// My, MyWorld and MyGlobal (1 to 3) go right.
static TextSide sideOf(Kind kind) {
  if (kind == Kind::System) return TextSide::Centre;
  return kind >= Kind::Other ? TextSide::Left : TextSide::Right;
}

// Returns the horizontal anchor in the row, from 0 to 1, and the distance from there.
static std::pair<float, float> placeOf(TextSide side) {
  if (side == TextSide::Left) return {0, photo};
  return side == TextSide::Right ? std::pair(1.f, -edge) : std::pair(0.5f, 0.f);
}

struct Colours {
  Colour ChatLogWidget::* back;
  Colour ChatLogWidget::* text;
};
// Indexed by int(kind), so the entries must keep the order of the Kind enum: Kind::Other is 4 and
// picks bgColorOther. A new kind needs an entry at the same position.
static constexpr Colours colours[] = {
    {&ChatLogWidget::bgColorSys, &ChatLogWidget::txtColorSys},
    {&ChatLogWidget::bgColorMy, &ChatLogWidget::txtColorMy},
    {&ChatLogWidget::bgColorWorld, &ChatLogWidget::txtColorWorld},
    {&ChatLogWidget::bgColorGlobal, &ChatLogWidget::txtColorGlobal},
    {&ChatLogWidget::bgColorOther, &ChatLogWidget::txtColorOther},
    {&ChatLogWidget::bgColorWorld, &ChatLogWidget::txtColorWorld},
    {&ChatLogWidget::bgColorGlobal, &ChatLogWidget::txtColorGlobal},
};

// --- size

static Ptr<const EmotionData> emoticonOf(const ChatLog& log) {
  // Null for plain text, an Ani emotion or an empty path. setFrame() and onFrame() need the last
  // test, as they index path and divide by its size.
  auto emotion = log.emotion.isEmpty() ? nullptr : Data::row<EmotionTable>(log.emotion);
  bool isPicture = emotion && emotion->type == EmotionData::Type::Emoticon && !emotion->path.isEmpty();
  return isPicture ? emotion : nullptr;
}

// Text is measured once, with this widget's own label; a zero _cachedSize means not yet measured.
// With the default fields, a text 500 wide on two lines gives min(300, 500) + 20 = 320 by 2 x 23 +
// 10 = 56, and calculatedHeight becomes 56 + 32 = 88. An emoticon takes its size from the table
// each time and gets no padding.
Vector2 ChatLogWidget::getSize(ChatLog& log) {
  if (auto picture = emoticonOf(log)) {
    log.calculatedHeight = float(picture->h) + head;
    return {float(picture->w), float(picture->h)};
  }
  if (!log._cachedSize.Equals({})) return log._cachedSize;
  message->setText(log.msg);
  auto lines = std::max<size_t>(1, message->layout().lines(MaxWidth).size());
  log._cachedSize = Vector2(std::min(MaxWidth, message->preferredWidth()), baseHeight * float(lines)) + span;
  log.calculatedHeight = log._cachedSize.y + head;
  return log._cachedSize;
}

Vector2 ChatLogWidget::getLayoutSize(Object& log) {
  auto size = getSize(static_cast<ChatLog&>(log));
  return {size.x, size.y + head};
}

// --- content

void ChatLogWidget::Set(const Ref<ChatLog>& log) {
  auto kind = kindOf(*log);
  auto side = sideOf(kind);
  auto size = getSize(*log);
  calculatedHeight_ = log->calculatedHeight;
  markDirty(Rect::of(node()));

  auto [share, in] = placeOf(side);
  emoticon_ = emoticonOf(*log);
  messageHolder->setSize(size);
  PlainParts::pin(messageHolder->node(), {share, 1}, {in, emoticon_ ? -head : -baseHeight});

  auto& look = colours[int(kind)];
  setActive(bubble, !emoticon_);
  bubble->colour = this->*look.back;
  bubble->node().setScale({side == TextSide::Right ? -1.f : 1.f, 1, 1});  // the tip points to the sender
  setActive(message, !emoticon_);
  message->colour = this->*look.text;
  message->setText(emoticon_ ? Text("") : log->msg);
  // One line gives 23 + 10 = 33, which isn't above the limit, so it doesn't wrap; two lines give
  // 56 and do.
  message->setWraps(size.y > baseHeight + span.y);
  message->side = side == TextSide::Centre ? side : TextSide::Left;
  PlainParts::stretch(message->node(), {0, 0}, {1, 1}, span / 2, span / 2);
  setActive(emoji, bool(emoticon_));
  // Starts over, since the frame number left from a previous emoticon may lie beyond the end of
  // this path.
  if (emoticon_) setFrame(0);
  showHead(*log, kind);
}

// Shows the name of the sender, his server, and the time.
void ChatLogWidget::showHead(const ChatLog& log, Kind kind) {
  // Name and avatar belong to rows on the left, and the server to Kind::Global alone, so the
  // player's own global messages show just the time. If the own server is unknown, the sender
  // counts as foreign.
  auto side = sideOf(kind);
  bool isOther = side == TextSide::Left, isForeign = false;
  if (kind == Kind::Global) {
    auto here = LoginModule::Instance ? LoginModule::Instance->gameServerAuth() : nullptr;
    isForeign = !here || here->ServerIdx != log.worldIdx;
    server->setText(SystemDescTool::BuildServerName(log.worldIdx));
  }
  setActive(avatar, isOther);
  setActive(name, isOther);
  setActive(server, kind == Kind::Global);
  if (isOther) avatar->Set(log.senderId, log.senderName, false, !isForeign);
  name->setText(log.senderName);
  UITimeUpdater::SetElapsedTimeForChat(time, log.receiveTime);

  constexpr float gap = 8, timeWidth = 140;  // room for the elapsed time, which becomes longer
  // Labels start at 72 + 8 = 80; a name 60 wide puts the server at 148. Hidden labels take no
  // room, so setActive() must run before this loop.
  float x = photo + gap;
  for (auto& label : {name, server}) {
    if (!label->node().active()) continue;
    label->rect().setSize({label->preferredWidth(), baseHeight});
    PlainParts::pin(label->node(), {0, 1}, {x, 0});
    x += label->preferredWidth() + gap;
  }
  time->side = side;
  time->rect().setSize({timeWidth, baseHeight});
  auto [share, in] = placeOf(side);
  PlainParts::pin(time->node(), {share, 1}, {isOther ? x : in, 0});
}

void ChatLogWidget::setFrame(int frame) {
  curFrame_ = frame;
  frameElapsed_ = 0;
  GUIHelper::setSprite(emoji, emoticon_->path[frame]);
}

void ChatLogWidget::onFrame() {
  if (!emoticon_) return;
  frameElapsed_ += frameTime.delta;
  // Advances one frame at most per call and drops the time left over; the modulo leads from the
  // last frame back to 0.
  if (frameElapsed_ >= emoticon_->timePerFrame) setFrame((curFrame_ + 1) % emoticon_->path.size());
}

// --- ChatLogList

void ChatLogList::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  grid = addPlain<SmartGridEx>(node, "grid");
  Rect::of(grid->node().getAbove<ScrollView>()->node()).fill();
  auto& silence = addText(node, "silence", look.normal);
  silence.colour = look.faint;
  localize(silence, "ChatWindow", "silence");
  this->silence = silence.node();
  Btn_Newest = addTextButton(node, "Btn_Newest", {}, {look.line, look.line}, "▼");
  pin(Btn_Newest->node(), {1, 0}, {-look.gap, look.gap});
  Btn_Newest->node().setActive(false);
}

void ChatLogList::onWake() { GUIHelper::AddButtonHandler(Btn_Newest, *this, &ChatLogList::toNewest); }

// Returns whether more than one line is hidden below the view.
bool ChatLogList::isScrolledUp() const {
  constexpr float line = 20;
  auto view = grid->node().getAbove<ScrollView>();
  if (!view) return false;
  // Content 1000 high in a view of 400 hides 600; a normalized y of 0.05 is then 30 above the
  // bottom and counts as scrolled up, while 0.03 is 18 and doesn't.
  float hidden = Rect::of(grid->node()).size().y - Rect::of(view->node()).size().y;
  return hidden > 0 && view->normalized().y * hidden > line;
}

void ChatLogList::toNewest() {
  follows_ = true;
  grid->setPos(0);
}

void ChatLogList::onFrame() {
  if (std::exchange(follows_, false)) grid->setPos(0);  // now the view has its size
  setActive(Btn_Newest, isScrolledUp());
}

// Compares contents too, as a new list may hold another object for the same message.
static bool isSame(const ChatLog& one, const ChatLog& other) {
  return &one == &other ||
         (one.receiveTime == other.receiveTime && one.senderId == other.senderId && one.msg == other.msg);
}

void ChatLogList::Show(const ChatClient::Logs& logs, std::function<void(int)> loadMore, int remainCount) {
  // Must be read before the grid changes. The |= keeps a jump that onFrame() hasn't carried out
  // yet.
  follows_ |= !isScrolledUp();
  // If the player has scrolled up, keeps the messages that he reads in place, whatever is added or removed above.
  auto top = [&](int index) {
    return grid->getLength(index - 1) + grid->node().get<LineLayout>()->spacing() * float(index);
  };
  int first = grid->calcStartViewLine();
  auto read = logs_.get(first);
  float before = follows_ ? 0 : top(first);
  logs_ = logs;
  setActive(silence, logs.isEmpty());
  grid->show<ChatLogWidget>(logs, std::move(loadMore), remainCount);
  if (follows_) return grid->setPos(0);
  int now = read ? logs.indexIf([&](auto& log) { return isSame(*log, *read); }) : -1;
  auto& content = Rect::of(grid->node());
  // A row that moves from offset 500 to 560, because older messages were added above it, shifts
  // the content by 60. If the message is gone, the position stays as the grid left it.
  if (now >= 0) content.setAnchoredPos(content.anchoredPos() + Vector2(0, top(now) - before));
}

}  // namespace Kelvo
