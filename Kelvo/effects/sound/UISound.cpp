/*
 * Sends `soundid` to the sound player from whichever handler matches EventType, so one component
 * doesn't answer both events.
 */
#include "Kelvo/effects/sound/UISound.h"

#include "Kelvo/effects/sound/SoundPlayer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UISound)

void UISound::OnClick() {
  if (EventType == UIEventType::Click) SoundPlayer::play(soundid);
}

void UISound::onEnable() {
  if (EventType == UIEventType::Enable) SoundPlayer::play(soundid);
}

}  // namespace Kelvo
