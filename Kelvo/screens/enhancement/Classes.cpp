/*
 * Registers the classes of the enhancement screens in one call, in two groups: those passed to
 * addWindows() and those passed to addComponents(). There is no other logic here. The long list of
 * includes is needed because each class is named as a template argument.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/enhancement/ChanceRow.h"
#include "Kelvo/screens/enhancement/crafting/CraftableGrid.h"
#include "Kelvo/screens/enhancement/crafting/CraftCells.h"
#include "Kelvo/screens/enhancement/crafting/CraftNotifiers.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftResultWindow.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"
#include "Kelvo/screens/enhancement/ExtractWindow.h"
#include "Kelvo/screens/enhancement/ItemCombineWindow.h"
#include "Kelvo/screens/enhancement/ItemIdentifyConfirmWindow.h"
#include "Kelvo/screens/enhancement/ItemIdentifyWindow.h"
#include "Kelvo/screens/enhancement/ItemMultiReidentifyWindow.h"
#include "Kelvo/screens/enhancement/ItemOptionWindow.h"
#include "Kelvo/screens/enhancement/ItemSlotAddWindow.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectDescWindow.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/screens/enhancement/RuneWindows.h"
#include "Kelvo/screens/enhancement/strengthening/ItemInheritWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenResultWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemRestoreWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenResultEff.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenWindow.h"

namespace Kelvo {

void addEnhancementClasses() {
  // The name of a class doesn't tell its group: ItemSelectWidget and ItemStrengthenResultEff are
  // registered as windows. Look here, and not at the suffix, to see how a class is registered.
  addWindows<ExtractWindow, ItemCombineWindow, ItemIdentifyWindow, ItemInheritWindow, ItemMultiReidentifyWindow,
             ItemCraftWindow, ItemMultiStrengthenResultWindow, ItemMultiStrengthenWindow, ItemOptionWindow,
             ItemRestoreWindow, ItemSelectDescWindow, ItemSelectWidget, ItemSlotAddWindow, ItemStrengthenResultEff,
             ItemStrengthenWindow, RuneCreateWindow, RuneUpgradeWindow>();
  // Likewise, ItemIdentifyConfirmWindow and ItemCraftResultWindow are in this group in spite of
  // their names. Cells of lists, such as ItemMultiReidentifyListItem, belong here too, next to the
  // grids and widgets.
  addComponents<ChanceRow, ItemIdentifyConfirmWindow, ItemMultiReidentifyListItem, CraftableGrid, CraftableWidget,
                CraftIconWidget, CraftNotifierWidget, CraftTabNotifierWidget, ItemCraftDataWidget,
                ItemCraftFilterElement, ItemCraftMaterial, ItemCraftNewNotifierWidget, ItemCraftResultWindow,
                ItemMultiStrengthenResultListItem, ItemSelectGrid, ItemSlotAddResultListItem, MaterialSelectGrid,
                RunePanelWidget, RuneSlotWidget>();
}

}  // namespace Kelvo
