#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"

namespace Kelvo {

class LabelLocalFormat;
class SfxHandle;

// Shows the time until the hero's revival, and requests it at the end. Closes when the server starts the revival.
class DiePopUp : public PopUpBase, public IReceiveFilter {
 public:
  Live<LabelLocalFormat> formatter;  // shows the remaining seconds; without it, nothing is requested automatically
  FIELDS(formatter)
  void plain(Node& node);

  virtual void Show();
  void SetRemainTime(int sec);
  void stopTimer();
  virtual void OnRevive();

  void DoClose() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onDisable() override;

 protected:
  static Image& addPanel(Node& node, const Vector2& size);  // with an edge, to stand out from an open window
  static constexpr int reviveTime = 5;                      // seconds
  void startListening();                                    // starts the sound, and listens to the server's messages
  void request(bool crystalRevive, Callback<Revive::Result&> answered = {});
  virtual void onTimeOver() { OnRevive(); }
  virtual void onRefused() { SetRemainTime(reviveTime); }

 private:
  Routine countDown(int sec);
  void stopSound();
  Live<SfxHandle> dieLoopSfx_;
};

}  // namespace Kelvo
