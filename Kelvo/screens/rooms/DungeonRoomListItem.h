#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct DungeonRoomInfo;
}

namespace Kelvo {

class AvatarWidget;

// An open room in a list, with its leader.
class DungeonRoomListItem : public WidgetBase {
 public:
  Live<AvatarWidget> master;
  Live<Label> memberCount;
  FIELDS(master, memberCount)
  void plain(Node& node);

  using Room = Ref<const DungeonRoomInfo>;
  void Set(const Room& room, Callback<const Room&> onClick);
  void DoInvalidate() override;
  void onWake() override;

 private:
  Room info_;
  Callback<const Room&> callback_;
};

}  // namespace Kelvo
