#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {

// A texture or resource is stored as its text alone, but in a list with all that was made of it:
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
