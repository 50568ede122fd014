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

// Stones chosen for a donation to the guild. Stacks of the same kind are combined.
class GuildDonation {
 public:
  using Stones = List<Ref<MaterialSchema>>;
  static Stones stonesIn(const Inventory& bag);

  const Stones& chosen() const { return chosen_; }
  Stones left(const Inventory& bag) const;  // the stones in the bag, minus the chosen ones
  void add(ItemType kind, int amount);
  void remove(ItemType kind);
  void clear() { chosen_.clear(); }

 private:
  Stones chosen_ = empty;
};

// Panel for donating stones from the bag to the guild.
class GuildDonateWidget : public WidgetBase {
 public:
  Live<SmartGrid> inventory, selected;
  Live<Button> Btn_Reset, Btn_Confirm;
  Live<ItemSplitWidget> split;
  FIELDS(inventory, selected, Btn_Reset, Btn_Confirm, split)
  void plain(Node& node);

  GuildDonation donating;
  void OnReset();
  void OnConfirm();

  void Show(bool show) override;
  bool Close() override;  // closes an open question about the amount first
  void DoInvalidate() override;
  void onWake() override;

 private:
  void pick(const Ref<MaterialSchema>& stone);
  OpenRequest openRequest_;
};

}  // namespace Kelvo
