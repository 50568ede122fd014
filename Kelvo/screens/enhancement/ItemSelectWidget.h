#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ItemSchema;
struct MaterialSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class TabMenu;

// The bag, from which the player picks one thing.
class ItemSelectWidget : public WidgetBase {
 public:
  template <class T>
  struct Handler {
    virtual ~Handler() = default;
    virtual int filter(const Ref<T>& entry) = 0;  // 0 hides it; of a stack, how many are offered
    virtual void onSelected(const Ref<T>& entry) = 0;
    virtual bool isSelectedOnlyOne(const Ref<T>&) { return false; }  // takes all that are offered without asking
  };
  Live<TabMenu> Tab_All, Tab_Equip, Tab_Costume, Tab_Consume, Tab_Etc;
  void SetHandler(Live<TabMenu> /*selectedTab*/, Live<Handler<ItemSchema>> /*items*/,
                  Live<Handler<MaterialSchema>> /*materials*/) {}
};

}  // namespace Kelvo
