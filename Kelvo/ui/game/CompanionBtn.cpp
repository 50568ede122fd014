/*
 * Fills the button of an owned pet or vehicle from its record and keeps the parts that change over
 * time current. Set() stores the record, shows or hides the marks and ends with refresh(), which
 * onFrame() calls again, so refresh() must be cheap and cope with a missing record. The template
 * CompanionBtn has the shared behaviour; PetBtn adds the search and VehicleBtn the fatigue. Both
 * plain() functions build a template in code: addParts() makes the common square, then each puts
 * its own parts on top.
 */
#include "Kelvo/ui/game/CompanionBtn.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetBtn, VehicleBtn)

using SceneHelper::setActive;

// The unnamed record only selects the overload, so the shared Set() reads the field of the team
// that belongs to its kind of companion.
static uint64_t equippedId(const TeamTable& team, const PetSchema&) { return team.selectedPetId; }
static uint64_t equippedId(const TeamTable& team, const VehicleSchema&) { return team.selectedVehicleId; }

template <class Schema>
void CompanionBtn<Schema>::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &CompanionBtn::OnClick);
}

template <class Schema>
void CompanionBtn<Schema>::OnClick() {
  // Calls a copy, so the running function stays alive even if it assigns a new `callback` to this
  // button.
  if (auto action = callback; action && info_) action(info_);
}

template <class Schema>
void CompanionBtn<Schema>::Set(const Ref<Schema>& owned) {
  info_ = owned;
  auto team = Session::getTeamInfo();
  auto row = data();  // without a row, the icon and grade are hidden
  // Compares ids, not references, so a different object for the same companion counts as equipped
  // too.
  setActive(riding, owned && team && owned->Id == equippedId(*team->team, *owned));
  setActive(icon, row && GUIHelper::setSprite(icon, row->icon));
  setActive(tmp_level, false);
  setActive(grade, bool(row));
  if (grade && row) grade->Set(row->grade);
  ExpiredAlertWidgetUtil::show(expiredAlert, owned ? owned->periodEndTime.value : 0, true);
  setActive(locked, owned && owned->GetFlag(PetVehicleFlag::Locked));
  setActive(rebuyable, owned && owned->IsRebuyable() && !owned->IsRebought());
  refresh();
}

template <class Schema>
void CompanionBtn<Schema>::SetSelected(bool on) {
  setActive(selected, on);
}

// The member functions are defined in this file, so other files can link only the versions
// instantiated here. A further kind of companion needs its own line and its own equippedId().
template class CompanionBtn<PetSchema>;
template class CompanionBtn<VehicleSchema>;

void PetBtn::refresh() {
  if (!info()) return;
  uint32_t end = info()->searchEndTime.value;
  // An end time of 0 means that no search is under way. With another end time the pet is out until
  // isSearchingFinished() is true, and back from then on.
  bool isBack = info()->isSearchingFinished(), isOut = end != 0 && !isBack;
  if (tmp_searchingRemain) {
    setActive(searching, isOut);
    // countsTo_ holds the end time last given to the label, so repeated calls don't set it again.
    // With end times 500, 500 and 800 in turn, SetRemainTime() runs for the first and the third.
    // isOut is tested first, so countsTo_ changes only while the pet is out.
    if (isOut && std::exchange(countsTo_, end) != end) UITimeUpdater::SetRemainTime(tmp_searchingRemain, end);
  }
  if (searching) setActive(searchFinishMark, isBack);
}

void VehicleBtn::refresh() {
  if (!info() || !fatigueGauge || !tmp_fatigueLabel) return;
  float limit = info()->maxFatigue(), used = info()->fatigue.value;
  // The gauge shows what is left: with a limit of 100 and 30 used it stands at 0.7. A limit of 0
  // gives an empty gauge instead of a division by zero.
  GUIHelper::setValue(fatigueGauge, limit > 0 ? 1 - used / limit : 0);
  GUIHelper::setRate(tmp_fatigueLabel, limit - used, used);
}

// --- plain templates

static constexpr float side = 96;

// Adds an image to a part of the square. `place` is a fraction of the square's size, from its lower left corner.
static Image& addPicture(Node& square, const char* name, const Box& place, const Colour& bare,
                         float round = look.round / 2) {
  // A place holds a corner and a size, but stretch() takes two corners: {0.7, 0.46, 0.26, 0.22}
  // reaches from (0.7, 0.46) to (0.96, 0.68).
  return PlainParts::stretch(PlainParts::addPlate(square, name, bare, round), place.min(), place.max());
}
static Label& addText(Image& plate, const char* text) {
  auto& label = PlainParts::addText(plate.node(), "text", look.small);
  label.setText(text);
  return label;
}

// Returns the square that contains all parts.
template <class Button>
static Node& addParts(Button& button) {
  Rect::of(button.node()).setSize(Vector2::one * side);
  button.node().template add<Image>().bare = {0, 0, 0, 0};
  auto& node = create("square", &button.node());
  button.node().template add<ItemIconLayout>().square = node.template add<Rect>();
  addPicture(node, "plate", {0, 0, 1, 1}, look.row, look.round);
  // The frame fills the whole square, and "inside", added after it, covers all but 4% on each
  // side. So a selected button shows a rim of 96 * 0.04 = 3.84 units. The order of these calls
  // matters.
  auto& frame = addPicture(node, "selected", {0, 0, 1, 1}, look.title, look.round);
  button.selected = frame.node();
  frame.node().setActive(false);
  addPicture(node, "inside", {0.04f, 0.04f, 0.92f, 0.92f}, look.field, look.round);
  button.icon = addPicture(node, "icon", {0.1f, 0.1f, 0.8f, 0.8f}, {0, 0, 0, 0});
  auto& badge = addPicture(node, "grade", {0.04f, 0.66f, 0.3f, 0.3f}, {0, 0, 0, 0});
  button.grade = badge.node().template add<ItemGradeWidget>();
  // The widget is created in code, so its fields are set by hand. Without setNativeSize = false, a
  // grade picture could take its own size instead of the 0.3 of the square given above.
  button.grade->img = badge;
  button.grade->setNativeSize = false;
  auto addMark = [&](const char* name, const Box& place, const Colour& colour, const char* letter) {
    auto& mark = addPicture(node, name, place, colour);
    addText(mark, letter);
    return Live<Node>(mark.node());
  };
  button.riding = addMark("riding", {0.7f, 0.7f, 0.26f, 0.26f}, look.button, "E");
  button.locked = addMark("locked", {0.7f, 0.46f, 0.26f, 0.22f}, look.disabled, "■");
  button.rebuyable = addMark("rebuyable", {0.04f, 0.46f, 0.26f, 0.22f}, {0.25f, 0.62f, 0.32f, 1}, "+");
  auto& alert = addPicture(node, "expired", {0.04f, 0.27f, 0.92f, 0.2f}, {0.02f, 0.03f, 0.05f, 0.6f});
  button.expiredAlert = alert.node().template add<ExpiredAlertWidget>();
  button.expiredAlert->tmp_remain = addText(alert, "");
  alert.node().setActive(false);
  return node;
}

void PetBtn::plain(Node& node) {
  auto& button = *node.get<PetBtn>();
  auto& square = addParts(button);
  // Added after the common parts, so its half-transparent plate darkens the icon while the pet is
  // out.
  auto& out = addPicture(square, "searching", {0.04f, 0.04f, 0.92f, 0.92f}, {0.02f, 0.03f, 0.05f, 0.6f});
  button.searching = out.node();
  button.tmp_searchingRemain = addText(out, "");
  button.tmp_searchingRemain->setWraps(true);
  auto& back = addPicture(square, "back", {0.32f, 0.32f, 0.36f, 0.36f}, look.button);
  addText(back, "!").setSize(look.large);
  button.searchFinishMark = back.node();
  // These fields stay null here: this template has no fatigue gauge, and Set() would hide
  // tmp_level anyway.
  skipPlainFields(node, {"fatigueGauge", "tmp_fatigueLabel", "tmp_level"});
}

void VehicleBtn::plain(Node& node) {
  auto& button = *node.get<VehicleBtn>();
  auto& gauge = PlainParts::addGauge(addParts(button), "fatigue", {}, {}, {0.25f, 0.62f, 0.32f, 1});
  // The top edge at 0.26 stays just below the "expired" strip of addParts(), which starts at 0.27.
  PlainParts::stretch(gauge.node(), {0.08f, 0.07f}, {0.92f, 0.26f});
  auto& rate = PlainParts::addText(gauge.node(), "text", {}, {}, look.small);
  rate.rect().fill();
  button.fatigueGauge = gauge;
  button.tmp_fatigueLabel = rate;
  skipPlainFields(node, {"tmp_level"});
}

}  // namespace Kelvo
