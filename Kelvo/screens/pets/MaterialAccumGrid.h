#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Offers food for a pet or vehicle, with stacks split into single units, and keeps the player's selection. The
// surrounding panel calculates the experience that it gives.
class MaterialAccumGrid : public WidgetBase {
 public:
  using Food = List<Ref<IBelongItem>>;
  struct Handler {
    virtual ~Handler() = default;
    virtual bool OnAccum(const Food& chosen) = 0;  // returns whether more can be added
    virtual void AccumFinish() = 0;                // called after something was added
  };
  Live<SmartGrid> listGrid;
  FIELDS(listGrid)
  void plain(Node& node);

  Food accumList = empty;  // the selected food, in the order of selection
  bool isMaxExp = false;   // nothing more can be added

  void Init(Live<Handler> handler, Callback<> listUpdate);  // the callback updates the offered food by SetListUpdate()
  void SetListUpdate(const List<Ref<ItemSchema>>& items, const List<Ref<MaterialSchema>>& units);
  const List<Ref<ItemSchema>>& items() const { return items_; }
  const List<Ref<MaterialSchema>>& units() const { return units_; }
  void ResetAccum();
  void OnListItemClicked(const ItemIconWidget& icon);
  bool AddAccum(const Ref<IBelongItem>& food);  // returns false if nothing more could be added

  // Show food in an icon, and return it from there. Single units of a stack have no number.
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
