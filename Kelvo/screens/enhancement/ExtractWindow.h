/*
 * Puts four record types behind one selection list, by implementing the grid's handler once for
 * each of them. The grid asks the window what to list and what may be picked, and reports changes
 * through onChanged(), which updates the preview and the buttons. The selected tab decides which
 * of the handlers are in use.
 */
#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"

namespace Kelvo {

class PriceWidget;
class TabMenuGroupWidget;

// Extracts materials from items and stacks, costumes, pets or vehicles.
class ExtractWindow : public WidgetWindow,
                      public ItemSelectGrid::Handler<ItemSchema>,
                      public ItemSelectGrid::Handler<PetSchema>,
                      public ItemSelectGrid::Handler<VehicleSchema>,
                      public ItemSelectGrid::Handler<MaterialSchema> {
 public:
  // Limits single picks through checkRoomFor() as well as the automatic choice.
  int MaxExtractCount = 50;  // a stack counts as one
  Live<TabMenuGroupWidget> tabs;
  Live<ItemSelectGrid> selectGrid;
  Live<SmartGrid> extractRewards;  // preview of the materials
  Live<ItemSplitWidget> split;
  Live<PriceWidget> price;
  Live<Button> Btn_AutoSelect, Btn_Reset, Btn_Extract;
  // The card with the materials won, shown after a reply and hidden by Close(). The grid below is
  // its content.
  Live<Node> resultWindow;
  Live<GridLayout> resultGrid;
  FIELDS(base<WidgetWindow>(this), MaxExtractCount, tabs, selectGrid, extractRewards, split, price, Btn_AutoSelect,
         Btn_Reset, Btn_Extract, resultWindow, resultGrid)
  void plain(Node& node);

  void onChanged() override { Invalidate(); }
  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  void RefreshItems(List<Ref<PetSchema>>& pets) override;
  void RefreshItems(List<Ref<VehicleSchema>>& vehicles) override;
  void RefreshItems(List<Ref<MaterialSchema>>& stacks) override;
  using Checkers = List<Ref<ButtonHandler::IChecker>>;
  Checkers GetCheckers(const Ref<ItemSchema>& item) override;
  Checkers GetCheckers(const Ref<PetSchema>& pet) override;
  Checkers GetCheckers(const Ref<VehicleSchema>& vehicle) override;
  Checkers GetCheckers(const Ref<MaterialSchema>& stack) override;
  // Nothing has to be settled before a thing is added, since GetCheckers() already enforces the
  // limit.
  bool CheckToAdd(const Ref<ItemSchema>&) override { return true; }
  bool CheckToAdd(const Ref<PetSchema>&) override { return true; }
  bool CheckToAdd(const Ref<VehicleSchema>&) override { return true; }
  bool CheckToAdd(const Ref<MaterialSchema>&) override { return true; }

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  // Common to all GetCheckers(), which differ just in where the id comes from.
  Checkers checkRoomFor(uint64_t id) const;
  void OnTabChanged(ExtractType type);
  void buildList();
  void OnExtractButton();
  void RequestExtract();
  // Needs the type that was requested, as selectedTab_ may have changed since.
  void applyResult(ExtractType type, const ExtractItem::Result& reply);

  ExtractType selectedTab_{};  // kept when the window is opened again
  // Blocks Btn_Extract while it is set; Show() clears it.
  OpenRequest openRequest_;
};

}  // namespace Kelvo
