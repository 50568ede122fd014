#pragma once
#include "Kelvo/screens/store/StorePanel.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Store for guild members, with goods depending on the guild's level.
class GuildStoreWidget : public WidgetWindow {
 public:
  Live<StorePanel> storePanel;
  FIELDS(base<WidgetWindow>(this), storePanel)
  void plain(Node& node);

  void DoInvalidate() override;
  void onWake() override;

 protected:
  virtual StorePanel::Goods goods() const;
};

// Store for members of a guild that owns a castle.
class GuildCastleStoreWidget : public GuildStoreWidget {
 public:
  FIELDS(base<GuildStoreWidget>(this))

 protected:
  StorePanel::Goods goods() const override;
};

}  // namespace Kelvo
