/*
 * Draws the family tree: cards for the player and his relatives, and the wedding rings. The panel
 * passes each redraw on to its cards, and each card finds its member in the session's family list
 * by its position. Names and photos come through AvatarManager, so a card first shows a
 * placeholder and fills itself in when the answer fits the player it still asks for. A tap goes
 * from the card's callback to the panel, which stores the selection, redraws and tells its owner.
 */
#include "Kelvo/screens/social/family/FamilyTree.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/family/FamilyDescTool.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(FamilyTreeIcon, FamilyTreePanelWidget)

using SceneHelper::setActive;
using enum FamilyTreeIcon::RelationType;

static FamilyList& families() { return *Session::familyList(); }

// --- plain template

static Live<Label> addLine(Node& node, const char* name, float top, float height, const Colour& colour) {
  auto& label = PlainParts::below(PlainParts::addText(node, name, look.small), top, height, {4, 4});
  PlainParts::shrinkToFit(label);
  label.colour = colour;
  return label;
}

// Adds a label for two lines at the bottom edge, since the height of a card depends on the screen.
static Live<Label> addBuffs(Node& card) {
  auto& label = PlainParts::addText(card, "buffs", look.small);
  PlainParts::shrinkToFit(label);
  label.colour = look.faint;
  // Both anchors lie on the bottom edge, so the insets alone give the height: from 2 to 42 above
  // the edge, which makes 40.
  return PlainParts::stretch(label, {0, 0}, {1, 0}, {4, 2}, {4, -42});
}

void FamilyTreeIcon::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {152, 140}, look.row);
  selected = addPlate(node, "selected", chosen, look.round).node();
  // Measured from the top, the relation takes 1 to 21, the photo 21 to 53 and the name 53 to 73.
  constexpr float line = 20, photo = 32;
  tmp_relation = addLine(node, "relation", 1, line, look.title);
  auto& person = addPart(node, "avatar", {}, Vector2::one * photo);
  pin(person, {0.5f, 1}, {0, -line - 1});
  avatar = person.add<AvatarWidget>();
  avatar->Photo = addPlain<PhotoWidget>(person, "Photo");
  Rect::of(avatar->Photo->node()).fill();
  tmp_name = addLine(node, "name", line + photo + 1, line, look.text);
  buffTextValue = addBuffs(node);
}

// Parents are at the top, siblings to the left of the player, his spouse to the right, and children at the bottom.
void FamilyTreePanelWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float columns = 4, rows = 3, gap = look.gap / 2;
  setFixedLayout(node, {640, 428});
  // Rows count from the top but anchors from the bottom, hence the subtraction from 1. Father at
  // column 0.5 and row 0 spans 0.125 to 0.375 across, and 2/3 to 1 upwards.
  auto place = [&](Node& part, float column, float row, float width) {
    stretch(part, {column / columns, 1 - (row + 1) / rows}, {(column + width) / columns, 1 - row / rows}, {gap, gap},
            {gap, gap});
  };
  for (auto [id, column, row] : {std::tuple(Father, 0.5f, 0.f),
                                 {Mother, 1.5f, 0},
                                 {Sibling1, 0, 1},
                                 {Sibling2, 1, 1},
                                 {Me, 2, 1},
                                 {Spouse, 3, 1},
                                 {Child1, 1, 2},
                                 {Child2, 2, 2},
                                 {Child3, 3, 2}}) {
    auto& icon = addPlain<FamilyTreeIcon>(node, toText(id));
    icon.id = id;
    place(icon.node(), column, row, 1);
    icons.add(icon);
  }
  auto& rings = addPart(node, "rings", {}, {});
  place(rings, 2.5f, 0, 1.5f);
  auto& back = addPlate(rings, "back", look.row, look.round);
  auto caption = addLine(rings, "caption", 4, 22, look.title);
  caption->setText("Married");
  ringIcons = {back.node(), caption->node()};
  for (auto [icon, name, left] : {std::tuple(&weddingRing1, "ring1", -30.f), {&weddingRing2, "ring2", 30}}) {
    *icon = addPlain<ItemIconWidget>(rings, name);
    Rect::of((*icon)->node()).setSize(Vector2::one * 40);
    pin((*icon)->node(), {0.5f, 1}, {left, -26});
  }
  // A child of the back plate, so it vanishes with the plate for an unmarried player; DoInvalidate
  // doesn't switch this label itself.
  ringBuffValue = addBuffs(back.node());
}

// --- FamilyTreeIcon

void FamilyTreeIcon::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](FamilyTreeIcon& self) {
    if (self.callback) self.callback(self);
  });
}

// Returns the family member at this position. Members with the same relation fill its positions in order: `Father` and
// `Mother` are just the first and the second parent.
Ref<FamilyMemberInfo> FamilyTreeIcon::GetFamilyMemberInfo() const {
  // Has to come first: Me is 103, which is also above Father, and the loop would take it for a
  // third parent.
  if (id == Me) return families().FindMember(Session::teamId());
  // Goes from the highest first id down to the lowest, as the first match wins. Sibling2 is 106:
  // it fails against Child1 (107), matches Sibling1 (105) and gets index 1. Mother (102) gets
  // index 1 among the parents.
  for (auto [first, relation] : {std::pair(Child1, FamilyRelationType::CHILD),
                                 {Sibling1, FamilyRelationType::SIBLING},
                                 {Spouse, FamilyRelationType::SPOUSE},
                                 {Father, FamilyRelationType::PARENT}})
    if (id >= first) return families().FindMemberByRelation(relation, int(id) - int(first), Session::teamId());
  return nullptr;
}

void FamilyTreeIcon::SetSelected(bool on) { setActive(selected, on); }

void FamilyTreeIcon::DoInvalidate() {
  // The id has to be a row of the table. A card with any other id is logged and left as it was.
  if (!Data::row<FamilyTable>(int(id))) return Logger::error(format("FamilyTreeIcon Id:[{0}] is invalid", int(id)));
  auto member = GetFamilyMemberInfo();
  if (tmp_relation) tmp_relation->setText(FamilyDescTool::BuildName(int(id)));
  if (buffTextValue) buffTextValue->setText(member ? FamilyDescTool::BuildFamilyBufText(int(id)) : Text("---"));
  // Stays on an empty position; fill replaces it once the data of the player arrives.
  if (tmp_name) tmp_name->setText(LocalStringMgr::getString("family", "unregistered"));
  // The player keeps his own card even without a family; it then shows his avatar but no bonuses.
  bool isSomebody = member || id == Me;
  setActive(avatar, isSomebody);
  if (!avatar || !isSomebody) return;
  auto teamId = member ? member->memberId : Session::teamId();
  avatar->SetReqTeamId(teamId, "");
  // By the time the answer arrives, the card may be gone, its avatar hidden, or another player
  // requested, hence the checks.
  AvatarManager::Get(teamId, node(), [self = Live(*this)](uint64_t who, auto& info) {
    if (self && info && self->avatar->node().active() && self->avatar->reqTeamId() == who) self->fill(info);
  });
}

void FamilyTreeIcon::fill(const Ref<AvatarGuildSchema>& info) {
  if (tmp_name) tmp_name->setText(info->teamName);
  if (avatar->Photo) avatar->SetAvatarInfo(info);
}

// --- FamilyTreePanelWidget

void FamilyTreePanelWidget::onWake() {
  // Takes the place of any callback set on an icon before.
  for (auto& icon : icons)
    if (icon) icon->callback = Callback<FamilyTreeIcon&>(*this, &FamilyTreePanelWidget::onSelected);
}

void FamilyTreePanelWidget::onSelected(FamilyTreeIcon& icon) {
  // Stored before the callback runs, so that the owner can already read it through selected().
  selected_ = icon;
  Invalidate();
  if (onSelectedCallback) onSelectedCallback(icon);
}

Live<FamilyTreeIcon> FamilyTreePanelWidget::findIcon(FamilyTreeIcon::RelationType type) const {
  return icons.getIf([=](auto& icon) { return icon && icon->id == type; });
}

void FamilyTreePanelWidget::DoInvalidate() {
  if (!Session::getTeamInfo()) return;
  for (auto& icon : icons) {
    if (!icon) continue;
    icon->SetSelected(icon == selected_);
    icon->DoInvalidate();
  }
  bool isMarried = families().isMarried(Session::teamId());
  int ring = families().GetWeddingRing();
  for (auto& part : ringIcons) setActive(part, isMarried);
  // Both icons show the same item, since the list gives one ring for the couple.
  for (auto& icon : {weddingRing1, weddingRing2}) {
    setActive(icon, isMarried);
    if (icon) icon->Set(ItemType(ring), 1);
  }
  // The item type of the ring also serves as its row id in FamilyTable.
  if (ringBuffValue) ringBuffValue->setText(FamilyDescTool::BuildFamilyBufText(ring));
}

}  // namespace Kelvo
