#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// A companion who fights beside the hero in a quest.
class CompanyMemberWidget : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Slider> hp;
  Live<Label> lv;
  Live<Node> vip;  // shown if the companion must not die
  FIELDS(icon, hp, lv, vip)
  void plain(Node& node);
  void Set(const Ref<Entity>& entity);
  void onFrame() override;

 private:
  Ref<Monster> unit_;
};

class CompanyWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);

  bool IsActivated() const { return !members_.isEmpty(); }
  void SetMembers(const List<Ref<Entity>>& entities);  // selects the companions among them
  void onEnable() override;

 private:
  void fill();
  List<Ref<Entity>> members_ = empty;
};

}  // namespace Kelvo
