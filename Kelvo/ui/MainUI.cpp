/*
 * Keeps the world proxy and the hero, and loads dungeon UI by name. The getters in the header
 * return what setWorld() and setHero() stored, and heroCombatant() asks the stored proxy. The
 * remaining methods have no effect and return empty or false results.
 */
#include "Kelvo/ui/MainUI.h"

#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/BattleWavePopup.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/ui/InfoBar.h"
#include "Kelvo/ui/MainMenuWindow.h"
#include "Kelvo/ui/Modal.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MainUI, MainUI::PopUps)

void MainUI::init(Ptr<const FieldData>) {}
void MainUI::clear() {}
void MainUI::reset(Ptr<const FieldData>) {}
// Only the proxy is kept; the simulation isn't. Storing a null proxy makes heroCombatant() return
// null.
void MainUI::setWorld(Ref<WorldProxy> worldProxy, Ref<BattleSimulation>) { worldProxy_ = std::move(worldProxy); }
// Independent of setWorld(): hero() returns this object, while heroCombatant() gets its own from
// the proxy, so setting one doesn't change the other.
void MainUI::setHero(Ref<Monster> hero) { hero_ = std::move(hero); }
void MainUI::setHUD(bool) {}
void MainUI::onBattleEnd(bool, bool) {}
void MainUI::OnSocialGroupSet() {}
// Asks the proxy on each call, so the result follows a change of world or hero there.
Live<Combatant> MainUI::heroCombatant() const { return worldProxy_ ? worldProxy_->hero() : nullptr; }
Live<HeroControlWidget> MainUI::heroControlWidget() const { return {}; }
Live<MainTargetHud> MainUI::mainTargetHud() const { return {}; }
Live<BossTargetHud> MainUI::bossTargetHud() const { return {}; }
Live<Node> MainUI::hudRoot() const { return {}; }
Live<Node> MainUI::chatBaloonRoot() const { return {}; }
Live<MainMenuWindow> MainUI::mainMenuWindow() { return {}; }
Live<Node> MainUI::dungeonUIPivot() { return {}; }
// The public template passes the name of its class, so a class Foo is loaded from
// "UI/DungeonUI/Foo.template", and a template must be named after its class. Without a loader the
// result is null, which the public template passes on.
Live<Node> MainUI::createDungeonUI(std::string_view name) {
  if (!AssetLoader::Instance) return nullptr;
  return AssetLoader::Instance->LoadUI(ResourcePath(format("UI/DungeonUI/{0}.template", name)), dungeonUIPivot(),
                                       false);
}
bool MainUI::isMainWndOpened() const { return {}; }
bool MainUI::isIdle() { return {}; }
void MainUI::showUI() {}
void MainUI::hideUI() {}
void MainUI::showOtherChrInfoByName(const Text&) {}
void MainUI::popUpGetItem(Ref<GetItemInfo>) {}
void MainUI::OnTempInventoryActivated() {}
Ref<IPopupQueue> MainUI::enqueue(Ref<IPopupQueue>) { return {}; }
void MainUI::clearPopupQueue() {}
void MainUI::OnMsg(const Ref<NetMsgResult>&) {}

}  // namespace Kelvo
