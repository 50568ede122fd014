#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo::PlainParts {

// Adds a narrow avatar with only the photo, name and level.
inline AvatarWidget& addNarrowAvatar(Node& parent, std::string name) {
  auto& avatar = addPlain<AvatarWidget>(parent, std::move(name));
  destroyNow(avatar.guildMark->node());
  destroyNow(avatar.tmp_guildname->node());
  destroyNow(avatar.classWidget->node());
  return avatar;
}

}  // namespace Kelvo::PlainParts
