#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ArenaBattleParam;
struct RewardInfo;
struct ShowDownSingleBattleParam;
struct ShowDownSingleTeamSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

ENUM(ArenaResult, Win, Lose, Draw);

// Who fights whom, before it begins.
class ArenaVSWindow : public WidgetWindow {
 public:
  using Param = Ref<ArenaBattleParam>;
};
class ShowDownSingleVSWindow : public WidgetWindow {
 public:
  using Param = Ref<ShowDownSingleBattleParam>;
};

// And how it ended. `onReturn` is for the field.
class ArenaResultWindow : public WidgetWindow {
 public:
  void Set(ArenaResult /*result*/, int /*oldRating*/, int /*newRating*/, Callback<> /*onReturn*/) {}
};
class ShowDownSingleResultWindow : public WidgetWindow {
 public:
  struct Result {
    bool victory = false;
    uint32_t position = 0;
    Ref<RewardInfo> reward;
    int getRating = 0;  // won in this battle
    int season = 0;
    Ref<ShowDownSingleTeamSchema> before, after;
  };
  void Set(const Result& /*result*/, Callback<> /*onReturn*/) {}
};

}  // namespace Kelvo
