#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

ENUM(SoundCategory, Bgm, Sfx);

struct SoundData : CSVTableData {
  Text id;
  SoundCategory category = SoundCategory::Sfx;
  SoundPath path;
  float delay = 0;
  float volume = 0;
  bool checkplaycount = false;  // no more than `count` of it at once
  int count = 0;
  FIELDS(id, category, path, delay, volume, checkplaycount, count)
};
struct SoundTable : DataTable<SoundData> {};

// Volume of a voice; every line counts.
struct VoiceClipVolumeData : CSVTableData {
  Text id = "";
  int clipVolume = 0;
  bool isValid() const { return true; }
  FIELDS(id, clipVolume)
};
struct VoiceClipVolumeTable : DataTable<VoiceClipVolumeData> {};

}  // namespace KelvoBattleLib
