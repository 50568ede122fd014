#pragma once
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"

namespace Kelvo {

struct NpcChatBalloonElement : Record {
  NpcChatType type = NpcChatType::None;
  LocalStringSet msg;
  Text seqid = "";
  SoundPath voiceFile;
  FIELDS(type, msg, seqid, voiceFile)
  bool isNull() const { return type == NpcChatType::None; }
};

// Lines that an NPC says in a field. In the table, the first line of a row contains up to five of them, and each
// further line one more.
struct NpcChatBalloonData : CSVTableDataMultiLine {
  Text id;
  List<Ref<NpcChatBalloonElement>> elems = empty;
  FIELDS(id, elems)

  Ref<NpcChatBalloonElement> first(NpcChatType type) const;
};

class NpcChatBalloonTable : public DataTable<NpcChatBalloonData>, public ILocalTableBase {
 public:
  // Keeps only the texts in the table's language. If a row occurs twice, the later one is used.
  void SetFromRawData(const CSVTableData& csvData) override;
};

}  // namespace Kelvo
