#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct DungeonRoomInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class DungeonRoomListItem : public WidgetBase {
 public:
  void Set(const Ref<DungeonRoomInfo>& /*room*/, Callback<const Ref<DungeonRoomInfo>&> /*onClick*/) {}
};

}  // namespace Kelvo
