/*
 * Declares a base for windows that upgrade one pet: a subclass decides in upgradable() whether the
 * button can be pressed and in OnBtn() what a press does.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class ItemSelectWidget;
class PetBtn;

// Improves a pet with items from the bag beside it.
class PetUpgradeWindow : public WidgetWindow {
 public:
  ResourcePath effLoopPath, effFailPath, effSuccessPath;
  Live<PetBtn> icon;
  Live<ItemSelectWidget> select;
  Live<Button> btn;
  Live<Label> tmp_price;
  FIELDS(base<WidgetWindow>(this), effLoopPath, effFailPath, effSuccessPath, icon, select, btn, tmp_price)

  Ref<PetSchema> mainPet;
  Ptr<const PetData> mainPetData;

  virtual bool upgradable() const = 0;
  virtual void OnBtn() = 0;
  // Drops only mainPet; mainPetData keeps its value unless a subclass resets it.
  virtual void Clear() { mainPet = nullptr; }

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
};

}  // namespace Kelvo
