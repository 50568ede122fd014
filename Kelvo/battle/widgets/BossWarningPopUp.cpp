/*
 * Announces a boss by name with a sound and closes itself after closeDelay; DoClose ends the sound
 * that Show started.
 */
#include "Kelvo/battle/widgets/BossWarningPopUp.h"

#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BossWarningPopUp)

void BossWarningPopUp::Show(const RaceType& bossType) {
  // A second Show while the pop-up is open keeps the sound already playing and doesn't start
  // another over it.
  if (!sfxHandle_) sfxHandle_ = SoundPlayer::play("boss_warning");
  if (fmt) fmt->setParams({MonsterDescTool::BuildName(bossType)});
  DoShow();
  Close(closeDelay);
}

void BossWarningPopUp::DoClose() {
  // Clears the handle as it takes it, so the next Show can play the sound again.
  if (auto sound = std::exchange(sfxHandle_, nullptr)) sound->Stop(true);
  PopUpBase::DoClose();
}

void BossWarningPopUp::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.add<AvoidOverlap>();
  auto& panel = addPicture(node, "warning", {}, {380, 52}, HudLook::glass, look.round);
  pin(panel.node(), {0.5f, 1}, {0, -170});
  auto& text = addText(panel.node(), "text", {}, {360, 52}, look.large);
  text.colour = look.title;
  shrinkToFit(text);
  node.get<BossWarningPopUp>()->fmt = localize(text, "bosswarning", "comes");
}

}  // namespace Kelvo
