/*
 * Runs the creation of a character from the portrait to the request. A portrait selects the races
 * that share it, selectCharacter generates a monster for one race, and the costume widget adds up
 * to one item per slot. selected_ holds that monster without costumes, and a copy is dressed for
 * the viewer after each change. Invalidate only marks the window as stale; onFrame redraws it.
 * After a successful request, the returned team list is stored before the selection scene loads,
 * since that scene follows from it.
 */
#include "Kelvo/login/CreateWindow.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VideoClip.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/options/OptionPages.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/ui/game/IconManager.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/motion/UILinkActionManager.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LobbyChrBtn, SelectRaceTypeBtn, CreatePreviewWidget, CreatePreviewWidget::Cell, CreateWindow)

using SceneHelper::setActive;

// --- portraits and races

void LobbyChrBtn::onWake() {
  WidgetBase::onWake();
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &LobbyChrBtn::OnClick);
}

// Can be called again whenever the grid is refilled: the handler from onWake reads callback_ and
// tex_ at the time of the press, so nothing piles up.
void LobbyChrBtn::Set(const TexturePath& texture, bool isSelected, Callback<const TexturePath&> onChrSelected) {
  callback_ = std::move(onChrSelected);
  tex_ = texture;
  setActive(selected, isSelected);
  GUIHelper::setSprite(img, texture, false);
}

void LobbyChrBtn::OnClick() {
  if (callback_) callback_(tex_);
}

void SelectRaceTypeBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](SelectRaceTypeBtn& self) {
    if (self.callback_) self.callback_(self.chrData_);
  });
}

void SelectRaceTypeBtn::Set(Ptr<const ChrData> row, bool isSelected, Callback<Ptr<const ChrData>> onSelected) {
  chrData_ = row;
  callback_ = std::move(onSelected);
  setActive(selected, isSelected);
  SceneHelper::setActive(txt_selected, isSelected);
  // Both labels get the name, since the selection only decides whether txt_selected is visible.
  auto name = MonsterDescTool::BuildName(row->id);
  txt->setText(name);
  txt_selected->setText(name);
}

// --- costumes

void CreatePreviewWidget::Cell::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](Cell& self) { self.onPressed.raise(); });
}

void CreatePreviewWidget::onWake() {
  WidgetBase::onWake();
  GUIHelper::AddButtonHandler(Btn_ResetCostume, *this, &CreatePreviewWidget::Reset);
}

// Starts over for another race: costumes chosen before are dropped, without a call to callback.
void CreatePreviewWidget::init(const MonsterInfo& monster) {
  raceType_ = monster.raceType;
  selecteds_ = empty;
  costumeList_ = empty;
  for (auto type : Data::table<MonsterInitialCostumeTable>()->getItems(raceType_)) {
    auto item = Data::GetItemData(type);
    if (!item) continue;
    // Items that merely need a higher level are offered too; any other refusal leaves the item
    // out.
    auto result = item->canApply(raceType_, 999, false);
    if (result == ApplyResult::Success || result == ApplyResult::Err_NeedMoreLevel) costumeList_.add(item);
  }
  DoInvalidate();
}

void CreatePreviewWidget::DoInvalidate() {
  previewGrid->show<Cell>(*this, costumeList_, [](CreatePreviewWidget& self, auto& item, Cell& cell) {
    // The picture is hidden if setIcon reports that it has set none.
    setActive(cell.picture, IconManager::setIcon(cell.picture, *item, self.raceType_));
    cell.name->setText(LocalStringMgr::getString("itemnames", toText(item->id)));
    setActive(cell.mark, self.selecteds_.contains(item));
    // A cell can be filled more than once. Without the clear, one press would also choose the
    // items it showed earlier.
    cell.onPressed.clear();
    cell.onPressed.add(self, [item](CreatePreviewWidget& widget) { widget.choose(item); });
  });
}

// Keeps one item per slot. With hat A and shoes B chosen, hat C removes A and leaves B, C.
// Pressing a chosen item again doesn't deselect it; only Reset does that.
void CreatePreviewWidget::choose(Ptr<const ItemData> item) {
  selecteds_.removeIf([&](auto& chosen) { return chosen->slot == item->slot; });
  selecteds_.add(item);
  if (callback) callback();
  previewGrid->Refresh(true);
}

void CreatePreviewWidget::Reset() {
  selecteds_ = empty;
  if (callback) callback();
  previewGrid->Refresh(true);
}

// --- CreateWindow

void CreateWindow::onWake() {
  WidgetWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_ShowNamePopup, *this, &CreateWindow::OnShowNamePopup);
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &CreateWindow::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_Close, *this, &CreateWindow::OnClose);
  if (imgBg && imgBg->sprite()) imgBg->setNativeSize();
  setActive(namePopup, false);
  teamnameInput->limit = maxNameLength;
  // Strips markup from the typed name. The text is written back only if RemoveTag reports a
  // change, so ordinary typing leaves the field alone.
  teamnameInput->onChanged.add(*this, [](CreateWindow& self, Text typed) {
    if (GUIHelper::RemoveTag(typed)) self.teamnameInput->setText(typed);
  });
}

// Returns all heroes in the order of heroIdx. Only managers see unfinished ones.
const List<Ptr<const ChrData>>& CreateWindow::AllChrs() {
  // An absent list means "not built yet", which differs from an empty one. The result is kept, so
  // the manager check counts only at the first call.
  if (!allChrs_.isAbsent()) return allChrs_;
  allChrs_ = empty;
  for (auto [id, row] : Data::table<ChrTable>()->GetAll())
    if (row->hero() && (Session::IsManager() || !row->tags.contains("DEV"))) allChrs_.add(row.get());
  // The stable sort keeps heroes with equal heroIdx in table order.
  std::stable_sort(allChrs_.begin(), allChrs_.end(), [](auto& a, auto& b) { return a->heroIdx < b->heroIdx; });
  return allChrs_;
}

static const TexturePath& portraitOf(const ChrData& row) { return row.model().chricon; }

void CreateWindow::Show(bool show) {
  // Opens on the first hero's portrait. If that one is selected already, OnChrSelected returns at
  // once and the race and costumes stay.
  if (show && !AllChrs().isEmpty()) OnChrSelected(portraitOf(*AllChrs()[0]));
  if (show && desc)
    desc->onSkillClicked = [self = Live(*this)](auto& skill) {
      if (self && self->modelViewer) self->modelViewer->StartSequence(skill.seq);
    };
  WidgetWindow::Show(show);
}

// The texture must be the portrait of a listed hero; otherwise no race is found and the first
// element below doesn't exist.
void CreateWindow::OnChrSelected(const TexturePath& texture) {
  if (selected_ && texture == selectedTex_) return;
  selectedTex_ = texture;
  selectedRaceTypes_ = empty;
  for (auto& row : AllChrs())
    if (portraitOf(*row) == texture) selectedRaceTypes_.add(row);
  // selectCharacter can be called from outside and doesn't touch selectedTex_. If the race set
  // that way belongs to this portrait, it is kept and only the buttons are redrawn.
  bool stays = selected_ && selectedRaceTypes_.any([&](auto& row) { return row->id == selected_->raceType; });
  if (stays)
    Invalidate();
  else
    selectCharacter(selectedRaceTypes_[0]->id);
}

void CreateWindow::OnRaceTypeSelected(Ptr<const ChrData> chrData) {
  // Pressing the current race must do nothing, since selecting it again would clear the chosen
  // costumes.
  if (chrData->id != selected_->raceType) selectCharacter(chrData->id);
}

void CreateWindow::selectCharacter(RaceType raceType) {
  if (videoClip) videoClip->Play(raceType);
  selected_ = MonsterGenerator::generateAI(0, {.raceType = raceType, .withSkill = true});
  if (!selected_) return;
  // The initial equipment goes onto selected_ itself, so every dressed copy has it; costumes never
  // do.
  for (auto type : Data::table<MonsterInitialEquipTable>()->getItems(raceType)) selected_->addPreviewEquip(type);
  preview->init(*selected_);
  preview->callback = whileAlive(*this, &CreateWindow::createTempModel);
  Invalidate();
}

void CreateWindow::DoInvalidate() {
  List<TexturePath> portraits = empty;
  // Heroes may share a portrait: rows with portraits A, A, B give two buttons, and A then offers
  // two races.
  for (auto& row : AllChrs())
    if (!portraits.contains(portraitOf(*row))) portraits.add(portraitOf(*row));
  chrs->show<LobbyChrBtn>(*this, portraits, [](CreateWindow& self, auto& texture, LobbyChrBtn& button) {
    button.Set(texture, texture == self.selectedTex_, {self, &CreateWindow::OnChrSelected});
  });
  raceTypes->show<SelectRaceTypeBtn>(*this, selectedRaceTypes_, [](CreateWindow& self, auto& row, auto& button) {
    button.Set(row, self.selected_ && row->id == self.selected_->raceType, {self, &CreateWindow::OnRaceTypeSelected});
  });
  if (desc) desc->Set(selected_, nullptr);
  createTempModel();
}

void CreateWindow::createTempModel() {
  if (!selected_ || !modelViewer) return;
  // Dresses a copy. If costumes were added to selected_, those of earlier choices would remain on
  // the model.
  auto dressed = clone(selected_);
  for (auto& item : preview->Selecteds()) dressed->addPreviewEquip(item->id);
  modelViewer->LoadCharacter(dressed, "idle");
}

// --- the name

void CreateWindow::OnShowNamePopup() {
  // The name is asked for only once at least one costume is chosen; otherwise a hint and a UI link
  // point to the costumes.
  if (!preview->Selecteds().isEmpty()) return setActive(namePopup, true);
  Toast::ShowMsg(Toast::Key("createteam.selectcostume"));
  if (auto links = UILinkActionManager::Instance) links->actionUILink(UILinkActionManager::LinkUIType::Select_NoWear);
}

// An empty name fails with `filtered` empty, so the caller's message then names no word.
bool CreateWindow::isValidTeamname(const Text& name, Text& filtered) {
  auto words = BadWordChecker::Instance;
  filtered = words ? words->checkBadWordName(name) : Text("");
  return !name.isEmpty() && filtered.isEmpty();
}

void CreateWindow::OnConfirm() {
  Text filtered;
  if (!isValidTeamname(teamnameInput->text(), filtered))
    return Toast::ShowMsg(Toast::KeyWithParam("createteam.checkname", {filtered}));
  auto request = make<CreateTeam>();
  request->teamname = teamnameInput->text();
  request->raceType = selected_->raceType;
  // Sends only the item ids, in the order of selection.
  request->initialCostumes = preview->Selecteds().convertAll(&ItemData::id);
  request->skipTutorial = skipTutorial;
  NetMsgExtension::RequestWithLock(request, *this, &CreateWindow::afterCreate);
}

void CreateWindow::afterCreate(CreateTeam::Result& reply) {
  switch (reply.error) {
    case CreateTeam::Error::InvalidName:
      return Toast::ShowMsg(Toast::Key("createteam.invalid"));
    case CreateTeam::Error::TeamNameExist:
      return Toast::ShowMsg(Toast::Key("createteam.teamnameexist"));
    case CreateTeam::Error::CreateFailed:
      MessageWindow::ShowOk("errormsgs", "createfailed");
      return;
    case CreateTeam::Error::None:
      AdModuleMgr::eventCreateCharacter();
      // Replaces the list before the scene change, so that the new character is in it.
      if (auto list = LoginModule::Instance->teamList()) list->Set(reply.teamlist);
      return SceneLoader::instance().Load(SceneType::SelectScene);
  }
}

void CreateWindow::OnClose() {
  auto list = LoginModule::Instance->teamList();
  // With characters on the account, closing leads back to the selection; without any, there is
  // nothing to select and the player is signed out. The value is captured, so the action fits the
  // question that was asked.
  bool any = list && list->Count() > 0;
  MessageWindow::ask(any ? "createscene.confirmclose" : "createscene.confirmclose2", [any] {
    if (any)
      SceneLoader::instance().Load(SceneType::SelectScene);
    else
      OptionInfoWindow::DoLogout();
  });
}

void CreateWindow::onFrame() {
  // Clears the mark before drawing, so an Invalidate() during the redraw counts for the next
  // frame. Several calls within a frame cost one redraw.
  if (std::exchange(stale_, false)) DoInvalidate();
  if (BackButtonHandler::IsBackButtonPressed()) {
    // Consumes the key, then closes just the topmost thing: message, layer, name popup, and at
    // last the window itself.
    BackButtonHandler::setBackButtonPressed(false);
    if (MessageWindow::isMessageWindowActive()) return MessageWindow::OnBackKey();
    if (Layer::closeTop()) return;
    if (namePopup && namePopup->active())
      namePopup->setActive(false);
    else
      OnClose();
  }
}

}  // namespace Kelvo
