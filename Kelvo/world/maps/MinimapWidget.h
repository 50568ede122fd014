#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "Kelvo/world/maps/MinimapMark.h"
#include "TovakCoreLib/math/Vector2.h"

namespace KelvoBattleLib {
struct PartyMember;
}

namespace Kelvo {

// The map of a field, with marks for its NPCs and gates, the entities of the battle, and the party. It only displays
// the state of the world.
class MinimapWidget : public WidgetBase, public LocalStringMgr::IInvalidate {
 public:
  using MarkType = MinimapMark::MarkType;

  float UpdateInterval = 0.5f;  // seconds between updates of all marks except the hero's
  Live<Node> root;
  Live<Node> clicktarget;  // receives clicks next to the marks
  Live<Image> map;
  Live<Rect> mapViewport;                 // the map is scaled to the width of this node
  List<Live<MinimapMark>> resrc = empty;  // a template for each type of mark
  Live<Rect> iconPivot;
  bool heroPosCentered = true;  // moves the map instead of the hero's mark
  Live<Label> tmp_fieldName, channelNumber;
  Live<WidgetBase> linkWidge;  // hidden together with the map
  Live<Rect> linkArea;         // uses the map's room while the map is hidden
  FIELDS(UpdateInterval, root, clicktarget, map, mapViewport, resrc, iconPivot, heroPosCentered, tmp_fieldName,
         channelNumber, linkWidge, linkArea)
  void plain(Node& node);

  Event<MinimapMark&> onMinimapMark;  // raised when a mark is clicked

  void init(Ptr<const FieldData> data, bool enforce);  // `enforce` also reloads the same field
  void OnEnterHero(bool enterField);
  void Clear();
  void setActiveByMinimapFieldData();
  Ptr<const FieldData> fieldData() const { return fieldData_; }
  float mapScale() const { return mapScale_; }
  static uint64_t battleStateId();
  void SetChannelText(bool enable, int number);

  Live<MinimapMark> AddEntity(Entity& entity);  // null if the entity has no mark
  void RemoveEntity(Entity& entity);
  // Replaces all entities with the next frame.
  void setEntityList(List<Ref<Entity>> list) { newEntityList_ = std::move(list); }
  Live<MinimapMark> createEntityMark(Entity& entity);  // creates a mark that isn't updated
  void OnPartyStateChanged(const List<Ref<PartyMember>>& field, const List<Ref<PartyMember>>& dungeon);
  void SetTowerState(uint64_t towerId, int teamFlag, float buildingRate);
  static void ApplyShopTypeInfoToMark(const NpcPointData& npc, MinimapMark& mark);
  // Shows a temporary mark, which replaces the previous one. It is also removed when the hero reaches it.
  void ShowTmpMark(MarkType type, const Vector3& worldPos, float seconds);
  void ShowPath(const List<Vector3>& path, float time, const Colour& color);
  void ClearPath();

  bool isActive() const override { return WidgetBase::isActive(); }
  void Show(bool show) override;
  void Invalidate() override { WidgetBase::Invalidate(); }
  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 private:
  struct Temporary {  // a node that is removed after some time
    Live<Node> node;
    double until = 0;  // game time at which it is removed
  };
  void layOut();
  void createNpcMarks();
  static void setGateLabel(MinimapMark& mark);
  void alignGateLabel(MinimapMark& mark);
  void placeVisibleGateLabels();
  Live<MinimapMark> makeMark(MarkType type);
  Live<MinimapMark> takeMark(MarkType type);
  void pool(MinimapMark& mark);
  void removeEntity(uint64_t uid);
  void listenTo(MinimapMark& mark);
  void addPartyMarks(const List<Ref<PartyMember>>& members);
  void clearPartyMarks();
  void applyEntityList();
  void setHeroPos(Monster& hero);
  void refreshMarks(Monster& hero);
  void refreshQuestTarget();
  void removeExpired();

  Ptr<const FieldData> fieldData_;
  bool isEnteredField_ = false;
  float mapScale_ = 1;
  float viewWidth_ = 0;  // width of mapViewport for which mapScale_ was computed
  float updateDelay_ = 0;
  Vector2 orgOffsetMin_;
  Dict<MarkType, Live<MinimapMark>> resrcTable_;
  Live<MinimapMark> hero_, questTarget_;
  List<Live<MinimapMark>> marks_ = empty;  // marks for the NPC points of the field
  List<Live<MinimapMark>> partyMarks_ = empty;
  Dict<uint64_t, Live<MinimapMark>> entities_ = empty, towers_ = empty;
  Dict<MarkType, List<Live<MinimapMark>>> entityPool_ = empty;
  List<Ref<Entity>> newEntityList_;  // absent if there is no new list
  Temporary tmpMark_;
  Vector3 tmpMarkPos_;
  List<Temporary> paths_ = empty;
  Subscription partySubscription_;
};

}  // namespace Kelvo
