#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

template <class Compare>
static void guarded(Compare compare) {
  try {
    compare();
  } catch (...) {
    Logger::error("battle power: " + messageOf(std::current_exception()));
  }
}

BattlePowerUpHelper::BattlePowerUpHelper(bool isCosmetic) {
  if (!isCosmetic && Session::instance) guarded([this] { ctxBefore_ = Session::instance->GetAbilityContext(); });
}

BattlePowerUpHelper::~BattlePowerUpHelper() {
  if (ctxBefore_) guarded([this] { show(); });
}

void BattlePowerUpHelper::show() const {
  auto after = Session::instance ? Session::instance->GetAbilityContext() : nullptr;
  if (after && BattlePowerUpPopUp::instance) BattlePowerUpPopUp::instance->Show(*ctxBefore_, *after);
}

}  // namespace Kelvo
