#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"

namespace Kelvo {

class LabelLocalFormat;
class SfxHandle;

// Tells a dead hero when he gets up again, and asks for it then. The server's answer closes it.
class DiePopUp : public PopUpBase, public IReceiveFilter {
 public:
  Live<LabelLocalFormat> formatter;  // the seconds left; without it the pop-up asks for nothing by itself
  FIELDS(formatter)
  static void plain(Node& node);

  virtual void Show();
  void SetRemainTime(int sec);
  void stopTimer();
  virtual void OnRevive();

  void DoClose() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onDisable() override;

 protected:
  static constexpr int reviveTime = 5;  // seconds
  void beginToMourn();                  // the sound, and an ear for the server
  void request(bool crystalRevive, Callback<Revive::Result&> answered = {});
  virtual void onTimeOver() { OnRevive(); }
  virtual void onRefused() { SetRemainTime(reviveTime); }

 private:
  Routine countDown(int sec);
  void stopSound();
  Live<SfxHandle> dieLoopSfx_;
};

}  // namespace Kelvo
