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

// An item, pet, vehicle or points that the player has received. Only one of these is set.
struct StoreResultElem {
  Ref<VehicleSchema> vehicle;
  Ref<PetSchema> pet;
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  Ref<PointElem> point;

  static StoreResultElem of(const Ref<IRebuyable>& petOrVehicle);
  static List<StoreResultElem> of(const Ref<RewardInfo>& reward);  // in the order of the cards

  RewardItemType Type() const;  // None for stacks and points
  uint64_t Id() const;          // 0 for stacks and points
  bool NeedSystemMsg(const SystemMsgConfig& config) const;
  // Announces it to all players if its grade is high enough; null stands for the default config.
  void announce(const Ref<SystemMsgConfig>& config) const;
};

// Animates a card. The clips raise the event "next" when the next card can start, and "end" at their end.
class StoreResultItemAnimation : public Component {
 public:
  Live<AnimationPlayer> animator;
  Live<Node> obj_fx_ui_card_result_rs, obj_fx_ui_card_result_s;
  Curve scaleCurveStart, scaleCurveEnd;  // size while the card moves to the front, and while it moves back
  FIELDS(animator, obj_fx_ui_card_result_rs, obj_fx_ui_card_result_s, scaleCurveStart, scaleCurveEnd)

  Callback<> onNextEvent, onComplete;

  void PlayFlip(GradeType grade);
  void PlayHighGrade(GradeType grade);  // hints at the grade without flipping the card
  void SetGradeEffect(GradeType grade);
  void ResetAnimation();
  // Positions are in the world.
  void MoveCard(const Vector3& startPos, const Vector3& endPos, Callback<> onMoved, bool isStart);
  void ScaleCard(bool isStart);
  void SetInitPos();  // stores the current position
  Vector3 initPos() const;
  void ResetCard();  // moves the card back there, and deactivates it

  void onWake() override;

 private:
  void play(std::string_view state);
  Vector3 initPos_;  // relative to the parent, since the device may be rotated
  Callback<> onMoved_;
};

// A card that shows what the player has received.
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
  void plain(Node& node);

  bool IsOpen = false;
  // Cards from `highGradeEffect` on wait for a tap, which calls `onClick`.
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
  void showContent(const Text& name, int64_t count, bool hasPicture);
  StoreResultElem elem_;
  GradeType highGradeEffect_{};
  Callback<StoreResultItem&> onClick_;
};

// The large card. It grows out of a small one, and flips in front of all others.
class StoreResultMoveAnimation : public WidgetBase {
 public:
  Live<StoreResultItem> resultItem;
  FIELDS(resultItem)
  void plain(Node& node);
  // Sets the UI camera, so that cards at the edges aren't distorted while they flip.
  static void setOrthographic(bool on);

  void Init();
  void Clear();
  void MoveAndOpen(const StoreResultElem& elem, const Vector3& startPos, bool autoMoveBack, GradeType highGradeEffect,
                   Callback<> onFlipComplete, Callback<> onMoveBackComplete);
  void MoveBack();
  void OnClick();                       // moves the card back if it has been flipped
  void OnClickExit(Callback<> action);  // runs `action` instead of moving the card back

 private:
  Vector3 startPos_;
  Callback<> onMoveBackComplete_;
  bool canReturn_ = false;
};

}  // namespace Kelvo
