/*
 * Keeps the main screen alive from field to field and frees closed windows when memory runs low.
 * The first field loads the screen, and later fields only reset it. Leaving a field clears it, but
 * going to the login or character scenes destroys it, so the next field loads it anew.
 * OnLowMemory() works apart from this, on the window manager's roots, and spares each window that
 * would lose something.
 */
#include "Kelvo/core/MainUIModule.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/assets/UITemplatePool.h"
#include "Kelvo/battle/control/AutoBattleWindow.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/items/gathering/AutoCollectWindow.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

void MainUIModule::OnBattleStageInit(Ptr<const FieldData> fieldData) {
  // The screen outlives a change of field, so from the second field on it is only reset, and none
  // of the loading below is repeated.
  if (mainUI_) return mainUI_->reset(fieldData);
  if (!fieldData || !AssetLoader::Instance) return;
  auto check = [](std::string_view step) { StepTime::check("SceneLoader.Time", step); };
  check("MainUIModule.start");
  mainUI_ = AssetLoader::Instance->LoadUI<MainUI>(ResourcePath("UI/MainUI"), nullptr, false);
  if (!mainUI_) return;
  check("MainUIModule.loadui<MainUI>");
  // Set before init(), so that code called from there can already reach the screen through
  // MainUI::instance.
  MainUI::instance = mainUI_;
  mainUI_->node().setPos({1000, 0, 0});
  mainUI_->init(fieldData);
  if (auto client = GameClient::Instance()) client->addReceiveFilter(mainUI_);
  check("MainUI.init");
  // Without this, the screen would go away with the scene in which it was loaded.
  keepAcrossScenes(mainUI_->node());
  WindowManager::get<CharacterWindow>(true);  // preloads the bag, so that it opens without delay
  check("CharacterWindow");
  if (CombatantHudPool::Instance) CombatantHudPool::Instance->Reserve();
  check("CombatantHudPool");
  if (UITemplatePool::Instance) UITemplatePool::Instance->collectPool();
  check("UITemplatePool");
}

void MainUIModule::OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) {
  if (!mainUI_) return;
  if (nextField && nextField->type == BattleType::NormalDungeon) HeroController::ClearBehaviour();
  // In these scenes no hero is in the world, so the screen isn't needed. For other scenes it is
  // just cleared.
  bool leavesWorld = next == SceneType::LoginScene || next == SceneType::SelectScene || next == SceneType::CreateScene;
  if (!leavesWorld) return mainUI_->clear();
  HeroController::ClearBehaviour();  // the player may select another hero next
  // Undoes the registration made in OnBattleStageInit(), before the screen is destroyed, so that
  // the client doesn't pass messages to it any more.
  if (auto client = GameClient::Instance()) client->removeReceiveFilter(mainUI_);
  // mainUI_ isn't assigned here. The checks at the start of the other methods rely on its reading
  // as empty once the node is gone.
  destroy(mainUI_->node());
}

namespace {

template <class... Windows>
bool isAnyOf(const WidgetWindow& window) {
  // Compares the addresses of the class descriptions, so a window matches only by its exact class,
  // not by a base class.
  return ((&window.type() == &componentClass<Windows>()) || ...);
}

// Returns whether the window is closed, and can be loaded again without losing anything.
bool isUnused(const WidgetWindow& window) {
  if (window.isOpened(false)) return false;
  // These keep choices of the player, the room of the party, or entries that the menu counts.
  if (isAnyOf<MainMenuWindow, AutoBattleWindow, AutoCollectWindow, DungeonWaitingRoom, BattleStatusTimeWindow>(window))
    return false;
  auto hasDraft = [](auto& input) { return !input->text().isEmpty(); };
  // A count above one means that something besides the usual owner holds the part. Destroying the
  // window would then take it away from a reply that is still to come.
  auto isAwaited = [](auto& part) { return part->refCount() > 1; };  // by the callback of a reply
  return std::ranges::none_of(window.node().getBelow<TextInput>(true), hasDraft) &&
         std::ranges::none_of(window.node().getBelow<Component>(true), isAwaited);
}

}  // namespace

void MainUIModule::OnLowMemory() {
  auto manager = WindowManager::instance();
  if (!manager) return;
  // The windows are put in a separate List before the loop, because Destroy() may change the
  // root's own collection. A root that is null counts as having no windows.
  for (auto& root : {manager->root, manager->overlayRoot})
    for (auto& window : root ? List(root->windows()) : nullptr)
      if (isUnused(*window)) window->Destroy();
}

void MainUIModule::Release() {
  // There may be no screen, for example if no field was entered or the player went back to the
  // login scene.
  if (mainUI_) destroy(mainUI_->node());
}

}  // namespace Kelvo
