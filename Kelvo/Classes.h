#pragma once
#include "engine/scene/Component.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Registers a window for WindowManager::open(): window<PetWindow>(). The class name determines the path of its
// template.
template <class T>
ComponentRow window() {
  static const auto path = std::string("ui/windows/").append(typeName<T>()) + ".template";
  return {&componentClass<T>(), path};
}

// Register the components that templates can use, and the plain screens that replace missing templates. Each folder has
// its own table in its Classes.cpp.
void addAssetClasses();
void addCoreClasses();
void addUiClasses();
void addGameUiClasses();
void addMainScreenClasses();
void addLoginClasses();
void addBattleClasses();
void addBattleModeClasses();
void addBattleWidgetClasses();
void addBattleProxyClasses();
void addBattleControlClasses();
void addBattleHudClasses();
void addModelClasses();
void addNpcClasses();
void addFieldClasses();
void addMapClasses();
void addEffectClasses();
void addEffectPartClasses();
void addQuestClasses();
void addAchievementClasses();
void addArenaClasses();
void addCharacterClasses();
void addDevtoolsClasses();
void addDungeonClasses();
void addEnhancementClasses();
void addEventClasses();
void addExchangeClasses();
void addFieldGuideClasses();
void addGuildClasses();
void addHeroClasses();
void addItemClasses();
void addNoticeClasses();
void addOptionClasses();
void addPetClasses();
void addPlatformClasses();
void addRewardClasses();
void addRoomClasses();
void addShopClasses();
void addShortcutClasses();
void addSocialClasses();
void addStoreClasses();
void addTowerClasses();

}  // namespace Kelvo
