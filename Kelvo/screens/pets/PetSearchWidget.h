#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/pets/ISelectedFilter.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"

namespace Kelvo {

class SmartGrid;

// Sends the pets that are selected in the list beside it on a search for items.
class PetSearchWidget : public WidgetWindow, public ISelectedFilter<PetSchema> {
 public:
  Live<Button> Btn_Clear, Btn_Search;
  Live<Label> tmp_price;
  Live<SmartGrid> grid;
  FIELDS(base<WidgetWindow>(this), Btn_Clear, Btn_Search, tmp_price, grid)
  void plain(Node& node);

  const List<Ref<PetSchema>>& selecteds() const { return selecteds_; }
  void RemoveSelected(const Ref<PetSchema>& pet);
  void OnClear();
  void OnSearch();

  bool IsActive() const override { return isActive(); }
  bool IsSelected(const Ref<PetSchema>& pet) const override;
  void AddSelected(const Ref<PetSchema>& pet) override;
  bool RemoveIfSelected() const override { return false; }

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void redraw();
  void onSent(const SendSearchPet::Result& reply);
  List<Ref<PetSchema>> selecteds_ = empty;  // in the order of selection
  OpenRequest openRequest_;
};

// Shows what a pet has found on its search. A tap closes it.
class PetSearchResultWidget : public WidgetWindow {
 public:
  Live<Node> goldReward;
  Live<Label> gold;
  Live<SmartGrid> itemGrid;
  Live<Node> empty, success;  // shown if there are no items, or some
  Live<Image> imgPetIcon;
  FIELDS(base<WidgetWindow>(this), goldReward, gold, itemGrid, empty, success, imgPetIcon)
  void plain(Node& node);

  void Set(const Ref<RewardInfo>& reward, const Ref<PetSchema>& pet);
  void onWake() override;
};

}  // namespace Kelvo
