/*
 * Lets the player found a guild by entering a name, choosing a mark and paying the price. Show()
 * resets the input, and a click on a mark stores it in selectedMark_ and redraws the page.
 * OnCreate() checks the input and the conditions, sends the request, and on success stores the new
 * join state before it opens the guild's page.
 */
#include "Kelvo/screens/guild/GuildCreateWidget.h"

#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/DataStoreHandlers.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/managing/GuildMarkChangeWidget.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Global.h"

namespace Kelvo {

RECORDS(GuildCreateWidget)

static const GuildParameters& rules() { return *Data::table<GameParameters>()->guildParameters; }

void GuildCreateWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "found";
  auto& head = addPart(node, "head", {}, {look.column, 64});
  head.add<FitContent>();
  selMark = addMark(head, 64);
  pin(selMark->node(), {0, 0.5f}, {});
  tmp_guildName = addPlain<TextInput>(head, "Name_of_your_guild");
  // The input begins at 72, which is the mark's width of 64 plus a gap of 8, and is centred on the
  // mark with the height of one line.
  stretch(tmp_guildName->node(), {0, 0.5f}, {1, 0.5f}, {72, -look.line / 2}, {0, -look.line / 2});
  guildMarkGrid = addMarks(node);
  addBuyButton(node, "Btn_Found", *this, &GuildCreateWidget::Btn_Create, &GuildCreateWidget::price);
  Btn_Cancel = addPlain<Button>(node, "Btn_Back");
}

void GuildCreateWidget::onWake() {
  Layer::add(node(), *this, &GuildCreateWidget::OnClose);
  GUIHelper::AddButtonHandler(Btn_Create, *this, &GuildCreateWidget::OnCreate);
  GUIHelper::AddButtonHandler(Btn_Cancel, *this, &GuildCreateWidget::OnClose);
  if (!tmp_guildName) return;
  tmp_guildName->limit = TextLength::GuildName;
  // Runs at each change, so tags are removed while the player types and not just on sending.
  tmp_guildName->onChanged.add(
      *this, [](GuildCreateWidget& self, const Text&) { GUIHelper::RemoveTagOfInput(*self.tmp_guildName); });
}

void GuildCreateWidget::Show(bool show) {
  // Each opening starts with mark 1 and an empty name, whatever was chosen before.
  selectedMark_ = 1;
  if (show) {
    if (tmp_guildName) tmp_guildName->setText("");
    if (price) price->Set(*rules().createPrice, 1);
  }
  WidgetBase::Show(show);
  if (show && guildMarkGrid) guildMarkGrid->setPos(0);
}

void GuildCreateWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // The first argument is a guild's id, which is 0 here because the guild does not exist yet.
  if (selMark) selMark->Set(0, selectedMark_);
  GUIHelper::SetInteractable(Btn_Create,
                             {make<ButtonChecker>(team->hasPoint(*rules().createPrice),
                                                  Toast::Key("createguild.insufficientpoint"), GoToShop::Gold)});
  // The handler is bound to the life of this widget, since the grid's items keep it for later
  // clicks.
  GuildMarkChangeWidget::showMarks(guildMarkGrid, 0, selectedMark_,
                                   whileAlive(*this, &GuildCreateWidget::onMarkClicked));
}

void GuildCreateWidget::onMarkClicked(uint64_t mark) {
  // The redraw updates both the large mark and the selection in the grid.
  selectedMark_ = mark;
  Invalidate();
}

void GuildCreateWidget::OnClose() {
  if (window()) window()->showList();
}

void GuildCreateWidget::OnCreate() {
  // Without an input field the name counts as empty and is refused below.
  auto name = tmp_guildName ? tmp_guildName->text() : Text("");
  auto refuse = [](const char* why) { Toast::ShowMsg(Toast::Key(why)); };
  if (name.isEmpty()) return refuse("createguild.nameisempty");
  // The word check is skipped if no checker exists. A hit is shown to the player with the word in
  // question.
  if (auto words = BadWordChecker::Instance)
    if (auto bad = words->checkBadWordName(name); !bad.isEmpty())
      return Toast::ShowMsg(Toast::KeyWithParam("badwordname.checked", {bad}));
  auto team = Session::getTeamInfo();
  if (team->level() < rules().createLimitLevel) return refuse("createguild.lowlevel");
  // The button has this condition too, but the points can change after it was drawn.
  if (!team->hasPoint(*rules().createPrice)) return refuse("createguild.insufficientpoint");
  auto request = make<GuildCreate>();
  request->name = name;
  request->mark = selectedMark_;
  NetMsgExtension::RequestWithLock(request, *this, [](GuildCreateWidget& self, GuildCreate::Result& reply) {
    // The session and the name plates are updated even if this page is gone by now, as the guild
    // exists in any case. Only closing the page depends on it.
    Session::instance->setGuildJoinState(reply.guildJoinState);
    DataStoreHandlers::redrawNamePlates();
    if (!self.isDestroyed()) self.Close();
    if (window()) window()->showGuild(reply.guildJoinState->guildId);
    if (auto guide = GameGuideMgr::Instance) guide->judgeGameGuide_EtcAction(GameGuideType::GuildStore, false);
  });
}

}  // namespace Kelvo
