#pragma once
#include "engine/play/Curve.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace KelvoBattleLib {
struct IRebuyable;
struct PointElem;
struct SystemMsgConfig;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ExpiredAlertWidget;
class ItemGradeWidget;
class ItemIconOptionSlotsWidget;

// Thing, pet, vehicle or points that somebody has got. One of these is set.
struct StoreResultElem {
  Ref<VehicleSchema> vehicle;
  Ref<PetSchema> pet;
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  Ref<PointElem> point;

  static StoreResultElem of(const Ref<IRebuyable>& petOrVehicle);
  static List<StoreResultElem> of(const Ref<RewardInfo>& reward);  // in the order of its cards

  RewardItemType Type() const;  // None for stacks and points
  uint64_t Id() const;          // 0 for these
  bool NeedSystemMsg(const SystemMsgConfig& config) const;
  void announce(const Ref<SystemMsgConfig>& config) const;  // to everybody, if it is good enough; none is the usual one
};

// How a card moves and turns. Its clips tell "next" somewhere on their way, and "end".
class StoreResultItemAnimation : public Component {
 public:
  Live<AnimationPlayer> animator;
  Live<Node> obj_fx_ui_card_result_rs, obj_fx_ui_card_result_s;
  Curve scaleCurveStart, scaleCurveEnd;  // while it comes, and while it goes back
  FIELDS(animator, obj_fx_ui_card_result_rs, obj_fx_ui_card_result_s, scaleCurveStart, scaleCurveEnd)

  Callback<> onNextEvent, onComplete;

  void PlayFlip(GradeType grade);
  void PlayHighGrade(GradeType grade);  // lets one guess what is on the other side
  void SetGradeEffect(GradeType grade);
  void ResetAnimation();
  // Between places of the world.
  void MoveCard(const Vector3& startPos, const Vector3& endPos, Callback<> onMoved, bool isStart);
  void ScaleCard(bool isStart);
  void SetInitPos();  // where it is now
  Vector3 initPos() const;
  void ResetCard();  // back there, and hidden

  void onWake() override;

 private:
  void play(std::string_view state);
  Vector3 initPos_;  // seen from the parent, since the screen may turn
  Callback<> onMoved_;
};

// A card.
class StoreResultItem : public WidgetBase {
 public:
  Live<Node> back, front;
  Live<ItemGradeWidget> grade;
  Live<Image> img;
  Live<Node> locked;
  Live<Label> tmp_txt, tmp_num, tmp_tier;
  Live<ExpiredAlertWidget> expiredAlert;
  Live<ItemIconOptionSlotsWidget> optionSlots;
  Live<StoreResultItemAnimation> anim;
  FIELDS(back, front, grade, img, locked, tmp_txt, tmp_num, tmp_tier, expiredAlert, optionSlots, anim)
  static void plain(Node& node);

  bool IsOpen = false;
  // From that grade on it waits for a tap, which is told.
  void Set(const StoreResultElem& elem, GradeType highGradeEffect, Callback<StoreResultItem&> onClick);
  const StoreResultElem& elem() const { return elem_; }
  GradeType gradeShown() const;
  bool isHigh() const { return gradeShown() >= highGradeEffect_; }
  void SetFront(bool isFront);
  void OpenCard();
  void FlipCard();
  void SetGradeEffect();
  void OnClickItemCard();
  void OnMoveComplete();

  void onWake() override;

 private:
  void showItem();
  void showThing(const Text& name, int64_t count, bool hasPicture);
  StoreResultElem elem_;
  GradeType highGradeEffect_{};
  Callback<StoreResultItem&> onClick_;
};

// The large card, which comes out of a small one and turns in front of all others.
class StoreResultMoveAnimation : public WidgetBase {
 public:
  Live<StoreResultItem> resultItem;
  FIELDS(resultItem)
  static void plain(Node& node);
  static void setOrthographic(bool on);  // the camera of the screen: cards at its edges don't lean while they turn

  void Init();
  void Clear();
  void MoveAndOpen(const StoreResultElem& elem, const Vector3& startPos, bool autoMoveBack, GradeType highGradeEffect,
                   Callback<> onFlipComplete, Callback<> onMoveBackComplete);
  void MoveBack();
  void OnClick();                       // it goes back, once it has turned
  void OnClickExit(Callback<> action);  // or something else happens

 private:
  Vector3 startPos_;
  Callback<> onMoveBackComplete_;
  bool canReturn_ = false;
};

}  // namespace Kelvo
