#include "Kelvo/Classes.h"

#include "Kelvo/devtools/HUDFPS.h"
#include "Kelvo/devtools/TestSelectWindow.h"

namespace Kelvo {

void addDevtoolsClasses() {
  addComponentClasses({
      {&componentClass<HUDFPS>(), "misc/HUDFPS"},
      {&componentClass<TestSelectWindow>(), "ui/TestSelectWindow"},
      &componentClass<TestSelectWindow::Cell>(),
  });
}

}  // namespace Kelvo
