#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Result of crafting, with the number of attempts.
class ItemCraftResultWindow : public WidgetWindow {
 public:
  Live<Node> btnClose;
  Live<Node> multiResult;
  Live<SmartGrid> grid;
  Live<Label> tmp_resultCount;  // number of attempts, then of results
  Live<Node> singleResult;      // always hidden, together with its children
  Live<ItemIconWidget> icon;
  Live<Label> tmp_itemName;
  FIELDS(base<WidgetWindow>(this), btnClose, multiResult, grid, tmp_resultCount, singleResult, icon, tmp_itemName)
  void plain(Node& node);

  void clearPrevData(int tryCount);
  void setItems(int tryCount, const List<Ref<ItemSchema>>& items);
  void setItem(int tryCount, const Ref<ItemSchema>& item) { setItems(tryCount, {item}); }
  void setMaterials(int tryCount, const List<Ref<MaterialSchema>>& materials);
  void setMaterial(int tryCount, const Ref<MaterialSchema>& material) { setMaterials(tryCount, {material}); }

  void startEff(float delay);  // keeps the window open for `delay` seconds
  bool isEffecting() const { return effect_ && !effect_->done(); }
  bool isClosing() const { return isClosing_; }
  bool closeOthers() const override { return false; }
  void OnClick();  // closes the window, but not before the effect has ended
  void onWake() override;

 private:
  void show(int tryCount, int resultCount);
  Routine doStartEff(float delay);
  Handle effect_;
  bool isClosing_ = false;
};

}  // namespace Kelvo
