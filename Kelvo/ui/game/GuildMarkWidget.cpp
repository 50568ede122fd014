#include "Kelvo/ui/game/GuildMarkWidget.h"

#include "engine/ui/Image.h"
#include "Kelvo/ui/game/PlainParts.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildMarkWidget)

// As large as whoever holds it says.
void GuildMarkWidget::plain(Node& node) {
  PlainParts::standFree(node, Vector2::one * look.icon);
  auto& mark = *node.get<GuildMarkWidget>();
  mark.sprite = PlainParts::addPlate(node, "sprite", look.field);
  mark.setNative = false;
}

void GuildMarkWidget::Set(uint64_t, uint64_t mark) {
  if (!sprite) return;
  sprite->setEnabled(mark <= CustomMarkIdx);  // nobody brings photos yet
  if (mark > CustomMarkIdx) return;
  TexturePath picture(format("Icon/Guild_sprite/icon_guild_{0:00}.png", mark));
  if (GUIHelper::setSprite(sprite, picture) && setNative) sprite->setNativeSize();
}

void GuildMarkWidget::setAlpha(float alpha) { GUIHelper::setAlpha(sprite, alpha); }

}  // namespace Kelvo
