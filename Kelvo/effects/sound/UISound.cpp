#include "Kelvo/effects/sound/UISound.h"

#include "Kelvo/effects/sound/SoundPlayer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UISound)

void UISound::OnClick() {
  if (EventType == UIEventType::Click && SoundPlayer::Instance) SoundPlayer::Instance->PlaySfx(soundid, false);
}

void UISound::onEnable() {
  if (EventType == UIEventType::Enable && SoundPlayer::Instance) SoundPlayer::Instance->PlaySfx(soundid, false);
}

}  // namespace Kelvo
