#pragma once
#include "Kelvo/battle/control/AreaSelectWindow.h"

namespace Kelvo {

class AutoFeedingWidget;
struct AutoFeedSetting;

// An area where monsters of one race spawn.
class AutoBattleItem : public AreaSelectItem {
 public:
  Live<Label> m_itemLevel;
  FIELDS(base<AreaSelectItem>(this), m_itemLevel)
  void Set(const Text& fieldId, const NpcPointData& area) override;
};

// Lets the player select where the hero fights automatically, and which pet or vehicle is fed with the equipment found.
class AutoBattleWindow : public AreaSelectWindow {
 public:
  using OnConfirmed = Callback<const Points&, const Ref<AutoFeedSetting>&>;

  bool m_selectAll = true;  // initially selects all areas, otherwise only the one nearest to the hero
  Live<AutoFeedingWidget> m_autoFeedingWidget;
  FIELDS(base<AreaSelectWindow>(this), m_selectAll, m_autoFeedingWidget)
  void plain(Node& node);

  void Set(const Text& fieldId, const Vector3& heroPos, OnConfirmed onConfirm, bool reset);
  void DoInvalidate() override;

 private:
  void OnConfirm() override;
  OnConfirmed onConfirm_;
};

}  // namespace Kelvo
