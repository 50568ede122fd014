#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class StorePanel;

// What members can buy, by the level of their guild.
class GuildStoreWidget : public WidgetWindow {
 public:
  Live<StorePanel> storePanel;
  FIELDS(base<WidgetWindow>(this), storePanel)
  static void plain(Node& node);

  void DoInvalidate() override;
  void onWake() override;
};

}  // namespace Kelvo
