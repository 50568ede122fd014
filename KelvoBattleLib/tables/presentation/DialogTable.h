#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "KelvoBattleLib/tables/presentation/DialogType.h"

namespace KelvoBattleLib {

// A conversation of a story or a quest.
struct DialogData : CSVTableDataMultiLine {
  struct Step : Record {
    TexturePath talkerL;
    Text tag = "", talkerName = "";
    TexturePath talkerR;
    DialogType dialogType{};
    LocalStringSet msg;
    float time = 0;
    Text waitfor;                  // something on the screen; only in table lines
    Text btn = "", indicate = "";  // that the hero is to press or to look at
    bool fullscreen = false;
    bool reversehighlight = false;
    List<SoundPath> voicefiles = empty;
    bool isNull() const { return msg.IsEmpty(); }
    FIELDS(talkerL, tag, talkerName, talkerR, dialogType, msg, btn, indicate, fullscreen, reversehighlight, time,
           voicefiles)
  };

  Text id;
  List<Ref<const Step>> steps = empty;
  FIELDS(id, steps)

  int getVoiceFileCount() const;
  void SetNation(LanguageType nation);  // forgets the other languages
};

class DialogTable : public DataTable<DialogData>, public ILocalTableBase {
 public:
  bool isRightTopDialog(const Text& dlg) const;
  bool shouldWait(const List<Text>& dlgs) const;              // until they end: some do more than talk at the edge
  void SetFromRawData(const CSVTableData& csvData) override;  // a later dialog takes the place of an earlier one
};

}  // namespace KelvoBattleLib
