/*
 * Draws one icon for an item, material, pet, vehicle, reward or plain picture, and handles taps
 * and holds on it. The setters that change the content go through begin(), which wipes the earlier
 * content and its marks, and then fill in only what the new content needs. Callers add marks such
 * as arrows or the equipped sign afterwards, because the next begin() removes them. The stored
 * record or type then decides what a tap or hold does and what ID(), teamId() and getOwnerLevel()
 * return.
 */
#include "Kelvo/ui/game/ItemIconWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LightSweep.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/IconManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemIconWidget)

using SceneHelper::setActive;

namespace {

// Returns the frame for a grade of option slots.
const TexturePath& frameOf(int slotGrade) {
  static const TexturePath frames[] = {TexturePath("Icon/EquipNEtc_sprite/n_grade_item_01.png"),
                                       TexturePath("Icon/EquipNEtc_sprite/n_grade_item_02.png"),
                                       TexturePath("Icon/EquipNEtc_sprite/n_grade_item_03.png"),
                                       TexturePath("Icon/EquipNEtc_sprite/n_grade_item_04.png"),
                                       TexturePath("Icon/EquipNEtc_sprite/n_grade_item_05.png"),
                                       TexturePath("Icon/EquipNEtc_sprite/n_grade_item_growth.png"),
                                       TexturePath("Icon/EquipNEtc_sprite/n_grade_p.png")};
  // The cast turns a negative grade into a huge number, so it falls back to frame 0 just like a
  // grade of 7 or more.
  return frames[size_t(slotGrade) < std::size(frames) ? slotGrade : 0];
}

// A hidden label keeps its old text, so code that shows it again has to write the text too.
void write(const Live<Label>& label, bool shown, const Text& text) {
  setActive(label, shown);
  if (label && shown) label->setText(text);
}

}  // namespace

void ItemIconWidget::onWake() {
  GUIHelper::AddLongButtonHandler(node(), *this, &ItemIconWidget::OnTab, &ItemIconWidget::OnHold,
                                  &ItemIconWidget::OnRelease);
  // An icon with an edge image but no grade widget gets one here. It must draw on `edge`, because
  // showGrade() and SetGrade() switch that same image. Its setNativeSize stays true, so the badge
  // takes the size of its sprite, unlike the one made in plain().
  if (gradeWidget || !edge) return;
  gradeWidget = SceneHelper::GetOrAddComponent<ItemGradeWidget>(edge->node());
  gradeWidget->img = edge;
}

// The alert stays hidden when the icon is enabled again, until a setter shows it.
void ItemIconWidget::onDisable() { setActive(expiredAlert, false); }

namespace {

// Adds a node to a part of the square. `place` is a fraction of the square's size, from its lower left corner.
Node& addPart(Node& square, const char* name, const Box& place) {
  auto& node = PlainParts::addPane(square, name);
  // A Box holds a corner and a size, so {0.02, 0.68, 0.3, 0.3} reaches from 0.02 to 0.32 across
  // and from 0.68 to 0.98 up.
  PlainParts::stretch(node, place.min(), place.max());
  return node;
}

Image& addPicture(Node& square, const char* name, const Box& place, const Colour& bare, float round = 0) {
  return PlainParts::stretch(PlainParts::addPlate(square, name, bare, round), place.min(), place.max());
}

Label& addText(Node& square, const char* name, const Box& place, TextSide side, const Colour& colour = look.text,
               const char* text = "") {
  auto& label = PlainParts::stretch(PlainParts::addText(square, name, look.small, side), place.min(), place.max());
  label.colour = colour;
  label.setText(text);
  return label;
}

// Adds a letter on a coloured background.
Node& addMark(Node& square, const char* name, const Box& place, const Colour& plate, const char* letter) {
  auto& image = addPicture(square, name, place, plate, look.round / 2);
  addText(image.node(), "text", {0, 0, 1, 1}, TextSide::Centre, look.text, letter);
  return image.node();
}

const Colour good{0.25f, 0.62f, 0.32f, 1}, bad{0.78f, 0.25f, 0.25f, 1}, shade{0.02f, 0.03f, 0.05f, 0.6f};

}  // namespace

void ItemIconWidget::plain(Node& node) {
  auto& layout = node.add<ItemIconLayout>();
  auto& finger = node.add<Image>();
  finger.bare = {0, 0, 0, 0};
  Rect::of(node).setSize(Vector2::one * 96);

  auto& square = create("square", &node);
  layout.square = square.add<Rect>();
  auto& name = addText(node, "name", {0, 0, 1, 1}, TextSide::Left);
  name.setSize(look.normal);
  name.setWraps(true);
  // Two owners control this label: the layout enables it only in a wide area, and the setters
  // activate it only if there is a name. It is seen when both agree. It hangs on the root instead
  // of the square, so it can stand beside the square.
  layout.name = tmp_name = name;

  const Box all{0, 0, 1, 1};
  empty1 = addPicture(square, "empty1", all, look.field).node();
  empty2 = addPicture(square, "empty2", all, look.row).node();
  for (auto& face : {empty1, empty2}) face->get<Image>()->round = look.round;
  auto& normal = addPart(square, "normal", all);
  this->normal = normal;
  // Larger than the square, since the pictures have a margin.
  bg = addPicture(normal, "bg", {-0.09f, -0.09f, 1.18f, 1.18f}, look.field, look.round);
  icon = addPicture(normal, "icon", {0.08f, 0.08f, 0.84f, 0.84f}, {0, 0, 0, 0});
  auto& noPicture = addText(normal, "noPicture", {0.06f, 0.06f, 0.88f, 0.88f}, TextSide::Centre);
  noPicture.setWraps(true);
  tmp_noPicture = noPicture;

  damaged = addMark(normal, "damaged", all, {0.5f, 0.05f, 0.05f, 0.5f}, "");
  unidentified = addMark(normal, "unidentified", all, shade, "?");
  locked = addMark(normal, "locked", all, {0.6f, 0.1f, 0.1f, 0.45f}, "");
  edge = addPicture(normal, "edge", {0.02f, 0.68f, 0.3f, 0.3f}, {0, 0, 0, 0});
  gradeWidget = edge->node().add<ItemGradeWidget>();
  gradeWidget->img = edge;
  gradeWidget->setNativeSize = false;
  // The strengthen and tier labels belong to the square and not to `normal`, so setState() doesn't
  // hide them with the normal face. Clear() relies on begin() for that.
  tmp_strengthen = addText(square, "strengthen", {0.3f, 0.72f, 0.66f, 0.26f}, TextSide::Right, look.title);
  tmp_tier = addText(square, "tier", {0.05f, 0.42f, 0.4f, 0.24f}, TextSide::Left, look.title);
  tmp_num = addText(normal, "num", {0.1f, 0.02f, 0.86f, 0.26f}, TextSide::Right);
  equipedMark = addMark(normal, "equiped", {0.72f, 0.03f, 0.25f, 0.25f}, look.button, "E");
  locked02 = addMark(normal, "locked02", {0.4f, 0.03f, 0.28f, 0.25f}, look.disabled, "■");
  fixedOn = addMark(normal, "fixed", {0.4f, 0.74f, 0.22f, 0.22f}, look.disabled, "●");

  auto& slots = addPart(normal, "slots", {0.06f, 0.05f, 0.4f, 0.09f});
  optionSlots = slots.add<ItemIconOptionSlotsWidget>();
  for (int i = 0; i < ItemSchema::MaxTotalSlotCount; ++i) {
    // Each slot takes 0.2 of the strip plus a gap of 0.05, so four fill it; a fifth would start at
    // 1, outside the strip.
    auto& slot = addPicture(slots, "slot", {0.25f * float(i), 0, 0.2f, 1}, look.disabled).node();
    auto& mark = slot.add<ItemIconOptionSlot>();
    mark.fill = addPicture(slot, "fill", {0.1f, 0.1f, 0.8f, 0.8f}, look.title);
    optionSlots->slots.add(mark);
  }

  auto& alert = addPicture(normal, "expired", {0, 0.3f, 1, 0.24f}, shade).node();
  auto& clock = alert.add<ExpiredAlertWidget>();
  expiredAlert = clock;
  clock.icon = addPicture(alert, "clock", {0.06f, 0.2f, 0.14f, 0.6f}, look.title).node();
  clock.icon->get<Image>()->round = look.round;
  // Leaves room for marks on the right.
  clock.tmp_remain = addText(alert, "remain", {0.22f, 0, 0.48f, 1}, TextSide::Right);
  PlainParts::shrinkToFit(*clock.tmp_remain);

  // These five marks share one corner, which works because SetAddIcon() shows at most one of them.
  const Box corner{0.73f, 0.27f, 0.25f, 0.25f};
  up = addMark(normal, "up", corner, good, "▲");
  down = addMark(normal, "down", corner, bad, "▼");
  needLevelUp = addMark(normal, "needLevelUp", corner, bad, "Lv");
  plus = addMark(normal, "plus", corner, good, "+");
  minus = addMark(normal, "minus", corner, bad, "−");
  disabled = addMark(normal, "disabled", all, shade, "");
  // `selected` is a child of the square, so it can also lie over an empty face. begin() doesn't
  // touch it, which means a selection outlives a change of content.
  selected = addMark(square, "selected", all, {1, 0.87f, 0.4f, 0.35f}, "");
  skipPlainFields(node, {"dragHandler"});
  // The template starts as the first empty face. Inside the hidden `normal`, just the background
  // is active, so the other parts appear only when a setter turns them on.
  for (auto* part : normal.children()) part->setActive(part == &bg->node());
  for (auto* part : square.children()) part->setActive(part == empty1.get());
}

// --- setting the content

void ItemIconWidget::begin() {
  // Forgets the earlier content, so that ID(), OnTab() and the others can't use an old record.
  // Setters must therefore store their record or type after this call, not before it. Callbacks,
  // hold handlers and the drag setup are kept.
  item_ = nullptr;
  material_ = nullptr;
  pet_ = nullptr;
  vehicle_ = nullptr;
  commonSchema_ = nullptr;
  itemType_ = {};
  rewardType_ = RewardType::None;
  withGrade_ = false;
  allowCheckStat_ = true;
  // A fresh counter, so that taps on the earlier content don't count towards the cheat for the new
  // one.
  cheatClick_.emplace(3, 1);
  // Undoes only the block that SetToPick() set. If other code made the icon unresponsive, it stays
  // so.
  if (std::exchange(refuses_, false)) GUIHelper::SetInteractable(Live<Node>(node()), true);

  for (auto& label : {tmp_num, tmp_strengthen, tmp_tier, tmp_name, tmp_noPicture}) setActive(label, false);
  for (auto& mark : {equipedMark, locked, fixedOn, locked02, damaged, unidentified}) setActive(mark, false);
  DisableItemIconUIShiny();
  setActive(icon, false);
  setActive(expiredAlert, false);
  setActive(optionSlots, false);
  SetGrade(false, GradeType::None);
  SetAddIcon(AddIcon::None);
  // Clear() picks an empty face after this, so this must not run later than its setState().
  setState(State::Normal);
  if (bg) GUIHelper::setSprite(bg, frameOf(0));
}

void ItemIconWidget::setState(State state) {
  state_ = state;
  setActive(empty1, state == State::Empty1);
  setActive(empty2, state == State::Empty2);
  setActive(normal, state == State::Normal);
}

void ItemIconWidget::Clear(State face) {
  begin();
  if (dragHandler) dragHandler->Clear();
  // begin() leaves dragging as it is, but an emptied icon loses it and needs a new SetDraggable().
  draggable_ = false;
  setState(face);
}

// The name stands in for a picture that couldn't be set, so the two are never shown together.
void ItemIconWidget::showPicture(bool isThere, const Text& name) {
  setActive(icon, isThere);
  write(tmp_noPicture, !isThere, name);
}

void ItemIconWidget::showItem(const ItemData& row, const RaceType& race, const Numbers& numbers, bool withGrade) {
  // Needs begin() first, since it doesn't hide what it has no value for: the strengthen and tier
  // labels of an item that can't be equipped are left as they are.
  itemType_ = row.id;
  withGrade_ = withGrade;
  auto name = ItemDescTool::BuildName(row.id);
  showPicture(IconManager::setIcon(icon, row, race), name);
  write(tmp_name, true, name);
  if (withGrade) showGrade(row);
  write(tmp_num, numbers.count > 0, std::to_string(numbers.count));
  if (row.isEquip()) {
    SetStrengthen(numbers.strengthen);
    SetTier(numbers.tier);
  }
  // This shows the slots as empty. Set() for an ItemSchema fills them afterwards.
  SetOptionSlotNum(row.HasOptionSlot(), numbers.slots);
}

// Instead of a grade, an item that can't be equipped shows the buff slot that its effect uses.
void ItemIconWidget::showGrade(const ItemData& row) {
  if (row.isEquip()) return SetGrade(true, row.grade);
  auto skill = row.itemSkill > 0 ? Data::row<ItemSkillTable>(row.itemSkill) : nullptr;
  auto picture = skill ? ItemDescTool::getSlotIconPath(skill->buffType) : TexturePath();
  // Without a picture, the edge stays hidden, as begin() left it.
  if (picture.isAbsent() || !edge) return;
  setActive(edge, true);
  // This draws past gradeWidget, whose stored grade no longer matches the image from here on.
  // SetGrade() makes up for it by clearing that grade.
  GUIHelper::setSprite(edge, picture);
  if (gradeWidget && gradeWidget->setNativeSize && edge->sprite()) edge->setNativeSize();
}

void ItemIconWidget::Set(const Ref<ItemSchema>& item) {
  // The race is needed to choose the picture. Without a team, nothing happens and the icon keeps
  // its earlier content.
  if (Session::getTeamInfo()) Set(item, Session::raceType());
}

void ItemIconWidget::Set(const Ref<ItemSchema>& item, const RaceType& race) {
  if (!item) return Clear();
  begin();
  item_ = item;
  itemType_ = item->itemType();
  // Replaces frame 0, which begin() has just set.
  if (bg) GUIHelper::setSprite(bg, frameOf(item->optionSlotGrade.value));
  int strengthen = item->strengthen.value, tier = item->tier.value;
  if (auto row = item->data())
    showItem(*row, race, {.strengthen = strengthen, .tier = tier}, true);
  else
    showPicture(false, ItemDescTool::BuildName(itemType_));
  // Has to follow showItem(), which marks all slots as empty. Only the single slots change here;
  // whether the row is seen was settled by HasOptionSlot().
  if (optionSlots) optionSlots->Set(*item);
  setActive(damaged, item->damaged());
  setActive(unidentified, item->unidentified());
  SetLocked(item->GetFlag(ItemFlag::Locked));
  setActive(fixedOn, item->isFixed());
  ExpiredAlertWidgetUtil::SetSafe(expiredAlert, *item, true);
  // Reaching one of the two limits is enough for the shine. begin() has switched it off, so a
  // lesser item doesn't inherit it.
  if (tier >= itemSchemaTier || strengthen >= itemSchemaStrengthen) EnableItemIconUIShiny();
}

void ItemIconWidget::Set(const Ref<MaterialSchema>& material, int num) {
  if (!material) return Clear();
  // A negative num means the stack's own count: -1 with a stack of 20 shows 20, while 0 shows no
  // number.
  Set(material->type(), num < 0 ? material->num : num);
  // Set() has just stored a made-up MaterialSchema for the type and count. The real one must
  // replace it, so that ID() and teamId() answer for the actual stack.
  material_ = material;
  setActive(fixedOn, material->isFixed());
}

void ItemIconWidget::Set(const Ref<IBelongItem>& entry) {
  if (!entry) return Clear();
  if (entry->isStackable()) {
    Set(entry.as<MaterialSchema>());
  } else {
    auto item = entry.as<ItemSchema>();
    auto team = Session::getTeamInfo();
    Set(item);
    if (auto row = item->data(); row && team)
      SetApplyResult(row->canApply(team->raceType, team->level(), item->gotcha()));
  }
  // For an item this replaces the alert that Set() has shown with its clock: now only the time is
  // left. For a stack it is the only place that shows the alert.
  if (entry->HasExpiration()) ExpiredAlertWidgetUtil::show(expiredAlert, entry->ExpirationTime(), false);
}

void ItemIconWidget::Set(ItemType type, bool withGrade) {
  if (type == ItemType::None) return Clear();
  begin();
  itemType_ = type;
  if (auto row = Data::GetItemData(type))
    showItem(*row, Session::raceType(), {}, withGrade);
  else
    showPicture(false, ItemDescTool::BuildName(type));
}

void ItemIconWidget::Set(ItemType type, int num) {
  // The bool chooses the overload with withGrade. An int in its place would call this method again
  // without end.
  Set(type, true);
  if (type == ItemType::None) return;
  // Gives an icon that has only a type and a count a record, so that material_ is filled as it is
  // for a real stack.
  material_ = make<MaterialSchema>(0, type, num);
  write(tmp_num, num > 0, std::to_string(num));
}

void ItemIconWidget::Set(ItemType type, int num, bool withGrade) {
  auto row = Data::GetItemData(type);
  if (!row) return Clear();
  // A stackable item ignores withGrade, since the overload for counts always asks for the grade.
  if (row->isStackable()) return Set(type, num);
  Set(type, withGrade);
  write(tmp_num, num > 0, std::to_string(num));
}

void ItemIconWidget::SetToPick(ItemType type, int num, bool picked) {
  Set(type, num);
  // Must follow Set(), because begin() resets refuses_. The flag lets the next begin() make the
  // icon respond again. With a num of 0 the icon is blocked and shaded; with 5 it gets a minus if
  // picked and a plus if not.
  refuses_ = num <= 0;
  GUIHelper::longButtonOf(node());  // if the icon isn't awake yet, SetInteractable() would add a second button
  if (refuses_) GUIHelper::SetInteractable(Live<Node>(node()), false);
  SetAddIcon(num == 0 ? AddIcon::Disabled : picked ? AddIcon::Minus : AddIcon::Plus);
}

void ItemIconWidget::SetToFill(ItemType type, int num, int maxnum) {
  Set(type, num);
  // For a maxnum of 3, a num of 3 gives the green plus and 2 gives the red minus.
  SetAddIcon(num == maxnum ? AddIcon::Plus : AddIcon::Minus);
}

void ItemIconWidget::showNamed(const TexturePath& picture, GradeType grade, const Text& name) {
  // The sprite is tried only if there is an image and a path. If any of the three fails, the name
  // takes the picture's place.
  showPicture(icon && !picture.isAbsent() && GUIHelper::setSprite(icon, picture), name);
  SetGrade(grade != GradeType::None, grade);
  write(tmp_name, true, name);
}

void ItemIconWidget::Set(const Ref<PetSchema>& pet) {
  if (!pet) return Clear();
  begin();
  pet_ = pet;
  auto row = pet->data();
  // An unknown pet has no row, so it gets an empty path and no grade, and its name is shown in
  // place of the picture.
  showNamed(row ? row->icon : TexturePath(), row ? row->grade : GradeType::None,
            LocalStringMgr::getString("petnames", pet->type));
}

void ItemIconWidget::Set(const Ref<VehicleSchema>& vehicle) {
  if (!vehicle) return Clear();
  begin();
  vehicle_ = vehicle;
  auto row = vehicle->data();
  showNamed(row ? row->icon : TexturePath(), row ? row->grade : GradeType::None,
            LocalStringMgr::getString("vehiclenames", vehicle->type));
}

void ItemIconWidget::Set(const Ref<TeamUniqueElementSchemaBase>& record,
                         const std::pair<TexturePath, TexturePath>& picture) {
  if (!record) return Clear();
  begin();
  commonSchema_ = record;
  // There is no name to fall back on here, so the icon is just hidden if the sprite can't be set.
  setActive(icon, icon && GUIHelper::setSprite(icon, picture));
}

void ItemIconWidget::Set(const RewardItem& reward) {
  if (reward.type == RewardItemType::Item && reward.itemType != ItemType::None)
    return Set(reward.itemType, reward.min, false);
  // Only the picture and number are set. As no type or record is stored, OnTab() treats the icon
  // as empty and ignores taps, unlike after SetPoint().
  Set(getPointRewardIconPath(RewardTypeUtil::Convert(reward.type)), reward.min);
}

void ItemIconWidget::Set(const MailRewardItem& reward) {
  auto type = reward.getItemType();
  // A negative number means that the mail has no item, and in the next line no points. The item
  // wins if both are there.
  if (int(type) >= 0) return Set(type, reward.getItemCount(), false);
  if (int(reward.getRewardType()) >= 0) return SetPoint(reward.getRewardType(), reward.getItemCount());
  Clear();
}

void ItemIconWidget::Set(const TexturePath& picture, int num) { SetWithVarient(picture, {}, num); }

void ItemIconWidget::SetWithVarient(const TexturePath& picture, const Text& varient, int num) {
  begin();
  setActive(icon, icon && (varient.isEmpty() ? GUIHelper::setSprite(icon, picture)
                                             : GUIHelper::setSpriteWithVarient(icon, picture, varient)));
  write(tmp_num, num > 0, std::to_string(num));
}

void ItemIconWidget::SetCustom(ItemType type, const TexturePath& picture) { SetCustom(type, {picture, {}}); }

void ItemIconWidget::SetCustom(ItemType type, const std::pair<TexturePath, TexturePath>& picture) {
  begin();
  // With the type stored, taps, holds and dragging work as for the item itself, although the
  // picture is another one.
  itemType_ = type;
  setActive(icon, icon && GUIHelper::setSprite(icon, picture));
}

TexturePath ItemIconWidget::getPointRewardIconPath(RewardType type, bool background) {
  using enum RewardType;
  static const Dict<RewardType, std::string_view> names = {
      {Exp, "exp"},         {Gold, "coin"},           {Crystal, "crystal"},  {Topaz, "topaz"},
      {Mileage, "mileage"}, {WarpPoint, "warppoint"}, {ArenaPoint, "arena"}, {SkyLight, "skylight"},
  };
  auto* name = type == Exp && !background ? nullptr : names.find(type);  // nothing costs experience
  // Gold gives coin.png with a background and coin_nobg.png without. A type that isn't in the
  // table gives an empty path, which callers must check.
  return name ? TexturePath(format("Icon/Point_sprite/{0}{1}.png", *name, background ? "" : "_nobg")) : TexturePath();
}

void ItemIconWidget::SetPoint(RewardType type, Live<Image> image) {
  if (image) GUIHelper::setSprite(image, getPointRewardIconPath(type));
}

void ItemIconWidget::SetPoint(RewardType type, int64_t num) {
  begin();
  // Makes OnTab() accept taps, although there is no item type.
  rewardType_ = type;
  auto name = StoreDescTool::BuildPointName(type);
  auto picture = getPointRewardIconPath(type);
  showPicture(icon && !picture.isAbsent() && GUIHelper::setSprite(icon, picture), name);
  write(tmp_name, !name.isEmpty(), name);
  setActive(tmp_num, num > 0);
  GUIHelper::setLong(tmp_num, num);
  // The other setters leave the widget's own node alone; this one also shows it if it was hidden.
  node().setActive(true);
}

// --- marks

void ItemIconWidget::SetAddIcon(AddIcon kind) {
  // None hides all six marks. Disabled shades the whole square, while the others use the shared
  // corner.
  addIcon_ = kind;
  setActive(up, kind == AddIcon::Up);
  setActive(down, kind == AddIcon::Down);
  setActive(plus, kind == AddIcon::Plus);
  setActive(minus, kind == AddIcon::Minus);
  setActive(disabled, kind == AddIcon::Disabled);
  setActive(needLevelUp, kind == AddIcon::NeedLevelUp);
}

void ItemIconWidget::SetEquipedMark(bool on) { setActive(equipedMark, on); }
void ItemIconWidget::SetSelected(bool on) { setActive(selected, on); }
void ItemIconWidget::SetLocked(bool on) { setActive(locked02, on); }

void ItemIconWidget::SetApplyResult(ApplyResult result) {
  if (!locked) return;
  if (result == ApplyResult::Err_NeedMoreLevel) SetAddIcon(AddIcon::NeedLevelUp);
  // Too low a level has its own mark, and an item that isn't equipment gets neither mark. Any
  // other failure shows the lock.
  setActive(locked, result != ApplyResult::Success && result != ApplyResult::Err_NeedMoreLevel &&
                        result != ApplyResult::Err_NotEquip);
}

void ItemIconWidget::SetInventoryLook(const TeamInfo& team, const ItemSchema& item) {
  auto row = item.data();
  if (!row) return;
  auto result = row->canApply(team.raceType, team.level(), item.gotcha());
  if (result == ApplyResult::Success || result == ApplyResult::Err_NeedMoreLevel) {
    auto& items = *Data::table<ItemTable>();
    auto worn = team.inventory->getEquipItem(row->slot);
    float rating = items.CalcRating(item, team.level()), wornRating = worn ? items.CalcRating(*worn, team.level()) : 0;
    // No arrow without a fair comparison: nothing rated is worn, the ratings match or the item is
    // unidentified. Otherwise 120 against a worn 100 gives the up arrow, and 80 the down arrow.
    bool isSame = wornRating == 0 || rating == wornRating || item.unidentified();
    SetAddIcon(isSame ? AddIcon::None : rating > wornRating ? AddIcon::Up : AddIcon::Down);
  }
  // Runs last, so that for a level that is too low the "Lv" mark replaces the arrow set above.
  SetApplyResult(result);
}

void ItemIconWidget::SetStrengthen(int level) { SetStrengthen(level > 0, level); }
void ItemIconWidget::SetTier(int tier) { SetTier(tier > 0, tier); }
void ItemIconWidget::SetStrengthen(bool visible, int level) {
  // The text is written even if the label stays hidden, so a level of 0 also reaches the helper.
  GUIHelper::setStrengthen(tmp_strengthen, level);
  setActive(tmp_strengthen, visible);
}
void ItemIconWidget::SetTier(bool visible, int tier) {
  GUIHelper::setTier(tmp_tier, tier);
  setActive(tmp_tier, visible);
}

void ItemIconWidget::SetGrade(bool visible, GradeType grade) {
  if (!gradeWidget) return;
  // The widget skips a grade equal to its stored one. If the image was changed in between, the
  // same grade would leave the wrong picture, so the stored grade is reset first. Set() with None
  // then returns at once, and the edge stays hidden.
  gradeWidget->ClearGrade();  // showGrade() may have changed the image
  setActive(edge, false);
  if (visible) gradeWidget->Set(grade);
}

void ItemIconWidget::SetOptionSlotNum(bool visible, OptionSlotNum num) {
  if (optionSlots) optionSlots->Set(num);
  setActive(optionSlots, visible);
}

void ItemIconWidget::ScaleGradeWidget(float scale) {
  if (gradeWidget) gradeWidget->node().setScale(Vector3::one * scale);
}

void ItemIconWidget::SetNotAllowCheckStat() {
  // Call this after the setter, because begin() allows the check again and the setter shows these
  // labels. From then on, holding the icon gives a message and not the tooltip.
  for (auto& label : {tmp_num, tmp_strengthen, tmp_tier, tmp_name}) setActive(label, false);
  for (auto& mark : {unidentified, damaged}) setActive(mark, false);
  setActive(optionSlots, false);
  SetGrade(false, GradeType::None);
  allowCheckStat_ = false;
}

void ItemIconWidget::EnableItemIconUIShiny() {
  if (!icon) return;
  auto light = icon->node().get<LightSweep>();
  // The component is added once and then reused; DisableItemIconUIShiny() only switches it off.
  if (!light) light = icon->node().add<LightSweep>();
  light->width = uiShinyWidth;
  light->softness = uiShinySoftness;
  light->brightness = uiShinyBrightness;
  light->gloss = uiShinyGloss;
  light->setEnabled(true);
  light->restart();
}

void ItemIconWidget::DisableItemIconUIShiny() {
  if (auto light = icon ? icon->node().get<LightSweep>() : nullptr) light->setEnabled(false);
}

// --- input

void ItemIconWidget::SetHoldEventHandler(Live<IHoldEventHandler> handler) {
  holdHandler_ = handler;
  // The two hold setters cancel each other, so the last call counts.
  ignoresHold_ = false;
}

void ItemIconWidget::SetDisableHoldEvent() {
  holdHandler_ = nullptr;
  ignoresHold_ = true;
}

void ItemIconWidget::SetDraggable(Live<ScrollView> scroll, Live<Rect> dragParent) {
  if (!dragHandler) dragHandler = SceneHelper::GetOrAddComponent<DragHandler>(node());
  // The handler asks for the type through the node when it needs it, so it gets the current
  // content even if that has changed since this call. A node without an icon gives 0.
  dragHandler->Init(scroll, dragParent, 0.6f, 1, [](Node& source) {
    auto icon = source.get<ItemIconWidget>();
    return icon ? int(icon->itemType_) : 0;
  });
  // Without a parent to drag in, the icon doesn't count as draggable, and holding it can still
  // open the tooltip.
  draggable_ = bool(dragParent);
}

void ItemIconWidget::OnTab() {
  // Pets, vehicles, points and common records have no item type, so each has to be checked for
  // itself.
  bool isEmpty = itemType_ == ItemType::None && !commonSchema_ && !pet_ && !vehicle_ && rewardType_ == RewardType::None;
  if (!clickable || isEmpty) return;
  if (callback)
    callback(*this);
  else
    openTooltip();
  // The order matters: only a manager's taps reach the counter, and requestCheatItems() relies on
  // the item's data being there.
  if (Session::IsManager() && cheatClick_->click() && Data::GetItemData(itemType_)) requestCheatItems();
}

void ItemIconWidget::OnHold() {
  if (!clickable || itemType_ == ItemType::None || ignoresHold_) return;
  // A hold handler comes first and replaces the rest. After it, a draggable icon opens no tooltip,
  // and only then does allowCheckStat_ choose between tooltip and message.
  if (holdHandler_) return holdHandler_->OnHold(*this);
  if (draggable_) return;
  if (allowCheckStat_)
    openTooltip();
  else
    Toast::ShowMsg(Toast::Key("not.allowCheckStat"));
}

void ItemIconWidget::OnRelease() {
  if (clickable && holdHandler_) holdHandler_->OnRelease(*this);
}

void ItemIconWidget::openTooltip() {
  if (MainUI::instance) MainUI::instance->showItemTooltip(*this);
}

// Cheat for managers: adds more of this item to the bag.
void ItemIconWidget::requestCheatItems() {
  auto request = make<CheatItem>();
  request->type = itemType_;
  // Uses the item's row without a check, so the caller must have made sure that it exists.
  request->count = Data::GetItemData(itemType_)->isStackable() ? 50 : 1;
  // The reply handler captures nothing from the widget, so the icon may be gone or show something
  // else when the reply arrives.
  NetMsgExtension::Request(request, [](CheatItem::Result& reply) {
    Session::applyReward(reply.reward);
    WindowManager::Invalidate();
  });
}

// --- queries

uint64_t ItemIconWidget::ID() const {
  // A content setter stores at most one of these records after begin() has cleared them all, so
  // the order decides nothing. An icon with just a type, points or a picture gives 0.
  if (commonSchema_) return commonSchema_->Id;
  if (vehicle_) return vehicle_->Id;
  if (pet_) return pet_->Id;
  if (item_) return item_->Id;
  return material_ ? material_->ID() : 0;
}

uint64_t ItemIconWidget::teamId() const {
  if (commonSchema_) return commonSchema_->teamId;
  if (vehicle_) return vehicle_->teamId;
  if (pet_) return pet_->teamId;
  if (item_) return item_->teamId;
  return material_ ? uint64_t(material_->teamId) : 0;
}

int ItemIconWidget::getOwnerLevel() const {
  if (Session::instance && teamId() == Session::teamId()) return Session::getHeroLevel();
  auto owner = DataStore::instance ? DataStore::instance->getOtherChar(teamId()) : nullptr;
  // 0 means that the level isn't known: the owner isn't in the store or has no monsterInfo.
  return owner && owner->monsterInfo ? owner->monsterInfo->level : 0;
}

}  // namespace Kelvo
