/*
 * Shows how a dungeon ended and leads the player back to the field. Set() stops the music, closes
 * the death pop-ups, chooses the texts for the outcome and the type of battle, and fills the grid
 * with the rewards. It also keeps the callback that OnReturn() passes on when either return button
 * is pressed. Outside of field battles, returning changes the scene; in the field, only the window
 * closes.
 */
#include "Kelvo/battle/widgets/DungeonResult.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardInfoUtil.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DungeonResult)

void DungeonResult::onWake() {
  for (auto& button : {Btn_ReturnSuccess, Btn_ReturnFailed})
    GUIHelper::AddButtonHandler(button, *this, &DungeonResult::OnReturn);
}

// Rewards of any other type leave the cell unchanged.
static void showReward(const RewardInfoUtil::Entry& entry, ItemIconWidget& icon) {
  // The type of the record decides how the cell is filled: experience and points become a number
  // with a type, materials and items are passed on whole.
  if (auto exp = entry.record.as<GainExpInfo>()) icon.SetPoint(RewardType::Exp, toInt(exp->gainExp));
  if (auto points = entry.record.as<PointElem>()) icon.SetPoint(points->type, points->point);
  if (auto material = entry.record.as<MaterialSchema>()) icon.Set(material);
  if (auto item = entry.record.as<ItemSchema>()) icon.Set(item);
}

void DungeonResult::Set(bool victory, bool rewardMailSent, Ref<RewardInfo> reward, Callback<> onReturnToField) {
  if (SoundPlayer::Instance) SoundPlayer::Instance->StopBgmAndAmbient();
  // A death pop-up whose countdown has already run out no longer checks whether the battle is
  // over, and would stay open on top of the result.
  if (auto ui = MainUI::instance)
    for (auto& popUp : {ui->popups.die, ui->popups.dungeonDie})
      if (popUp) popUp->Close();
  bool isGuildRaid = WorldProxy::getBattleType() == BattleType::GuildRaid;
  // A guild raid shows its own text in place of the title above the rewards.
  SceneHelper::setActive(rewardTitle, !isGuildRaid);
  SceneHelper::setActive(rewardGuildRaidText, isGuildRaid);
  auto name = FieldDescTool::buildFieldName(WorldProxy::getFieldId());
  for (auto& label : tmp_titleTexts)
    if (label) label->setText(name);
  SceneHelper::setActive(success, victory);
  SceneHelper::setActive(fail, !victory);
  onReturnToField_ = std::move(onReturnToField);
  SceneHelper::setActive(rewardMailSentObj, rewardMailSent);
  // The grid comes last, so that a template without one still shows everything else.
  if (!grid) return;
  grid->show<ItemIconWidget>(
      [reward] { return RewardInfoUtil::Count(reward); },
      [reward](int idx, ItemIconWidget& icon) { showReward(RewardInfoUtil::get(reward, idx), icon); });
}

void DungeonResult::OnReturn() {
  // In a field battle the player is already in the field, so there is nowhere to return to and the
  // stored callback isn't used.
  if (WorldProxy::getBattleType() == BattleType::Field)
    WidgetWindow::Close();
  else
    FieldBattleSceneParam::GoBackToField(onReturnToField_);
}

void DungeonResult::plain(Node& node) {
  node.name += "Window";  // the name gives it the plain look of a window
  showCloseBtn = false;
  skipPlainFields(node, {"Btn_ReturnFailed"});
  auto text = [&](const char* key, const Colour& colour, float size) -> Live<Node> {
    auto& label = PlainParts::addLocalizedText(node, "dungeonresult", key, size);
    label.colour = colour;
    label.node().add<LayoutSize>().setMin({1.5f * look.column, -1});  // takes up a whole row
    return label.node();
  };
  tmp_titleTexts = {Live<Label>(addPlain<Label>(node, "title"))};
  success = text("success", look.title, look.large);
  fail = text("fail", look.faint, look.large);
  rewardTitle = text("rewards", look.text, look.normal);
  rewardGuildRaidText = text("guildraid", look.text, look.normal);
  rewardMailSentObj = text("mailsent", look.faint, look.small);
  grid = addPlainLines<ItemIconWidget>(node, "things", {200, look.icon});
  // Placed inside the title of the rewards, so that Set() hides it along with the title in a guild
  // raid.
  auto& nothing = PlainParts::addLocalizedText(*rewardTitle, "arena", "noreward", look.normal);
  nothing.rect().fill();
  nothing.side = TextSide::Right;
  // The grid shows this node when there are no rewards.
  grid->nothing = nothing.node();
  // Lies outside the success and fail texts, so this one button serves both outcomes.
  Btn_ReturnSuccess = addPlain<Button>(node, "Btn_Return");
}

}  // namespace Kelvo
