#include "Kelvo/StartUp.h"

#include "engine/ui/PlainControls.h"
#include "Kelvo/assets/AssetBundleDownloader.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/hud/HUDTextEntry.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/Classes.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/core/Singleton.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/devtools/workbenches/Workbenches.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/login/FishingGame.h"
#include "Kelvo/login/LoginMappingKey.h"
#include "Kelvo/login/PatchWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/screens/social/chat/MacroChatWidget.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/world/models/Factory.h"
#include "Kelvo/world/models/ModelViewer.h"

namespace Kelvo {

static void nameMainActions() {
  mainActions = {"add",        "buy",      "combine", "confirm",    "enter",     "fight",  "fillall", "findplayers",
                 "gamestart",  "identify", "improve", "levelup",    "make",      "next",   "ok",      "openall",
                 "passon",     "propose",  "receive", "receiveall", "restore",   "return", "send",    "start",
                 "strengthen", "summon",   "swap",    "takeall",    "takeapart", "try",    "use",     "wear"};
}

const Engine::StartUp& startUp() {
  static const Engine::StartUp functions = {
      nameMainActions,
      addAssetClasses,
      addCoreClasses,
      addUiClasses,
      addGameUiClasses,
      addMainScreenClasses,
      addLoginClasses,
      addBattleClasses,
      addBattleModeClasses,
      addBattleWidgetClasses,
      addBattleProxyClasses,
      addBattleControlClasses,
      addBattleHudClasses,
      addModelClasses,
      addNpcClasses,
      addFieldClasses,
      addMapClasses,
      addEffectClasses,
      addEffectPartClasses,
      addQuestClasses,
      addAchievementClasses,
      addArenaClasses,
      addCharacterClasses,
      addDevtoolsClasses,
      addDungeonClasses,
      addEnhancementClasses,
      addEventClasses,
      addExchangeClasses,
      addFieldGuideClasses,
      addGuildClasses,
      addHeroClasses,
      addItemClasses,
      addNoticeClasses,
      addOptionClasses,
      addPetClasses,
      addPlatformClasses,
      addRewardClasses,
      addRoomClasses,
      addShopClasses,
      addShortcutClasses,
      addSocialClasses,
      addStoreClasses,
      addTowerClasses,
      SingletonRun::StaticInit,
      BattleStageSelector::StaticInit,
      WorldProxy::StaticInit,
      HeroController::StaticInit,
      HUDTextEntry::StaticInit,
      ModuleManager::StaticInit,
      ClientSaveData::StaticInit,
      MYLOG::StaticInit,
      LocalData::StaticInit,
      LocalStringMgr::StaticInit,
      DataModule::StaticInit,
      EffectTable::StaticInit,
      LoadingUI::StaticInit,
      AvatarManager::StaticInit,
      MacroChatWidget::StaticInit,
      MailStock::StaticInit,
      NotifierManager::StaticInit,
      CloseBtn::StaticInit,
      CustomRaycaster::StaticInit,
      DragHandler::StaticInit,
      AssetBundleDownloader::StaticInit,
      VersionCheckModule::StaticInit,
      PatchWindow::StaticInit,
      FishingGame::StaticInit,
      Factory::StaticInit,
      ModelViewer::StaticInit,
      LoginMappingKeyDisplayPopUp::StaticInit,
      Workbenches::StaticInit,
  };
  return functions;
}

}  // namespace Kelvo
