/*
 * Lets the player pick a character to play, create one, delete one or sign out. The window keeps
 * the selection in selectedTeam_, and selectTeam derives the model's data in selected_ from it, so
 * the two must change together. A click on a slot is raised through OnClicked and reaches
 * OnSelected, which changes the selection and redraws slots, labels and model. Confirming locks
 * the window and hands a login step to LoginModule, whose completion fills the session.
 */
#include "Kelvo/login/SelectWindow.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(SelectChrSlot, SelectWindow)

using SceneHelper::setActive;

static constexpr int minSlots = 4;

// Indexes start at 0: with a maxTeamCount of 6, slots 0 to 5 can hold a new character and slot 6
// is beyond the limit.
static bool isFree(int idx) { return idx < Data::table<GameParameters>()->maxTeamCount; }

// --- SelectChrSlot

void SelectChrSlot::plain(Node& node) {
  auto& mark = addPlain<Image>(node, "Chosen");
  mark.bare = look.button;
  mark.rect().setSize(Vector2::one * (look.icon / 2));
  mark.node().setActive(false);
  selected = mark.node();
  tmp_chrname = addPlain<Label>(node, "name");
  tmp_lv = addPlain<Label>(node, "level");
  // classtype stays unset here, which is why DoInvalidate tests it before use.
  skipPlainFields(node, {"classtype"});
}

void SelectChrSlot::onWake() {
  WidgetBase::onWake();
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](SelectChrSlot& self) { self.OnClicked.raise(self); });
}

// The fields must be set before select(), since that redraws the slot from them.
void SelectChrSlot::Set(int place, Ref<SimpleTeamInfo> team, bool isSelected) {
  idx = place;
  teamInfo = std::move(team);
  select(isSelected);
}

void SelectChrSlot::select(bool on) {
  isSelected_ = on;
  DoInvalidate();
}

void SelectChrSlot::DoInvalidate() {
  // Exactly one of the first three nodes is shown, whatever the slot holds; the selection mark is
  // independent of them.
  setActive(empty, !teamInfo && isFree(idx));
  setActive(update, !teamInfo && !isFree(idx));
  setActive(chr, bool(teamInfo));
  setActive(selected, isSelected_);
  if (!teamInfo) return;
  if (portrait) portrait->SetFullWithIconType(teamInfo->race, false, icon_type);
  tmp_race->setText(MonsterDescTool::BuildName(teamInfo->race));
  GUIHelper::setLevel(tmp_lv, teamInfo->level);
  tmp_chrname->setText(teamInfo->teamName);
  if (classtype) classtype->Set(teamInfo->race);
}

// --- SelectWindow

static Ref<LoginStep::TeamList> teamList() {
  return LoginModule::Instance ? LoginModule::Instance->teamList() : nullptr;
}

// The remainder is 0 to 4, so the names end in 1 to 5: a draw of 12 gives 12 % 5 = 2 and thus
// select_ani_3.
static Text greeting() { return format("select_ani_{0}", 1 + MersenneTwister::instance().genrand_int32() % 5); }

void SelectWindow::onWake() {
  WidgetWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &SelectWindow::OnConfirm, "btn_login");
  GUIHelper::AddButtonHandler(Btn_Delete, *this, &SelectWindow::OnDelete);
  GUIHelper::AddButtonHandler(Btn_DeleteConfirm, *this, &SelectWindow::OnDeleteConfirm);
  GUIHelper::AddButtonHandler(Btn_GotoLogin, *this, &SelectWindow::OnGoToLogin);
  Layer::add(wndDeleteConfirm, *this, [](SelectWindow& self) { setActive(self.wndDeleteConfirm, false); });
  setActive(wndDeleteConfirm, false);
  setLocked(false);
}

void SelectWindow::setLocked(bool locked) {
  locked_ = locked;
  setActive(lockObj, locked);
}

std::vector<Live<SelectChrSlot>> SelectWindow::slots() const { return slotGrid->node().getBelow<SelectChrSlot>(true); }

void SelectWindow::Show(bool show) {
  if (show) {
    auto list = teamList();
    // Only fills in a missing selection, so a character that the player picked before survives
    // hiding and showing the window.
    if (!selectedTeam_ && list) selectTeam(list->lastLoggedInTeam());
    setActive(wndDeleteConfirm, false);
    // Releases the lock that OnConfirm has set, or else a window shown again would ignore the
    // confirm button.
    setLocked(false);
  }
  WidgetWindow::Show(show);
}

void SelectWindow::selectTeam(Ref<SimpleTeamInfo> team) {
  selectedTeam_ = std::move(team);
  // Cleared first, so that without a team no data of the previous character remains for the model.
  selected_ = nullptr;
  if (selectedTeam_)
    selected_ = MonsterGenerator::generateAIForChrSelect(selectedTeam_->teamId, selectedTeam_->race,
                                                         selectedTeam_->level, selectedTeam_->equips);
}

void SelectWindow::DoInvalidate() {
  auto list = teamList();
  // Two characters still give four slots, six give six. Indexes past the end of the list are drawn
  // without a team.
  slotGrid->show<SelectChrSlot>(
      *this, [list] { return std::max(list ? list->Count() : 0, minSlots); },
      [list](SelectWindow& self, int idx, SelectChrSlot& slot) {
        auto team = list ? list->teamlist.get(idx) : nullptr;
        // DoInvalidate runs again after a selection or deletion. A slot that is reused would
        // otherwise hold the handler twice and report one click twice.
        slot.OnClicked.clear();
        slot.OnClicked.add(self, &SelectWindow::OnSelected);
        // Without the first test, an unused slot would count as selected while nothing is
        // selected, as both are null.
        slot.Set(idx, team, team && team == self.selectedTeam_);
      });
  tmp_chrname->setText(selectedTeam_ ? selectedTeam_->teamName : "");
  tmp_lastSavedField->setText(selectedTeam_ ? FieldDescTool::buildFieldName(selectedTeam_->lastSavedField) : "-");
  if (selected_ && desc) desc->Set(selected_, nullptr);
  if (!selected_ || !modelViewer) return;
  // The exchange uses up the greeting: it starts the model once after a click, and later redraws
  // start with the standing animation again.
  modelViewer->LoadCharacter(selected_, std::exchange(loadFirstSeqName_, FirstSeqName));
  modelViewer->SetIdleSeq(FirstSeqName);
}

// Redraws directly, since Invalidate() only does so for a signed-in character.
void SelectWindow::OnSelected(SelectChrSlot& slot) {
  // A slot without a team leads to character creation if it is within the limit, and does nothing
  // beyond it. A click on the character already selected only replays a greeting, without loading
  // the model again.
  if (!slot.teamInfo) {
    if (isFree(slot.idx)) SceneLoader::instance().Load(SceneType::CreateScene);
  } else if (slot.teamInfo == selectedTeam_) {
    if (modelViewer) modelViewer->StartSequence(greeting());
  } else {
    // Must be set before DoInvalidate(), which passes it to the model viewer and resets it.
    loadFirstSeqName_ = greeting();
    selectTeam(slot.teamInfo);
    DoInvalidate();
  }
}

void SelectWindow::OnConfirm() {
  // The lock keeps a second click from starting another login step while the first one is running.
  if (locked_ || !selectedTeam_) return;
  setLocked(true);
  if (auto events = EventDataManager::Instance) events->resetFirstLoad();
  auto choice = make<LoginProcess::SelectTeam>(selectedTeam_->teamId);
  choice->onCompleted = {*this, &SelectWindow::OnTeamSelectCompleted};
  LoginModule::Instance->Process({choice});
}

// Chat log, whispers and mails are emptied before the session takes the new character, so that
// nothing of a character played earlier shows up under this one.
void SelectWindow::OnTeamSelectCompleted() {
  auto chosen = LoginModule::Instance->selectedTeamInfo();
  if (auto chat = ChatClient::Instance) chat->clearLog();
  if (WhisperManager::instance) WhisperManager::instance->clear();
  MailStock::ClearMails();
  if (Session::instance)
    Session::instance->setTeamInfo(chosen->teamInfo, chosen->eventUserInfo, chosen->guildJoinState, chosen->friends,
                                   chosen->userPurchases);
}

// --- deleting and signing out

void SelectWindow::OnDelete() {
  if (!selectedTeam_) return;
  setActive(wndDeleteConfirm, true);
  tmp_deletename->setText(selectedTeam_->teamName);
  // Emptied each time the dialog opens, so the name has to be typed again for each deletion.
  deletenameInput->setText("");
}

void SelectWindow::OnDeleteConfirm() {
  if (!selectedTeam_) return;
  // The typed name must equal the character's name; otherwise nothing is sent and the dialog stays
  // open for another try.
  if (deletenameInput->text() != selectedTeam_->teamName)
    return Toast::ShowMsg(Toast::Key("deletecharacter.missmatch"));
  auto request = make<DeleteTeam>();
  request->teamId = selectedTeam_->teamId;
  // The id is copied into the handler, so the reply refers to the character that was requested
  // even if the selection has changed since.
  NetMsgExtension::RequestWithLock(request, *this, [id = request->teamId](SelectWindow& self, auto& reply) {
    self.afterDelete(reply.teamlist, id);
  });
}

void SelectWindow::afterDelete(const List<Ref<SimpleTeamInfo>>& left, uint64_t deleted) {
  // The shared list and the saved data are updated before the check for a destroyed window, since
  // they outlive it. The steps after the check use the window's own fields.
  if (auto list = teamList()) list->Set(left);
  ClientSaveData::RemoveHeroDependency(deleted);
  if (isDestroyed()) return;
  // With no character left there is nothing to select, so the player goes on to create one. This
  // also guarantees that first() below has an element.
  if (left.isEmpty()) return SceneLoader::instance().Load(SceneType::CreateScene);
  selectTeam(teamList()->teamlist.first());
  setActive(wndDeleteConfirm, false);
  DoInvalidate();
}

static void leave() {
  if (auto client = GameClient::Instance()) client->Disconnect(DisconnectType::Graceful);
  SceneLoader::instance().Load(SceneType::LoginScene);
}

void SelectWindow::OnGoToLogin() {
  MessageWindow::ask("confirm_logout", [] {
    GameTime::Logout();
    constexpr int timeout = 5000;  // milliseconds; leaves even if the server doesn't reply
    // Reply and error both end in leave(), so the player gets back to the login scene either way.
    NetMsgExtension::Request(make<GoToLogin>(), [](auto&) { leave(); }, [](const ReqError&) { leave(); }, timeout);
  });
}

void SelectWindow::onFrame() {
  if (BackButtonHandler::IsBackButtonPressed()) {
    // Reset before acting, so that one press is handled once and not again in the next frame. A
    // message window takes the press first, then the topmost layer, such as the delete dialog;
    // only if neither is open does it ask about signing out.
    BackButtonHandler::setBackButtonPressed(false);
    if (MessageWindow::isMessageWindowActive())
      MessageWindow::OnBackKey();
    else if (!Layer::closeTop())
      OnGoToLogin();
  }
}

}  // namespace Kelvo
