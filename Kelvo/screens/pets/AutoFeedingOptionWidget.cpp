/*
 * Lets the player choose an eater and the kinds of items it may get, and hands the result to a
 * callback as an AutoFeedSetting. Init() fills the selection from an existing setting, taps on the
 * grid replace it and request a redraw, and OnConfirm() builds a new setting from it. The drawing
 * code is shared by pets and vehicles through a traits type. A second, smaller widget shows the
 * items concerned and passes its setting on when the player confirms.
 */
#include "Kelvo/screens/pets/AutoFeedingOptionWidget.h"

#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/pets/PetTraits.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AutoFeedingConfirmWidget, AutoFeedingOptionWidget)

using SceneHelper::setActive;

void AutoFeedingOptionWidget::onWake() {
  for (auto& tab : {tab_strengthen, tab_unidentified})
    if (tab) tab->callback.add(*this, &AutoFeedingOptionWidget::OnOptionToggle);
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &AutoFeedingOptionWidget::OnConfirm);
  setActive(confirmWidget, false);
}

void AutoFeedingOptionWidget::Init(bool isPet, const AutoFeedSetting& setting, OnFeedingChosen callback) {
  auto team = Session::getTeamInfo();
  callback_ = std::move(callback);
  isPetSelecting_ = isPet;
  // One kind at most gets a selection here, so the id of the other stays 0 in OnConfirm(). This
  // matters because a pet id takes priority over a vehicle id when feeding.
  selectedPet_ = team && isPet ? team->findPet(setting.petId) : nullptr;
  selectedVehicle_ = team && !isPet ? team->findVehicle(setting.vehicleId) : nullptr;
  if (tab_strengthen) tab_strengthen->setSelected(setting.strengthen);
  if (tab_unidentified) tab_unidentified->setSelected(setting.tier);
  InvalidateNow();
}

void AutoFeedingOptionWidget::DoInvalidate() {
  using Picker = AutoFeedingOptionWidget;
  // Both kinds are drawn, so that the one not being selected hides its controls.
  draw<PetTraits>(isPetSelecting_, selectedPet_, tab_pet, pet, petName, petSelect, petGrid, &Picker::OnPetSelected);
  draw<VehicleTraits>(!isPetSelecting_, selectedVehicle_, tab_vehicle, vehicle, vehicleName, vehicleSelect, vehicleGrid,
                      &Picker::OnVehicleSelected);
}

template <class T>
void AutoFeedingOptionWidget::draw(bool isOn, const Ref<typename T::Schema>& chosen, Live<TabMenu> tab,
                                   Live<typename T::Button> button, Live<Label> name, Live<Node> list,
                                   Live<SmartGrid> grid,
                                   void (AutoFeedingOptionWidget::*select)(const Ref<typename T::Schema>&)) {
  using Owned = Ref<typename T::Schema>;
  setActive(tab, isOn);
  if (tab) tab->setSelected(bool(chosen));
  setActive(button, bool(chosen));
  setActive(name, bool(chosen));
  if (button && chosen) button->Set(chosen);
  if (name && chosen) name->setText(T::nameOf(chosen->type));
  setActive(list, isOn);
  auto team = Session::getTeamInfo();
  // The level and experience controls further down are shared by both kinds. Leaving here keeps
  // the hidden kind from overwriting what the visible one shows.
  if (!isOn || !team) return;
  // Filled before the check for a selection, so that the player has a list to choose from when
  // nothing is chosen yet. The lambda holds its own copy of chosen, so cells are compared with the
  // selection of this draw. A tap on a cell calls select, which stores the new choice and has the
  // widget drawn again.
  if (grid)
    grid->show<typename T::Button>(
        *this, T::ownedBy(*team),
        [chosen, select](AutoFeedingOptionWidget& self, const Owned& owned, typename T::Button& cell) {
          cell.Set(owned);
          cell.SetSelected(owned == chosen);
          cell.callback = whileAlive(self, select);
        });
  setActive(level, bool(chosen));
  setActive(expObj, bool(chosen));
  if (!chosen) return;
  GUIHelper::setLevel(level, chosen->GetLevel());
  GUIHelper::SetExp(T::levelTable, GradeType::None, chosen->exp, expLabel, expGauge);
}

void AutoFeedingOptionWidget::OnPetSelected(const Ref<PetSchema>& chosen) {
  selectedPet_ = chosen;
  Invalidate();
}

void AutoFeedingOptionWidget::OnVehicleSelected(const Ref<VehicleSchema>& chosen) {
  selectedVehicle_ = chosen;
  Invalidate();
}

// The two tabs belong to no group here and work as independent check boxes: a tap flips one and
// leaves the other alone.
void AutoFeedingOptionWidget::OnOptionToggle(TabMenu& tab) { tab.setSelected(!tab.selected()); }

void AutoFeedingOptionWidget::OnConfirm() {
  auto setting = make<AutoFeedSetting>();
  // Without a selection both ids stay 0, which stands for none.
  if (selectedPet_) setting->petId = selectedPet_->Id;
  if (selectedVehicle_) setting->vehicleId = selectedVehicle_->Id;
  setting->strengthen = tab_strengthen && tab_strengthen->selected();
  setting->tier = tab_unidentified && tab_unidentified->selected();
  // The local copy keeps the function alive while it runs, even if it replaces callback_, for
  // example through Init().
  if (auto callback = callback_) callback(setting);
  Close();
}

// --- AutoFeedingConfirmWidget

void AutoFeedingConfirmWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &AutoFeedingConfirmWidget::OnConfirm);
}

// The items are just for display and aren't kept; the callback later gets the setting alone.
void AutoFeedingConfirmWidget::Set(const Ref<AutoFeedSetting>& setting, const List<Ref<ItemSchema>>& itemsToFeed,
                                   OnFeedingChosen callback) {
  setting_ = setting;
  callback_ = std::move(callback);
  if (itemGrid) itemGrid->show<ItemIconWidget>(itemsToFeed);
}

void AutoFeedingConfirmWidget::OnConfirm() {
  if (auto callback = callback_) callback(setting_);
  Close();
}

// --- plain template

void AutoFeedingOptionWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float width = 440, height = 520, icon = 84, line = 28;
  setFixedLayout(node, {width, height});
  auto& plate = *node.get<Image>();
  Rect::of(node).setPivot({0.5f, 0.5f});
  plate.bare = look.panel;
  plate.round = look.round;
  plate.hitTarget = true;

  // Texts start to the right of the icon, which has a margin on either side.
  constexpr Vector2 beside{icon + 2 * look.margin, look.margin};
  // Rows are 28 high and counted from the top margin, so row 1 starts 28 below it, and the
  // experience bar takes the place of row 2, 56 below it.
  auto write = [&](const char* name, int row, const Colour& colour) -> Live<Label> {
    auto& label =
        below(addText(node, name, look.normal, TextSide::Left), look.margin + float(row) * line, line, beside);
    label.colour = colour;
    return label;
  };
  auto& hint = *write("hint", 0, look.faint);
  localize(hint, "petstatus", "feeding");
  level = write("level", 1, look.text);
  // The level shares row 1 with the name, which stands on the left.
  level->side = TextSide::Right;
  auto& bar = below(addPlate(node, "exp", look.field), look.margin + 2 * line, line, beside);
  expObj = bar.node();
  expGauge = addGauge(bar.node(), "gauge", {}, {}, look.button);
  expLabel = addText(bar.node(), "text", {}, {}, look.small);
  // Has to come after the gauge and the text are added, since it stretches the children that exist
  // at this point over the bar.
  for (auto* part : bar.node().children()) part->rect()->fill();

  // Room for two rows of controls with a gap below, between and above them: two lines and three
  // gaps.
  constexpr float foot = 2 * (look.line + look.gap) + look.gap;
  // Both kinds use the same places for icon, name and list. They don't collide because draw()
  // shows one kind at a time.
  auto addKind = [&](const char* kind, auto& button, Live<Label>& name, Live<Node>& list, Live<SmartGrid>& grid) {
    button = addPlain<std::remove_reference_t<decltype(*button)>>(node, std::string(kind) + "Chosen");
    pin(button->node(), {0, 1}, {look.margin, -look.margin});
    Rect::of(button->node()).setSize({icon, icon});
    name = write(kind, 1, look.title);
    grid = addPlainGrid(node, std::string(kind) + "s", Vector2::one * icon);
    grid->setEmptyText("petstatus", "nobodyeats");
    list = grid->scroll->node();
    stretch(*list, {0, 0}, {1, 1}, {look.gap, foot}, {look.gap, icon + 2 * look.margin});
  };
  addKind("pet", pet, petName, petSelect, petGrid);
  addKind("vehicle", vehicle, vehicleName, vehicleSelect, vehicleGrid);

  // Fixes a part to the bottom edge, where low is the distance from it. The negative top inset
  // gives it the height of one line: with low equal to one gap, it reaches from one gap to one gap
  // plus one line.
  auto place = [](auto& part, float from, float to, float low) -> auto& {
    return stretch(part, {from, 0}, {to, 0}, {look.gap, low}, {look.gap, -low - look.line});
  };
  constexpr float upper = look.line + 2 * look.gap;
  tab_strengthen = place(addPlain<TabMenu>(node, "Tab_StrongOnes"), 0, 0.5f, upper);
  tab_unidentified = place(addPlain<TabMenu>(node, "Tab_OnesWithATier"), 0.5f, 1, upper);
  Btn_Confirm = place(addPlain<Button>(node, "Btn_FeedIt"), 0, 1, look.gap);
  skipPlainFields(node, {"tab_pet", "tab_vehicle", "confirmWidget"});
}

}  // namespace Kelvo
