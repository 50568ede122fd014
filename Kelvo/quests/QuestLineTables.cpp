/*
 * Reads localized quest texts from table rows and keeps them in the language of their table. A new
 * row takes the place of an earlier one with the same id.
 */
#include "Kelvo/quests/QuestLineTables.h"

#include "KelvoBattleLib/tables/Cells.h"

namespace Kelvo {

RECORDS(QuestDescData)

// Each additional line contains one more text in the same columns.
void QuestChatBalloonData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& cells = Cells::of(s);
  SYNC(s, questId, taskIdx, targetId);
  if (s.reading()) msgs = empty;
  // Reading ends when nextLine() finds no further line, so it yields at least one message, even an
  // empty one; writing ends after the last message.
  for (int i = 0; s.reading() || i < msgs.size(); ++i) {
    if (i > 0) {
      if (!cells.nextLine()) return;
      cells.skip(2);
    }
    if (s.reading()) msgs.add({});
    s.sync(msgs[i]);
  }
}

void QuestChatBalloonTable::SetFromRawData(const CSVTableData& csvData) {
  auto row = make<QuestChatBalloonData>(dynamic_cast<const QuestChatBalloonData&>(csvData));
  for (auto& msg : row->msgs) msg.SetNation(supportedLanguage(nation));
  Remove(row->GetId());
  Add(std::move(row));
}

void QuestDescTable::SetFromRawData(const CSVTableData& csvData) {
  auto row = make<QuestDescData>(dynamic_cast<const QuestDescData&>(csvData));
  row->msg.SetNation(supportedLanguage(nation));
  Remove(row->id);
  Add(std::move(row));
}

}  // namespace Kelvo
