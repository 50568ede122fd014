#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace KelvoBattleLib {
struct Inventory;
}

namespace Kelvo {

class ItemSplitWidget;
class SmartGrid;

// Donation of stones from a member's bag. Stacks of one kind count as one.
class GuildDonation {
 public:
  using Stones = List<Ref<MaterialSchema>>;
  static Stones stonesIn(const Inventory& bag);

  const Stones& chosen() const { return chosen_; }
  Stones left(const Inventory& bag) const;  // less the chosen
  void add(ItemType kind, int amount);
  void remove(ItemType kind);
  void clear() { chosen_.clear(); }

 private:
  Stones chosen_ = empty;
};

// Takes stones out of the bag for the guild.
class GuildDonateWidget : public WidgetBase {
 public:
  Live<SmartGrid> inventory, selected;
  Live<Button> Btn_Reset, Btn_Confirm;
  Live<ItemSplitWidget> split;
  FIELDS(inventory, selected, Btn_Reset, Btn_Confirm, split)
  static void plain(Node& node);

  GuildDonation donating;
  void OnReset();
  void OnConfirm();

  void Show(bool show) override;
  bool Close() override;  // the question how many first
  void DoInvalidate() override;
  void onWake() override;

 private:
  void pick(const Ref<MaterialSchema>& stone);
  OpenRequest asked_;
};

}  // namespace Kelvo
