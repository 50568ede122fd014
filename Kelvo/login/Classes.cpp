#include "Kelvo/Classes.h"

#include "Kelvo/login/LoginMessageWindow.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/login/PatchWindow.h"

namespace Kelvo {

void addLoginClasses() {
  addComponentClasses({
      &componentClass<LogInWindow>(),
      &componentClass<LoginMessageWindow>(),
      &componentClass<LoginScene>(),
      &componentClass<PatchWindow>(),
  });
}

}  // namespace Kelvo
