/*
 * Draws the map of a field and keeps its marks up to date. init() chooses the field, and layOut()
 * scales the picture and rebuilds the marks of the NPC points. Entities arrive through AddEntity()
 * or as a list that waits in newEntityList_ for onFrame(), and party members through the
 * subscription made in OnEnterHero(); the marks of both come from a common pool and return to it.
 * With a hero and a field, onFrame() places the hero and the gate names each frame and refreshes
 * the other marks at intervals.
 */
#include "Kelvo/world/maps/MinimapWidget.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Material.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(MinimapWidget)

using Type = MinimapMark::MarkType;
using Align = MinimapMark::LabelAlignment;

// --- types of marks

namespace {

// NPC types that aren't in this table get no mark, because lookUp() then returns None. The same
// holds for the entity types below.
constexpr std::pair<NpcType, Type> pointMarks[] = {
    {NpcType::WarpPointIn, Type::WarpPointIn},
    {NpcType::Normal, Type::Npc},
    {NpcType::NpcShop, Type::NpcShop},
    {NpcType::FamilyShop, Type::NpcFamilyShop},
    {NpcType::Identify, Type::Identify},
    {NpcType::Sell, Type::Sell},
    {NpcType::EventShop, Type::EventShop},
    {NpcType::ResourceSpawnArea, Type::Resource_Harvest},
    {NpcType::FishingSpawnArea, Type::Resource_Fishing},
    {NpcType::CastleBattleTowerPoint, Type::CastleBattleTowerPoint},
};
constexpr std::pair<EntityType, Type> entityMarks[] = {
    {EntityType::Chaos, Type::Chaos},
    {EntityType::BossMark, Type::FieldBoss},
    {EntityType::Flag, Type::Flag},
    {EntityType::EventShop, Type::EventShop},
    {EntityType::Storm, Type::Storm},
    {EntityType::DropBox, Type::DropBox},
    {EntityType::PartyMark, Type::TeamMember},
    {EntityType::SkyLightTower, Type::SkyLightTower},
};

template <class From, size_t count>
Type lookUp(const std::pair<From, Type> (&table)[count], From from) {
  auto row = std::ranges::find(table, from, &std::pair<From, Type>::first);
  return row == std::end(table) ? Type::None : row->second;
}

Type markTypeOf(const NpcPointData& point) {
  // Gates made for a quest stay off the map.
  if (point.npcType == NpcType::WarpPointIn && point.isForQuest()) return Type::None;
  if (point.npcType == NpcType::ResourceSpawnArea) {
    // Resource areas share one NPC type, so the job of the resource tells mining from harvesting.
    // An unknown resource gets no mark.
    auto resource = Data::row<ResourceTable>(point.resourceId);
    if (!resource) return Type::None;
    if (resource->job == JobType::Mining) return Type::Resource_Mining;
  }
  return lookUp(pointMarks, point.npcType);
}

bool isInBossDungeon() { return WorldProxy::getBattleType() == BattleType::BossDungeon; }

Type GetMarkType(Entity& entity) {
  if (entity.entityType() != EntityType::Monster) return lookUp(entityMarks, entity.entityType());
  auto& unit = static_cast<Monster&>(entity);
  auto& proxy = WorldProxy::instance;
  if (!proxy) return Type::None;
  // The hero is recognised before the relation is checked, since the hero isn't an enemy and would
  // otherwise get None. Pets and units that aren't enemies have no mark.
  if (proxy->isHero(&unit)) return Type::Hero;
  if (unit.isPet() || proxy->getRelationWithHero(&unit) != Relation::Enemy) return Type::None;
  return isInBossDungeon() && unit.boss() ? Type::DungeonBoss : Type::Enemy;
}

// Bosses aren't marked in a boss dungeon.
bool hidesBossMarks() {
  auto param = WorldProxy::instance ? WorldProxy::instance->sceneParam() : nullptr;
  return param && param->battleType() == BattleType::BossDungeon;
}

Ref<Monster> heroOnScreen() { return MainUI::hero(); }

Vector2 offsetMin(const Rect& rect) {
  return rect.anchoredPos() - Vector2{rect.pivot().x * rect.sizeDelta().x, rect.pivot().y * rect.sizeDelta().y};
}
// Moves the lower left corner and keeps the upper right one. With pivot 0.5, size 20 and position
// 10 the rectangle spans 0 to 20; an offset of 4 gives size 16 and position 12, so it spans 4 to
// 20.
void setOffsetMin(Rect& rect, const Vector2& offset) {
  auto moved = offset - offsetMin(rect);
  rect.setSizeDelta(rect.sizeDelta() - moved);
  rect.setAnchoredPos(rect.anchoredPos() + Vector2{moved.x * (1 - rect.pivot().x), moved.y * (1 - rect.pivot().y)});
}

}  // namespace

uint64_t MinimapWidget::battleStateId() { return WorldProxy::getBattleStateId(); }

// --- field

void MinimapWidget::onWake() {
  // Show() overwrites this offset while the map is hidden and needs the original to restore it.
  if (linkArea) orgOffsetMin_ = offsetMin(*linkArea);
}

// Shows the map of `data`, which must not be null. The same field is rebuilt only with `enforce`,
// but whether the hero is in it is checked on each call.
void MinimapWidget::init(Ptr<const FieldData> data, bool enforce) {
  if (fieldData_ != data || enforce) {
    // Has to come first, because DoInvalidate() and layOut() read the field from here.
    fieldData_ = data;
    DoInvalidate();
    // Empties tmpMark_ before layOut(), which would otherwise move the mark that is being
    // destroyed.
    if (auto mark = std::exchange(tmpMark_, {}).node) destroy(*mark);
    GUIHelper::setSprite(map, data->minimap);
    // Returns to the picture's own size, from which layOut() derives the scale.
    map->setNativeSize();
    layOut();
  }
  // Without a hero on screen, any field counts as entered.
  isEnteredField_ = !heroOnScreen() || data->id == WorldProxy::getFieldId();
  OnEnterHero(isEnteredField_);
  if (!questTarget_) questTarget_ = makeMark(Type::QuestTarget);
}

void MinimapWidget::layOut() {
  auto& picture = map->rect();
  viewWidth_ = mapViewport ? mapViewport->size().x : 0;
  // Fits the picture to the width of the viewport: 300 for a picture of 240 gives 1.25. Without a
  // viewport or a picture the scale stays 1, which also avoids a division by zero.
  mapScale_ = mapViewport && picture.size().x > 0 ? viewWidth_ / picture.size().x : 1;
  map->node().setScale(Vector3::one * mapScale_);
  map->node().setRot(Quaternion::Euler(0, 0, fieldData_->minimapRot));
  iconPivot->setSize(picture.size());
  // The positions of these marks and the sides of their labels depend on the scale, so they are
  // made anew.
  createNpcMarks();
  if (tmpMark_.node) tmpMark_.node->get<MinimapMark>()->SetPos(fieldData_, tmpMarkPos_, mapScale_);
}

void MinimapWidget::OnEnterHero(bool enterField) {
  if (enterField && !hero_) hero_ = makeMark(Type::Hero);
  if (hero_) hero_->node().setActive(enterField);
  for (auto [uid, mark] : entities_) SceneHelper::setActive(mark, enterField);
  if (!PartyManager::instance) return;
  // Ends the old subscription first, or a second visit would leave two listeners.
  partySubscription_.end();
  partySubscription_ = PartyManager::instance->Subscribe(whileAlive(*this, &MinimapWidget::OnPartyStateChanged));
}

// Returns the party marks to the pool but keeps the entity marks. Without a field, onFrame()
// doesn't touch them until the next init().
void MinimapWidget::Clear() {
  clearPartyMarks();
  fieldData_ = nullptr;
  newEntityList_ = nullptr;
}

void MinimapWidget::setActiveByMinimapFieldData() {
  Show(fieldData_ && !fieldData_->minimap.isAbsent());
  if (fieldData_) SceneHelper::setActive(root, fieldData_->defaultMinimapEnabled());
}

void MinimapWidget::Show(bool show) {
  if (!show && linkWidge) linkWidge->Show(false);
  // While the map is hidden, the lower left offset of the area is zero; showing the map brings
  // back the offset that onWake() saved.
  if (linkArea) setOffsetMin(*linkArea, show ? orgOffsetMin_ : Vector2());
  WidgetBase::Show(show);
}

void MinimapWidget::DoInvalidate() {
  if (tmp_fieldName && fieldData_) tmp_fieldName->setText(FieldDescTool::buildFieldName(fieldData_->id));
  for (auto& mark : marks_)
    if (mark && mark->tmp_label && mark->type == Type::WarpPointIn) setGateLabel(*mark);
}

void MinimapWidget::SetChannelText(bool enable, int number) {
  if (!channelNumber) return;
  channelNumber->node().setActive(enable);
  if (enable) GUIHelper::setFormat(channelNumber, {number});
}

// --- marks

Live<MinimapMark> MinimapWidget::makeMark(MarkType type) {
  // The table of templates is built from `resrc` when the first mark is needed.
  if (resrcTable_.isAbsent()) {
    resrcTable_ = empty;
    for (auto& sample : resrc) resrcTable_.add(sample->type, sample);  // throws if a type has two templates
  }
  auto sample = resrcTable_.get(type);
  // A type without a template gives null, so callers have to check the result.
  if (!sample) return nullptr;
  auto& made = copy(sample->node(), &iconPivot->node());
  made.setPos({});
  made.setRot(Quaternion::identity);
  made.setScale(Vector3::one / iconPivot->node().scale().x);  // keeps the size of marks regardless of the map's scale
  return made.get<MinimapMark>();
}

// Prefers a pooled mark of this type to a new copy. A pooled one was hidden, so it is shown again
// if the hero is in this field.
Live<MinimapMark> MinimapWidget::takeMark(MarkType type) {
  auto& free = entityPool_.getOrAdd(type, [] { return List<Live<MinimapMark>>(empty); });
  if (free.isEmpty()) return makeMark(type);
  auto mark = free.takeLast();
  mark->node().setActive(isEnteredField_);
  return mark;
}

// Hides the mark and drops what it showed, so that the pool keeps no entity or party member alive.
// The caller must also remove it from its own list, or it could be updated there after being
// reused.
void MinimapWidget::pool(MinimapMark& mark) {
  mark.node().setActive(false);
  mark.setEntity(nullptr);
  mark.partyMemberState = nullptr;
  entityPool_.getOrAdd(mark.type, [] { return List<Live<MinimapMark>>(empty); }).add(mark);
}

void MinimapWidget::listenTo(MinimapMark& mark) {
  if (!mark.isClickable()) return;
  // Clearing first means that a tap is passed on only once, even if this is called again for the
  // same mark.
  mark.callback.clear();
  mark.callback.add(*this, [](MinimapWidget& self, MinimapMark& tapped) { self.onMinimapMark.raise(tapped); });
}

// --- NPC points of the field

void MinimapWidget::createNpcMarks() {
  for (auto& mark : marks_)
    if (mark) destroy(mark->node());
  marks_.clear();
  for (auto& point : WorldProxy::npcPointsOf(*fieldData_)) {
    auto mark = makeMark(markTypeOf(*point));
    if (!mark) continue;
    if (point->npcType == NpcType::CastleBattleTowerPoint) towers_.set(point->uid(), mark);
    // The position must be set before alignGateLabel(), which measures distances from it.
    mark->SetPos(fieldData_, point->pos, mapScale_);
    mark->npc = point;
    if (mark->tmp_label) {
      bool isGate = point->npcType == NpcType::WarpPointIn;
      mark->tmp_label->node().setActive(isGate);
      if (isGate) alignGateLabel(*mark);
    }
    if (point->npcType == NpcType::NpcShop || point->npcType == NpcType::EventShop ||
        point->npcType == NpcType::Identify)
      ApplyShopTypeInfoToMark(*point, *mark);
    listenTo(*mark);
    // Added last, so alignGateLabel() compares a gate only with those made before it and never
    // with itself.
    marks_.add(mark);
  }
}

void MinimapWidget::setGateLabel(MinimapMark& mark) {
  // Without a resource id the gate is named after the field in `arg`, otherwise after its own warp
  // point.
  auto& point = *mark.npc;
  mark.SetLabel(point.resourceId.isEmpty() ? FieldDescTool::buildFieldName(point.arg)
                                           : FieldDescTool::buildFieldWarpPointName(point.resourceId));
}

// Places the labels of nearby gates on different sides of their marks.
void MinimapWidget::alignGateLabel(MinimapMark& mark) {
  // Distances on the map. `high` is a share of the map's height above its centre: on a map 240
  // high, a mark above 0.4 * 240 = 96 is near the upper edge.
  constexpr float near = 100, veryNear = 50, high = 0.5f * 0.8f;
  setGateLabel(mark);
  mark.ClipLabel(Rect::of(node()).size());
  auto distance = [&](const Live<MinimapMark>& other) {
    return Vector3::Distance(other->node().pos(), mark.node().pos());
  };
  std::vector<Live<MinimapMark>> others;
  for (auto& other : marks_)
    if (other->type == Type::WarpPointIn && distance(other) <= near) others.push_back(other);
  // The closest gate comes first, since its label decides the side of this one.
  std::ranges::stable_sort(others, {}, distance);
  // Raises marks that almost touch this one, which as the newest would otherwise cover them.
  for (auto& other : others)
    if (distance(other) < veryNear) other->node().setIndex(iconPivot->node().childCount());
  if (!others.empty()) {
    // Takes the side that the closest gate doesn't use. With two or more gates nearby both sides
    // may be taken, so the label also moves further out and gets an arrow.
    bool below = (int(others.front()->alignment()) & int(Align::Top)) != 0;
    bool far = others.size() > 1;
    mark.setAlignment(below ? (far ? Align::FarBottom : Align::Bottom) : (far ? Align::FarTop : Align::Top));
  }
  // Overrides the choice above, because a label over a mark this high would leave the map.
  if (mark.node().pos().y > high * iconPivot->size().y) mark.setAlignment(Align::Bottom);
}

void MinimapWidget::ApplyShopTypeInfoToMark(const NpcPointData& npc, MinimapMark& mark) {
  SceneHelper::setActive(mark.tmp_label, false);
  GUIHelper::setSprite(mark.img, npc.shopIconImage);
}

void MinimapWidget::SetTowerState(uint64_t towerId, int teamFlag, float buildingRate) {
  // The state of a tower that has no mark is ignored.
  if (auto mark = towers_.get(towerId)) mark->SetTowerColor(teamFlag, buildingRate);
}

// --- entities of the battle

Live<MinimapMark> MinimapWidget::AddEntity(Entity& entity) {
  auto type = GetMarkType(entity);
  // The hero has a mark of its own in hero_, so it isn't added a second time here.
  if (type == Type::None || type == Type::Hero || (type == Type::FieldBoss && hidesBossMarks())) return nullptr;
  // Adding an entity again updates its existing mark instead of making a second one.
  auto mark = entities_.get(entity.getUid());
  if (!mark) mark = takeMark(type);
  if (!mark) return nullptr;
  mark->setEntity(&entity);
  mark->SetPos(fieldData_, entity.getPos(), mapScale_);
  entities_.set(entity.getUid(), mark);
  // Also listed as a tower, so that SetTowerState() finds the mark by the same id.
  if (type == Type::SkyLightTower) towers_.set(entity.getUid(), mark);
  return mark;
}

void MinimapWidget::RemoveEntity(Entity& entity) { removeEntity(entity.getUid()); }

// Does nothing for an unknown id, so entities without a mark can be passed too.
void MinimapWidget::removeEntity(uint64_t uid) {
  if (auto mark = entities_.get(uid)) {
    // The mark is about to be reused, and a later SetTowerState() would colour it for the wrong
    // entity.
    if (mark->type == Type::SkyLightTower) towers_.remove(uid);
    pool(*mark);
  }
  entities_.remove(uid);
}

// Makes a separate mark that isn't kept in entities_. The refresh and removeEntity() therefore
// don't reach it, and the caller has to look after it.
Live<MinimapMark> MinimapWidget::createEntityMark(Entity& entity) {
  auto type = GetMarkType(entity);
  auto mark = type == Type::None ? nullptr : makeMark(type);
  if (!mark) return nullptr;
  mark->SetPos(fieldData_, entity.getPos(), mapScale_);
  mark->setEntity(&entity);
  listenTo(*mark);
  if (type == Type::SkyLightTower) towers_.set(entity.getUid(), mark);
  return mark;
}

void MinimapWidget::applyEntityList() {
  // An absent list means that nothing has changed, while an empty one removes all marks.
  if (newEntityList_.isAbsent()) return;
  auto list = std::exchange(newEntityList_, nullptr);
  // Works on a copy, since removeEntity() changes entities_ during the loop.
  auto before = entities_;
  // The old marks go to the pool first, so AddEntity() can take the same ones again instead of
  // making copies.
  for (auto [uid, mark] : before) removeEntity(uid);
  for (auto& entity : list) AddEntity(*entity);
}

// --- party

void MinimapWidget::OnPartyStateChanged(const List<Ref<PartyMember>>& field, const List<Ref<PartyMember>>& dungeon) {
  // Each notice carries the whole party, so the marks are rebuilt instead of compared.
  clearPartyMarks();
  addPartyMarks(field);
  addPartyMarks(dungeon);
}

void MinimapWidget::clearPartyMarks() {
  for (auto& mark : partyMarks_)
    if (mark) pool(*mark);
  partyMarks_.clear();
}

void MinimapWidget::addPartyMarks(const List<Ref<PartyMember>>& members) {
  for (auto& member : members) {
    auto state = member->state;
    bool isHero = WorldProxy::instance && WorldProxy::instance->isHero(member->teamId);
    // Leaves out members without a state, those in another battle, and the hero, who already has a
    // mark.
    if (!state || state->battleStateId != battleStateId() || isHero) continue;
    auto mark = takeMark(Type::TeamMember);
    // No template exists for this type, so the remaining members couldn't get a mark either.
    if (!mark) return;
    mark->SetPos(fieldData_, state->position(), mapScale_);
    mark->partyMemberState = state;
    partyMarks_.add(mark);
  }
}

// --- temporary marks and paths

void MinimapWidget::ShowTmpMark(MarkType type, const Vector3& worldPos, float seconds) {
  // Only one temporary mark exists at a time; a new one replaces it even before its time is over.
  if (auto mark = std::exchange(tmpMark_, {}).node) destroy(*mark);
  auto mark = makeMark(type);
  if (!mark) return;
  mark->SetPos(fieldData_, worldPos, mapScale_);
  tmpMark_ = {mark->node(), frameTime.game + seconds};
  // The world position is kept because layOut() needs it for a new scale and refreshMarks() to see
  // whether the hero has arrived.
  tmpMarkPos_ = worldPos;
}

void MinimapWidget::ShowPath(const List<Vector3>& path, float time, const Colour& color) {
  // Shared by all paths and created with the first one.
  static const auto material = make<Material>("Mobile/Particles/Alpha Blended");
  constexpr float width = 0.01f;
  if (!fieldData_) return;
  if (!layerNames().contains("overlay")) layerNames().add("overlay");
  auto& made = create("path", &iconPivot->node());
  made.layer = layerNamed("overlay");
  auto& line = made.add<LineRenderer>();
  // The points are relative to iconPivot, so the line moves along when the map is scrolled.
  line.inWorld = false;
  line.startWidth = line.endWidth = width;
  line.colours.colours = {{0, color}};
  line.colours.alphas = {{0, color.a}};
  line.materials = {material};
  for (auto& place : path) line.points.add(fieldData_->calcMinimapPosition(place, mapScale_));
  paths_.add({made, frameTime.game + time});
}

void MinimapWidget::ClearPath() {
  for (auto& path : std::exchange(paths_, empty))
    if (path.node) destroy(*path.node);
}

void MinimapWidget::removeExpired() {
  // Also true if the node is already gone. The test itself destroys an expired node, so its entry
  // must be dropped right afterwards, as both uses below do.
  auto isOver = [](const Temporary& passing) {
    if (passing.node && frameTime.game < passing.until) return false;
    if (passing.node) destroy(*passing.node);
    return true;
  };
  if (isOver(tmpMark_)) tmpMark_ = {};
  paths_.removeIf(isOver);
}

// --- per-frame update

void MinimapWidget::onFrame() {
  // Runs before the check for a hero, so marks and paths expire without one too.
  removeExpired();
  if (fieldData_ && mapViewport && mapViewport->size().x != viewWidth_) layOut();  // the screen was rotated
  auto hero = heroOnScreen();
  // A new entity list simply waits until there is a hero, which GetMarkType() needs to tell
  // enemies from others.
  if (!hero || !fieldData_) return;
  applyEntityList();
  setHeroPos(*hero);
  // Follows setHeroPos(), because the visible part of the map and the order of the names depend on
  // the hero's position.
  placeVisibleGateLabels();
  updateDelay_ -= frameTime.delta;
  if (updateDelay_ > 0) return;
  updateDelay_ = UpdateInterval;
  refreshMarks(*hero);
}

void MinimapWidget::setHeroPos(Monster& hero) {
  if (!hero_) return;
  int last = iconPivot->node().childCount() - 1;  // in front of all other marks
  if (hero_->node().index() != last) hero_->node().setIndex(last);
  hero_->SetPos(fieldData_, hero.getPos(), mapScale_);
  float view = BattleCamera::instance ? BattleCamera::instance->GetDafaultViewConfig().angle : 0;
  // Combines the direction of the hero with that of the camera. With a view of 45 and a hero
  // turned by 30, the mark is turned by -(90 - 45 + 30) = -75 degrees.
  hero_->node().setRot(Quaternion::Euler(0, 0, -(90 - view + hero.getRot())));
  if (!heroPosCentered) return;
  auto& picture = map->rect();
  auto frame = picture.node().parent();
  // Half of what the picture has beyond its frame, which is how far it can scroll each way without
  // showing an empty edge.
  auto spare = (picture.size() - (frame && frame->rect() ? frame->rect()->size() : Vector2())) / 2;
  auto within = [](float place, float limit) { return limit > 0 ? std::clamp(place, -limit, limit) : 0; };
  auto& place = hero_->node().pos();
  // Scrolls against the hero's position. With a picture of 400 in a frame of 200 the limit is 100:
  // a hero at 60 moves the map to -60, one at 130 only to -100. A picture smaller than its frame
  // stays centred.
  Vector2 moved{within(-place.x, spare.x), within(-place.y, spare.y)};
  picture.setAnchoredPos(moved);
  // Marks and picture must move by the same amount, or the marks would no longer be over their
  // places.
  iconPivot->setAnchoredPos(moved);
}

void MinimapWidget::placeVisibleGateLabels() {
  constexpr float markSize = 18;
  auto frame = map->node().parent();
  if (!frame || !frame->rect()) return;
  std::vector<Live<MinimapMark>> gates;
  std::vector<Box> taken;
  // The boxes of all gates and the hero are collected before any name is placed, so that no name
  // covers a mark.
  auto take = [&](const MinimapMark& mark) {
    auto& middle = mark.node().pos();
    taken.push_back({middle.x - markSize / 2, middle.y - markSize / 2, markSize, markSize});
  };
  for (auto& mark : marks_)
    if (mark && mark->type == Type::WarpPointIn && mark->tmp_label && mark->alignTarget) {
      gates.push_back(mark);
      take(*mark);
    }
  if (hero_ && hero_->node().active()) take(*hero_);
  // If there is only room for one name, shows that of the gate closest to the hero.
  auto hero = hero_ ? hero_->node().pos() : Vector3();
  std::ranges::stable_sort(gates, {}, [&](auto& gate) { return Vector3::Distance(gate->node().pos(), hero); });
  // The visible part in the coordinates of the marks: if the icons are scrolled by -60, its centre
  // is at 60.
  auto centre = -iconPivot->anchoredPos(), size = frame->rect()->size();
  for (auto& gate : gates) {
    auto name = gate->PlaceLabel({centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y}, taken);
    // A name that doesn't fit is hidden for this frame and tried again in the next one.
    SceneHelper::setActive(gate->tmp_label, bool(name));
    // From here on the name is an obstacle for gates further from the hero.
    if (name) taken.push_back(*name);
  }
}

void MinimapWidget::refreshMarks(Monster& hero) {
  auto& proxy = WorldProxy::instance;
  // In a boss dungeon the battle's field may differ from the one on the map, but its entities are
  // still shown.
  bool sameField = WorldProxy::getFieldData() == fieldData_ || isInBossDungeon();
  for (auto [uid, mark] : entities_) {
    if (!mark || !mark->entity()) continue;
    mark->node().setActive(sameField && mark->entity()->ShowToMinimap());
    mark->SetPos(fieldData_, mark->entity()->getPos(), mapScale_);
  }
  for (auto& mark : partyMarks_) {
    if (!proxy || !mark) continue;
    auto& state = *mark->partyMemberState;
    // The state can change after the mark was made, so a member who goes offline or into another
    // battle is hidden here.
    mark->node().setActive(sameField && state.online() && state.battleStateId == battleStateId());
    auto member = proxy->findCombatant(state.teamId);
    // The unit in the battle gives the current position; the reported state is used if there is no
    // such unit.
    mark->SetPos(fieldData_, member ? member->getPos() : state.position(), mapScale_);
  }
  refreshQuestTarget();
  for (auto& mark : marks_) {
    if (!mark || mark->type != Type::Npc) continue;
    auto npc = mark->lobbyNpc();
    // An NPC that hasn't been created or can't be used now has no visible mark. Shops and other
    // special NPC types aren't affected.
    mark->node().setActive(npc && npc->isOperatable());
    if (npc) mark->SetPos(fieldData_, npc->getPos(), mapScale_);
  }
  constexpr float arrived = 5;
  // The mark has served its purpose once the hero is within 5 units of it. Emptying tmpMark_ at
  // the same time keeps layOut() from using a destroyed node.
  if (tmpMark_.node && sameField && MathHelper::CalcDist2D(hero.getPos(), tmpMarkPos_) <= arrived)
    destroy(*std::exchange(tmpMark_, {}).node);
}

void MinimapWidget::refreshQuestTarget() {
  if (!questTarget_) return;
  auto quest = QuestManager::instance ? QuestManager::instance->activeQuest() : nullptr;
  auto task = quest ? quest->task() : nullptr;
  // Without an active quest, or with a task in another field, there is no point and the mark is
  // hidden.
  auto point = task && task->fieldId == fieldData_->id ? fieldData_->findNpc(task->npcId) : nullptr;
  questTarget_->node().setActive(bool(point));
  if (!point) return;
  auto npc = WorldProxy::instance ? WorldProxy::instance->findNpc(point->id) : nullptr;
  // Follows the child that is shown in place of the NPC.
  if (npc && npc->showingChild) npc = npc->showingChild;
  // Until the NPC has been created, its point in the field data is marked instead.
  questTarget_->SetPos(fieldData_, npc ? npc->getPos() : point->pos, mapScale_);
}

}  // namespace Kelvo
