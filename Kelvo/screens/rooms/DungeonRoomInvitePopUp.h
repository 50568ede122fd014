#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class DungeonRoomInvitePopUp : public PopUpBase {
 public:
  void Show(const Text& /*dungeonId*/, uint64_t /*roomId*/, int /*difficulty*/,
            const Ref<AvatarGuildSchema>& /*invitor*/) {}
};

}  // namespace Kelvo
