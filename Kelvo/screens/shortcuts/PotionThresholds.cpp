/*
 * Connects two sliders, which count in percent, with the potion rates in the team's options, which
 * go from 0 to 1. Moving a slider changes the options at once and notes the change; the server
 * hears of it when send is called.
 */
#include "Kelvo/screens/shortcuts/PotionThresholds.h"

#include <cmath>

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

static Ref<OptionSchema> options() {
  auto team = Session::getTeamInfo();
  return team ? team->options : nullptr;
}

void PotionThresholds::init(WidgetBase& owner, Live<OptionSlider> hp, Live<OptionSlider> mp) {
  hp_ = hp;
  mp_ = mp;
  auto listen = [&](Live<OptionSlider> slider, float OptionSchema::* field) {
    if (!slider) return;
    slider->setRange(0, 100);
    // Captures this, so the object must live as long as the sliders can call the listener. A value
    // of 35 is stored as 0.35.
    slider->onValueChanged.add(owner, [this, field](WidgetBase& self, int64_t value) {
      auto stored = options();
      float rate = float(value) * 0.01f;
      if (!stored || stored.get()->*field == rate) return;
      stored.get()->*field = rate;
      changed_ = true;
      self.Invalidate();
    });
  };
  listen(hp_, &OptionSchema::useHpPotionRate);
  listen(mp_, &OptionSchema::useMpPotionRate);
}

void PotionThresholds::reload() {
  auto stored = options();
  if (!stored) return;
  if (hp_) hp_->setValue(int64_t(std::ceil(stored->useHpPotionRate * 100.f)));
  if (mp_) mp_->setValue(int64_t(std::ceil(stored->useMpPotionRate * 100.f)));
}

void PotionThresholds::send() {
  // Resets the mark while reading it, so calling send again without a new change sends nothing.
  if (!std::exchange(changed_, false)) return;
  auto request = make<ChangeOption>();
  request->options = options();
  if (request->options) NetMsgExtension::RequestWithLock(request);
}

}  // namespace Kelvo
