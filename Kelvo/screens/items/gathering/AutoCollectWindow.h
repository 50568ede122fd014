#pragma once
#include "Kelvo/battle/control/AreaSelectWindow.h"

namespace Kelvo {

// A place where a resource grows or where fish can be caught.
class AutoCollectItem : public AreaSelectItem {
 public:
  void Set(const Text& fieldId, const NpcPointData& place) override;
};

// Lets the player select the places where the hero gathers resources or fish automatically.
class AutoCollectWindow : public AreaSelectWindow {
 public:
  ENUM(CollectType, None, Resource, Fishing);

  CollectType m_initSelectedType = CollectType::Resource;
  FIELDS(base<AreaSelectWindow>(this), m_initSelectedType)
  void plain(Node& node);

  void Set(const Text& fieldId, Callback<const Points&> onConfirm, bool reset);

 private:
  void choose(CollectType type);  // selects all places of this type, and no others
  void selectAll() override { choose(CollectType::Resource); }
  void OnConfirm() override;

  Callback<const Points&> onConfirm_;
};

}  // namespace Kelvo
