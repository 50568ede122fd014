#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {

// Stores the paths of a list with archive, name and hash. A single texture or resource path is stored as text only.
//
//   FIELDS(tag, pathList(transitions))
template <class P>
struct PathList {
  List<P>& paths;
};
template <class P>
PathList<P> pathList(List<P>& paths) {
  return {paths};
}
void syncMember(ISynchronizer& s, PathList<TexturePath>& word);
void syncMember(ISynchronizer& s, PathList<ResourcePath>& word);

}  // namespace KelvoBattleLib
