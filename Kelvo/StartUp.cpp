/*
 * Lists the functions that prepare the client, in the order in which a caller such as KelvoTest
 * runs them. The settings for plain screens come first, then the class registrations of the
 * folders, and the StaticInit functions last. The function of a new folder has to be added to this
 * list to run with the others.
 */
#include "Kelvo/StartUp.h"

#include "engine/ui/Label.h"
#include "engine/ui/PlainControls.h"
#include "Kelvo/Classes.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/devtools/workbenches/Workbenches.h"
#include "Kelvo/effects/EffectTable.h"

namespace Kelvo {

static void preparePlainScreens() {
  // Stores the function without calling it, so no texts are needed yet at this point.
  translateCaption = LocalStringMgr::getCaption;
  // A plain assignment, so running this again for another engine leaves the same names instead of
  // adding to them.
  mainActions = {"add",        "buy",      "combine", "confirm",    "enter",     "fight",  "fillall", "findplayers",
                 "gamestart",  "identify", "improve", "levelup",    "make",      "next",   "ok",      "openall",
                 "passon",     "propose",  "receive", "receiveall", "restore",   "return", "send",    "start",
                 "strengthen", "summon",   "swap",    "takeall",    "takeapart", "try",    "use",     "wear"};
}

const Engine::StartUp& startUp() {
  // Built at the first call and kept until the program ends, so the returned reference stays
  // valid.
  static const Engine::StartUp functions = {
      preparePlainScreens,     addAssetClasses,         addCoreClasses,        addUiClasses,
      addGameUiClasses,        addMainScreenClasses,    addLoginClasses,       addBattleClasses,
      addBattleModeClasses,    addBattleWidgetClasses,  addBattleProxyClasses, addBattleControlClasses,
      addBattleHudClasses,     addModelClasses,         addNpcClasses,         addFieldClasses,
      addMapClasses,           addEffectClasses,        addEffectPartClasses,  addQuestClasses,
      addAchievementClasses,   addArenaClasses,         addCharacterClasses,   addDevtoolsClasses,
      addDungeonClasses,       addEnhancementClasses,   addEventClasses,       addExchangeClasses,
      addFieldGuideClasses,    addGuildClasses,         addHeroClasses,        addItemClasses,
      addNoticeClasses,        addOptionClasses,        addPetClasses,         addPlatformClasses,
      addRewardClasses,        addRoomClasses,          addShopClasses,        addShortcutClasses,
      addSocialClasses,        addStoreClasses,         addTowerClasses,       DataModule::StaticInit,
      EffectTable::StaticInit, Workbenches::StaticInit,
  };
  return functions;
}

}  // namespace Kelvo
