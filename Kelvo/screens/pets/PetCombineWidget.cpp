/*
 * Lets the player pick pets or vehicles of one grade and sends them to be combined. Set opens the
 * page and SelectGrade fills the grid, which gets its entries and their checks from RefreshItems
 * and GetCheckers. Each change of the selection ends in DoInvalidate, which updates the chance,
 * the button and the strip of picked ones. onCombine sends the ids, and onCombined removes the
 * used records, shows the result and prepares the page for another round.
 */
#include "Kelvo/screens/pets/PetCombineWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/filters/TabDataGrade.h"
#include "Kelvo/screens/store/StoreResultWindow.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/TabMenuGrade.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetCombineWidget, VehicleCombineWidget)

using SceneHelper::setActive;

template <class T>
static ToastKey toastOf(const char* key) {
  return Toast::Key(format("{0}.{1}", T::combineTexts, key));
}

template <class T>
void CompanionCombineWidget<T>::onWake() {
  Layer::add(this->node(), *this, &CompanionCombineWidget::Close);
  GUIHelper::AddButtonHandler(btn_combine, *this, &CompanionCombineWidget::onCombine);
  GUIHelper::AddButtonHandler(Btn_AutoSelect, *this, &CompanionCombineWidget::onAutoSelect);
}

template <class T>
void CompanionCombineWidget<T>::Set(Callback<> combineResult) {
  combineResultCallback_ = std::move(combineResult);
  // Only the first opening starts at C; later ones keep the grade that was chosen last.
  if (selectedGrade_ == GradeType::None) selectedGrade_ = GradeType::C;
  auto& grades = TabDataGrade::Grades();
  if (gradeTabs)
    gradeTabs->init<TabDataGrade>(
        [self = Live(*this)](TabDataGrade& tab) {
          if (self) self->SelectGrade(tab.grade);
        },
        grades.indexIf([&](auto& tab) { return tab->grade == selectedGrade_; }), grades);
  else
    SelectGrade(selectedGrade_);
  if (auto parent = node().parent()) node().setIndex(parent->childCount() - 1);  // covers the whole window
  Show(true);
}

template <class T>
void CompanionCombineWidget<T>::SelectGrade(GradeType grade) {
  // Must be set before the grid is filled, because filter() compares each record with it.
  selectedGrade_ = grade;
  if (selectGrid) selectGrid->Init({make<ItemSelectGrid::ListSupplier<typename T::Schema>>(*this)});
  auto rule = info();
  setActive(tmp_reqnum, bool(rule));
  GUIHelper::setParamToLocalString(tmp_reqnum, {rule ? rule->reqNum : 0});
  GUIHelper::setParamToLocalString(tmp_selectgrade, {toText(grade)});
  Invalidate();
}

template <class T>
bool CompanionCombineWidget<T>::Close() {
  setActive(resultEff, false);
  GUIHelper::SetInteractable(btn_combine, false);
  if (selectGrid) selectGrid->Show(true);
  return WidgetBase::Close();
}

template <class T>
void CompanionCombineWidget<T>::DoInvalidate() {
  setActive(resultEff, false);
  for (auto& effect : resultEffs) setActive(effect, false);
  auto team = Session::getTeamInfo();
  if (!team || !selectGrid) return;
  auto ids = selectGrid->GetSelectedItemIds();
  auto rule = info();
  auto hotTimes = GlobalDropManager::Instance;
  // Without a drop manager there is no bonus, and the chance comes from the rule alone.
  float bonus = hotTimes ? hotTimes->rate(T::combineHotTime) : 0;
  if (probDist) UILabelUtil::setPercentWithAutoPlaces(probDist, rule ? rule->CalcProb(bonus) : 0, false);
  // With a reqNum of 4, three ids fail this check, which carries the toast to show, and four pass.
  // onCombine tests the rule and the number again for itself.
  GUIHelper::SetInteractable(
      btn_combine, Checkers{make<ButtonChecker>(ids.size() >= (rule ? rule->reqNum : 0), toastOf<T>("needmaterial"))});
  selectGrid->InvalidateNow();
  if (!selecteds) return;
  // The strip is built from the ids in the grid, so the grid remains the only place that holds the
  // selection.
  selecteds->show<typename T::Button>(*this, ids, [team](CompanionCombineWidget& self, uint64_t id, auto& button) {
    button.Set(T::find(*team, id));
    button.SetSelected(false);
    button.callback = whileAlive(self, &CompanionCombineWidget::RemoveSelected);
  });
}

// --- selection

template <class T>
bool CompanionCombineWidget<T>::filter(const typename T::Schema& owned) const {
  auto team = Session::getTeamInfo();
  auto row = owned.data();
  // Material must have the chosen grade and no expiry, and must not be equipped, searching or
  // locked. The team is tested first because the equipped id is read from it.
  return team && row && row->grade == selectedGrade_ && !IPeriodItemUtil::hasPeriod(owned) &&
         owned.Id != T::equippedId(*team) && !T::isSearching(owned) && !owned.GetFlag(PetVehicleFlag::Locked);
}

template <class T>
void CompanionCombineWidget<T>::RefreshItems(List<Owned>& items) {
  // Without a team, filter() refuses every record, so the list ends up empty.
  if (auto team = Session::getTeamInfo()) items = T::ownedBy(*team);
  items.removeIf([&](auto& owned) { return !filter(*owned); });
  setActive(mailSent, false);
  setActive(rewardObj, false);
}

template <class T>
typename CompanionCombineWidget<T>::Checkers CompanionCombineWidget<T>::GetCheckers(const Owned& owned) {
  auto team = Session::getTeamInfo();
  auto rule = info();
  // Without a team or a rule nothing can be picked, and no toast explains it.
  if (!team || !rule) return {make<ButtonChecker>(false)};
  // One that is already selected always passes, so it can be tapped again when the selection is
  // full. With a limit of 12, a 13th is refused while the 12 stay usable.
  bool hasRoom = selectGrid->isSelected(owned->Id) || selectGrid->GetSelectedCount() < rule->MaxMaterialNum();
  return {make<ButtonChecker>(owned->Id != T::equippedId(*team), toastOf<T>("equipped")),
          make<ButtonChecker>(hasRoom, toastOf<T>("full"))};
}

template <class T>
void CompanionCombineWidget<T>::RemoveSelected(const Owned& owned) {
  selectGrid->RemoveSelected(owned->Id);
  InvalidateNow();
}

template <class T>
void CompanionCombineWidget<T>::onAutoSelect() {
  // Fills up to the limit of the rule, not just to the number needed for one combination. Without
  // a rule the selection stays as it is.
  if (auto rule = info()) selectGrid->SetDefaultSelect(rule->MaxMaterialNum());
  InvalidateNow();
}

// --- combining

// Leftovers that aren't enough for another combination stay selected.
template <class T>
void CompanionCombineWidget<T>::onCombine() {
  if (ContentsLockManager::isLocked(T::combineLock)) return;
  auto rule = info();
  auto ids = selectGrid->GetSelectedItemIds();
  // While openRequest_ holds a request no other is sent, which keeps the same ids from being sent
  // twice.
  if (!rule || ids.size() < rule->reqNum || openRequest_) return;
  // With 10 ids and a reqNum of 4, 10 % 4 = 2, so the last two become the rest and the first eight
  // are sent.
  auto rest = ids.tail(ids.size() % rule->reqNum);
  ids.resize(ids.size() - rest.size());
  auto request = make<typename T::Combine>();
  (*request).*T::combinedIds = ids;
  openRequest_ = request;
  NetMsgExtension::RequestWithLock(request, *this,
                                   [request, rest](CompanionCombineWidget& self, typename T::Combine::Result& reply) {
                                     self.onCombined(*request, reply, rest);
                                   });
}

template <class T>
void CompanionCombineWidget<T>::onCombined(const typename T::Combine& request, typename T::Combine::Result& reply,
                                           const List<uint64_t>& rest) {
  // The used records are removed before anything below reads the team. This and the result don't
  // depend on the page, which may have been destroyed while the request was running.
  if (auto team = Session::getTeamInfo())
    for (auto id : request.*T::combinedIds) T::remove(*team, id);
  if (!isDestroyed()) Show(false);
  // May run long after this method has returned, when the page no longer exists, hence the Live
  // handle.
  auto showAgain = [self = Live(*this)] {
    if (self) self->Show(true);
  };
  // The team id is passed only if the reply names a mail; otherwise it is 0.
  auto cards = StoreResultWindow::showResultEff(reply.reward, reply.mailId ? Session::teamId() : 0, GradeType::S,
                                                Data::table<GameParameters>()->systemMsgConfigs->combine, showAgain);
  // Comes before the check below, so that others learn of the change even if the page is gone.
  Session::fireInventoryModified();
  if (isDestroyed()) return;
  if (cards)
    cards->SetRecombine(*this);
  else
    showAgain();
  // Sets up the grid anew from the remaining records, so the leftovers can be selected only after
  // it.
  SelectGrade(selectedGrade_);
  selectGrid->AddSelecteds(rest);
  // The callback is copied first, so it stays intact if Set replaces the stored one during the
  // call.
  if (auto callback = combineResultCallback_) callback();
}

template <class T>
int CompanionCombineWidget<T>::GetCombineableCount() {
  auto team = Session::getTeamInfo();
  auto rule = info();
  if (!team || !rule) return 0;
  // Whole combinations only: 11 suitable ones with a reqNum of 4 give 2.
  return int(std::ranges::count_if(T::ownedBy(*team), [&](auto& owned) { return filter(*owned); })) / rule->reqNum;
}

// Does the same as a tap on each of the two buttons, so the checks for the lock, the number and an
// open request apply here too.
template <class T>
void CompanionCombineWidget<T>::DoRecombine() {
  onAutoSelect();
  onCombine();
}

template class CompanionCombineWidget<PetTraits>;
template class CompanionCombineWidget<VehicleTraits>;

// --- plain template

// A separate page that covers the window.
template <class T>
static void addParts(Node& node, CompanionCombineWidget<T>& page) {
  using namespace PlainParts;
  // Full alpha, because the parts of the window lie behind this page.
  addBackground(node, look.panel, 2 * look.round).bare.a = 1;
  auto& title = addPlain<Label>(node, "title");
  title.colour = look.title;
  title.setSize(look.large);
  localize(title, T::combineTexts, "title");
  node.add<PlainLayout>().title = title.rect();

  page.gradeTabs = addPlain<TabMenuGroupWidget>(node, "grades");
  Node& bar = page.gradeTabs->node();
  // The group's first child makes way for a TabMenuGrade, which becomes the tab of this bar.
  destroyNow(bar.child(0));
  addPlain<TabMenuGrade>(bar, "Tab");
  bar.get<GridLayout>()->setCell({100, look.line});
  page.tmp_selectgrade = addLocalizedText(node, T::combineTexts, "grade");
  page.tmp_reqnum = addLocalizedText(node, T::combineTexts, "need");
  auto& chance = addLocalizedText(node, T::combineTexts, "chance");
  // The value fills the label of the chance and is aligned right, so both share one line.
  Label& prob = addPlain<Label>(chance.node(), "prob");
  prob.rect().fill();
  prob.side = TextSide::Right;
  page.probDist = prob.node().add<UILabel>();
  page.selectGrid = ItemSelectGrid::addList(node, "all");
  page.selectGrid->setEmptyText(false);
  page.selecteds = addPlainGrid(node, "picked", Vector2::one * 80);
  page.selecteds->setEmptyText("picking", "tap");
  CloseWindowBtn::addPlain(node, "Btn_Back");  // the shared close button closes the whole window
  page.Btn_AutoSelect = addPlain<Button>(node, "Btn_ChooseForMe");
  page.btn_combine = addPlain<Button>(node, "Btn_MakeOne");
  skipPlainFields(node, {"resultEffs", "resultEff", "rewardObj", "mailSent"});
}

void PetCombineWidget::plain(Node& node) { addParts(node, *node.get<PetCombineWidget>()); }
void VehicleCombineWidget::plain(Node& node) { addParts(node, *node.get<VehicleCombineWidget>()); }

}  // namespace Kelvo
