#pragma once
#include "engine/play/Curve.h"
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/crafting/Crafting.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"

namespace Kelvo {

class ItemAbilityWidget;
class ItemCraftResultWindow;
class ItemIconWidget;
class OptionSlider;
class PriceWidget;
class SmartGrid;
class TabMenu;
class TabMenuGroupWidget;

// Crafting window: all recipes by trade and category, their requirements, and the crafting itself. The parameter
// selects a recipe.
class ItemCraftWindow : public WidgetWindow {
 public:
  using Param = Ptr<const CraftData>;

  Live<TabMenuGroupWidget> tabs, subtabs;  // trades, and the categories of a trade
  Live<TabMenu> tabSort;                   // highest first
  Live<SmartGrid> craftGrid;
  Live<Node> objFilter, objExitFilter;  // class filter, and the button that closes it
  Live<SmartGrid> filterGrid;
  Live<Button> Btn_Filter, Btn_MyClassItemType;
  // Trade of the selected tab
  Live<Label> tmpLevelJobName, tmpJobLevel, tmpExpText;
  Live<Image> imgJobIcon, imgSliderJobExp, imgExpGauge;  // the last one is animated when experience is gained
  // Selected recipe
  Live<Node> craftWnd, empty;
  Live<ItemIconWidget> craftItem;
  Live<Label> tmp_resultName, tmp_type, tmp_prob;
  Live<PriceWidget> priceWidget;
  Live<SmartGrid> gradeGrid;
  Live<ItemAbilityWidget> ability;
  Live<SmartGrid> materialGrid;
  Live<OptionSlider> countSlider;
  int MaxEquipCraftableCount = 20;
  Live<Button> Btn_Craft, btnPrevCraftMaterial;
  Live<Label> tmpPrevCraftMaterial;
  // Crafting
  Live<Node> eff, makingEffect, objScreenLock;
  Live<Slider> effSlider;
  float effSliderTime = 3;
  Curve effSliderCurve = Curve::line(0, 0, 1, 1), curveExp = Curve::line(0, 0, 1, 1);
  Live<ItemCraftResultWindow> resultWindow;
  FIELDS(base<WidgetWindow>(this), tabs, subtabs, tabSort, craftGrid, objFilter, objExitFilter, filterGrid, Btn_Filter,
         Btn_MyClassItemType, tmpLevelJobName, tmpJobLevel, tmpExpText, imgJobIcon, imgSliderJobExp, imgExpGauge,
         craftWnd, empty, craftItem, tmp_resultName, tmp_type, tmp_prob, priceWidget, gradeGrid, ability, materialGrid,
         countSlider, MaxEquipCraftableCount, Btn_Craft, btnPrevCraftMaterial, tmpPrevCraftMaterial, eff, makingEffect,
         objScreenLock, effSlider, effSliderTime, effSliderCurve, curveExp, resultWindow)
  void plain(Node& node);

  ItemCraftWindow();
  const Param& selected() const { return selected_; }
  JobType selectedTab() const;  // None if no tab is selected

  // When the player opens the recipe of a material, the window stores the recipe that needs it, for the back button.
  // Changing a tab clears the stored recipes, except for the next change if these are set.
  bool dontCraftMaterialStackClearTabs = false, dontCraftMaterialStackClearSubTabs = false;
  void AddCraftMaterialStack(Param recipe);

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;
  int64_t count() const;  // number of attempts that the player has selected

 private:
  // List of recipes
  struct TabData;
  struct SubTabData;
  void begin();
  void fillGrids();
  void refreshSpecialCraft();
  void OnTabChanged(JobType job, Param wanted);
  void OnSubTabChanged(const Text& category);
  void buildFilteredCraftDatas();
  void select(Param recipe);
  void OnCraftSelected(Param recipe);
  void closeFilter();
  void selectMyClass();
  void showTrade(JobType job);
  void showJobExp(JobType job);

  // Selected recipe
  void showNothing();
  void showProduct();
  void showGrades();
  void onCountChanged(int64_t count);
  Param previous() const;
  void showWayBack();
  void OnClickPrevCraftMaterial();

  // Crafting
  struct ExpAnimInfo {
    JobType job{};
    int addJobLevel = 0, addJobExp = 0;
    float prevRate = 0;  // fill of the progress bar before crafting
    int resultExp = 0;
  };
  void OnCraftButton();
  void CheatCraftItem(bool forceCall);
  template <class Request>
  void send(const Ref<Request>& request, bool showsMaking);
  static ExpAnimInfo applyResult(const CraftItem::Result& result);
  Routine CoEffSliderAction(int tryCount, Ref<CraftItem::Result> result, ExpAnimInfo gained);
  Routine doPlayEffect(int tryCount, Ref<CraftItem::Result> result, ExpAnimInfo gained);
  void OnCraftResult(int tryCount, const CraftItem::Result& result, const ExpAnimInfo& gained);
  void ExpAnimationPlay(const ExpAnimInfo& gained);
  Routine CoExpAnimationPlay(JobType job, float start, float end, float time);

  List<JobType> trades_;  // trades that have a tab
  JobType prevSelectedTab_{};
  Text category_;
  Crafting::ClassFilter classes_;
  List<Param> filteredCraftDatas_;
  Param selected_;
  List<Param> craftMaterialStackList_;
  Param subGradeCraftData_;  // recipe to which the selected grade belongs
  Ptr<const ItemData> subGradeSelectedData_;
  TestClick normalCheat_{3, 1}, callCheat_{3, 1};
  OpenRequest openRequest_;
  Handle coExpAnimetion_;
};

}  // namespace Kelvo
