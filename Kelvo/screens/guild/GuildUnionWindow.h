/*
 * Declares the page of guild unions that GuildWindow hosts. PopupUnionDestroy runs its action at
 * once, before it returns, without reading the other arguments.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct GuildUnionSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class GuildUnionWidget : public WidgetBase {
 public:
  void UnionDataClear() {}
};

class GuildUnionWindow : public WidgetWindow {
 public:
  Live<GuildUnionWidget> unionList;
  void InitTabs() {}
  void PopupUnionDestroy(uint64_t /*guildId*/, const Ref<GuildUnionSchema>& /*unionData*/, Callback<> action) {
    action();
  }
};

}  // namespace Kelvo
