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

// A field's map with who and what is there: what stands in its data, what the battle has, and the party. It keeps no
// state of the world.
class MinimapWidget : public WidgetBase, public LocalStringMgr::IInvalidate {
 public:
  using MarkType = MinimapMark::MarkType;

  float UpdateInterval = 0.5f;  // seconds between two looks at all marks but the hero's
  Live<Node> root;
  Live<Node> clicktarget;  // takes the taps beside the marks
  Live<Image> map;
  Live<Rect> mapViewport;                 // the map is as wide as this one
  List<Live<MinimapMark>> resrc = empty;  // a template for each kind of mark
  Live<Rect> iconPivot;
  bool heroPosCentered = true;  // the map moves, and not he
  Live<Label> tmp_fieldName, channelNumber;
  Live<WidgetBase> linkWidge;  // is hidden with the map
  Live<Rect> linkArea;         // gets its room
  FIELDS(UpdateInterval, root, clicktarget, map, mapViewport, resrc, iconPivot, heroPosCentered, tmp_fieldName,
         channelNumber, linkWidge, linkArea)
  static void plain(Node& node);

  Event<MinimapMark&> onMinimapMark;  // a tap on one

  void init(Ptr<const FieldData> data, bool enforce);  // enforced also for the same field
  void OnEnterHero(bool enterField);
  void Clear();
  void setActiveByMinimapFieldData();
  Ptr<const FieldData> fieldData() const { return fieldData_; }
  float mapScale() const { return mapScale_; }
  static uint64_t battleStateId();
  void SetChannelText(bool enable, int number);

  Live<MinimapMark> AddEntity(Entity& entity);  // none for what has no mark
  void RemoveEntity(Entity& entity);
  void setEntityList(List<Ref<Entity>> list) { newEntityList_ = std::move(list); }  // in place of all that it has
  Live<MinimapMark> createEntityMark(Entity& entity);                               // one that nobody updates
  void OnPartyStateChanged(const List<Ref<PartyMember>>& field, const List<Ref<PartyMember>>& dungeon);
  void SetTowerState(uint64_t towerId, int teamFlag, float buildingRate);
  static void ApplyShopTypeInfoToMark(const NpcPointData& npc, MinimapMark& mark);
  // One at a time. It also goes when the hero gets there.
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
  struct Passing {  // what ends by itself
    Live<Node> node;
    double until = 0;  // game time
  };
  void layOut();
  void createNpcMarks();
  static void nameGate(MinimapMark& mark);
  void placeWarpLabel(MinimapMark& mark);
  void keepNamesInView();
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
  void endPassed();

  Ptr<const FieldData> fieldData_;
  bool isEnteredField_ = false;
  float mapScale_ = 1;
  float viewWidth_ = 0;  // that the scale was made for
  float updateDelay_ = 0;
  Vector2 orgOffsetMin_;
  Dict<MarkType, Live<MinimapMark>> resrcTable_;
  Live<MinimapMark> hero_, questTarget_;
  List<Live<MinimapMark>> marks_ = empty;  // of the field's points
  List<Live<MinimapMark>> partyMarks_ = empty;
  Dict<uint64_t, Live<MinimapMark>> entities_ = empty, towers_ = empty;
  Dict<MarkType, List<Live<MinimapMark>>> entityPool_ = empty;
  List<Ref<Entity>> newEntityList_;  // absent when there is nothing new
  Passing tmpMark_;
  Vector3 tmpMarkPos_;
  List<Passing> paths_ = empty;
  Subscription partyHeard_;
};

}  // namespace Kelvo
