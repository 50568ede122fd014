#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"

namespace Kelvo {

// The grade icon of a player killer.
class ChaoMarkWidget : public WidgetBase {
 public:
  Live<Image> sprite;
  bool setNative = true;  // resizes the image to its sprite
  FIELDS(sprite, setNative)
  void plain(Node& node);

  void Set(ChaoticDefinition::ChaoGrade step);
  void setAlpha(float alpha);

 private:
  ChaoticDefinition::ChaoGrade m_step{};
};

}  // namespace Kelvo
