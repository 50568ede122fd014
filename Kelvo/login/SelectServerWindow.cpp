/*
 * Lists the game servers and reports the index of the one the player picks. Show keeps the
 * callback and fills the grid, and a pressed item finds the window above it and passes on its
 * index.
 */
#include "Kelvo/login/SelectServerWindow.h"

#include <iterator>

#include "engine/ui/Label.h"
#include "Kelvo/ui/game/SystemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SelectServerWindow, SelectServerItem)

void SelectServerWindow::Show(const List<Ref<GameServerStatus>>& gameServerList, Callback<int> callback) {
  callback_ = std::move(callback);
  node().setActive(true);
  grid->show<SelectServerItem>(gameServerList);
}

// The callback runs before the window hides, and may be empty.
void SelectServerWindow::OnSelected(int serverIdx) {
  if (callback_) callback_(serverIdx);
  node().setActive(false);
}

void SelectServerItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &SelectServerItem::OnSelected);
}

void SelectServerItem::Set(const GameServerStatus& server) {
  static constexpr Colour busy{1, 0.4f, 0.4f, 1};
  static constexpr Colour colours[] = {{0, 0.6f, 0.8f, 1}, {0.8f, 0.6f, 0.6f, 1}, busy, busy};
  serverIdx = server.idx;
  serverName->setText(SystemDescTool::BuildServerName(server.idx));
  status->setText(SystemDescTool::BuildServerStatus(server.busy));
  // Levels 0 to 3 have a colour, and the last two share the red one. A higher level keeps the
  // label's present colour instead of reading past the table.
  if (server.busy < std::size(colours)) status->colour = colours[server.busy];
}

void SelectServerItem::OnSelected() {
  if (auto window = node().getAbove<SelectServerWindow>()) window->OnSelected(serverIdx);
}

}  // namespace Kelvo
