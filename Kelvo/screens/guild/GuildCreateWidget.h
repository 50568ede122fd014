/*
 * Declares a panel of the guild window that keeps the number of the chosen mark next to its name
 * input, mark grid and price, and overrides the show, refresh and wake steps of its base.
 */
#pragma once
#include "Kelvo/screens/guild/GuildWindow.h"

namespace Kelvo {

class GuildMarkWidget;
class PriceWidget;
class SmartGrid;

// Panel for founding a guild, with its name, mark and price.
class GuildCreateWidget : public GuildWindow::GuildWidget {
 public:
  Live<Button> Btn_Create, Btn_Cancel;
  Live<TextInput> tmp_guildName;
  Live<SmartGrid> guildMarkGrid;
  Live<GuildMarkWidget> selMark;
  Live<PriceWidget> price;
  FIELDS(Btn_Create, Btn_Cancel, tmp_guildName, guildMarkGrid, selMark, price)
  void plain(Node& node);

  uint64_t selectedMark() const { return selectedMark_; }
  void onMarkClicked(uint64_t mark);
  void OnCreate();
  void OnClose();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  // Marks count from 1, so the first one is chosen before any click.
  uint64_t selectedMark_ = 1;
};

}  // namespace Kelvo
