#pragma once
#include "Kelvo/screens/guild/battles/GuildBattleRules.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class NumPad;
class OptionSlider;

// Input for a bid, in guild stones, for a place in the siege.
class GuildCastleBidWindow : public WidgetBase {
 public:
  Live<Label> tmp_ownSkylight;
  Live<OptionSlider> slider;
  Live<NumPad> numPad;
  Live<Button> Btn_Confirm, Btn_Close;
  FIELDS(tmp_ownSkylight, slider, numPad, Btn_Confirm, Btn_Close)
  void plain(Node& node);

  int newBid() const;
  void Set(const GuildBattleRules::CastleView& view);
  void OnValueChanged(int64_t value);  // called when the slider moves
  void OnConfirm();
  void DoInvalidate() override;
  void onWake() override;

 private:
  void onTyped(int64_t value);

  bool isTyping_ = false;
  Text castleId_ = "";
  int ownSkylight_ = 0, minBid_ = 0;  // the highest and the lowest possible bid
};

}  // namespace Kelvo
