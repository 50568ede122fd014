#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct GuildJoinStateSchema;
class Monster;
struct MonsterInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What there is to say about a character: level, power, abilities, skills, guild.
class CharacterDescWidget : public WidgetBase {
 public:
  void Set(const Ref<Monster>& /*who*/, const Ref<GuildJoinStateSchema>& /*guild*/) {}
  void Set(const Ref<MonsterInfo>& /*who*/, const Ref<GuildJoinStateSchema>& /*guild*/) {}
};

// It over a window.
class InfoWidget : public WidgetBase {
 public:
  void Set(const Ref<MonsterInfo>& /*who*/, const Ref<GuildJoinStateSchema>& /*guild*/, bool /*resetScroll*/) {}
};

}  // namespace Kelvo
