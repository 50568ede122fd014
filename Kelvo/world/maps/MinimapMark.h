#pragma once
#include <optional>
#include <span>

#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct PartyMemberState;
}

namespace Kelvo {

class LobbyNpc;

// A mark on a map. Each MarkType has its own template, which defines the look and whether the mark can be clicked.
class MinimapMark : public Component {
 public:
  ENUM(MarkType, None, Hero, Enemy, QuestTarget, WarpPointIn, Npc, MonsterSpawnArea, FieldBoss, TmpTarget, Chaos,
       CastleBattleTowerPoint, NpcShop, Resource_Harvest, Resource_Fishing, Resource_Mining, Flag, TeamMember,
       EventShop, Storm, DropBox, SkyLightTower, Identify, Sell, NpcFamilyShop, DungeonBoss);
  // Position of the label relative to the mark. With Far, an arrow connects the two.
  ENUM(LabelAlignment, None, Top = 1, Bottom = 2, Far = 4, FarTop = Far | Top, FarBottom = Far | Bottom);

  MarkType type{};
  Live<Image> img;
  Live<Slider> buildSlider;
  Live<Label> tmp_label;
  Live<Rect> alignTarget;  // frame of the label
  Live<Node> farArrow;
  FIELDS(type, img, buildSlider, tmp_label, alignTarget, farArrow)

  Event<MinimapMark&> callback;

  // What the mark shows; at most one of these is set.
  Ref<const NpcPointData> npc;
  Ref<PartyMemberState> partyMemberState;
  const Ref<Entity>& entity() const { return entity_; }
  void setEntity(Ref<Entity> entity);
  bool isEntityMark() const { return bool(entity_); }
  Live<LobbyNpc> lobbyNpc();  // the NPC at the point `npc`; null until it has been created

  bool isClickable() const;
  void SetPos(Ptr<const FieldData> fieldData, const Vector3& worldPos, float mapScale);
  void SetPos(const Vector3& mapPos) { node().setPos(mapPos); }
  LabelAlignment alignment() const { return align_; }
  void setAlignment(LabelAlignment alignment);
  void SetLabel(const Text& text);
  void ClipLabel(const Vector2& size);  // moves a centred label back into a map of this size
  // Places the label next to its mark, within the visible part of the map and without covering any of the boxes in
  // `taken`. Returns its box, or no value if there isn't enough room or the mark isn't visible.
  std::optional<Box> PlaceLabel(const Box& view, std::span<const Box> taken);
  void SetTowerColor(int teamFlag, float buildingRate);
  void OnClick() { callback.raise(*this); }

  void onWake() override;

 private:
  Ref<Entity> entity_;
  Live<LobbyNpc> lobbyNpc_;
  Ptr<const FieldData> fieldData_;  // arguments of the last SetPos(), like the next two
  Vector3 worldPos_;
  float mapScale_ = 0;
  float labelWidth_ = 0;
  LabelAlignment align_ = LabelAlignment::Top;
  // Default height of the label's frame, the same in all templates; 0 until the first setAlignment().
  static inline float& initPos_ = resetAtStart(0);
};

}  // namespace Kelvo
