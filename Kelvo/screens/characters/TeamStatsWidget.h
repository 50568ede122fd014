#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Battle power of a character, as one number.
class TeamStatsWidget : public Component {
 public:
  Live<Label> tmp_powerVal;
  FIELDS(tmp_powerVal)
  void Set(const Ref<Monster>& who);
};

// Portrait and level of a player.
class TeamIconWidget : public WidgetBase {
 public:
  Live<Image> sprite;
  Live<Label> tmp_level;
  FIELDS(sprite, tmp_level)
  void Set(const AvatarGuildSchema& avatar);
};

}  // namespace Kelvo
