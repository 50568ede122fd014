/*
 * Runs the pop-up after a death: it shows a random tip and a countdown, and revives the player
 * normally or at once for crystals. A button or the end of the countdown leads to OnRevive, while
 * processImmediateRevive first asks about the price and then checks the balance.
 * waitReviveReponse_ blocks a second request, and immediateRevive_ keeps the countdown from
 * sending a normal one after a paid one. Show and onRefused clear both flags and start the
 * countdown again.
 */
#include "Kelvo/battle/widgets/DieHelpPopUp.h"

#include "engine/play/ShowRandom.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/HelpTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace Kelvo {

RECORDS(DieHelpPopUp)

static int priceToRevive() {
  // Without the settings table the price is 0.
  auto settings = Data::table<SettingsTable>();
  return settings ? settings->crystalToReviveHere : 0;
}

void DieHelpPopUp::onWake() {
  GUIHelper::AddButtonHandler(btnGotoSummon, *this, &DieHelpPopUp::processGotoSummon);
  GUIHelper::AddButtonHandler(btnGotoConsume, *this, &DieHelpPopUp::processGotoConsume);
  GUIHelper::AddButtonHandler(btnStartRevive, *this, &DieHelpPopUp::OnRevive);
  GUIHelper::AddButtonHandler(btnImmediateRevive, *this, &DieHelpPopUp::processImmediateRevive);
}

void DieHelpPopUp::Show() {
  startListening();
  waitReviveReponse_ = immediateRevive_ = false;
  GUIHelper::setInt(reviveCostUI, priceToRevive(), false);
  refreshDieHelp();
  DoShow();
  restart();
}

void DieHelpPopUp::refreshDieHelp() {
  auto table = Data::table<DieHelpInfoTable>();
  // Without the table the pop-up keeps the texts it has.
  if (!table) return;
  List<Ref<const DieHelpInfoData>> rows = empty;
  for (auto [type, row] : table->GetAll()) rows.add(row);
  auto tip = Pick(rows, showRandom());
  if (!tip) return;
  // The picture is hidden if its sprite can't be set, while the texts still appear.
  SceneHelper::setActive(mainImg, GUIHelper::setSprite(mainImg, tip->mainimg));
  // The keys are built from the type in lower case: a type written as Abc reads abc_title and
  // abc_body.
  auto name = lower(toText(tip->type));
  if (mainTitle) mainTitle->setText(LocalStringMgr::getString("diehelpinfo", name + "_title"));
  if (helpInfoBody) helpInfoBody->setText(LocalStringMgr::getString("diehelpinfo", name + "_body"));
}

// --- revival

void DieHelpPopUp::OnRevive() {
  // Sets the flag and tests its old value in one step, so a click followed by the end of the
  // countdown sends one request.
  if (std::exchange(waitReviveReponse_, true)) return;
  request(false);
}

void DieHelpPopUp::onTimeOver() {
  // A paid revival is already under way, so the countdown must not add a normal one.
  if (!immediateRevive_) OnRevive();
}

void DieHelpPopUp::onRefused() {
  waitReviveReponse_ = immediateRevive_ = false;
  restart();
}

void DieHelpPopUp::processImmediateRevive() {
  // Stops the countdown while the question is open, or it could send a normal revival before the
  // answer. The paths that end without a request or a visit to the store have to call restart.
  stopTimer();
  if (waitReviveReponse_) return;
  int cost = priceToRevive();
  // Holds a Live reference because the pop-up may be gone before the player answers. The cost is
  // captured, so the price checked is the price shown.
  auto answer = [self = Live<DieHelpPopUp>(*this), cost](MessageWindowResultType result) {
    if (!self || !self->isActive()) return;
    auto team = Session::getTeamInfo();
    if (result != MessageWindowResultType::Yes || !team) return self->restart();
    // Having exactly the price is enough: at a cost of 10, a team with 10 crystals can pay and one
    // with 9 is offered more.
    if (team->getPoint(RewardType::Crystal) < cost) return self->offerCrystals();
    // Both flags are set before the request, so that a quick refusal clears them and isn't
    // overwritten.
    self->immediateRevive_ = self->waitReviveReponse_ = true;
    // The answer ends the waiting but leaves immediateRevive_ set, so onTimeOver stays blocked
    // until a refusal or the next Show.
    self->request(true, [self](Revive::Result&) {
      if (self) self->waitReviveReponse_ = false;
    });
  };
  MessageWindow::ShowYesNo("revivecost.request", answer, {cost});
}

void DieHelpPopUp::offerCrystals() {
  MessageWindow::ShowYesNo("insufficient_crystal", [self = Live<DieHelpPopUp>(*this)](MessageWindowResultType result) {
    if (!self || !self->isActive()) return;
    bool closed = ContentsLockManager::isLocked(ContentLockType::Store);
    // Evaluated from left to right, so the store is opened only if it is unlocked and the player
    // agreed. If it doesn't open, the countdown starts again.
    if (closed || result != MessageWindowResultType::Yes || !self->goToStore(StoreMenuCategory::Crystal))
      self->restart();
  });
}

// --- opening the store, which shows this pop-up again when it closes

void DieHelpPopUp::processGotoSummon() { goToStore(StoreMenuCategory::Summon); }
void DieHelpPopUp::processGotoConsume() { goToStore(StoreMenuCategory::Consumption); }

bool DieHelpPopUp::goToStore(StoreMenuCategory menu) {
  // Closes the pop-up only once the store is open; otherwise the player would be left without
  // either.
  if (!WindowManager::open("StoreWindow", false, menu)) return false;
  Close();
  return true;
}

// --- plain template

void DieHelpPopUp::plain(Node& node) {
  using namespace PlainParts;
  constexpr float width = 560, height = 380;
  setFixedLayout(node, {width, height});
  pin(node, {0.5f, 0.5f}, {});
  auto& panel = addPanel(node, {width, height});
  panel.hitTarget = true;
  auto& title = addText(panel.node(), "title", {0, 158}, {520, 40}, look.large);
  title.colour = look.title;
  localize(title, "diepopup", "title");
  formatter = localize(addText(panel.node(), "time", {0, 122}, {520, 30}, look.normal), "diepopup", "time");

  auto& tip = addPicture(panel.node(), "tip", {0, 32}, {520, 130}, look.row, look.round);
  mainImg = addPicture(tip.node(), "mainImg", {-195, 0}, {110, 110}, look.field);
  // Stays hidden until refreshDieHelp has found a picture for the tip.
  mainImg->node().setActive(false);
  mainTitle = addText(tip.node(), "mainTitle", {60, 40}, {370, 30}, look.normal);
  mainTitle->colour = look.title;
  helpInfoBody = addText(tip.node(), "helpInfoBody", {60, -18}, {370, 74}, look.small);
  helpInfoBody->setWraps(true);

  // Creates the button with an empty text and then localizes its child "text", so the captions
  // come from the same table as the title.
  auto button = [&](const char* name, const Vector2& pos, const char* key, const Colour& colour) -> Live<Node> {
    auto& made = addTextButton(panel.node(), name, pos, {254, 48}, "");
    made.node().get<Image>()->bare = colour;
    localize(*made.node().findBelow("text")->get<Label>(), "diepopup", key);
    return made.node();
  };
  btnGotoSummon = button("btnGotoSummon", {-133, -68}, "summon", look.otherButton);
  btnGotoConsume = button("btnGotoConsume", {133, -68}, "consume", look.otherButton);
  btnStartRevive = button("btnStartRevive", {-133, -130}, "revive", look.mainButton);
  btnImmediateRevive = button("btnImmediateRevive", {133, -130}, "revivehere", look.button);
  // Placed inside the button, so that the price moves and hides with it.
  reviveCostUI = addText(*btnImmediateRevive, "reviveCostUI", {96, 0}, {50, 40}, look.normal);
  reviveCostUI->side = TextSide::Right;
  addCurrency(*reviveCostUI, RewardType::Crystal);
  // Leaves room for the price.
  stretch(*btnImmediateRevive->findBelow("text"), {0, 0}, {1, 1}, {look.gap, 0}, {68, 0});
}

}  // namespace Kelvo
