#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"

namespace Kelvo {

class SmartGrid;

// Icon of a buff or debuff on the hero.
class CombatantStateHud : public Component {
 public:
  Live<Image> image;
  Live<Node> plusIcon;
  FIELDS(image, plusIcon)
  void plain(Node& node);
  void Set(const IMonsterStateView& view);
};

// Details of a buff or debuff on the hero: name, remaining time and effects.
class CombatantStateDetail : public Component {
 public:
  Live<Node> bufBg, debufBg;
  Live<Image> image, smallImage;
  Live<Node> plusIcon;
  Live<Label> tmp_name, tmp_text, tmp_time;
  Live<Node> infiniteTime;
  Colour bufColor{51 / 255.f, 1, 204 / 255.f}, debufColor{1, 153 / 255.f, 153 / 255.f};  // text colours of the names
  FIELDS(bufBg, debufBg, image, smallImage, plusIcon, tmp_name, tmp_text, tmp_time, infiniteTime, bufColor, debufColor)
  void plain(Node& node);
  void Set(const IMonsterStateView& view);
};

// The experience bonus of the chaos dungeon for the number of players and classes, shown as a buff.
class ChaosDungeonExpBonusState : public Object, public IMonsterStateView {
 public:
  ChaosDungeonExpBonusState(int clientNum, int raceTypeNum) : clientNum_(clientNum), raceTypeNum_(raceTypeNum) {}
  TexturePath Icon() const override;
  Text NameCategory() const override { return "chaosexpbonus"; }
  Text NameKey() const override { return "statetitle"; }
  bool IsGood() const override { return true; }
  int ItemSkillBuffType() const override { return 0; }
  const BuffUnits& Units() const override;
  void AppendDesc(std::string& text) const override;

 private:
  const int clientNum_, raceTypeNum_;
};

// Icons of everything that currently changes the hero's abilities: equipment sets, party, family and states.
class CombatantStateHudWidget : public Component {
 public:
  struct View {
    Ref<Object> owner;
    const IMonsterStateView* view = nullptr;
  };

  List<Live<CombatantStateHud>> stateHuds = empty;  // icons of the first entries of views()
  Live<Button> showMore;
  Live<Label> tmp_bufCount;
  Live<Node> listObj;  // list with the details of all entries
  Live<SmartGrid> detailGrid;
  FIELDS(stateHuds, showMore, tmp_bufCount, listObj, detailGrid)
  void plain(Node& node);

  void init(Ref<Monster> monster);
  void invalidate();
  void OnShowMore();
  void CloseDetail();
  const List<View>& views() const { return stateViews_; }

  void onWake() override;

 private:
  template <class T>
  void add(Ref<T> view) {
    const IMonsterStateView* shown = view.get();
    stateViews_.add({std::move(view), shown});
  }
  void addBonus(MonsterStateType type, BuffUnits units);
  void addEquipSet();
  void addChaosDungeon();
  void invalidateDetails();

  Ref<Monster> monster_;
  List<View> stateViews_ = empty;
};

}  // namespace Kelvo
