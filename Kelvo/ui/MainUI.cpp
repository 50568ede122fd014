#include "Kelvo/ui/MainUI.h"

#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/InfoBar.h"
#include "Kelvo/ui/MainMenuWindow.h"
#include "Kelvo/ui/Modal.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MainUI)

void MainUI::init(Ptr<const FieldData>) {}
void MainUI::clear() {}
void MainUI::reset(Ptr<const FieldData>) {}
Live<MainMenuWindow> MainUI::mainMenuWindow() { return {}; }
Live<Node> MainUI::dungeonUIPivot() { return {}; }
Live<Node> MainUI::createDungeonUI(std::string_view name) {
  if (!AssetLoader::Instance) return nullptr;
  return AssetLoader::Instance->LoadUI(ResourcePath(format("UI/DungeonUI/{0}.template", name)), dungeonUIPivot(),
                                       false);
}
bool MainUI::isMainWndOpened() const { return {}; }
bool MainUI::isIdle() { return {}; }
void MainUI::showUI() {}
void MainUI::hideUI() {}
Ref<IPopupQueue> MainUI::enqueue(Ref<IPopupQueue>) { return {}; }
void MainUI::clearPopupQueue() {}
void MainUI::OnMsg(const Ref<NetMsgResult>&) {}

}  // namespace Kelvo
