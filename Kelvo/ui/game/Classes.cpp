#include "Kelvo/Classes.h"

#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/NationWidget.h"
#include "Kelvo/ui/game/SkillIconWidget.h"

namespace Kelvo {

void addGameUiClasses() {
  addComponentClasses({
      &componentClass<ChaoMarkWidget>(),
      &componentClass<GuildMarkWidget>(),
      &componentClass<HeroPortraitWidget>(),
      &componentClass<ItemIconWidget>(),
      &componentClass<NationWidget>(),
      &componentClass<SkillIconWidget>(),
  });
}

}  // namespace Kelvo
