/*
 * Shows what a guild boss or dungeon costs in stones and how many the guild has.
 * GuildRaidStoneWidget::Set fills in the picture and the name, then passes the guild and the price
 * on to its GuildRaidStoneItem, which turns them into a number, a gauge and colours. Once the boss
 * is open, a caption takes the place of the price.
 */
#include "Kelvo/screens/guild/battles/GuildRaidStoneWidget.h"

#include <algorithm>

#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildRaidStoneItem, GuildRaidStoneWidget)

void GuildRaidStoneItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float height = 26;
  setFixedLayout(node, {look.column, height});
  auto& bar = addGauge(node, "stones", {}, {}, {0.25f, 0.17f, 0.06f, 1});
  Rect::of(bar.node()).fill();
  auto& back = bar.node().add<Image>();
  back.bare = look.field;
  back.hitTarget = false;
  gauge = bar;
  auto& caption = addText(bar.node(), "caption", look.small, TextSide::Left);
  caption.rect().fill({look.gap, 0});
  localize(caption, "GuildWindow", "stones");
  auto& number = addPart(bar.node(), "number", {}, {84, height - 6});
  pin(number, {1, 0.5f}, {-3, 0});
  missingGround = addPlate(number, "missing", look.text, look.round).node();
  tmp_num = addText(number, "text", look.small);
  skipPlainFields(node, {"icon"});
}

void GuildRaidStoneItem::Set(const DataStore::Guild& guild, int reqSkylight) {
  constexpr Colour enough{1, 0.6f, 0, 1}, missing{0.6f, 0, 0, 1};
  int stones = guild.info->skylight;
  // This one answer drives the number's colour, its backdrop and the grey icon, so the three
  // agree.
  bool isEnough = guild.hasSkylight(reqSkylight);
  if (tmp_num) {
    tmp_num->setText(format("{0}/{1}", stones, reqSkylight));
    tmp_num->colour = isEnough ? enough : missing;
  }
  // With 30 stones of 40 the gauge stands at 0.75; 50 of 40 would give 1.25 and is clamped to 1. A
  // price of 0 skips the division and shows a full gauge. The casts keep the division from being
  // done in integers.
  GUIHelper::setValue(gauge, reqSkylight > 0 ? std::clamp(float(stones) / float(reqSkylight), 0.f, 1.f) : 1);
  SceneHelper::setActive(missingGround, !isEnough);
  GUIHelper::setGrayScale(icon, !isEnough);
}

void GuildRaidStoneWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = plainHeight, line = 28;
  setFixedLayout(node, {look.column, side});
  // GuildSummonPage::plainPage hangs its summoning effects on this picture and doesn't check for
  // it, so it has to be set here.
  img = addPicture(node, "img", {}, {side, side}, look.field);
  pin(img->node(), {0, 0.5f}, {});
  constexpr Vector2 beside{side + look.gap, 0};
  skipPlainFields(node, {"tmp_name"});  // the page already shows the name
  // Starts at 8 + 28 = 36 and ends at 62 of the 72 high widget. The space above is where the page
  // puts its name label.
  stone = below(addPlain<GuildRaidStoneItem>(node, "stone"), 8 + line, 26, beside);
  // Takes the same place as the price, as Set shows just one of the two.
  auto& there = below(addText(node, "summoned", look.small, TextSide::Left), 8 + line, 26, beside);
  localize(there, "GuildWindow", "summoned");
  summoned = there.node();
}

void GuildRaidStoneWidget::Set(const DataStore::Guild& guild, const Text& fieldId, const Text& name, int reqSkylight,
                               bool activated) {
  SceneHelper::setActive(stone, !activated);
  SceneHelper::setActive(summoned, activated);
  if (auto pictures = Data::table<ImgTable>()) GUIHelper::setSprite(img, pictures->getFieldImg(fieldId));
  if (tmp_name) tmp_name->setText(name);
  if (stone) stone->Set(guild, reqSkylight);
}

}  // namespace Kelvo
