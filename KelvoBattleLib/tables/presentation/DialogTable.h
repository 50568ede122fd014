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
    Text waitfor;                  // node that must exist before the step is shown; not stored
    Text btn = "", indicate = "";  // the button that the player must press, and the node to highlight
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
  void SetNation(LanguageType nation);  // removes the texts of all other languages
};

class DialogTable : public DataTable<DialogData>, public ILocalTableBase {
 public:
  bool isRightTopDialog(const Text& dlg) const;
  bool shouldWait(const List<Text>& dlgs) const;              // false if all their steps are of type RightTop
  void SetFromRawData(const CSVTableData& csvData) override;  // replaces an earlier dialog with the same id
};

}  // namespace KelvoBattleLib
