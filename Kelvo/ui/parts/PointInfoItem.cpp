/*
 * Reads the amount of one currency and writes it to a label, with an icon and a name beside it.
 * Activation refreshes everything, while DoInvalidate() alone leaves the name as it is.
 */
#include "Kelvo/ui/parts/PointInfoItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PointInfoItem)

using ValueType = InfoBarItem::ValueType;

void PointInfoItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 24;
  setFixedLayout(node, {260, look.strip});
  icon = pin(addPicture(node, "icon", {}, {side, side}, {0, 0, 0, 0}), {0, 0.5f}, {look.gap, 0});
  // The text starts after the icon and a gap on either side of it.
  tmp_name = addLine(node, "name", {0, 0}, {1, 1}, side + 2 * look.gap);
  tmp_name->colour = look.faint;
  amount = addLine(node, "amount", {0, 0}, {1, 1}, 0, look.gap, TextSide::Right);
}

static TexturePath iconOf(ValueType type) {
  constexpr std::string_view names[] = {"coin",  "crystal",  "warppoint", "topaz", "mileage",
                                        "skill", "skilljob", "mastery",   "arena", "skylight"};
  // The names follow the numeric order of ValueType, so index 3 gives
  // "Icon/Point_sprite/topaz_nobg.png". Types from 10 upwards get an empty path.
  auto index = size_t(type);
  if (index >= std::size(names)) return {};
  return TexturePath(format("Icon/Point_sprite/{0}_nobg.png", names[index]));
}

int64_t PointInfoItem::getValue(ValueType type) {
  return type == ValueType::WrappingPaper ? 0 : InfoBarItem::getValue(type);
}

void PointInfoItem::DoInvalidate() {
  auto value = getValue(type);
  // The label is written only when the value changes. Starting from -1 makes sure that a first
  // amount of 0 is shown too.
  if (std::exchange(lastVal_, value) != value) GUIHelper::setLong(amount, value);
  if (icon) GUIHelper::setSprite(icon, iconOf(type));
}

void PointInfoItem::onEnable() {
  DoInvalidate();
  if (tmp_name) tmp_name->setText(LocalStringMgr::getString("pointnames", lower(toText(type))));
}

}  // namespace Kelvo
