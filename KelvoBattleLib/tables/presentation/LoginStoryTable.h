#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"

namespace KelvoBattleLib {

// A page of the story that players see while the game is loaded.
struct LoginStoryData : CSVTableDataMultiLine {
  int id = 0;
  ResourcePath templatePath;
  LocalStringSet msg;
  SoundPath voicefile;
  float voiceStartTime = 0;
  FIELDS(id, templatePath, msg, voicefile, voiceStartTime)
};

class LoginStoryTable : public DataTable<LoginStoryData>, public ILocalTableBase {
 public:
  void SetFromRawData(const CSVTableData& csvData) override;  // replaces an earlier page with the same id
};

}  // namespace KelvoBattleLib
