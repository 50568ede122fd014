#include "Kelvo/Classes.h"

#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/MonsterAttributeIcon.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/game/NationWidget.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/game/RewardWidgets.h"
#include "Kelvo/ui/game/SkillDescWindow.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/game/TabMenuGrade.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/plain/PlainPrice.h"

namespace Kelvo {

void addGameUiClasses() {
// Each type of points has its own templates, with and without a background.
#define POINTS(kind)                                                              \
  {&componentClass<RewardWidget_Point>(), "ui/reward/reward_" #kind ".template"}, \
      {&componentClass<RewardWidget_Point>(), "ui/reward/reward2_" #kind ".template"}
  addComponentClasses({
      &componentClass<AvatarWidget>(),
      &componentClass<ChaoMarkWidget>(),
      &componentClass<CurrencyOfNumber>(),
      &componentClass<GuildMarkWidget>(),
      &componentClass<HeroPortraitWidget>(),
      &componentClass<ExpiredAlertWidget>(),
      &componentClass<ItemGradeWidget>(),
      &componentClass<ItemIconLayout>(),
      &componentClass<ItemIconOptionSlot>(),
      &componentClass<ItemIconOptionSlotsWidget>(),
      {&componentClass<ItemIconWidget>(), "ui/itemiconwidget.template"},
      &componentClass<MonsterAttributeDetailElem>(),
      &componentClass<MonsterAttributeDetailWidget>(),
      &componentClass<MonsterAttributeIcon>(),
      &componentClass<MonsterClassWidget>(),
      &componentClass<NationWidget>(),
      &componentClass<PetBtn>(),
      &componentClass<PhotoWidget>(),
      &componentClass<PriceLine>(),
      &componentClass<PriceWidget>(),
      &componentClass<PriceWidgetText>(),
      {&componentClass<RewardWidget_Item>(), "ui/reward/reward_item.template"},
      {&componentClass<RewardWidget_Item>(), "ui/reward/reward_material.template"},
      &componentClass<RewardWidget_Monster>(),
      POINTS(exp),
      POINTS(gold),
      POINTS(crystal),
      POINTS(mileage),
      POINTS(topaz),
      POINTS(warppoint),
      POINTS(arenapoint),
      POINTS(skylight),
      {&componentClass<SkillDescWindow>(), "ui/skilldescwindow.template"},
      &componentClass<SkillIconWidget>(),
      &componentClass<SkillNameDisplayWidget>(),
      &componentClass<TabMenuGrade>(),
      &componentClass<VehicleBtn>(),
  });
#undef POINTS
}

}  // namespace Kelvo
