/*
 * Keeps the shared stack opened_ of open windows, and lets one of them at a time fill the single
 * InfoBar. Each window builds list_ from its flags once, so flags changed after the first DoShow()
 * have no effect.
 */
#include "Kelvo/ui/parts/OpenInfoBar.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OpenInfoBar)

void OpenInfoBar::DoShow() {
  if (list_.isAbsent()) {
    using enum InfoBarItem::ValueType;
    const std::pair<bool, InfoBarItem::ValueType> values[] = {
        {coin, Gold},
        {cash, Crystal},
        {skillpoint, SkillPoint},
        {jobpoint, JobPoint},
        {masterypoint, MasteryPoint},
        {warppoint, WarpPoint},
        {topaz, Topaz},
        {mileage, Mileage},
        {arenapoint, ArenaPoint},
        {skylight, SkyLight},
        {wrappingpoint, WrappingPaper},
    };
    list_ = empty;
    for (auto& [wanted, type] : values)
      if (wanted) list_.add(type);
  }
  InfoBar::SetActive(!list_.isEmpty());
  InfoBar::Set(list_);
  InfoBar::MoveTo(place);
}

void OpenInfoBar::onEnable() {
  DoShow();
  opened_.add(*this);
}

void OpenInfoBar::onDisable() {
  // Entries whose object is gone are dropped too, because last() is dereferenced below.
  opened_.removeIf([&](auto& one) { return !one || one == *this; });
  if (opened_.isEmpty())
    InfoBar::SetActive(false);
  else
    opened_.last()->DoShow();
}

}  // namespace Kelvo
