#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace engine {
class Label;
}

namespace Kelvo {

// A price with its picture.
class PriceWidget : public WidgetBase {
 public:
  Live<Label> tmp_num;

  virtual void Set(RewardType priceType, int64_t price) = 0;
  virtual void Set(const PriceInfo& price, int amount) = 0;
  virtual void Set(const StorePriceInfo& price, int amount) = 0;
};

}  // namespace Kelvo
