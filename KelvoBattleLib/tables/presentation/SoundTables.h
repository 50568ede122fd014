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
  bool checkplaycount = false;  // plays the sound at most `count` times at once
  int count = 0;
  FIELDS(id, category, path, delay, volume, checkplaycount, count)
};
struct SoundTable : DataTable<SoundData> {};

// The volume of a voice clip. Each line is a row, even without an id.
struct VoiceClipVolumeData : CSVTableData {
  Text id = "";
  int clipVolume = 0;
  bool isValid() const { return true; }
  FIELDS(id, clipVolume)
};
struct VoiceClipVolumeTable : DataTable<VoiceClipVolumeData> {};

}  // namespace KelvoBattleLib
