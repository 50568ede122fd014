#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Result of crafting, with the number of tries.
class ItemCraftResultWindow : public WidgetWindow {
 public:
  Live<Node> btnClose;
  Live<Node> multiResult;
  Live<SmartGrid> grid;
  Live<Label> tmp_resultCount;  // tries, then results
  Live<Node> singleResult;      // stays hidden, with what is in it
  Live<ItemIconWidget> icon;
  Live<Label> tmp_itemName;
  FIELDS(base<WidgetWindow>(this), btnClose, multiResult, grid, tmp_resultCount, singleResult, icon, tmp_itemName)
  static void plain(Node& node);

  void clearPrevData(int tryCount);
  void setItems(int tryCount, const List<Ref<ItemSchema>>& items);
  void setItem(int tryCount, const Ref<ItemSchema>& item) { setItems(tryCount, {item}); }
  void setMaterials(int tryCount, const List<Ref<MaterialSchema>>& materials);
  void setMaterial(int tryCount, const Ref<MaterialSchema>& material) { setMaterials(tryCount, {material}); }

  void startEff(float delay);  // so long the window stays
  bool isEffecting() const { return effect_ && !effect_->done(); }
  bool isClosing() const { return isClosing_; }
  bool closeOthers() const override { return false; }
  void OnClick();  // closes it, at the end of the effect at the earliest
  void onWake() override;

 private:
  void show(int tryCount, int resultCount);
  Routine doStartEff(float delay);
  Handle effect_;
  bool isClosing_ = false;
};

}  // namespace Kelvo
