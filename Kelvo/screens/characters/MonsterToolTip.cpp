/*
 * Builds and fills a modal card about a monster. Three Show overloads find the character row and
 * the spawn row from a monster, a spawn id or a race, and pass them to the overload that takes
 * rows. That one stores the character row before anything else, because SetInfo and a later click
 * on the attributes read it, then fills in texts and rewards and opens the card last. The click
 * opens a second modal, linked to the card.
 */
#include "Kelvo/screens/characters/MonsterToolTip.h"

#include "engine/ui/Plain.h"
#include "Kelvo/screens/rewards/RewardItemProvider.h"
#include "Kelvo/ui/game/MonsterAttributeIcon.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/RewardWidgets.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MonsterToolTip)

using SceneHelper::setActive;

// A card in the centre: portrait and name on top, the rest below in full width.
void MonsterToolTip::plain(Node& node) {
  using namespace PlainParts;
  // The heights add up from top to bottom: 96 for the face, 64 for the text and 2 * 80 for two
  // rows of rewards make 320, plus two margins and four gaps. A part that grows must do so through
  // these constants, or the card no longer fits its content.
  constexpr float width = 440, face = 96, text = 64, thing = 80, spoils = 2 * thing + 3 * look.gap;
  constexpr float top = look.margin + face + look.gap, height = top + text + spoils + look.margin;
  coverScreen(node);
  auto& card = addPicture(node, "card", {}, {width, height}, look.panel, look.round);
  card.hitTarget = true;
  auto addLine = [&](const char* name, float left, float down, float high, float textSize) -> Live<Label> {
    return below(addText(card.node(), name, textSize, TextSide::Left), down, high, {left, look.margin});
  };
  constexpr float beside = look.margin + face + look.margin;
  auto& picture = addPicture(card.node(), "icon", {}, {face, face}, look.field);
  pin(picture.node(), {0, 1}, {look.margin, -look.margin});
  icon = picture;
  tmp_name = addLine("tmp_name", beside, look.margin, 32, look.large);
  tmp_name->colour = look.title;
  lv = addLine("lv", beside, look.margin + 32, 24, look.small);
  monsterAttributeIcon = addPlain<MonsterAttributeIcon>(card.node(), "attributes");
  auto& row = monsterAttributeIcon->node();
  row.add<Image>().bare = {0, 0, 0, 0};  // makes the row receive touches
  // Name, level and attributes stack beside the portrait. Counted from the margin, they take 0 to
  // 32, 32 to 56 and 62 to 94, which stays within the 96 of the face.
  below(row, look.margin + 62, 32, {beside, look.margin});
  desc = addLine("desc", look.margin, top, text, look.small);
  desc->setWraps(true);
  auto& rewards = addPart(card.node(), "spoils", {}, {});
  below(rewards, top + text, spoils, Vector2::one * look.margin);
  rewardsObj = rewards;
  rewardGrid = addPlainGrid(rewards, "grid", Vector2::one * thing);
  Rect::of(rewardGrid->scroll->node()).fill();
  attributeDetail = addPlain<MonsterAttributeDetailWidget>(node, "kinds");
  auto& kinds = attributeDetail->node();
  // High enough for all three attributes.
  attributeDetail->grid->scroll->node().add<LayoutSize>().setMin({-1, 250});
  kinds.get<Image>()->bare = look.panel;
  // Both nodes start hidden, the attribute panel until its icon is clicked and the whole tooltip
  // until a Show.
  kinds.setActive(false);
  node.setActive(false);
}

void MonsterToolTip::onWake() {
  if (monsterAttributeIcon)
    GUIHelper::AddButtonHandler(Live<Node>(monsterAttributeIcon->node()), *this, &MonsterToolTip::OnShowAttribute);
}

// --- showing

void MonsterToolTip::Show(const Monster& who, Live<Node> linked) {
  auto& info = *who.info();
  // Uses the monster's own level, where the lookups by id and race take the level of the spawn
  // row. A missing spawn row is allowed here and just means that there are no rewards to list.
  if (auto chr = Data::row<ChrTable>(info.raceType))
    Show(*chr, Data::row<SpawnInfoTable>(info.spawnInfoId), who.Level(), linked);
}

void MonsterToolTip::Show(const Text& spawnInfoId, Live<Node> linked) {
  auto spawn = Data::row<SpawnInfoTable>(spawnInfoId);
  // The spawn row supplies both race and level, so an unknown id ends here without opening
  // anything.
  if (auto chr = spawn ? Data::row<ChrTable>(spawn->race) : nullptr) Show(*chr, spawn, spawn->level, linked);
}

void MonsterToolTip::Show(RaceType race, Live<Node> linked) {
  // A race without a spawn entry gets no tooltip even if it has a character row, as its level
  // would be unknown.
  auto spawn = Data::table<SpawnInfoTable>()->find(race);
  if (auto chr = spawn ? Data::row<ChrTable>(race) : nullptr) Show(*chr, spawn, spawn->level, linked);
}

void MonsterToolTip::Show(const ChrData& chr, Ptr<const SpawnInfoData> spawn, int level, Live<Node> linked) {
  // The panel may still be open with the attributes of the previous monster.
  setActive(attributeDetail, false);
  chr_ = &chr;
  SetInfo(level);
  if (spawn)
    SetRewards(spawn->rewardIds, {spawn->rewardIdByRank, spawn->rewardIdByDice});
  else
    SetRewards(empty, empty);
  if (monsterAttributeIcon) monsterAttributeIcon->Set(chr);
  MainUI::showModal(node(), linked);
}

// --- content

void MonsterToolTip::SetInfo(int level) {
  GUIHelper::setSprite(icon, chr_->model().chricon);
  if (tmp_name) tmp_name->setText(MonsterDescTool::BuildName(chr_->id));
  // A negative level, such as -1, means that none is known and hides the line.
  setActive(lv, level >= 0);
  GUIHelper::setLevel(lv, level);
  if (desc) desc->setText(MonsterDescTool::BuildDesc(chr_->id));
}

void MonsterToolTip::SetRewards(const List<Text>& rewardIds, const List<Text>& more) {
  // Made once and kept, so later monsters just replace its contents.
  if (!provider_) provider_ = make<RewardItemProvider>();
  provider_->Set(rewardIds, more);
  setActive(rewardsObj, provider_->count() > 0);
  if (!rewardGrid) return;
  rewardGrid->needCell<RewardWidget_Item>();
  rewardGrid->SetData(provider_);
  // Back to the start, since the player may have scrolled through the drops of the monster before.
  rewardGrid->setPos(0);
}

void MonsterToolTip::OnShowAttribute() {
  // There is no character row until the first Show.
  if (!attributeDetail || !chr_) return;
  attributeDetail->Set(*chr_);
  MainUI::showModal(attributeDetail->node(), node());
}

}  // namespace Kelvo
