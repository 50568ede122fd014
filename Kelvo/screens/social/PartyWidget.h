#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// The party beside the fight, and in dungeons what their mode shows.
class PartyWidget : public WidgetBase {
 public:
  void SetDungeonWidget(Live<Node> /*widget*/) {}
  void ShowPartyExp(uint64_t /*memberUid*/, int64_t /*exp*/) {}
};

}  // namespace Kelvo
