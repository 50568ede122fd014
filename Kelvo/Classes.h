#pragma once
#include "engine/scene/Component.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Registers components that templates can use: addComponents<PetBtn, PhotoWidget>();
template <class... T>
void addComponents() {
  addComponentClasses({&componentClass<T>()...});
}

// Registers a screen with the paths of its templates. A path without a file has a plain template.
template <class T, class... Path>
void addScreenAt(const Path&... paths) {
  addComponentClasses({{&componentClass<T>(), paths}...});
}

// Registers screens whose templates have the names of their classes: addScreens<DiePopUp, LevelUpPopUp>("ui/popups/");
template <class... T>
void addScreens(std::string_view folder) {
  (addScreenAt<T>(std::string(folder).append(typeName<T>())), ...);
}

// Registers windows for WindowManager::open().
constexpr std::string_view windowFolder = "ui/windows/";
template <class... T>
void addWindows() {
  addScreens<T...>(windowFolder);
}

// Each folder lists its classes in its Classes.cpp.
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
