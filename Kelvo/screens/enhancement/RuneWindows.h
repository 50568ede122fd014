/*
 * Declares the windows for making and improving runes and the widgets for rune slots. Both windows
 * are also handlers of the item picker, which calls them back through filter() and onSelected().
 * The empty overrides in RuneUpgradeWindow are needed because the base classes declare these
 * methods pure virtual.
 */
#pragma once
#include "Kelvo/screens/enhancement/ItemUpgradeWindow.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/screens/items/ItemSlotWidget.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Runes have no rules yet: players can select stones, but can't create, upgrade or equip runes.
namespace Kelvo {

class RuneCreateWindow : public WidgetWindow, public ItemSelectWidget::Handler<MaterialSchema> {
 public:
  // May be null: Show() and DoInvalidate() check it each time, and the window then opens without a
  // picker.
  Live<ItemSelectWidget> select;  // set by the code that opens the window
  Live<ItemIconWidget> stone, result;
  Live<Button> btn;
  Live<Label> tmp_price, tmp_desc;
  Live<Slider> slider;
  FIELDS(base<WidgetWindow>(this), stone, result, btn, tmp_price, slider, tmp_desc)
  void plain(Node& node);

  // The default value means that no stone is chosen; Show() returns to it on each opening.
  ItemType stoneType{};

  int filter(const Ref<MaterialSchema>& stack) override;
  void onSelected(const Ref<MaterialSchema>& stack) override;
  void OnCreate() {}

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
};

class RuneUpgradeWindow : public ItemUpgradeWindow, public ItemSelectWidget::Handler<ItemSchema> {
 public:
  FIELDS(base<ItemUpgradeWindow>(this))
  void plain(Node& node);

  // 0 hides an entry, so the picker offers nothing here.
  int filter(const Ref<ItemSchema>&) override { return 0; }
  void onSelected(const Ref<ItemSchema>&) override {}
  void OnBtn() override {}
  void Show(bool show) override;
};

class RuneSlotWidget : public ItemSlotWidget {
 public:
  FIELDS(base<ItemSlotWidget>(this))
  void setLocked(bool val);
};

class RunePanelWidget : public WidgetBase {
 public:
  List<Live<RuneSlotWidget>> slots = empty;
  FIELDS(slots)
  void Set(const MonsterInfo&, Callback<ItemSlotWidget&>) {}
  void DoInvalidate() override;
};

}  // namespace Kelvo
