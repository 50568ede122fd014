/*
 * Splits the name of an effect into path and key at the first '#', and copies the data that
 * decides how it appears. The views returned point into the name, so they must not outlive it or a
 * change to it.
 */
#include "Kelvo/effects/EffectData.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SoundPathUnit, EffectData)

std::string_view EffectData::path() const {
  auto mark = name.view().find('#');
  return mark == std::string_view::npos ? "" : name.view().substr(0, mark);
}
std::string_view EffectData::key() const {
  auto mark = name.view().find('#');
  return mark == std::string_view::npos ? "" : name.view().substr(mark + 1);
}

Text EffectData::GetAttachToLower() const { return attachto.isEmpty() ? attachto : Text(lower(attachto)); }

Ref<EffectData> EffectData::Clone() const {
  // The name isn't copied either, so path() and key() of the copy are empty.
  auto copy = make<EffectData>();
  copy->eff = eff;
  copy->delay = delay;
  copy->interval = interval;
  copy->count = count;
  copy->lifetime = lifetime;
  copy->ground = ground;
  copy->attachto = attachto;
  copy->pos = pos;
  copy->rot = rot;
  copy->scale = scale;
  copy->scaleAppliedByParent = scaleAppliedByParent;
  copy->scaleAppliedByChrSize = scaleAppliedByChrSize;
  copy->shouldBeDestroyed = shouldBeDestroyed;
  copy->useFadeOut = useFadeOut;
  copy->fadeOutSeconds = fadeOutSeconds;
  return copy;
}

}  // namespace Kelvo
