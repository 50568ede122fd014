/*
 * Shows one caption before a start tick and another after it, then switches its node off. Show
 * stores the tick and activates the node, and onFrame derives the captions from the game tick
 * alone, so a late call to Show still displays the right one.
 */
#include "Kelvo/battle/widgets/ReadyStart.h"

#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(ReadyStart)

void ReadyStart::Show(Ref<BattleSimulation> simul, int64_t startTick) {
  // Lets one call through and ignores the others until ReadyStartReset sets the flag again.
  if (!std::exchange(isFirst_, false)) return;
  simul_ = std::move(simul);
  startTick_ = startTick;
  SceneHelper::setActive(ready, false);
  SceneHelper::setActive(go, false);
  node().setActive(true);
  if (!sfxHandle_) sfxHandle_ = SoundPlayer::play("pvp_ready");
}

void ReadyStart::ReadyStartReset() {
  isFirst_ = true;
  if (sfxHandle_) sfxHandle_->Stop(true);
  sfxHandle_ = nullptr;
}

void ReadyStart::onFrame() {
  int64_t passed = GameTime::getGameTick() - startTick_;
  int64_t before = GameTime::secToTicks(readyDuration), after = GameTime::secToTicks(startDuration);
  // With the defaults, ready is visible from -2 to 0 seconds and go from 0 to 1.
  SceneHelper::setActive(ready, passed >= -before && passed < 0);
  SceneHelper::setActive(go, passed >= 0 && passed < after);
  // Without a simulation the node goes off at once, even if the time isn't over.
  if (simul_ && passed < after) return;
  simul_ = nullptr;
  node().setActive(false);
}

void ReadyStart::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {600, 120});
  pin(node, {0.5f, 0.5f}, {});
  auto caption = [&](const char* key) -> Live<Node> {
    auto& label = addText(node, key, {0, 140}, {600, 120}, 84);
    label.colour = look.title;
    localize(label, "readystart", key);
    return label.node();
  };
  node.get<ReadyStart>()->ready = caption("ready");
  node.get<ReadyStart>()->go = caption("start");
}

}  // namespace Kelvo
