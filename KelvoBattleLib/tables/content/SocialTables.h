#pragma once
#include "KelvoBattleLib/tables/content/Nationality.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/PathList.h"

// Emotions for the chat, and nationalities that players can show.
namespace KelvoBattleLib {

// A chat emotion, which is either an animation of the character or an animated image.
struct EmotionData : CSVTableData {
  ENUM(Type, Ani, Emoticon);

  Text id;
  TexturePath icon;
  Type type{};
  Text ani;
  List<TexturePath> path;  // frames of the image
  float timePerFrame = 1;
  int w = 0, h = 0;
  FIELDS(id, icon, type, ani, pathList(path), timePerFrame, w, h)
};
class EmotionTable : public DataTable<EmotionData> {
 public:
  using Emotions = List<Ptr<const EmotionData>>;

  void OnPostLoadData(bool fromRawFiles) override;
  const Emotions& anis() const { return anis_; }
  const Emotions& emoticons() const { return emoticons_; }

 private:
  Emotions anis_ = empty, emoticons_ = empty;
};

struct NationData : CSVTableData {
  Nationality id{};
  TexturePath icon;
  Text localeType;
  List<int> serverIdxList;  // empty for all servers
  FIELDS(id, named("img", icon), localeType, serverIdxList)

  bool IsMatch(const Text& locale, int serverIdx) const;
};
class NationTable : public DataTable<NationData> {
 public:
  List<Nationality> GetNations() const { return getIds(); }
  Nationality FindNationality(const Text& locale, int serverIdx) const;
};

}  // namespace KelvoBattleLib
