/*
 * Fills the description of a pet or vehicle with its icon, grade, name, status, texts and
 * abilities. Set stores a record and asks for a redraw; DoInvalidate then combines the record with
 * its table row and the team of the session. Both kinds end in SetStats, which shows a line for
 * each ability and reuses the lines of earlier redraws. The plain methods at the end build a
 * simple layout in code, and the order of their calls is the order of the parts on screen.
 */
#include "Kelvo/screens/pets/PetDescWidget.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "KelvoBattleLib/tables/units/PetAbilityTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetVehicleWidget, PetDescWidget, VehicleDescWidget)

using SceneHelper::setActive;

template <class Row>
void CompanionDescWidget::showKind(Ptr<const Row> row) {
  // Stays hidden without a row, and also when setSprite reports that it has set no picture.
  setActive(icon, row && GUIHelper::setSprite(icon, row->icon));
  setActive(grade, bool(row));
  if (grade && row) grade->Set(row->grade);
}

// --- abilities

void CompanionDescWidget::SetStats(const IRebuyable& owned, Ptr<const PetAbilityData> abilities,
                                   const char* levelTable) {
  // Hiding the lines marks them as free for GetPetVehicleWidget. Without this, each redraw would
  // add new lines below the old ones.
  for (auto& item : itemlist_) setActive(item, false);
  auto levels = Data::row<LevelTable>(levelTable);
  // The level is limited twice: here by the level table, then by the number of units. With level
  // 12, a maximum of 30 and 10 units, the abilities are those of unit 10. Without a level table it
  // is 0.
  int level = std::min(owned.GetLevel(), levels ? levels->MaxLevel() : 0);
  auto unit = abilities ? abilities->getData(std::min(level, abilities->units.size())) : nullptr;
  bool hasAny = unit && !unit->buffs.isEmpty();
  for (auto& part : {statusTitle, statusLine, statusItems}) setActive(part, hasAny);
  // Shows the level without these limits, and before the return below, so that it is also right
  // for a pet or vehicle without abilities.
  GUIHelper::setParamToLocalString(tmp_maxLevel, {owned.GetLevel()});
  if (!hasAny) return;
  for (auto& buff : unit->buffs) {
    auto item = GetPetVehicleWidget();
    if (!item) continue;
    GUIHelper::setText(item->tmp_typetxt, MonsterDescTool::BuildAbilityTypeName(buff->abilityType));
    // The amount of this ability is rebuilt as a rate from its bare value, so that it is written
    // as one. Other amounts keep the type they have.
    bool isShare = buff->abilityType == MonsterAbilityType::ImmuneToAbnormalState;
    auto amount = isShare ? Amount(Amount::Type::RATE, buff->amount->val) : *buff->amount;
    GUIHelper::setText(item->tmp_val, amount.ToString2(1));
    // Showing the line also marks it as taken. If this came later, the next ability would get the
    // same line and overwrite it.
    setActive(item, true);
  }
}

// A line is free while its node is inactive, so callers must activate the one they get before
// asking for another.
Live<PetVehicleWidget> CompanionDescWidget::GetPetVehicleWidget() {
  for (auto& item : itemlist_)
    if (item && !item->node().active()) return item;
  if (!petVeicleWidget) return nullptr;
  // The sample itself is never used as a line: it stays hidden and isn't in itemlist_. Copies are
  // placed beside it, under the same parent.
  auto& sample = petVeicleWidget->node();
  sample.setActive(false);
  return itemlist_.add(copy(sample, sample.parent().get()).get<PetVehicleWidget>());
}

// --- PetDescWidget

void PetDescWidget::Set(const Ref<PetSchema>& pet) {
  pet_ = pet;
  auto owner = Session::teamName();
  // The unit is generated once for each selection, not on each redraw; DoInvalidate only reads its
  // skills.
  monster_ = MonsterGenerator::generatePet(Session::teamId(), owner, pet);
  Invalidate();
}

// Makes a temporary record with 0 for both the pet and the team, so that a mere type can take the
// same path as an owned pet.
void PetDescWidget::Set(const PetData& row) { Set(make<PetSchema>(0, 0, row.id)); }

void PetDescWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!pet_ || !team) return;
  auto row = pet_->data();
  showKind(row);
  // The player's name is used for the default name only if the pet belongs to the player. Any
  // other pet without a custom name shows just its type.
  GUIHelper::setText(tmp_name, PetDescTool::buildFullName(*pet_, pet_->teamId == team->Id() ? team->Name() : Text()));
  GUIHelper::setText(tmp_status, PetDescTool::buildStatus(pet_->Id == team->team->selectedPetId));
  auto skills = PetDescTool::buildDesc(monster_);
  // The skills go to both labels, since a template may have either one. The plain template below
  // has only the first.
  GUIHelper::setText(tmp_desc, skills);
  GUIHelper::setText(tmp_skilldesc, skills);
  GUIHelper::setText(tmp_history, row ? MonsterDescTool::BuildDesc(row->raceType) : Text(""));
  SetStats(*pet_, Data::row<PetAbilityTable>(pet_->type), "pet");
}

// --- VehicleDescWidget

void VehicleDescWidget::Set(const Ref<VehicleSchema>& vehicle) {
  vehicle_ = vehicle;
  Invalidate();
}

void VehicleDescWidget::Set(const VehicleData& row) { Set(make<VehicleSchema>(0, 0, row.id)); }

void VehicleDescWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!vehicle_ || !team) return;
  auto row = vehicle_->data();
  auto& type = vehicle_->type;
  showKind(row);
  GUIHelper::setText(tmp_name, VehicleDescTool::buildName(type));
  GUIHelper::setText(tmp_status, VehicleDescTool::buildStatus(vehicle_->Id == team->team->selectedVehicleId));
  GUIHelper::setText(tmp_desc, VehicleDescTool::buildDesc(type));
  GUIHelper::setText(tmp_history, VehicleDescTool::buildHistory(type));
  // Both labels get the same speed, or 0 if the table has no such vehicle.
  for (auto& label : {tmp_speed, tmp_speed_desc}) GUIHelper::setFloat(label, row ? row->moveSpeed : 0, 1);
  SetStats(*vehicle_, Data::row<VehicleAbilityTable>(type), "vehicle");
}

// --- plain template

void PetVehicleWidget::plain(Node& node) {
  // The height of 24 is repeated in addAbilities as the preferred size of the line, so change both
  // together.
  PlainParts::setFixedLayout(node, {look.column, 24});
  // Writes each new label into its member through the pointer. Both labels fill the same rectangle
  // and differ in their alignment, so the name is on the left and the value on the right.
  for (auto [label, name, side] :
       {std::tuple(&tmp_typetxt, "name", TextSide::Left), {&tmp_val, "value", TextSide::Right}}) {
    *label = PlainParts::addText(node, name, {}, {}, look.small);
    (*label)->rect().fill({look.gap, 0});
    (*label)->side = side;
  }
}

static Label& addLine(Node& column, const char* name, float textSize, const Colour& colour) {
  auto& label = create(name, &column).add<Label>();
  label.setSize(textSize);
  label.colour = colour;
  // A label that took presses would keep them from what lies behind it.
  label.hitTarget = false;
  return label;
}

// Adds the icon on the left, and the grade, name and status beside it.
void CompanionDescWidget::addHead(Node& node, CompanionDescWidget& widget) {
  // This layout stacks all parts of the description, including those that other methods add later,
  // so addHead has to be called first.
  auto& column = node.add<LineLayout>();
  column.setSpacing(look.gap / 2);
  column.setPadding({look.gap, look.gap, look.gap, look.gap});
  auto& head = create("head", &node);
  auto& row = head.add<LineLayout>();
  row.setAxis(Axis::Horizontal);
  row.setSpacing(look.gap);
  auto sized = [](Node& part, const Vector2& size) { part.add<LayoutSize>().setPreferred(size); };
  widget.icon = PlainParts::addPicture(head, "icon", {}, {}, {0, 0, 0, 0});
  sized(widget.icon->node(), Vector2::one * look.icon);
  auto& badge = PlainParts::addPicture(head, "grade", {}, {}, {0, 0, 0, 0});
  sized(badge.node(), Vector2::one * 28);
  badge.keepsShape = true;  // the row stretches it
  widget.grade = badge.node().add<ItemGradeWidget>();
  widget.grade->img = badge;
  // The picture must not set its own size, because the badge is to stay at the 28 given above.
  widget.grade->setNativeSize = false;
  widget.tmp_name = addLine(head, "name", look.normal, look.title);
  // The name takes the width that is left over, which pushes the status to the right end of the
  // row.
  widget.tmp_name->node().add<LayoutSize>().setFlexible({1, 0});
  widget.tmp_status = addLine(head, "status", look.small, look.faint);
}

void CompanionDescWidget::addAbilities(Node& node, CompanionDescWidget& widget) {
  auto& items = create("abilities", &node);
  items.add<LineLayout>();
  // The lines have a node of their own, so SetStats can hide them together when there are no
  // abilities.
  widget.statusItems = items;
  widget.petVeicleWidget = addPlain<PetVehicleWidget>(items, "ability");
  widget.petVeicleWidget->node().add<LayoutSize>().setPreferred({look.column, 24});
  // Serves only as the sample that GetPetVehicleWidget copies.
  widget.petVeicleWidget->node().setActive(false);
  widget.tmp_maxLevel = addLine(node, "growth", look.small, look.faint);
  PlainParts::localize(*widget.tmp_maxLevel, "petstatus", "maxlevel");
  // PetDescPanel.cpp uses the node of this label as its details panel, which the story button
  // opens and closes.
  widget.tmp_history = addLine(node, "history", look.small, look.faint);
  skipPlainFields(node, {"statusTitle", "statusLine"});
}

void PetDescWidget::plain(Node& node) {
  addHead(node, *this);
  tmp_desc = addLine(node, "skills", look.small, look.text);
  addAbilities(node, *this);
  skipPlainFields(node, {"tmp_skilldesc"});
}

void VehicleDescWidget::plain(Node& node) {
  addHead(node, *this);
  tmp_desc = addLine(node, "description", look.small, look.text);
  auto& speed = create("speed", &node);
  speed.add<LineLayout>().setAxis(Axis::Horizontal);
  speed.get<LineLayout>()->setSpacing(look.gap);
  // The caption never changes, so no member refers to it.
  PlainParts::localize(addLine(speed, "caption", look.small, look.faint), "vehiclestatus", "speed");
  tmp_speed = addLine(speed, "number", look.small, look.text);
  addAbilities(node, *this);
  skipPlainFields(node, {"tmp_speed_desc"});
}

}  // namespace Kelvo
