/*
 * Handles the client side of a field battle that all participants win together. The initialization
 * registers the handlers for the server's messages and makes the UI that both of them update. The
 * hero's death leads to the popup for dungeons, and the final message closes the battle and leads
 * back to the field.
 */
#include "Kelvo/battle/modes/GlobalFieldBattleSceneParam.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/DamageRankingByNationWidget.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/GlobalFieldUI.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GlobalFieldBattleSceneParam)

Ptr<const GlobalFieldData> GlobalFieldBattleSceneParam::data() const { return getData<GlobalFieldData>(); }

void GlobalFieldBattleSceneParam::doInit() {
  addMsgHandler<GlobalField_Result>(*this, &GlobalFieldBattleSceneParam::OnGameResult);
  addMsgHandler<DamageRanking>(*this, &GlobalFieldBattleSceneParam::OnDamageRanking);
  m_ui = makeUI<GlobalFieldUI>();
}

// Covers a hero who is already dead when the mode starts; onMonsterDie handles the deaths that
// follow.
void GlobalFieldBattleSceneParam::doStart() { handleDeadHero(); }

void GlobalFieldBattleSceneParam::onMonsterDie(Monster& monster) {
  if (isHero(monster)) handleHeroDeath(MainUI::popups.dungeonDie);
}

void GlobalFieldBattleSceneParam::OnDamageRanking(DamageRanking& message) {
  // A ranking that arrives without a UI or widget is dropped.
  if (m_ui && m_ui->damageRankWidget) m_ui->damageRankWidget->Set(message.elems);
}

// All participants win.
void GlobalFieldBattleSceneParam::OnGameResult(GlobalField_Result&) {
  if (m_ui) m_ui->EndGame();
  Toast::ShowMsg(Toast::Key("globalfield.over"));
  // The return is passed on as a callback, so endBattle decides when it happens.
  endBattle(true, [] { FieldBattleSceneParam::GoBackToField({}); });
}

}  // namespace Kelvo
