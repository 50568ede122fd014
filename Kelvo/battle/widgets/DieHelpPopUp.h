#pragma once
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

// Pop-up after the death in an open field, with advice and the option to revive immediately. Sends only one request at
// a time, while the countdown continues.
class DieHelpPopUp : public DiePopUp {
 public:
  Live<Node> btnGotoSummon, btnGotoConsume, btnStartRevive, btnImmediateRevive;
  Live<Label> reviveCostUI;
  Live<Image> mainImg;
  Live<Label> mainTitle, helpInfoBody;
  int autoReviveTime = reviveTime;
  FIELDS(btnGotoSummon, btnGotoConsume, btnStartRevive, btnImmediateRevive, base<DiePopUp>(this), reviveCostUI, mainImg,
         mainTitle, helpInfoBody, autoReviveTime)
  void plain(Node& node);

  void Show() override;
  void OnRevive() override;
  void processGotoSummon();
  void processGotoConsume();
  void processImmediateRevive();
  void refreshDieHelp();

  void onWake() override;

 private:
  void onTimeOver() override;
  void onRefused() override;
  void restart() { SetRemainTime(autoReviveTime); }
  bool goToStore(StoreMenuCategory menu);
  void offerCrystals();
  bool immediateRevive_ = false, waitReviveReponse_ = false;
};

}  // namespace Kelvo
