/*
 * Lays out two windows that come up before a battle, each built from slot widgets that join a
 * model viewer, an avatar and a rank label. The arena window has two fixed slots and the showdown
 * window a list. The battle records are only declared here, so code that reads their fields needs
 * the full definitions.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ArenaBattleParam;
struct ArenaOpponentInfo;
struct ShowDownSingleBattleParam;
}  // namespace KelvoBattleLib

// Presents both opponents before a duel begins.
namespace Kelvo {

class AvatarWidget;
class ModelViewer;

class ArenaVSWidget : public Component {
 public:
  Live<ModelViewer> modelViewer;
  Live<AvatarWidget> avatar;
  Live<Label> tmp_rank;  // always hidden
  FIELDS(modelViewer, avatar, tmp_rank)
  void plain(Node& node);

  void Set(const ArenaOpponentInfo& info, const Ref<MonsterInfo>& unit);
};

class ArenaVSWindow : public WidgetWindow {
 public:
  using Param = Ref<ArenaBattleParam>;
  // Both sides use the same widget type, so the player's own side must also be described by an
  // ArenaOpponentInfo to be filled through Set().
  Live<ArenaVSWidget> vs_me, vs_other;
  Live<Particles> vsEff;
  FIELDS(base<WidgetWindow>(this), vs_me, vs_other, vsEff)
  void plain(Node& node);
  void Show(bool show) override;
};

class ShowDownSingleVSWidget : public Component {
 public:
  Live<ModelViewer> modelViewer;
  Live<AvatarWidget> avatar;
  Live<Label> tmp_rank;
  FIELDS(modelViewer, avatar, tmp_rank)

  void Set(const Ref<AvatarGuildSchema>& who, const Ref<MonsterInfo>& unit);
};

// Shows no players, since too many take part; the slots stay empty.
class ShowDownSingleVSWindow : public WidgetWindow {
 public:
  using Param = Ref<ShowDownSingleBattleParam>;
  List<Live<ShowDownSingleVSWidget>> slots = empty;
  Live<Particles> vsEff;
  FIELDS(base<WidgetWindow>(this), slots, vsEff)
  void plain(Node& node);
};

}  // namespace Kelvo
