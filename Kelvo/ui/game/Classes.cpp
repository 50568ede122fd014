/*
 * Registers the widgets of this folder by class: screens together with the paths of their
 * templates, components without a path. The paths of point rewards are built from the entry names
 * of RewardType, so a new kind that isPoints() accepts gets its two paths without a change here,
 * and renaming an entry means renaming its templates.
 */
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
#include "KelvoBattleLib/tables/content/RewardTable.h"

namespace Kelvo {

void addGameUiClasses() {
  addScreens<ItemIconWidget, SkillDescWindow>("ui/");
  addScreenAt<RewardWidget_Item>("ui/reward/reward_item", "ui/reward/reward_material");
  // Each kind of points has a template without and one with a background.
  for (auto& [name, value] : enumNames<RewardType>().entries())
    if (RewardTypeUtil::isPoints(RewardType(value)))
      addScreenAt<RewardWidget_Point>("ui/reward/reward_" + name, "ui/reward/reward2_" + name);
  // PetBtn and VehicleBtn are listed instead of their base CompanionBtn, which can't be created
  // itself: it is a template, and its refresh() is pure virtual.
  addComponents<AvatarWidget, ChaoMarkWidget, CurrencyOfNumber, GuildMarkWidget, HeroPortraitWidget, ExpiredAlertWidget,
                ItemGradeWidget, ItemIconLayout, ItemIconOptionSlot, ItemIconOptionSlotsWidget,
                MonsterAttributeDetailElem, MonsterAttributeDetailWidget, MonsterAttributeIcon, MonsterClassWidget,
                NationWidget, PetBtn, PhotoWidget, PriceLine, PriceWidget, PriceWidgetText, RewardWidget_Monster,
                SkillIconWidget, SkillNameDisplayWidget, TabMenuGrade, VehicleBtn>();
}

}  // namespace Kelvo
