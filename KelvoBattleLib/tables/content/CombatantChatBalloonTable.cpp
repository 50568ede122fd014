#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

RECORDS(CombatantChatData)

namespace {

using Messages = List<Ref<const LocalStringSet>>;

bool canSay(const Ref<Amount>& chance, const Messages& messages) {
  return chance && chance->val != 0 && messages.any([](auto& message) { return !message->IsEmpty(); });
}

// Draws a random number for the chance even if the list is empty, but not if it is absent.
Text pick(const Ref<Amount>& chance, const Messages& messages, MersenneTwister& random, LanguageType nation) {
  if (messages.isAbsent()) return "";
  if (!(random.NextFloat() < (chance ? chance->val : 0)) || messages.isEmpty()) return "";
  return messages[random.Next(messages.size())]->GetMsg(supportedLanguage(nation));
}

}  // namespace

bool CombatantChatData::hasIdleProperty() const { return idleInterval != 0 && canSay(idleProb, idleMsgs); }
bool CombatantChatData::hasDieProperty() const { return canSay(dieProb, dieMsgs); }

Text CombatantChatData::pickIdleMsg(MersenneTwister& random, LanguageType nation) const {
  return pick(idleProb, idleMsgs, random, nation);
}
Text CombatantChatData::pickDieMsg(MersenneTwister& random, LanguageType nation) const {
  return pick(dieProb, dieMsgs, random, nation);
}

void CombatantChatBalloonTable::SetFromRawData(const CSVTableData& csvData) {
  auto row = make<CombatantChatData>(dynamic_cast<const CombatantChatData&>(csvData));
  for (auto* messages : {&row->idleMsgs, &row->dieMsgs})
    for (auto& message : *messages) {
      auto ours = make<LocalStringSet>(*message);  // a copy, since the tables of other languages use the same message
      ours->SetNation(supportedLanguage(nation));
      message = ours;
    }
  Remove(row->id);
  Add(std::move(row));
}

}  // namespace KelvoBattleLib
