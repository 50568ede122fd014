#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct MaterialSchema;
struct TeamUniqueElementSchemaBase;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemIconWidget;

// Lets the player pick some of his things; each kind of them has a supplier.
class ItemSelectGrid : public WidgetBase {
 public:
  struct IListSupplier : Object {
    virtual int GetSelectedCount() = 0;
    virtual int GetNotSelectedCount() = 0;
    virtual void RefreshList() = 0;
    virtual void ClearSelected() = 0;
    virtual void SetNotSelectedIcon(ItemIconWidget& icon, int idx) = 0;
    virtual void SetSelectedIcon(ItemIconWidget& icon, int idx) = 0;
    virtual int SetDefaultSelect(int maxCount) = 0;
    virtual bool IsSelected(uint64_t id) = 0;
    virtual void AddSelecteds(const List<uint64_t>& ids) = 0;
    virtual void RemoveSelected(uint64_t id) = 0;
  };
  void Init(const List<Ref<IListSupplier>>& /*suppliers*/) {}
  int GetSelectedCount() const { return 0; }
  bool isSelected(uint64_t /*id*/) const { return false; }
  List<uint64_t> GetSelectedItemIds() const { return empty; }
  void SetDefaultSelect(int /*maxCount*/) {}
  void ClearSelected() {}
  void AddSelecteds(const List<uint64_t>& /*ids*/) {}
  void RemoveSelected(uint64_t /*id*/) {}
  void SetStartImprinting(float /*seconds*/) {}
};

}  // namespace Kelvo
