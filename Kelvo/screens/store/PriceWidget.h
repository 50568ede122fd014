/*
 * Lets windows show a price with its picture without depending on the class that draws it.
 */
#pragma once
#include "Kelvo/ui/WidgetBase.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

// A price with its picture.
class PriceWidget : public WidgetBase {
 public:
  virtual void Set(const PriceInfo& price, int amount) = 0;
  virtual void Set(const StorePriceInfo& price, int amount) = 0;
};

}  // namespace Kelvo
