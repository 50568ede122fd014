#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// How long the ticket still lasts.
class DungeonTicketTimerWidget : public WidgetBase {
 public:
  ContentType contentType{};
  bool isExiting = false;
  void UpdateMoreTimeItemCount() {}
  void UpdateElapsedSec(uint32_t /*startUsec*/, uint32_t /*endUsec*/) {}
};

}  // namespace Kelvo
