#include "Kelvo/Classes.h"

#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/devtools/console/ConsoleMenu.h"
#include "Kelvo/devtools/console/ItemCheatPad.h"
#include "Kelvo/devtools/HUDFPS.h"
#include "Kelvo/devtools/TestSelectWindow.h"

namespace Kelvo {

void addDevtoolsClasses() {
  addComponentClasses({
      {&componentClass<Console>(), "misc/Console"},
      &componentClass<Console::Line>(),
      &componentClass<ConsoleMenu>(),
      {&componentClass<HUDFPS>(), "misc/HUDFPS"},
      &componentClass<ItemCheatPad>(),
      {&componentClass<TestSelectWindow>(), "ui/TestSelectWindow"},
      &componentClass<TestSelectWindow::Cell>(),
  });
}

}  // namespace Kelvo
