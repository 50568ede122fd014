/*
 * Builds and drives the picker for chat emotions: two tabs, and a panel whose grid lists the
 * entries of the selected tab. A press on a tab goes to select, which marks at most one tab and
 * calls DoInvalidate; that shows or hides the panel and refreshes the grid from emotions().
 * Whether the list is open is not stored anywhere else: the selected flags of the tabs are the
 * state. A press on a filled cell passes its entry to the callback from init, and the static send
 * posts an emotion without needing a widget.
 */
#include "Kelvo/screens/social/chat/EmotionWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EmotionBtn, EmotionWidget)

using SceneHelper::setActive;

void EmotionBtn::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {look.icon, look.icon});
  background = addPlate(node, "background", look.row, look.round);
  background->hitTarget = true;
  icon = addPlate(node, "icon", {});
  icon->rect().fill({4, 4});
}

void EmotionBtn::Set(Ptr<const EmotionData> data) {
  setActive(icon, bool(data));
  if (data) GUIHelper::setSprite(icon, data->icon);
}

// The list opens above the tabs.
void EmotionWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float tab = 64;
  setFixedLayout(node, {2 * tab + 2, look.line});
  auto addTab = [&](const char* name, const char* caption, float share) {
    auto& made = addPlain<TabMenu>(node, name);
    made.setText(caption);
    useSmallText(made.node());
    // The anchors give each tab half of the width: share 0 spans 0 to 0.5, and share 0.5 spans 0.5
    // to 1.
    return Live(stretch(made, {share, 0}, {share + 0.5f, 1}, {1, 0}, {1, 0}));
  };
  Tab_Ani = addTab("Tab_Ani", "Moves", 0);
  Tab_Emoticon = addTab("Tab_Emoticon", "Faces", 0.5f);
  auto& back =
      addPicture(node, "background", {}, {4 * look.icon + 5 * look.gap, 2.5f * look.icon}, look.panel, look.round);
  back.hitTarget = true;
  // The anchor is the top left corner of the tabs and the pivot the bottom left corner of the
  // panel, so the panel grows upwards.
  back.rect().setAnchors({0, 1}, {0, 1});
  back.rect().setPivot({0, 0});
  back.rect().setAnchoredPos({0, look.gap});
  background = back;
  grid = addPlain<SmartGrid>(back.node(), "grid");
  Rect::of(grid->scroll->node()).fill();
  auto& cells = *grid->node().get<GridLayout>();
  cells.setStretches(false);
  cells.setLines(GridLines::Columns, 4);
  cells.setCell({look.icon, look.icon});
}

void EmotionWidget::onWake() {
  if (background) Layer::add(background->node(), *this, &EmotionWidget::Hide);
  // The handler reads the selected flag before select changes it, so a press on the open tab
  // passes null.
  for (auto& tab : {Tab_Ani, Tab_Emoticon})
    if (tab)
      tab->callback.add(*this, [](EmotionWidget& self, TabMenu& tab) { self.select(tab.selected() ? nullptr : &tab); });
  // Fills up the last row with empty cells.
  auto count = [](EmotionWidget& self) {
    // Rounds up to whole rows: with 4 cells in a line, 6 emotions give (6 + 3) / 4 * 4 = 8 cells.
    // The minimum of 1 prevents a division by zero.
    int inLine = std::max(1, self.grid->calcCountPerLine());
    return (self.emotions().size() + inLine - 1) / inLine * inLine;
  };
  grid->show<EmotionBtn>(*this, count, [](EmotionWidget& self, int index, EmotionBtn& button) {
    auto emotion = self.emotions().get(index);
    button.node().setActive(true);
    button.Set(emotion);
    // The handler holds the emotion of this cell, so it has to be set anew each time the cell is
    // filled. Filler cells have a null emotion and ignore the press.
    GUIHelper::SetButtonHandler(Live<Node>(button.node()), self, [emotion](EmotionWidget& widget) {
      if (emotion && widget.onPicked_) widget.onPicked_(emotion);
    });
  });
  Hide();
}

const EmotionTable::Emotions& EmotionWidget::emotions() const {
  // The function returns a reference, so the empty list for a missing table must outlive the call.
  static const EmotionTable::Emotions none = empty;
  auto table = Data::table<EmotionTable>();
  if (!table) return none;
  // The emoticons are also the answer while no tab is selected.
  return Tab_Ani && Tab_Ani->selected() ? table->anis() : table->emoticons();
}

void EmotionWidget::select(Live<TabMenu> tab) {
  for (auto& one : {Tab_Ani, Tab_Emoticon})
    if (one) one->setSelected(one == tab);
  DoInvalidate();
  // The tabs share one grid, so a newly opened list must not keep the scroll position of the
  // other.
  if (tab) grid->setPos(0);
}

void EmotionWidget::DoInvalidate() {
  bool isOpen = (Tab_Ani && Tab_Ani->selected()) || (Tab_Emoticon && Tab_Emoticon->selected());
  setActive(background, isOpen);
  if (isOpen) grid->Refresh(true);
}

// The emotion must not be null. Emoticons leave the hero riding.
bool EmotionWidget::send(ChatType channel, Ptr<const EmotionData> emotion, uint64_t whisperTo) {
  auto team = Session::getTeamInfo();
  bool rides = team && team->team->selectedVehicleId != 0;
  if (auto control = MainUI::heroControlWidget(); control && rides && emotion->type == EmotionData::Type::Ani)
    control->rideVehicle(false);
  return ChatClient::Instance && ChatClient::Instance->sendChat(channel, "", emotion->id, whisperTo);
}

}  // namespace Kelvo
