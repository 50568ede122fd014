#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/strengthening/Strengthening.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// An item after an attempt, in which it may have broken.
class ItemMultiStrengthenResultListItem : public Component {
 public:
  Live<ItemIconWidget> icon;
  Live<Node> successEff, destroyEff;
  float hideIconDelay = 3;  // seconds for which a broken item stays visible
  FIELDS(icon, successEff, destroyEff, hideIconDelay)
  void plain(Node& node);

  void Set(const Strengthening::Rounds::Elem& elem);

 private:
  Routine Hide(float delay);
  Handle hiding_;
};

// Strengthens several items in rounds, one per click, until each of them has reached the level or broken.
class ItemMultiStrengthenResultWindow : public WidgetWindow {
 public:
  Live<ItemIconWidget> stoneIcon;
  Live<Label> stoneRemainCount;
  Live<SmartGrid> grid;
  Live<Label> status;  // the next level
  Live<Node> complete;
  Live<Button> Btn_Confirm, Btn_Close;
  FIELDS(base<WidgetWindow>(this), stoneIcon, stoneRemainCount, grid, status, complete, Btn_Confirm, Btn_Close)
  void plain(Node& node);

  static void ShowWnd(const List<Ref<ItemSchema>>& items, Ptr<const ItemData> selectedStone, int targetStrengthen);

  bool closeOthers() const override { return false; }
  void OnConfirm();
  void DoInvalidate() override;
  void onWake() override;

 private:
  void Set(const List<Ref<ItemSchema>>& items, Ptr<const ItemData> selectedStone, int targetStrengthen);
  void SendRequest();
  void onReply(const StrengthenItemMulti& request, const StrengthenItemMulti::Result& reply);
  void showElems();
  bool isFinished() const { return rounds_.GetCurTargetStrengthen() > targetStrengthen_; }

  Ptr<const ItemData> selectedStone_;
  int targetStrengthen_ = 0;
  Strengthening::Rounds rounds_;
  OpenRequest openRequest_;
  bool failed_ = false;  // the last request was refused, for example because the stones have run out
};

}  // namespace Kelvo
