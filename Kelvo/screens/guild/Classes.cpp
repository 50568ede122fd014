#include "Kelvo/Classes.h"

#include "Kelvo/screens/guild/GuildMarkWidget.h"

namespace Kelvo {

void addGuildClasses() {
  addComponentClasses({
      &componentClass<GuildMarkWidget>(),
  });
}

}  // namespace Kelvo
