/*
 * Collects pets for a search, sends their ids to the server in one request, and presents the
 * reward when a search has ended. Picks enter through AddSelected and leave through RemoveSelected
 * or OnClear, and each change redraws this panel and the windows around it. OnSearch turns the
 * picks into a request, and onSent writes the end times from the reply into the team's pets before
 * the panel closes. The result widget shares no state with the panel: one call to Set fills and
 * shows it.
 */
#include "Kelvo/screens/pets/PetSearchWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetSearchWidget, PetSearchResultWidget)

using SceneHelper::setActive;

void PetSearchWidget::plain(Node& node) {
  grid = addPlainGrid(node, "picked", Vector2::one * 96);
  grid->setEmptyText("petstatus", "whogoes");
  Btn_Clear = addPlain<Button>(node, "Btn_PutBack");
  Btn_Search = addPlain<Button>(node, "Btn_Send");
  skipPlainFields(node, {"tmp_price"});
}

void PetSearchWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Clear, *this, &PetSearchWidget::OnClear);
  GUIHelper::AddButtonHandler(Btn_Search, *this, &PetSearchWidget::OnSearch);
}

void PetSearchWidget::Show(bool show) {
  // The picks are dropped on opening, not on closing, and before the base class shows the panel,
  // so nothing from an earlier visit is drawn.
  if (show) selecteds_.clear();
  WidgetWindow::Show(show);
  // Comes after the base call because hiding changes what IsActive() tells the list beside the
  // panel.
  if (!show) WindowManager::Invalidate();
}

void PetSearchWidget::DoInvalidate() {
  if (grid)
    grid->show<PetBtn>(*this, selecteds_, [](PetSearchWidget& self, const Ref<PetSchema>& pet, PetBtn& button) {
      button.Set(pet);
      // Every entry here is picked, so none carries the mark; a tap on one takes it out again.
      button.SetSelected(false);
      button.callback = whileAlive(self, &PetSearchWidget::RemoveSelected);
    });
  GUIHelper::setInt(tmp_price, 0);  // searches are free
  for (auto& button : {Btn_Search, Btn_Clear}) GUIHelper::SetInteractable(button, !selecteds_.isEmpty());
}

void PetSearchWidget::redraw() {
  Invalidate();
  WindowManager::Invalidate();
}

// Compares ids, since a reconnect creates new records.
bool PetSearchWidget::IsSelected(const Ref<PetSchema>& pet) const {
  return selecteds_.any([&](auto& picked) { return picked->Id == pet->Id; });
}

// A pet that is already picked is ignored without a message, while one that is searching or
// equipped is refused with a toast. A refused pet leaves the selection as it was, so no redraw
// follows.
void PetSearchWidget::AddSelected(const Ref<PetSchema>& pet) {
  auto team = Session::getTeamInfo();
  if (!team || IsSelected(pet)) return;
  if (pet->isSearching()) return Toast::ShowMsg(Toast::Key("searchpet.searching"));
  if (pet->Id == team->team->selectedPetId) return Toast::ShowMsg(Toast::Key("searchpet.equipped"));
  selecteds_.add(pet);
  redraw();
}

void PetSearchWidget::RemoveSelected(const Ref<PetSchema>& pet) {
  selecteds_.remove(pet);
  redraw();
}

void PetSearchWidget::OnClear() {
  selecteds_.clear();
  redraw();
}

void PetSearchWidget::OnSearch() {
  // The button is disabled for an empty selection, but openRequest_ must be tested too, or a
  // second call could send the same pets twice.
  if (selecteds_.isEmpty() || openRequest_) return;
  auto request = make<SendSearchPet>();
  request->petIds = selecteds_.convertAll([](auto& pet) { return pet->Id; });
  openRequest_ = request;
  NetMsgExtension::RequestWithLock(request, *this, &PetSearchWidget::onSent);
}

// The end times go into the team's records first, so they are kept even if the panel was destroyed
// while the request was under way. Pets that the team no longer has are skipped.
void PetSearchWidget::onSent(const SendSearchPet::Result& reply) {
  if (auto team = Session::getTeamInfo())
    for (auto& end : reply.searchEndTimes)
      if (auto pet = team->findPet(end->petId)) pet->searchEndTime = end->searchEndTime;
  if (isDestroyed()) return;
  selecteds_.clear();
  Close();
}

// --- PetSearchResultWidget

void PetSearchResultWidget::plain(Node& node) {
  PlainParts::addFrame(node, "frame", look.row);
  imgPetIcon = addPlain<Image>(node, "icon");
  success = addPlain<Label>(node, "success").node();
  PlainParts::localize(*success->get<Label>(), "petstatus", "success");
  empty = addPlain<Label>(node, "nothing").node();
  PlainParts::localize(*empty->get<Label>(), "petstatus", "empty");
  gold = PlainParts::addLocalizedText(node, "inventory", "gold");
  goldReward = gold->node();
  itemGrid = addPlainGrid(node, "things", Vector2::one * 80);
  CloseWindowBtn::addPlain(node, "Btn_Ok").wnd = node;
}

void PetSearchResultWidget::onWake() {
  Layer::add(node(), *this, &PetSearchResultWidget::Close);
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](PetSearchResultWidget& self) { self.Close(); });
}

void PetSearchResultWidget::Set(const Ref<RewardInfo>& reward, const Ref<PetSchema>& pet) {
  Show(true);
  // Indices start at 0, so with 5 children the last place is 4.
  node().setIndex(node().parent()->childCount() - 1);  // in front of its siblings
  int64_t coins = reward->points ? reward->points->Gold() : 0;
  setActive(goldReward, coins > 0);
  GUIHelper::setFormat(gold, {WithComma::Convert(coins)});
  // The grid shows items first and materials after them. With 2 items and 3 materials there are 5
  // entries: index 1 is items[1], index 2 is materials[0] and index 4 is materials[2]. Gold isn't
  // counted, so a reward of gold alone shows the gold row together with the text for an empty
  // result.
  int items = reward->items.size(), all = items + reward->materials.size();
  setActive(success, all > 0);
  setActive(empty, all == 0);
  // Without a pet or its table row the icon stays as it is.
  if (auto row = pet ? pet->data() : nullptr) GUIHelper::setSprite(imgPetIcon, row->icon);
  if (itemGrid)
    itemGrid->show<ItemIconWidget>(all, [reward, items](int idx, ItemIconWidget& icon) {
      idx < items ? icon.Set(reward->items[idx]) : icon.Set(reward->materials[idx - items], -1);
    });
  SoundPlayer::play("pet_venture_success");
}

}  // namespace Kelvo
