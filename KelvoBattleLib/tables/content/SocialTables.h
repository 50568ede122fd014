#pragma once
#include "KelvoBattleLib/tables/content/Nationality.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/PathList.h"

// Emotions of the chat, and the nations that players may show.
namespace KelvoBattleLib {

// An animation or a moving picture for the chat.
struct EmotionData : CSVTableData {
  ENUM(Type, Ani, Emoticon);

  Text id;
  TexturePath icon;
  Type type{};
  Text ani;
  List<TexturePath> path;  // the frames of a picture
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
  List<int> serverIdxList;  // empty for all
  FIELDS(id, named("img", icon), localeType, serverIdxList)

  bool IsMatch(const Text& locale, int serverIdx) const;
};
class NationTable : public DataTable<NationData> {
 public:
  List<Nationality> GetNations() const { return getIds(); }
  Nationality FindNationality(const Text& locale, int serverIdx) const;
};

}  // namespace KelvoBattleLib
