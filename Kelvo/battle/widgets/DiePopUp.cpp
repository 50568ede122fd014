/*
 * Counts down the seconds after the hero's death and then asks the server for a revival. Show()
 * starts the sound, the message filter and the countdown, which ends in onTimeOver() and so in
 * request(). The pop-up stays open after the request: OnMsg() closes it once the server announces
 * the revival, and a refusal starts the countdown again. Closing stops the countdown, and
 * onDisable() ends the sound and the filter.
 */
#include "Kelvo/battle/widgets/DiePopUp.h"

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DiePopUp)

void DiePopUp::Show() {
  startListening();
  DoShow();
  if (formatter) SetRemainTime(reviveTime);
}

void DiePopUp::startListening() {
  // A second Show() would otherwise overwrite the handle of a loop that is still playing, and
  // nothing could stop that loop.
  stopSound();
  dieLoopSfx_ = SoundPlayer::play("field_char_die_ambiance", true);
  if (auto client = GameClient::Instance()) client->addReceiveFilter(this);
}

void DiePopUp::onDisable() {
  stopSound();
  if (auto client = GameClient::Instance()) client->removeReceiveFilter(this);
}

void DiePopUp::stopSound() {
  if (dieLoopSfx_) dieLoopSfx_->Stop(true);
  dieLoopSfx_ = nullptr;
}

// --- countdown

void DiePopUp::SetRemainTime(int sec) {
  // Two countdowns at once would both write to the label and both end in a request.
  stopAll();
  SceneHelper::setActive(formatter, true);
  start(countDown(sec));
}

void DiePopUp::stopTimer() {
  SceneHelper::setActive(formatter, false);
  stopAll();
}

static bool isGameOver() {
  auto battle = WorldProxy::instance ? WorldProxy::instance->simul() : nullptr;
  return battle && battle->isGameOver();
}

Routine DiePopUp::countDown(int sec) {
  // With 5, the label shows 5, 4, 3, 2 and 1 for a second each, and then onTimeOver() runs. With 0
  // or less it runs at once.
  for (; sec > 0; --sec) {
    if (formatter) formatter->setParams({sec});
    if (isGameOver()) {
      Close();
      co_return;
    }
    co_await seconds(1);
  }
  onTimeOver();
}

void DiePopUp::DoClose() {
  stopTimer();
  PopUpBase::DoClose();
}

// --- requesting the revival

void DiePopUp::OnRevive() { request(false); }

// The callback uses a weak reference, so that a missing reply doesn't keep the pop-up in memory.
void DiePopUp::request(bool crystalRevive, Callback<Revive::Result&> answered) {
  stopSound();
  auto message = make<Revive>();
  message->crystalRevive = crystalRevive;
  ErrorCallback refused = [self = Live<DiePopUp>(*this)](const ReqError&) {
    // A refusal can also arrive after the pop-up has closed, and must not start a new countdown
    // then.
    if (self && self->isActive()) self->onRefused();
  };
  if (crystalRevive)  // a double tap on "Yes" must not press the buttons behind the question
    NetMsgExtension::RequestWithLock(message, std::move(answered), std::move(refused));
  else
    NetMsgExtension::Request(message, std::move(answered), std::move(refused));
}

void DiePopUp::OnMsg(const Ref<NetMsgResult>& message) {
  // The code is compared before the cast, as the filter also receives messages of other types.
  auto revival = message->typeCode() == Revive::StartNotify::Code ? message.as<Revive::StartNotify>() : nullptr;
  if (revival && revival->monsterUid == Session::teamId()) Close();
}

// --- plain template

Image& DiePopUp::addPanel(Node& node, const Vector2& size) {
  using namespace PlainParts;
  // The edge extends beyond the panel by one gap on each side. Its corner radius is larger by the
  // same gap, which keeps the border equally wide around the corners.
  addPicture(node, "edge", {}, size + Vector2::one * 2 * look.gap, look.dim, 2 * look.round + look.gap);
  return addPicture(node, "panel", {}, size, look.panel, 2 * look.round);
}

void DiePopUp::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {420, 120});
  pin(node, {0.5f, 0.5f}, {});
  auto& panel = addPanel(node, {420, 120});
  auto& title = addText(panel.node(), "title", {0, 24}, {400, 40}, look.large);
  title.colour = look.title;
  localize(title, "diepopup", "title");
  node.get<DiePopUp>()->formatter =
      localize(addText(panel.node(), "time", {0, -24}, {400, 32}, look.normal), "diepopup", "time");
}

}  // namespace Kelvo
