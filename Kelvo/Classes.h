#pragma once

namespace Kelvo {

// The components that templates may name, and the screens that stand in for missing templates. Each folder has its own
// table in its Classes.cpp.
void addAssetClasses();
void addCoreClasses();
void addUiClasses();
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
void addScreenClasses();

}  // namespace Kelvo
