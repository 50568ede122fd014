#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"

// Localized texts of quests. If a row occurs twice, the later one is used.
namespace Kelvo {

// Lines that an NPC says while the player works on a task.
struct QuestChatBalloonData : CSVTableDataMultiLine {
  int questId = 0, taskIdx = 0;
  Text targetId;  // id of the NPC
  List<LocalStringSet> msgs = empty;
  FIELDS(questId, taskIdx, targetId, msgs)

  static int idOf(int questId, int taskIdx) { return questId * 100 + taskIdx; }
  int GetId() const { return idOf(questId, taskIdx); }
  bool isValid() const { return questId != 0; }
};
struct QuestChatBalloonTable : DataTable<QuestChatBalloonData>, ILocalTableBase {
  Ptr<const QuestChatBalloonData> Find(int questId, int taskIdx) const {
    return Get(QuestChatBalloonData::idOf(questId, taskIdx));
  }
  void SetFromRawData(const CSVTableData& csvData) override;
};

// Description of a quest in the journal.
struct QuestDescData : CSVTableDataMultiLine {
  int id = 0;
  LocalStringSet msg;
  FIELDS(id, msg)
};
struct QuestDescTable : DataTable<QuestDescData>, ILocalTableBase {
  void SetFromRawData(const CSVTableData& csvData) override;
};

}  // namespace Kelvo
