/*
 * Declares a panel for combining pets or vehicles, written once as a template whose message types,
 * schema and combine table come from a traits class. Besides being a widget, the panel serves two
 * partners: it supplies the item grid with items and checks, and it gives the store's recombine
 * widget a grade, a count and an action. The selected grade is the state these roles share. Two
 * small subclasses bind the template to pets and to vehicles.
 */
#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/pets/PetTraits.h"
#include "Kelvo/screens/store/BuyAgainWidgets.h"

namespace Kelvo {

class TabMenuGroupWidget;
class UILabel;

// Combines several pets or vehicles of a grade into one, which may have a higher grade.
template <class T>
class CompanionCombineWidget : public WidgetBase,
                               public ItemSelectGrid::Handler<typename T::Schema>,
                               public StoreRecombineWidget::IRecombineWidget {
 public:
  using Owned = Ref<typename T::Schema>;
  using Checkers = List<Ref<ButtonHandler::IChecker>>;
  Live<TabMenuGroupWidget> gradeTabs;
  List<Live<Node>> resultEffs = empty;
  Live<Node> resultEff;
  Live<SmartGrid> selecteds;
  Live<ItemSelectGrid> selectGrid;
  Live<Label> tmp_reqnum, tmp_selectgrade;  // the required number and grade
  Live<Button> Btn_AutoSelect, btn_combine;
  Live<Node> rewardObj, mailSent;
  Live<UILabel> probDist;

  void Set(Callback<> combineResult);  // opens the panel; the callback runs after each combination
  void SelectGrade(GradeType grade);
  void RemoveSelected(const Owned& owned);
  void onAutoSelect();
  void onCombine();

  void RefreshItems(List<Owned>& items) override;
  void onChanged() override { Invalidate(); }
  Checkers GetCheckers(const Owned& owned) override;
  // Refuses nothing, so limits on the selection have to come from the other hooks, such as
  // GetCheckers.
  bool CheckToAdd(const Owned&) override { return true; }

  GradeType GetGrade() override { return selectedGrade_; }
  int GetCombineableCount() override;
  void DoRecombine() override;

  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  bool filter(const typename T::Schema& owned) const;
  // Looked up anew on each call, so it follows selectedGrade_ without a cached copy that could
  // become stale.
  Ref<const CombineInfo> info() const { return T::combineInfo(selectedGrade_); }
  void onCombined(const typename T::Combine& request, typename T::Combine::Result& reply, const List<uint64_t>& rest);

  GradeType selectedGrade_{};  // None until the panel is first opened
  Callback<> combineResultCallback_;
  OpenRequest openRequest_;
};

class PetCombineWidget : public CompanionCombineWidget<PetTraits> {
 public:
  // The vehicle class below lists the same twelve members of the template base. A member added
  // there needs an entry in both lists.
  FIELDS(gradeTabs, resultEffs, resultEff, selecteds, selectGrid, tmp_reqnum, tmp_selectgrade, Btn_AutoSelect,
         btn_combine, rewardObj, mailSent, probDist)
  void plain(Node& node);
};

class VehicleCombineWidget : public CompanionCombineWidget<VehicleTraits> {
 public:
  FIELDS(gradeTabs, resultEffs, resultEff, selecteds, selectGrid, tmp_reqnum, tmp_selectgrade, Btn_AutoSelect,
         btn_combine, rewardObj, mailSent, probDist)
  void plain(Node& node);
};

}  // namespace Kelvo
