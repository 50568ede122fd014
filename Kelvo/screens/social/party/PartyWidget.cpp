/*
 * Shows the hero's two parties on the main screen, one tab each, with buttons to create a party
 * and to invite. New lists, the tabs, the slide and a turned screen each change stored values and
 * then lead to Invalidate, which redraws from them: first the tab, then the buttons, then the rows
 * and an open menu. Requests don't touch the lists; a new party appears when Set gets it.
 * Companions and a separate dungeon widget share the second tab, which is offered only while one
 * of them or a dungeon party is there.
 */
#include "Kelvo/screens/social/party/PartyWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "engine/view/Screen.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/party/CompanyWidget.h"
#include "Kelvo/screens/social/party/PartyInviteListWidget.h"
#include "Kelvo/screens/social/party/PartyMemberWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PartyWidget)

using SceneHelper::setActive;

// A row of buttons, with the members side by side below it. Invitations use the same place, since members of a party
// don't get any.
void PartyWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{336, 122};
  // Below the line of buttons, 122 - 26 - 2 = 94 is left, just enough for three rows of 30 with
  // two gaps.
  constexpr float line = 26, create = 40, gap = 2;
  constexpr float above = 12;  // buttons and tabs are higher than their line, since there is room above it
  setFixedLayout(node, size);
  node.add<AvoidOverlap>().waits = false;
  auto press = [&](const char* name, const char* caption, float left) -> Live<Button> {
    return pin(addTextButton(node, name, {}, {size.x / 4 - gap, line + above}, caption), {0, 1},
               {size.x * left, above});
  };
  Btn_Create = pin(addTextButton(node, "Btn_Create", {}, {size.x / 4 + 8, create}, "Party"), {0, 1}, {});
  Btn_Invite = press("Btn_Invite", "Invite", 0);
  // In the same place as Btn_Invite, since showButtons shows at most one of the two.
  Btn_InviteMinimized = press("Btn_InviteMinimized", "Invite", 0);
  Btn_Minimize = press("Btn_Minimize", "Hide", 0.25f);
  HudLook::makeLine(Btn_Create->node(), "party");
  for (auto& button : {Btn_Invite, Btn_InviteMinimized, Btn_Minimize}) HudLook::makeGlass(button->node());
  auto below = [&](Node& part) -> Node& {
    stretch(part, {0, 0}, {1, 1}, {}, {0, line + gap});
    return part;
  };
  auto& tabs = addPart(node, "tabsObj", {}, {138, line + above});
  pin(tabs, {0, 1}, {});
  auto& place = tabs.add<PositionByOrientation>();
  place.landscape = {size.x / 2, above};
  // 84 + 138 = 222, the same as two upright cells of 110 and the gap.
  place.portrait = {84, above};  // they end where two members do
  tabsObj = tabs;
  for (auto [tab, caption, left] : {std::tuple(&Tab_field, "Party", 0.f), {&Tab_dungeon, "Dungeon", 0.5f}}) {
    *tab = addPlain<TabMenu>(tabs, caption);
    stretch((*tab)->node(), {left, 0}, {left + 0.5f, 1});
    (*tab)->setText(caption);
    useSmallText((*tab)->node());
    HudLook::makeGlass((*tab)->node());
  }
  grid = addPlain<SmartGrid>(node, "grid");
  auto& cells = *grid->node().get<GridLayout>();
  cells.setStretches(false);
  cells.setSpacing({gap, gap});
  cells.setPadding({});
  wideCell = {size.x / 2 - gap, 30};
  uprightCell = {110, 30};  // two of them fit between the hero's gauges and the menu
  // Four of these fill the width in landscape: 4 * 82 + 3 * 2 = 334.
  narrowCell = {82, 30};
  auto& back = *grid->scroll->node().get<Image>();  // the rows have their own background
  back.bare = {0, 0, 0, 0};
  back.hitTarget = false;
  below(grid->scroll->node());
  dungeonWidgetAnchor = below(addPart(node, "dungeonWidgetAnchor", {}, {}));
  companyWidget = addPlain<CompanyWidget>(node, "companyWidget");
  below(companyWidget->node());
  inviteListWidget = addPlain<PartyInviteListWidget>(node, "inviteListWidget");
  // Starts lower than the grid, under the higher Btn_Create, and reaches 14 past the bottom to get
  // the same height: 122 - 42 + 14 = 94.
  stretch(inviteListWidget->node(), {0, 0}, {1, 1}, {0, line - create}, {0, create + gap});
  popUp = addPlain<PartyPopUpMenu>(node, "popUp");
  auto& menu = Rect::of(popUp->node());
  menu.setAnchors({0.52f, 1}, {0.52f, 1});
  menu.setPivot({0, 1});
  auto& confirm = addPicture(node, "createConfirm", {}, {size.x / 2, 56}, look.panel, look.round);
  confirm.hitTarget = true;
  pin(confirm.node(), {0, 1}, {0, -create - gap});
  createConfirm = confirm.node();
  Btn_CreateConfirm =
      addTextButton(confirm.node(), "Btn_CreateConfirm", {}, {size.x / 2 - 16, create}, "Create a party");
  confirm.node().setActive(false);
}

void PartyWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Create, *this, [](PartyWidget& self) {
    if (self.createConfirm) self.createConfirm->setActive(!self.createConfirm->active());
  });
  Layer::add(createConfirm, *this, [](PartyWidget& self) { setActive(self.createConfirm, false); });
  GUIHelper::AddButtonHandler(Btn_CreateConfirm, *this, &PartyWidget::create);
  for (auto& button : {Btn_Invite, Btn_InviteMinimized})
    GUIHelper::AddButtonHandler(button, *this, &PartyWidget::openInvite);
  GUIHelper::AddButtonHandler(Btn_Minimize, *this, [](PartyWidget& self) { self.AnimateSlide(false); });
  tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_field, Tab_dungeon});
  // Selected before the handler is added, so this first choice doesn't redraw anything yet.
  tabs_->setSelected(Tab_field);
  tabs_->OnTabChanged.add(*this, [](PartyWidget& self, TabMenu&) { self.Invalidate(); });
  setActive(popUp, false);
}

// --- setting the content

void PartyWidget::Set(const Members& field, const Members& dungeon) {
  // Without a team there is no hero to compare the members with. The lists are dropped, not kept
  // for later.
  if (!Session::getTeamInfo()) return;
  field_ = field;
  dungeon_ = dungeon;
  Invalidate();
}

void PartyWidget::SelectDungeonTab() {
  if (tabs_ && Tab_dungeon) tabs_->setSelected(Tab_dungeon);
}

void PartyWidget::SetMembers(const List<Ref<Entity>>& entities) {
  if (!companyWidget) return;
  // Only a switch between having companions and having none redraws here. The tab is selected just
  // when they appear, so later updates leave the player on the tab he has chosen.
  bool before = companyWidget->IsActivated();
  companyWidget->SetMembers(entities);
  if (companyWidget->IsActivated() == before) return;
  if (!before) SelectDungeonTab();
  Invalidate();
}

void PartyWidget::SetDungeonWidget(Live<Node> widget) {
  // Stored before the tab is selected: the tab change leads to Invalidate, which would go straight
  // back to the field tab if there was nothing for the dungeon tab yet. A null widget takes that
  // reason for the tab away.
  dungeonUIWidget_ = widget;
  if (widget && dungeonWidgetAnchor) {
    widget->setParent(dungeonWidgetAnchor.get(), false);
    Rect::of(*widget).setAnchoredPos({});
    SelectDungeonTab();
  }
  Invalidate();
}

void PartyWidget::ShowPartyExp(uint64_t memberUid, int64_t exp) {
  if (!grid) return;
  // Looks only at the rows of the current tab. An inactive cell is skipped even if it still has
  // this member's id.
  for (auto& cell : grid->Objs())
    if (auto row = cell ? cell->get<PartyMemberWidget>() : nullptr; row && cell->active() && row->IsFor(memberUid))
      return row->AddExp(exp);
}

// --- drawing

bool PartyWidget::shouldShowDungeonTab() const {
  return !dungeon_.isEmpty() || (companyWidget && companyWidget->IsActivated()) || dungeonUIWidget_;
}

bool PartyWidget::leads(const Members& members) const {
  // The first member is the leader. The check for an empty list must come first, as there may be
  // no first member.
  return !members.isEmpty() && members[0]->teamId == Session::teamId();
}

void PartyWidget::showButtons() {
  auto& members = shown();
  bool isField = isFieldTab(), any = !members.isEmpty();
  // Invited players are in the list too and take up places: with a limit of 4, three members and
  // one invitation leave none.
  bool mayInvite =
      any && leads(members) && isField && members.size() < Data::table<GameParameters>()->party->maxPartyNum;
  setActive(Btn_Create, !any && isField);
  if (any) setActive(createConfirm, false);
  setActive(Btn_Invite, mayInvite && maximized_);
  setActive(Btn_InviteMinimized, mayInvite && !maximized_);
  if (grid) grid->setVisible(any);
  setActive(dungeonWidgetAnchor, !isField);
  setActive(companyWidget, !isField && companyWidget && companyWidget->IsActivated());
  // In portrait the tabs start at 84, exactly where Btn_Minimize stands: 336 * 0.25.
  setActive(Btn_Minimize, any && maximized_ && !(isUpright_ && shouldShowDungeonTab()));  // the tabs stand there
}

void PartyWidget::onFrame() {
  bool isUpright = screen.height > screen.width;
  if (std::exchange(isUpright_, isUpright) != isUpright) Invalidate();
}

void PartyWidget::Invalidate() {
  bool hasDungeon = shouldShowDungeonTab();
  // Comes before the rest, which depends on the tab. Otherwise the dungeon tab would stay selected
  // after its last content is gone.
  if (!hasDungeon && tabs_) tabs_->setSelected(Tab_field);
  setActive(tabsObj, hasDungeon);
  setActive(Tab_dungeon, hasDungeon);
  showButtons();
  auto members = shown();
  if (members.isAbsent() && popUp && popUp->isActive()) popUp->Close();  // the hero is no longer a member
  if (members.isAbsent() || !grid) return;
  auto& cell = !maximized_ ? narrowCell : isUpright_ ? uprightCell : wideCell;
  if (cell.x > 0) {
    auto& layout = *grid->node().get<GridLayout>();
    layout.setCell(cell);
    layout.setLines(GridLines::Columns, maximized_ || isUpright_ ? 2 : 4);
  }
  grid->show<PartyMemberWidget>(*this, members, [hasDungeon](PartyWidget& self, auto& member, PartyMemberWidget& row) {
    bool isMaster = PartyManager::instance && PartyManager::instance->IsMaster(*member);
    row.Set(member->teamId, member->state,
            {.isMaster = isMaster,
             .isFieldParty = self.isFieldTab(),
             .maximized = self.maximized_,
             .partyDisabled = hasDungeon},
            whileAlive(self, &PartyWidget::OnSelectMember));
  });
  // An open menu gets the new state of its member, or closes if he is gone.
  if (popUp && popUp->isActive()) ShowPopUp(popUp->teamId());
}

// --- input

void PartyWidget::create() {
  if (inviteListWidget) inviteListWidget->CancelAll();
  setActive(createConfirm, false);
  NetMsgExtension::Request(make<PartyCreate>());
}

void PartyWidget::openInvite() {
  // The window gets this widget as its context, through which it can call onInvite and isInvited.
  if (auto window = MainUI::inviteWindow()) window->Show(Live<InviteWindow::Context>(*this));
}
void PartyWidget::onInvite(uint64_t teamId) {
  auto request = make<PartyInvite>();
  request->targetId = teamId;
  NetMsgExtension::Request(request);
}

bool PartyWidget::isInvited(uint64_t teamId) const {
  // Looks at the field party whatever the tab, and finds members who have joined as well.
  return field_.any([&](auto& member) { return member->teamId == teamId; });
}

void PartyWidget::AnimateSlide(bool maximize) {
  maximized_ = maximize;
  // Closed before the redraw, since Invalidate would show an open menu again.
  if (popUp) popUp->Close();
  Invalidate();
}

// On a minimized row the first press only unfolds the list; the next one opens the menu.
void PartyWidget::OnSelectMember(uint64_t teamId) {
  if (maximized_)
    ShowPopUp(teamId);
  else
    AnimateSlide(true);
}

void PartyWidget::ShowPopUp(uint64_t teamId) {
  if (!popUp) return;
  auto& members = shown();
  int place = members.indexIf([&](auto& member) { return member->teamId == teamId; });
  bool hasLines = isFieldTab() || teamId != Session::teamId();  // the player can't leave a dungeon party
  // Also closes a menu that is already open, when its member has left or has no state, which Show
  // needs.
  if (place < 0 || !members[place]->state || !hasLines) {
    popUp->Close();
    return;
  }
  // expRateWith looks up a missing level by the id in the state, so that must be this member's.
  members[place]->state->teamId = teamId;
  popUp->Show(teamId, members[place]->state, leads(members), isFieldTab());
  Rect::of(popUp->node()).setAnchoredPos({0, -25 - float(place) * grid->getCellSize().y});
}

}  // namespace Kelvo
