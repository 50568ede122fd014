#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"

namespace Kelvo {

// The mark of somebody who kills players.
class ChaoMarkWidget : public WidgetBase {
 public:
  Live<Image> sprite;
  bool setNative = true;  // as large as its picture
  FIELDS(sprite, setNative)

  void Set(ChaoticDefinition::ChaoGrade step);
  void setAlpha(float alpha);

 private:
  ChaoticDefinition::ChaoGrade m_step{};
};

}  // namespace Kelvo
