/*
 * Declares the pet window, a companion window whose pets can also be sent on searches; its
 * overrides deal with the search panels and then fall back on the shared behaviour.
 */
#pragma once
#include "Kelvo/screens/pets/CompanionWindow.h"

namespace Kelvo {

class PetSearchResultWidget;
class PetSearchWidget;

class PetWindow : public CompanionWindow<PetTraits> {
 public:
  Live<Button> Btn_Search;
  Live<PetSearchWidget> search;
  Live<PetSearchResultWidget> searchResult;
  // Inherited members are listed by name because the base given here is WidgetWindow and not
  // CompanionWindow.
  FIELDS(base<WidgetWindow>(this), list, Btn_Summon, Btn_Sell, Btn_Search, Btn_Combine, Tab_Lock, desc, sell,
         combineWidget, search, searchResult, modelViewer, Tab_SortDesc)
  void plain(Node& node);

  void OnSell() override;
  void onSoldMany(const List<Owned>& sold) override;
  void OnSearch();
  void RecvSearchingResult(const Owned& pet);  // collects what the pet has found

  void Show(bool show) override;
  bool Close() override;  // closes one open panel, or else the window
  void onWake() override;

 private:
  // Takes a null reward if the pet found nothing.
  void onFound(uint64_t petId, const Ref<RewardInfo>& reward);
  void onClicked(const Owned& pet) override;
  bool isMarked(const Owned& pet) const override;
  void processEndPeriodCheck() override;
};

}  // namespace Kelvo
