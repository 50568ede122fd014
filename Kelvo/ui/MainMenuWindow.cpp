/*
 * The methods here keep no state: those that return bool give false, and ChannelNumber() returns 0
 * whatever number setChannelNumber() was given.
 */
#include "Kelvo/ui/MainMenuWindow.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MainMenuWindow)

void MainMenuWindow::init(Ptr<const FieldData>) {}
bool MainMenuWindow::ShowToggleMenu(WidgetWindow&) { return {}; }
bool MainMenuWindow::CloseToggleMenu() { return {}; }
void MainMenuWindow::ShowBattleWindow(WidgetWindow&) {}
bool MainMenuWindow::CloseBattleWindow(bool) { return {}; }
void MainMenuWindow::ShowDungeonWaitingRoom(WidgetWindow&) {}
bool MainMenuWindow::CloseDungeonWaitingRoom(bool) { return {}; }
int MainMenuWindow::ChannelNumber() const { return {}; }
void MainMenuWindow::setChannelNumber(int) {}
void MainMenuWindow::RefreshBattleStatus() {}
void MainMenuWindow::InvalidateMenuBtns() {}

}  // namespace Kelvo
