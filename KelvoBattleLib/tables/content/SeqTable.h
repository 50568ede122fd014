#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace KelvoBattleLib {

ENUM(AniType, None, Move, Action);

// An animation of a unit, with its facial animation, sounds and effect.
struct Seq : Record {
  Text name;
  Text ani;
  bool preload = false;
  AniType aniType{};
  Text facialani;
  bool loop = false;
  bool clamp = false;  // stops at the last frame
  float playspeed = 1;
  SoundPath sound1;
  float soundDelay1 = 0;
  SoundPath sound2;
  float soundDelay2 = 0;
  SoundPath sound3;
  float soundDelay3 = 0;
  SoundPath sound4;
  float soundDelay4 = 0;
  Ref<EffectPath> effPath;
  FIELDS(name, ani, preload, aniType, facialani, loop, clamp, playspeed, sound1, soundDelay1, sound2, soundDelay2,
         sound3, soundDelay3, sound4, soundDelay4, effPath)
  COLUMNS(name, ani, facialani, preload, aniType, loop, clamp, playspeed, sound1, soundDelay1, sound2, soundDelay2,
          sound3, soundDelay3, sound4, soundDelay4)
};

// The animations of one kind of unit, by name.
struct SeqData : CSVTableDataMultiLine {
  RaceType raceType;
  Dict<Text, Ref<const Seq>> dic = empty;
  RaceType GetId() const { return raceType; }
  FIELDS(raceType, dic)
  COLUMNS(raceType, lines(dic, &Seq::name, Repeated::Last))
  void afterColumns() override;
};

class SeqTable : public DataTable<SeqData> {
 public:
  Ptr<const Dict<Text, Ref<const Seq>>> GetSeqs(RaceType racetype) const;
};

struct TexEntry : Record {
  TexturePath tex;
  float duration = 0;
  bool isNull() const { return tex.isAbsent(); }
  FIELDS(tex, duration)
};

// A facial animation: textures that are shown one after the other.
struct FacialAni : CSVTableData {
  Text group, name;
  List<Ref<const TexEntry>> texlist;
  Text GetId() const { return group + "." + name; }
  FIELDS(group, name, texlist)
  COLUMNS(required(group), name, upTo<3>(texlist))
};

}  // namespace KelvoBattleLib
