#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Offers what a pet or vehicle may eat, materials one by one, and keeps what the player chooses. What that is worth
// only the panel around it knows.
class MaterialAccumGrid : public WidgetBase {
 public:
  using Food = List<Ref<IBelongItem>>;
  struct Handler {
    virtual ~Handler() = default;
    virtual bool OnAccum(const Food& chosen) = 0;  // whether there is room for more
    virtual void AccumFinish() = 0;                // one more is chosen
  };
  Live<SmartGrid> listGrid;
  FIELDS(listGrid)
  static void plain(Node& node);

  Food accumList = empty;  // what is chosen, in that order
  bool isMaxExp = false;   // nothing more can be chosen

  void Init(Live<Handler> handler, Callback<> listUpdate);  // which offers anew what isn't chosen
  void SetListUpdate(const List<Ref<ItemSchema>>& items, const List<Ref<MaterialSchema>>& units);
  const List<Ref<ItemSchema>>& items() const { return items_; }
  const List<Ref<MaterialSchema>>& units() const { return units_; }
  void ResetAccum();
  void OnListItemClicked(const ItemIconWidget& icon);
  bool AddAccum(const Ref<IBelongItem>& food);  // false when there was no room any more

  // Food behind an icon. One of a stack shows no number.
  static void Show(ItemIconWidget& icon, const Ref<IBelongItem>& food);
  static Ref<IBelongItem> foodOf(const ItemIconWidget& icon);

  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  void fill(int idx, ItemIconWidget& icon);
  List<Ref<ItemSchema>> items_ = empty;
  List<Ref<MaterialSchema>> units_ = empty;
  Live<Handler> handler_;
  Callback<> listUpdate_;
};

}  // namespace Kelvo
