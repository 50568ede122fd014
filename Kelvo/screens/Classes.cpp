/*
 * Registers component classes of the character, guild, item, option and shortcut screens with a
 * single call. The achievement classes aren't among them; their own source files name them in
 * RECORDS.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/characters/ChaoMarkWidget.h"
#include "Kelvo/screens/characters/NationWidget.h"
#include "Kelvo/screens/characters/SkillIconWidget.h"
#include "Kelvo/screens/guild/GuildMarkWidget.h"
#include "Kelvo/screens/items/GetItemPopUp.h"
#include "Kelvo/screens/items/ItemIconWidget.h"
#include "Kelvo/screens/options/OptionWindow.h"
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"

namespace Kelvo {

// A plain entry is the address of a class description, and a braced one adds the path of the
// template that belongs to a window. The list holds pointers rather than copies, so componentClass
// must return a reference to a lasting object. A new entry also needs the header of its class
// above.
void addScreenClasses() {
  addComponentClasses({
      &componentClass<ChaoMarkWidget>(),
      &componentClass<GetItemPopUp>(),
      &componentClass<GetItemPopupController>(),
      &componentClass<GuildMarkWidget>(),
      &componentClass<ItemIconWidget>(),
      &componentClass<NationWidget>(),
      &componentClass<OptionAccountWindow>(),
      &componentClass<OptionGameFuncWindow>(),
      &componentClass<OptionInfoWindow>(),
      &componentClass<OptionNationWindow>(),
      &componentClass<OptionNationWindowBtn>(),
      &componentClass<OptionRadio>(),
      &componentClass<OptionSlider>(),
      &componentClass<OptionSystemWindow>(),
      {&componentClass<OptionWindow>(), "ui/windows/OptionWindow.template"},
      &componentClass<ShortcutItemBtn>(),
      &componentClass<ShortcutItemBtnGroup>(),
      &componentClass<ShortcutItemWidget>(),
      &componentClass<ShortcutManageItem>(),
      &componentClass<ShortcutManageSlot>(),
      {&componentClass<ShortcutManageWindow>(), "ui/windows/ShortcutManageWindow.template"},
      &componentClass<SkillIconWidget>(),
  });
}

}  // namespace Kelvo
