#pragma once
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ISchema;
}

namespace Kelvo {

class ItemIconWidget;
class ItemSplitWidget;
class SmartGrid;

// Lets the player select several items. Each kind of item has a supplier, whose handler is the window:
//
//   class SlotWindow : public WidgetWindow, public ItemSelectGrid::Handler<ItemSchema> { … };
//   grid->Init({make<ItemSelectGrid::ListSupplier<ItemSchema>>(*this)});
//
// An item stays selected until the player or the window deselects it, or it is no longer offered.
class ItemSelectGrid : public WidgetBase {
 public:
  template <class T>  // record of an item, a stack, a pet or a vehicle
  struct Handler {
    virtual ~Handler() = default;
    virtual void RefreshItems(List<Ref<T>>& items) = 0;  // sets the offered items, in order
    virtual void onChanged() = 0;                        // called when the player changes the selection
    // Conditions for clicking its cell.
    virtual List<Ref<ButtonHandler::IChecker>> GetCheckers(const Ref<T>& element) = 0;
    virtual bool CheckToAdd(const Ref<T>& element) = 0;  // whether it can be selected now
  };

  struct IListSupplier : Object {
    virtual int GetSelectedCount() const = 0;     // a stack counts as one
    virtual int GetNotSelectedCount() const = 0;  // number of all offered items, selected or not
    virtual void RefreshList() = 0;
    virtual void ClearSelected() = 0;
    virtual void SetNotSelectedIcon(ItemIconWidget& icon, int idx) = 0;
    virtual void SetSelectedIcon(ItemIconWidget& icon, int idx) = 0;
    virtual int SetDefaultSelect(int maxCount) = 0;  // returns how many are selected
    virtual bool IsSelected(uint64_t id) const = 0;
    virtual void GetSelectedItemIds(List<Ref<ISchema>>& items, List<Ref<MaterialSchema>>& materials) const = 0;
    virtual void AddSelecteds(const List<uint64_t>& ids) = 0;
    virtual void RemoveSelected(uint64_t id) = 0;
  };
  template <class T>
  class ListSupplier;  // for items, pets and vehicles
  class ListSupplierMaterial;

  Live<SmartGrid> listGrid;
  Live<SmartGrid> selectedGrid;  // the selected items
  FIELDS(listGrid, selectedGrid)
  void plain(Node& node);
  // Adds a list that fills a plain window, with a caption above it.
  static ItemSelectGrid& addList(Node& column, const char* name, const Text& category = {}, const Text& key = {});

  void Init(List<Ref<IListSupplier>> suppliers);  // also clears the selection
  void setEmptyText(bool isGear);                 // gear can be made, pets and clothes can't

  int GetSelectedCount() const;
  bool isSelected(uint64_t id) const;         // for a material, the id is its type
  List<uint64_t> GetSelectedItemIds() const;  // without materials
  List<Ref<ItemSchema>> GetSelectedItems() const;
  std::pair<List<Ref<ISchema>>, List<Ref<MaterialSchema>>> GetSelectedIdsAndMats() const;

  // Selects the first `maxCount` items of the list. If one of them is refused, no other takes its place.
  void SetDefaultSelect(int maxCount);
  void ClearSelected();
  void AddSelecteds(const List<uint64_t>& ids);  // without calling CheckToAdd()
  void RemoveSelected(uint64_t id);

  void SetStartImprinting(float seconds);  // fades out the selected items
  void clearTween();

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;

 private:
  using Count = int (IListSupplier::*)() const;
  using Draw = void (IListSupplier::*)(ItemIconWidget&, int);
  void bind(Live<SmartGrid> grid, Count count, Draw draw);

  List<Ref<IListSupplier>> suppliers_ = empty;
  List<Live<Node>> tweenObjs_ = empty;
};

template <class T>
class ItemSelectGrid::ListSupplier : public IListSupplier {
 public:
  explicit ListSupplier(Live<Handler<T>> handler) : handler_(handler) {}

  int GetSelectedCount() const override { return selecteds_.size(); }
  int GetNotSelectedCount() const override { return items_.size(); }
  void RefreshList() override;
  void ClearSelected() override { selecteds_.clear(); }
  void SetNotSelectedIcon(ItemIconWidget& icon, int idx) override;
  void SetSelectedIcon(ItemIconWidget& icon, int idx) override;
  int SetDefaultSelect(int maxCount) override;
  bool IsSelected(uint64_t id) const override;
  void GetSelectedItemIds(List<Ref<ISchema>>& items, List<Ref<MaterialSchema>>&) const override;
  void AddSelecteds(const List<uint64_t>& ids) override;
  void RemoveSelected(uint64_t id) override;

 private:
  void OnListItemClicked(uint64_t id);

  List<Ref<T>> selecteds_ = empty, items_ = empty;
  Live<Handler<T>> handler_;
};

// Supplier of stacks. The player selects a part of a stack, whose size `split` asks for.
class ItemSelectGrid::ListSupplierMaterial : public IListSupplier {
 public:
  ListSupplierMaterial(Live<Handler<MaterialSchema>> handler, Live<ItemSplitWidget> split)
      : handler_(handler), split_(split) {}

  int GetSelectedCount() const override { return selecteds_.size(); }
  int GetNotSelectedCount() const override { return items_.size(); }
  void RefreshList() override;
  void ClearSelected() override { selecteds_.clear(); }
  void SetNotSelectedIcon(ItemIconWidget& icon, int idx) override;
  void SetSelectedIcon(ItemIconWidget& icon, int idx) override;
  int SetDefaultSelect(int) override { return 0; }  // only the player can say how many of a stack
  bool IsSelected(uint64_t id) const override;
  void GetSelectedItemIds(List<Ref<ISchema>>&, List<Ref<MaterialSchema>>& materials) const override;
  void AddSelecteds(const List<uint64_t>&) override {}
  void RemoveSelected(uint64_t) override {}
  int GetSelectedNum(int itemType) const;

 private:
  void OnListItemClicked(const Ref<MaterialSchema>& stack);
  void AddToSelected(int itemType, int num);

  List<Ref<MaterialSchema>> selecteds_ = empty, items_ = empty;
  Live<Handler<MaterialSchema>> handler_;
  Live<ItemSplitWidget> split_;
};

}  // namespace Kelvo
