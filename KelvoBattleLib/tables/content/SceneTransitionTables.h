#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/PathList.h"

// The loading screens of each scene, with their pictures and texts.
namespace KelvoBattleLib {

// Either a template of the scene itself, or the tag of a common set of templates.
struct TransitionPath : Record {
  Text tag = "";
  ResourcePath path;
  float prob = 0;
  FIELDS(tag, path, prob)

  bool isCommonLoad() const { return !tag.isEmpty(); }
};

struct SceneTransitionData : CSVTableData {
  Text sceneName;
  List<Ref<const TransitionPath>> transition;
  List<Text> descs;
  Text GetId() const { return sceneName; }
  FIELDS(sceneName, transition, descs)
  COLUMNS(sceneName, upTo<2>(transition), descs)

  ResourcePath getRandomOne(bool& commonMode) const;
  Text getRandomDesc() const;
};
struct SceneTransitionTable : DataTable<SceneTransitionData> {
  void OnPostLoadData(bool) override {}
};

struct SceneTransitionCommonData : CSVTableDataMultiLine {
  Text tag;
  List<ResourcePath> transitions = empty;
  Text GetId() const { return tag; }
  FIELDS(tag, pathList(transitions))

  ResourcePath getRandomOne() const;
};
struct SceneTransitionCommonTable : DataTable<SceneTransitionCommonData> {
  void OnPostLoadData(bool) override {}
};

}  // namespace KelvoBattleLib
