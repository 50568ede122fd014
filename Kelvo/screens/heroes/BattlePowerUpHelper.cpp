/*
 * Takes a snapshot of the hero's abilities on construction and compares it with the current ones
 * on destruction. The snapshot stays null for a cosmetic change, without a team or after an error,
 * and then nothing is shown.
 */
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

template <class Compare>
static void guarded(Compare compare) {
  try {
    compare();
  } catch (...) {
    Logger::error("Can't calculate the combat power: " + messageOf(std::current_exception()));
  }
}

BattlePowerUpHelper::BattlePowerUpHelper(bool isCosmetic) {
  auto team = isCosmetic ? nullptr : Session::getTeamInfo();
  // Copies the hero, since the change may affect the items that he wears.
  if (team) guarded([&] { ctxBefore_ = std::make_unique<MonsterAbilityContext>(clone(team->CreateHero(nullptr))); });
}

BattlePowerUpHelper::~BattlePowerUpHelper() {
  // An exception that left a destructor would end the program, so show() runs guarded.
  if (ctxBefore_) guarded([this] { show(); });
}

void BattlePowerUpHelper::show() const {
  auto after = Session::GetAbilityContext();
  if (after && BattlePowerUpPopUp::instance) BattlePowerUpPopUp::instance->Show(*ctxBefore_, *after);
}

}  // namespace Kelvo
