#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/Nationality.h"

namespace engine {
class Image;
}

namespace Kelvo {

// The flag of a nation; none for one without a row.
class NationWidget : public WidgetBase {
 public:
  Live<Image> img;
  FIELDS(img)

  void Set(Nationality nation);
};

}  // namespace Kelvo
