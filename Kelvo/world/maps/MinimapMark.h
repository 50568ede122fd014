#pragma once
#include <optional>
#include <span>

#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct PartyMemberState;
}

namespace Kelvo {

class LobbyNpc;

// Mark on a map. Each kind has its template, which decides how it looks and whether it takes taps.
class MinimapMark : public Component {
 public:
  ENUM(MarkType, None, Hero, Enemy, QuestTarget, WarpPointIn, Npc, MonsterSpawnArea, FieldBoss, TmpTarget, Chaos,
       CastleBattleTowerPoint, NpcShop, Resource_Harvest, Resource_Fishing, Resource_Mining, Flag, TeamMember,
       EventShop, Storm, DropBox, SkyLightTower, Identify, Sell, NpcFamilyShop, DungeonBoss);
  // Place of the label beside its mark. A far one has an arrow that leads to it.
  ENUM(LabelAlignment, None, Top = 1, Bottom = 2, Far = 4, FarTop = Far | Top, FarBottom = Far | Bottom);

  MarkType type{};
  Live<Image> img;
  Live<Slider> buildSlider;
  Live<Label> tmp_label;
  Live<Rect> alignTarget;  // the frame of the label
  Live<Node> farArrow;
  FIELDS(type, img, buildSlider, tmp_label, alignTarget, farArrow)

  Event<MinimapMark&> callback;

  // Thing that the mark stands for; one of them at most.
  Ref<const NpcPointData> npc;
  Ref<PartyMemberState> partyMemberState;
  const Ref<Entity>& entity() const { return entity_; }
  void setEntity(Ref<Entity> entity);
  bool isEntityMark() const { return bool(entity_); }
  Live<LobbyNpc> lobbyNpc();  // who stands at the point, looked up until he is there

  bool isClickable() const;
  void SetPos(Ptr<const FieldData> fieldData, const Vector3& worldPos, float mapScale);
  void SetPos(const Vector3& mapPos) { node().setPos(mapPos); }
  LabelAlignment alignment() const { return align_; }
  void setAlignment(LabelAlignment alignment);
  void SetLabel(const Text& text);
  void ClipLabel(const Vector2& size);  // moves a centred label back into a map of that size
  // Puts the label beside its mark, where it lies over none of these places and within the part of the map that one
  // sees. Gives its place, or none: then there is no room for it, or its mark is out of sight.
  std::optional<Box> PlaceLabel(const Box& view, std::span<const Box> taken);
  void SetTowerColor(int teamFlag, float buildingRate);
  void OnClick() { callback.raise(*this); }

  void onWake() override;

 private:
  Ref<Entity> entity_;
  Live<LobbyNpc> lobbyNpc_;
  Ptr<const FieldData> fieldData_;  // of the last placement, as the next two
  Vector3 worldPos_;
  float mapScale_ = 0;
  float labelWidth_ = 0;
  LabelAlignment align_ = LabelAlignment::Top;
  static inline float initPos_ = 0;  // height of the frame in all templates; 0 until the first one is aligned
};

}  // namespace Kelvo
