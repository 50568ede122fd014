/*
 * Sells a new name for the team from a panel over the store. Show() takes the store entry,
 * DoInvalidate() displays its one or two prices, and each buy button calls DoConfirm() with the
 * index of its price. After the checks, doBuyItem() sends the name along with the purchase, and
 * rename() updates the local copies once the server has agreed.
 */
#include "Kelvo/screens/store/StoreChangeNameWindow.h"

#include "engine/play/Tween.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Global.h"

namespace Kelvo {

RECORDS(StoreChangeNameWindow)

// A panel in front of the store, which blocks touches on the list.
void StoreChangeNameWindow::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  addPlate(node, "shade", look.dim).hitTarget = true;
  auto& card = addPane(node, "card");
  card.add<PlainWindow>();
  auto& panel = create("panel", &card);
  addBackground(panel, look.panel, 2 * look.round);
  auto& title = addPlain<Label>(panel, "Title");
  title.setSize(look.large);
  title.colour = look.title;
  localize(title, "storenames", "newname");
  panel.add<PlainLayout>().title = title.rect();
  inputName = addPlain<TextInput>(panel, "New name");
  // Both buttons buy the same entry. They differ only in the price, index 0 here and index 1
  // below.
  addBuyButton(panel, "Btn_Buy", *this, &StoreChangeNameWindow::Btn_Confirm, &StoreChangeNameWindow::price);
  addBuyButton(panel, "Btn_BuyOtherwise", *this, &StoreChangeNameWindow::Btn_Confirm2, &StoreChangeNameWindow::price2,
               "Buy");
  CloseWindowBtn::addPlain(panel, "Btn_Cancel");
  // Stays hidden until Show() is called with a store entry.
  node.setActive(false);
}

void StoreChangeNameWindow::onWake() {
  if (inputName) {
    inputName->limit = TextLength::TeamName;
    // Strips tags after every change, so the name can't carry markup into the places that display
    // it.
    inputName->onChanged.add(
        *this, [](StoreChangeNameWindow& self, const Text&) { GUIHelper::RemoveTagOfInput(*self.inputName); });
  }
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, [](StoreChangeNameWindow& self) { self.DoConfirm(0); });
  GUIHelper::AddButtonHandler(Btn_Confirm2, *this, [](StoreChangeNameWindow& self) { self.DoConfirm(1); });
}

void StoreChangeNameWindow::Show(Ptr<const StoreData> data) {
  // Set before Show(true), because DoInvalidate() shows no prices without an entry.
  data_ = data;
  if (inputName) inputName->setText("");
  Show(true);
}

void StoreChangeNameWindow::DoInvalidate() {
  if (!data_) return;
  if (price) price->SetStorePrice(*data_, 0, 1);
  // Many calls may find only one price: a payment type of None hides the second button, and its
  // widget is left untouched.
  bool hasSecond = data_->priceInfo2.paymentType != RewardType::None;
  SceneHelper::setActive(Btn_Confirm2, hasSecond);
  if (price2 && hasSecond) price2->SetStorePrice(*data_, 1, 1);
}

void StoreChangeNameWindow::DoConfirm(int priceIdx) {
  // This local `price` hides the widget of the same name. The checks run in order: means of
  // payment, then the lock, then the name in doBuyItem().
  auto& price = data_->GetPrice(priceIdx);
  if (auto lacks = StoreHelper::check(price, 1); lacks != BuyItem::ResultType::Ok)
    return StoreHelper::onError(lacks, &price);
  // The panel stays open if the name is refused, so the player can correct the text.
  if (!StoreHelper::refuseLocked(data_->id) && doBuyItem(priceIdx)) Close();
}

// Updates all objects that store or show the character's name.
static void rename(const Text& name) {
  // The name is held in several places. Each is updated only if it exists, as the hero or the
  // login data may be absent.
  if (auto team = Session::getTeamInfo()) team->team->teamName = name;
  if (auto hero = MainUI::hero()) hero->info()->teamName = name;
  auto login = LoginModule::Instance;
  // The login list covers several teams, so only the entry with the current id is changed.
  if (auto teams = login ? login->teamList() : nullptr)
    for (auto& team : teams->teamlist)
      if (team->teamId == Session::teamId()) team->teamName = name;
  // The HUD is told to redraw after the hero's info has the new name.
  if (auto hero = MainUI::heroCombatant(); hero && hero->hud()) hero->hud()->Invalidate();
  if (MainUI::instance) MainUI::instance->refreshPetTeamName();
}

bool StoreChangeNameWindow::doBuyItem(int priceIdx) {
  auto name = inputName->text();
  if (name.isEmpty()) {
    // An empty name gets no message; the input shakes instead, and nothing is sent.
    tweenShake(inputName->node(), {2, 2, 2}, 1.4f);
    return false;
  }
  // Without a checker, the name goes to the server without this test.
  if (auto words = BadWordChecker::Instance)
    if (auto bad = words->checkBadWordName(name); !bad.isEmpty()) {
      Toast::ShowMsg(Toast::KeyWithParam("createteam.checkname", {bad}));
      return false;
    }
  auto request = make<BuyItem>();
  request->storeId = data_->id;
  request->priceIdx = priceIdx;
  request->nameToChange = name;
  // Captures the name by value, because DoConfirm() closes the panel before the reply may arrive.
  // Any result other than Ok leaves the old name everywhere.
  return StoreHelper::buy(request, [name](const BuyItem::Result& reply) {
    if (reply.result == BuyItem::ResultType::Ok) rename(name);
  });
}

}  // namespace Kelvo
