/*
 * Fills a grid with the account's characters and reports the server of the one pressed. The press
 * goes from the item's button to the window above it in the scene, which calls the stored callback
 * and hides itself.
 */
#include "Kelvo/login/FindMyCharacterWindow.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/game/SystemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FindMyCharacterWindow, FindMyCharacterItem)

void FindMyCharacterWindow::Show(const List<Ref<MyCharacter>>& characterList,
                                 const List<Ref<GameServerStatus>>& servers, Callback<int> onGameServerSelected) {
  onGameServerSelected_ = std::move(onGameServerSelected);
  node().setActive(true);
  grid->show<FindMyCharacterItem>(characterList,
                                  [servers](auto& character, auto& item) { item.Set(*character, servers); });
}

void FindMyCharacterWindow::OnSelected(int serverIdx) {
  if (onGameServerSelected_) onGameServerSelected_(serverIdx);
  node().setActive(false);
}

void FindMyCharacterItem::onWake() { GUIHelper::AddButtonHandler(Btn_Select, *this, &FindMyCharacterItem::OnSelected); }

void FindMyCharacterItem::Set(const MyCharacter& character, const List<Ref<GameServerStatus>>& servers) {
  serverIdx = character.serverIdx;
  chrName->setText(character.name);
  bool known = servers.any([&](auto& server) { return server->idx == serverIdx; });
  // A server missing from the list is shown by its number, such as "12", instead of a name.
  serverName->setText(known ? SystemDescTool::BuildServerName(serverIdx) : format("{0:N0}", serverIdx));
}

void FindMyCharacterItem::OnSelected() {
  if (auto window = node().getAbove<FindMyCharacterWindow>()) window->OnSelected(serverIdx);
}

}  // namespace Kelvo
