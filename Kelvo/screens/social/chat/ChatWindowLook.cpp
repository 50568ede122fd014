/*
 * Builds the chat window and the invite window from code. Each plain method creates the child
 * nodes, places them and stores them in the window's fields, which the rest of the class then
 * uses. Both get their frame from addPanel, with a column for tabs and a page beside it, and
 * nearly all positions follow from a few shared sizes. For the chat window, addHead and addInput
 * have to run before addSpeaker, which attaches its counts and icon to the tabs and the input they
 * made.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/screens/guild/unions/GuildUnionFilterWidget.h"
#include "Kelvo/screens/social/chat/ChatFindUserWidget.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/chat/EmotionWidget.h"
#include "Kelvo/screens/social/chat/MacroChatWidget.h"
#include "Kelvo/screens/social/chat/WhisperMenu.h"
#include "Kelvo/screens/social/chat/WorldChatWidget.h"
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/SmartGridEx.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

using namespace PlainParts;

namespace {

// The panel is on the left, below the hero's bars. In landscape it doesn't cover the fight.
constexpr float width = 704, above = 100, below = 16;
// The height of a row of controls, the space between parts, and the width of the column of tabs.
constexpr float line = 40, gap = look.gap, tabs = 150;
// The strips kept free for the head and the input line: one row with a gap on both sides. With a
// gap of 8 each is 40 + 16 = 56 high.
constexpr float top = line + 2 * gap, bottom = line + 2 * gap;

// Places the tab at the upper left of its parent, `left` from the edge and a gap below the top.
// Callers that want another corner pin the returned tab again.
Live<TabMenu> addTab(Node& row, const char* name, const char* caption, float left, float size) {
  auto& tab = addPlain<TabMenu>(row, name);
  tab.setText(caption);
  useSmallText(tab.node());
  Rect::of(tab.node()).setSize({size, line});
  pin(tab.node(), {0, 1}, {left, -gap});
  return tab;
}

// Adds the tabs of the pages, and the buttons for world chat.
void addHead(ChatWindow& window, Node& panel) {
  // Each call of next moves x on by the tab's size and a gap. With a gap of 8 the tabs start at 8,
  // 100, 192, 284, 400 and 548 and end at 620. The close button starts at 704 - 8 - 40 = 656, so
  // there is little room for wider captions.
  float x = gap;
  auto next = [&](const char* name, const char* caption, float size) {
    auto tab = addTab(panel, name, caption, x, size);
    x += size + gap;
    return tab;
  };
  window.Btn_Chat = next("Btn_Chat", "Chat", 84);
  window.Btn_UserList = next("Btn_UserList", "People", 84);
  window.Btn_SystemLog = next("Btn_SystemLog", "Events", 84);
  window.Btn_World = next("Btn_World", "World", 108);
  window.Btn_Global = next("Btn_Global", "All servers", 140);
  window.Btn_FindUser = next("Btn_FindUser", "Find", 72);
  window.Btn_Hide = addTextButton(panel, "Btn_Hide", {}, {line, line}, "×");
  pin(window.Btn_Hide->node(), {1, 1}, {-gap, -gap});
}

// `share` is the vertical anchor in the column: 0 for the bottom, 1 for the top.
Live<SmartGrid> addTabs(Node& column, const char* name, float share) {
  auto& grid = addPlain<SmartGrid>(column, name);
  auto& view = Rect::of(grid.scroll->node());
  // Spans the width of the column but has no height yet. showTabs sets it for the channels and
  // whispers; the other grids are stretched by their creators.
  view.setAnchors({0, share}, {1, share});
  view.setPivot({0.5f, share});
  view.setAnchoredPos({});
  view.setSizeDelta({});
  auto& cells = *grid.node().get<GridLayout>();
  // With a gap of 8, a cell of 142 and the padding of 4 on both sides fill the column's 150
  // exactly.
  cells.setCell({tabs - gap, line});
  cells.setSpacing({4, 4});
  cells.setPadding({4, 4, 4, 4});
  return grid;
}

void addInput(ChatWindow& window, Node& panel) {
  auto& row = addPart(panel, "inputLine", {}, {});
  // Both anchors are at the lower edge, so the negative inset gives the row its height: with a gap
  // of 8 it reaches from 8 to 48.
  stretch(row, {0, 0}, {1, 0}, {gap, gap}, {gap, -gap - line});
  window.inputLine = row;
  // The places in this row are fixed numbers: the guild button takes 0 to 56, the mark 60 to 100,
  // the emotions 106 to 236, the macros 240 to 320, and the input the rest from 328. Widening one
  // part means moving those to its right.
  window.Btn_GuildLink = addTextButton(row, "Btn_GuildLink", {}, {56, line}, "Guild");
  pin(window.Btn_GuildLink->node(), {0, 0.5f}, {});
  auto& mark = addPlain<GuildMarkWidget>(row, "guildMark");
  mark.setNative = false;
  Rect::of(mark.node()).setSize({line, line});
  pin(mark.node(), {0, 0.5f}, {60, 0});
  window.guildMark = mark;
  window.emotionWidget = addPlain<EmotionWidget>(row, "emotionWidget");
  Rect::of(window.emotionWidget->node()).setSize({130, line});
  pin(window.emotionWidget->node(), {0, 0.5f}, {106, 0});
  window.Btn_Macro = addTextButton(row, "Btn_Macro", {}, {80, line}, "Lines");
  pin(window.Btn_Macro->node(), {0, 0.5f}, {240, 0});
  for (auto& button : {window.Btn_GuildLink, window.Btn_Macro})  // their usual blue stands for "on"
    button->node().get<Image>()->bare = look.field;
  auto& input = addPlain<TextInput>(row, "Say");
  stretch(input.node(), {0, 0}, {1, 1}, {328, 0});
  window.input = input;
}

void addSpeaker(ChatWindow& window, Node& panel) {
  auto& speaker = panel.add<WorldChatWidget>();
  window.worldChatWidget = speaker;
  speaker.emotionWidget = window.emotionWidget;
  auto& mark = addPicture(window.input->node(), "speakerIcon", {}, {12, 12}, look.title, 6);
  pin(mark.node(), {1, 0.5f}, {-gap, 0});
  speaker.speakerIcon = mark.node();
  // The pairs hold pointers to the speaker's fields, so the loop can store each new label there.
  for (auto [tab, count] :
       {std::pair(window.Btn_World, &speaker.worldCount), {window.Btn_Global, &speaker.globalCount}}) {
    *count = addText(tab->node(), "count", {}, {}, look.small);
    (*count)->colour = look.title;
    (*count)->side = TextSide::Right;
    (*count)->rect().fill({gap, 0});
    // The count is below the tab as well, so the loop meets it too. It stays on the right while
    // the caption moves to the left, which keeps them from overlapping.
    for (auto& label : tab->node().getBelow<PlainLabel>(true))
      label->side = label == *count ? TextSide::Right : TextSide::Left;
  }
}

// Adds the guild's notice, which is as high as its text.
void addNotice(ChatWindow& window, Node& page) {
  auto& plate = addPicture(page, "notice", {}, {}, look.panel);
  // Attached to the top of the page with no height of its own; FitContent supplies it.
  plate.rect().setAnchors({0, 1}, {1, 1});
  plate.rect().setPivot({0.5f, 1});
  plate.rect().setAnchoredPos({});
  plate.rect().setSizeDelta({});
  auto& lines = plate.node().add<LineLayout>();
  // The label keeps the height that showNotice gives it, and the plate follows that height. If the
  // layout resized the label, the short form wouldn't hold.
  lines.setResizes(false);
  // The wide side keeps the text clear of the button at the right, which takes 44 of these 80.
  lines.setPadding({gap, 2 * line, 0, 0});
  plate.node().add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  plate.node().add<Mask>();
  window.guildNotice = addText(plate.node(), "guildNotice", {}, {}, look.small);
  window.guildNotice->side = TextSide::Left;
  window.guildNotice->colour = look.title;
  window.Btn_Notice = addTab(page, "Btn_Notice", "…", 0, line);
  pin(window.Btn_Notice->node(), {1, 1}, {-4, -3});
}

// A panel below the hero's bars, with a column for tabs on the left.
struct Panel {
  Node& back;
  Node& column;
  Node& page;
};
// `share` is the horizontal place on the screen: 0 puts the panel at the left edge, 0.5 in the
// middle.
Panel addPanel(Node& node, const char* name, float share) {
  auto& back = addPicture(node, name, {}, {}, look.panel, 2 * look.round);
  // Lets the panel itself take presses between its controls, so they don't reach what is behind
  // it.
  back.hitTarget = true;
  // Both horizontal anchors are the same, so the inset of -width makes the panel 704 wide.
  stretch(back.node(), {share, 0}, {share, 1}, {0, below}, {-width, above});
  back.rect().setPivot({share, 0.5f});
  // Changing the pivot calls for a new position. The space between 16 at the bottom and 100 at the
  // top has its middle (16 - 100) / 2 = -42 from that of the screen.
  back.rect().setAnchoredPos({share == 0 ? gap : 0, (below - above) / 2});
  auto& column = addPart(back.node(), "tabs", {}, {});
  // With a gap of 8 the column reaches from 8 to 158, and the page starts at 166.
  stretch(column, {0, 0}, {0, 1}, {gap, bottom}, {-tabs - gap, top});
  auto& page = addPart(back.node(), "page", {}, {});
  stretch(page, {0, 0}, {1, 1}, {tabs + 2 * gap, bottom}, {gap, top});
  return {back.node(), column, page};
}

// Adds a hint at the top centre of the page. It starts hidden and is shown while something is
// loading.
Live<Node> addHint(Node& page, const char* name, const char* text) {
  auto& hint = addText(page, name, {}, {300, line}, look.small);
  hint.setText(text);
  hint.colour = look.faint;
  pin(hint.node(), {0.5f, 1}, {});
  hint.node().setActive(false);
  return hint.node();
}

}  // namespace

void ChatWindow::plain(Node& node) {
  coverScreen(node);
  // The head has its own button for closing, Btn_Hide.
  showCloseBtn = showCloseBtnLine = false;
  auto [panel, column, page] = addPanel(node, "fullPanel", 0);
  fullPanel = panel;
  addHead(*this, panel);
  // With a gap of 8 this is 8 - 56 = -48, which lowers the bottom of a part from 56 to 8 above the
  // panel's edge.
  constexpr Vector2 toEdge{0, gap - bottom};  // also fills the space of the input line, which these pages don't have
  // The channels hang from the top of the column and the whispers stand on its bottom; showTabs
  // divides the height between them.
  chatTabGrid = addTabs(column, "chatTabGrid", 1);
  whisperTabGrid = addTabs(column, "whisperTabGrid", 0);
  whisperTabGrid->setEmptyText("etcmsg", "nowhispers");
  // Goes through pointers, since the loop assigns the fields themselves.
  for (auto* grid : {&userTabGrid, &systemTabGrid}) {
    *grid = addTabs(column, grid == &userTabGrid ? "userTabGrid" : "systemTabGrid", 1);
    stretch((*grid)->scroll->node(), {0, 0}, {1, 1}, toEdge);
  }
  chatList = stretch(addPlain<ChatLogList>(page, "chatList"), {0, 0}, {1, 1});
  whisperMenu = stretch(addPlain<WhisperMenu>(page, "whisperMenu"), {0, 0}, {1, 1});
  userList = stretch(addPlain<UserListWidget>(page, "userList"), {0, 0}, {1, 1}, toEdge);
  systemLog = addPlain<SmartGridEx>(page, "systemLog");
  // The grid lies inside a scroll view, so that one is stretched instead of the grid.
  stretch(systemLog->node().getAbove<ScrollView>()->node(), {0, 0}, {1, 1}, toEdge);
  addNotice(*this, page);
  updatingIcon = addHint(page, "updatingIcon", "Loading your guild…");
  historyIcon = addHint(page, "historyIcon", "Loading older messages…");
  Btn_UnionFilter = addTab(page, "Btn_UnionFilter", "Allies", 0, 80);
  pin(Btn_UnionFilter->node(), {1, 1}, {-4, -4});
  addInput(*this, panel);
  addSpeaker(*this, panel);
  macroWidget = addPlain<MacroChatWidget>(panel, "macroWidget");
  pin(macroWidget->node(), {0, 0}, {tabs + 2 * gap, bottom});
  findUser = addPlain<ChatFindUserWidget>(panel, "findUser");
  pin(findUser->node(), {1, 1}, {-gap, -top});
  unionFilter = addPlain<GuildUnionFilterWidget>(panel, "unionFilter");
  // Starts one line lower than the finder, because the Allies tab that opens it is at the top of
  // the page.
  pin(unionFilter->node(), {1, 1}, {-gap, -top - line});
}

void InviteWindow::plain(Node& node) {
  coverScreen(node);
  // Dereferenced without a check, so the node needs an Image by now.
  auto& dim = *node.get<Image>();
  dim.bare = look.dim;
  // The dimmed background takes the presses beside the panel, so they don't reach the screen
  // behind it.
  dim.hitTarget = true;
  auto [panel, column, page] = addPanel(node, "panel", 0.5f);
  auto& size = panel.add<LayoutSize>();
  size.setMin({480, 420});
  size.setFlexible({1, 1});
  node.add<PlainWindow>();
  node.add<OpenInfoBar>();  // hides the main screen's info bar, which would cover the title
  auto& title = addText(panel, "title", {}, {400, look.line}, look.large);
  title.side = TextSide::Left;
  title.colour = look.title;
  title.setText("Who will you invite?");
  pin(title.node(), {0, 1}, {panelEdge, -panelEdge});
  Btn_Close = addTextButton(panel, "Btn_Close", {}, {look.line, look.line}, "×");
  pin(Btn_Close->node(), {1, 1}, {-panelEdge, -panelEdge});
  // How far the title reaches down, including the gap below it.
  constexpr float head = panelEdge + look.line + gap;
  constexpr float tabLine = line + gap;  // the tabs are above the list, which needs the whole width in portrait
  // Turns the column into a strip across the panel, directly below the title. With a gap of 8 it
  // is 48 high, just enough for one row of cells of 40 with a padding of 4 above and below. The
  // page begins a gap further down.
  stretch(column, {0, 1}, {1, 1}, {panelEdge, -head - tabLine}, {panelEdge, head});
  stretch(page, {0, 0}, {1, 1}, {panelEdge, panelEdge}, {panelEdge, head + tabLine + gap});
  userTabGrid = addTabs(column, "userTabGrid", 1);
  // Replaces the placement from addTabs, which has no height, with the whole strip.
  Rect::of(userTabGrid->scroll->node()).fill();
  userTabGrid->node().get<GridLayout>()->setCell({112, line});
  auto& users = addPlain<UserListWidget>(page, "userListWidget");
  Rect::of(users.node()).fill();
  userListWidget = users;
  updatingIcon = addHint(page, "updatingIcon", "Loading your guild…");
}

}  // namespace Kelvo
