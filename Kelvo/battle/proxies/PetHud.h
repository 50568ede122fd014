/*
 * Declares the HUD that PetProxy loads for its name and that HUDVisibleManager can show or hide
 * while it is subscribed.
 */
#pragma once
#include "engine/ui/Label.h"
#include "Kelvo/battle/hud/HudBase.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/battle/proxies/PetProxy.h"

namespace Kelvo {

// The name above a pet.
class PetHud : public HudBase<PetProxy>, public IVisibleHUD {
 public:
  Live<Label> tmp_name;
  FIELDS(tmp_name)
  void plain(Node& node);

  void init(PetProxy& owner) override;
  void destroy() override;
  void Invalidate() override;
  // Nothing to refresh, as the type below is fixed.
  void RefreshHudType() override {}
  HudTypeSub GetHudType() const override { return HudTypeSub::Other; }
  void SetVisible(bool visible) override { setShouldShow(visible); }
};

}  // namespace Kelvo
