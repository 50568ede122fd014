#include "Kelvo/Classes.h"

#include "Kelvo/screens/arena/RankingWidget.h"

namespace Kelvo {

void addArenaClasses() {
  addComponentClasses({
      &componentClass<RankingWidget>(),
  });
}

}  // namespace Kelvo
