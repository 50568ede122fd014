/*
 * Lists the normal dungeons, shows the details of the selected one and asks the server to start
 * it. The details hang on selected_, which Show(), OnSelect() and SelectField() set and
 * DoInvalidate() turns into names, levels, ticket state and rewards. Buying tickets goes through
 * BuyTickets, with a redraw as its callback.
 */
#include "Kelvo/screens/dungeons/NormalDungeonWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/screens/dungeons/BuyTickets.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/text/UILabel.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(NormalDungeonStage, NormalDungeonWindow)

static constexpr auto content = ContentType::Battle_NormalDungeon;

void NormalDungeonStage::plain(Node& node) {
  auto row = DungeonStages::plainRow(node);
  tmp_title = row.name;
  tmp_limitTime = row.right;
  // Gives the label the text that Set() later fills with the number of tickets left.
  PlainParts::localize(*row.right, "NormalDungeonWindow", "entries");
  img = row.picture;
  selected = row.selected;
  pkMode = PlainParts::pin(HudLook::addIcon(img->node(), "pk", {}, 26), {1, 1}, {4, 4}).node();
}

void NormalDungeonStage::Set(const NormalDungeonData& data, bool isSelected) {
  DungeonStages::showPicture(data, tmp_title, img);
  // Without a team the label keeps its text. Otherwise it shows what the team has left for this
  // type of content on the current game day.
  if (auto team = Session::getTeamInfo())
    GUIHelper::setFormat(tmp_limitTime, {team->GetTicketRemain(data.GetContentType(), TimeUtil::getGameDay())});
  SceneHelper::setActive(pkMode, data.isPKArea());
  SceneHelper::setActive(selected, isSelected);
}

void NormalDungeonWindow::plain(Node& node) {
  BattleWindow::plain(node);
  tmp_title = addPlain<Label>(node, "title");
  remainTime = addPlain<Label>(node, "open_time");
  hours = remainTime->node();
  limitTime = addPlain<Label>(node, "ticket_count");
  tmp_remain_moreTimeItem = addPlain<Label>(node, "purchase_count");
  recommendedLevel = addPlain<Label>(node, "recommended_level");
  tmp_reqLv = addPlain<Label>(node, "required_level").node().add<UILabel>();
  disableColor = {1, 0.55f, 0.5f, 1};
  btnMoreTime = addPlain<Button>(node, "Btn_MoreTickets");
  m_viewReward = addPlain<Button>(node, "Btn_Rewards");
  skipPlainFields(node, {"Btn_RewardInfo", "title"});
}

void NormalDungeonWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Start, *this, &NormalDungeonWindow::OnStart);
  GUIHelper::AddButtonHandler(btnMoreTime, *this, [](NormalDungeonWindow& self) {
    BuyTickets::confirmAndBuy(content, Callback<>(self, &NormalDungeonWindow::InvalidateNow));
  });
  GUIHelper::AddButtonHandler(m_viewReward, *this, &NormalDungeonWindow::OnViewReward);
}

void NormalDungeonWindow::Show(bool show) {
  if (show) {
    auto& dungeons = Data::table<FieldTable>()->normalDungeons;
    auto remembered = ClientSaveData::NormalDungeonSelected.get();
    // A remembered id decides at each opening, even over a current selection. Without one, an
    // earlier selection, such as from SelectField(), is kept.
    if (!selected_ || !remembered.isEmpty())
      selected_ = DungeonStages::rememberedOrFirst<NormalDungeonData>(remembered, dungeons);
    DungeonStages::fill<NormalDungeonStage>(*this, stageList, dungeons);
    if (auto guide = GameGuideMgr::Instance) guide->judgeGameGuide_EtcAction(GameGuideType::Party, false);
    if (rewardInfo) rewardInfo->Show(false);
  }
  BattleWindow::Show(show);
}

void NormalDungeonWindow::OnSelect(Ptr<const NormalDungeonData> data) {
  selected_ = data;
  ClientSaveData::NormalDungeonSelected.set(data->id);
  Invalidate();
}

// Unlike OnSelect(), this doesn't save the choice, and it redraws at once. A field that isn't a
// normal dungeon changes nothing.
void NormalDungeonWindow::SelectField(Ptr<const FieldData> data) {
  auto dungeon = DungeonStages::as<NormalDungeonData>(data);
  if (!dungeon) return;
  selected_ = dungeon;
  InvalidateNow();
}

// 0 stands for no requirement, also if the field has no info. The value comes from reqGuildLevel,
// but DoInvalidate() compares it with the team's level.
static int requiredLevel(const Text& fieldId) {
  auto field = Data::row<FieldInfoTable>(fieldId);
  return field ? field->reqGuildLevel : 0;
}

void NormalDungeonWindow::DoInvalidate() {
  if (!selected_) return;
  if (stageList) stageList->Refresh(true);
  auto team = Session::getTeamInfo();
  for (auto& label : {title, tmp_title})
    if (label) label->setText(FieldDescTool::buildFieldName(selected_->id));
  if (recommendedLevel) recommendedLevel->setText(levelText(selected_->recommendedLevel));
  if (auto parameters = Data::table<GameParameters>())
    GUIHelper::setFormat(maxMemberCount, {parameters->dungeonMaxMember});
  int level = requiredLevel(selected_->id);
  // With a limit of 20, a team at 19 sees "20" in disableColor, and a team at 20 sees it in
  // enableColor. Without a team the limit counts as not reached, even if it is 0.
  bool reached = team && team->level() >= level;
  if (tmp_reqLv) {
    UILabelUtil::SetText(tmp_reqLv, level < 1 ? Text("-") : Text(format("{0}", level)));
    if (auto text = tmp_reqLv->text()) text->colour = reached ? enableColor : disableColor;
  }
  setRule(selected_->id);
  // The status call stands first because it also gets the time and ticket labels, so it has to run
  // whatever the level is. The level matters for the button only if that call returns true.
  // Otherwise the button stays as the call left it.
  if (InvalidateContentStatus(content, selected_->id, remainTime, limitTime, {Btn_Start}) && !reached)
    GUIHelper::SetInteractable(Btn_Start, false, Toast::Key("NormalDungeonWindow", "toastreqlevel"));
  BuyTickets::ShowRemaining(tmp_remain_moreTimeItem, content);
  DungeonStages::refreshCharacterWindow();
  showRewards();
  BattleWindow::DoInvalidate();
}

void NormalDungeonWindow::OnStart() {
  if (!selected_ || ContentsLockManager::isBattleLocked(content)) return;
  auto request = make<NormalDungeon_StartBattle>();
  request->dungeonId = selected_->id;
  requestOnce(*this, request);  // the server then starts the battle, which changes the scene
}

void NormalDungeonWindow::OnViewReward() {
  if (rewardInfo) rewardInfo->Toggle();
  showRewards();
}

void NormalDungeonWindow::showRewards() {
  if (!selected_ || !rewardInfo) return;
  List<Text> rewards = empty;
  // Spawns without spawn info are skipped. The rewards of the others gather in one list, and the
  // panel is set even if that list stays empty.
  for (auto& spawn : selected_->spawns)
    if (auto info = spawn->spawnInfoData()) DungeonStages::addRewards(rewards, info->rewardIds);
  rewardInfo->Set(FieldDescTool::buildFieldName(selected_->id), rewards);
}

}  // namespace Kelvo
