/*
 * Declares the main screen's window, with references to the nodes for its parts and calls that
 * show and close other windows. The Show calls take a window by reference, so the caller must
 * already have one.
 */
#pragma once
#include "Kelvo/ui/WidgetWindow.h"

namespace KelvoBattleLib {
// Named here only as the target of a Ptr, so a declaration is enough.
struct FieldData;
}

namespace Kelvo {

// The main screen itself: always at the bottom of the window stack.
class MainMenuWindow : public WidgetWindow {
 public:
  Live<Node> hudRoot, chatBaloonRoot, dungeonUIPivot, chatPivot, battleWindowPivot;
  FIELDS(base<WidgetWindow>(this), hudRoot, chatBaloonRoot, dungeonUIPivot, chatPivot, battleWindowPivot)

  void init(Ptr<const FieldData> fieldData);
  bool shouldBeOnCloseBtnList() const override { return true; }

  bool ShowToggleMenu(WidgetWindow& menu);
  bool CloseToggleMenu();
  void ShowBattleWindow(WidgetWindow& window);
  bool CloseBattleWindow(bool forced);
  void ShowDungeonWaitingRoom(WidgetWindow& window);
  bool CloseDungeonWaitingRoom(bool forced);
  int ChannelNumber() const;
  void setChannelNumber(int number);
  void RefreshBattleStatus();
  void InvalidateMenuBtns();
};

}  // namespace Kelvo
