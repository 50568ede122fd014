#include "Kelvo/ui/parts/PointInfoItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PointInfoItem)

using ValueType = InfoBarItem::ValueType;

static TexturePath iconOf(ValueType type) {
  constexpr std::string_view names[] = {"coin",  "crystal",  "warppoint", "topaz", "mileage",
                                        "skill", "skilljob", "mastery",   "arena", "skylight"};
  auto index = size_t(type);
  if (index >= std::size(names)) return {};
  return TexturePath(format("Icon/Point_sprite/{0}_nobg.png", names[index]));
}

int64_t PointInfoItem::getValue(ValueType type) {
  return type == ValueType::WrappingPaper ? 0 : InfoBarItem::getValue(type);
}

void PointInfoItem::DoInvalidate() {
  auto value = getValue(type);
  if (std::exchange(lastVal_, value) != value) GUIHelper::setLong(amount, value);
  if (icon) GUIHelper::setSprite(icon, iconOf(type));
}

void PointInfoItem::onEnable() {
  DoInvalidate();
  if (tmp_name) tmp_name->setText(LocalStringMgr::getString("pointnames", lower(toText(type))));
}

}  // namespace Kelvo
