/*
 * Animates the cards that show the results of a purchase, and builds plain templates for them.
 * StoreResultItemAnimation moves and turns one card; the events "next" and "end" of its clips call
 * onNextEvent and onComplete. StoreResultMoveAnimation chains these steps for a large card: it
 * moves in, is flipped, and returns at once or after a click. Each step starts the next through a
 * callback, so the handlers have to be set before the motion starts.
 */
#include "engine/play/AnimationPlayer.h"
#include "engine/ui/Plain.h"
#include "engine/view/Camera.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/store/StoreResultItem.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/CurveAnimation.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "TovakCoreLib/base/ISynchronizer.h"

// Animations of result cards: flipping them, and moving the best ones to the front.
namespace Kelvo {

RECORDS(StoreResultItemAnimation, StoreResultMoveAnimation)

using SceneHelper::setActive;

namespace {

struct Turn {
  const char *flip, *sound, *teaser;
};
// turnOf picks the row: 2 for RS and above, 1 for S, 0 otherwise. StoreResultItem::plain creates
// its clips under these names.
constexpr Turn turns[] = {
    {"Gacha_animation_flip", "eff_opencard", "Gacha_animation_s"},  // the teaser's event opens the next card
    {"Gacha_animation_flip_s", "eff_opencard_s", "Gacha_animation_s"},
    {"Gacha_animation_flip_rs", "eff_opencard_rs", "Gacha_animation_rs"},
};
constexpr const char* resetState = "Gacha_animation_init";
const Turn& turnOf(GradeType grade) { return turns[grade >= GradeType::RS ? 2 : grade == GradeType::S ? 1 : 0]; }

}  // namespace

// --- StoreResultItemAnimation

void StoreResultItemAnimation::onWake() {
  if (!animator) return;
  animator->onEvent.add(*this, [](StoreResultItemAnimation& self, const AnimationEvent& event) {
    // The handler is copied before the call, since it may replace or clear the member while it
    // runs.
    auto told = event.name == "next" ? self.onNextEvent : event.name == "end" ? self.onComplete : Callback<>();
    if (told) told();
  });
}

void StoreResultItemAnimation::play(std::string_view state) {
  if (!animator) return;
  // MoveCard disables the animator, so it has to be enabled again before a clip can play.
  animator->setEnabled(true);
  animator->stopAll();
  animator->play(state);
}

void StoreResultItemAnimation::PlayFlip(GradeType grade) {
  auto& turn = turnOf(grade);
  play(turn.flip);
  SoundPlayer::play(turn.sound);
}

void StoreResultItemAnimation::PlayHighGrade(GradeType grade) { play(turnOf(grade).teaser); }

void StoreResultItemAnimation::SetGradeEffect(GradeType grade) {
  setActive(obj_fx_ui_card_result_s, grade == GradeType::S);
  setActive(obj_fx_ui_card_result_rs, grade >= GradeType::RS);
}

void StoreResultItemAnimation::ResetAnimation() {
  if (animator) animator->setEnabled(true);
  if (animator && animator->isActiveAndEnabled()) play(resetState);
  // Without this, a late event or the end of a move could reach the handlers of the previous
  // result.
  onComplete = {};
  onMoved_ = {};
  SetGradeEffect(GradeType::None);
}

// Call this while the card is at its resting place, before the first move. The position is
// relative to the parent.
void StoreResultItemAnimation::SetInitPos() { initPos_ = node().pos(); }
// Converted at each call, so the result stays right after the parent has moved or been scaled.
Vector3 StoreResultItemAnimation::initPos() const {
  return node().parent() ? node().parent()->toWorld(initPos_) : initPos_;
}
void StoreResultItemAnimation::ResetCard() {
  node().setPos(initPos_);
  node().setActive(false);
}

// Returns a disabled animation that is ready to start. It uses the curve of the template or, if there is none,
// `otherwise`.
template <class T>
static T& prepare(Node& node, Curve T::* own, const Curve& otherwise) {
  auto& animation = SceneHelper::GetOrAddComponent<T>(node);
  // Stays disabled until the caller has set its values and enables it.
  animation.setEnabled(false);
  animation.style = EaseValue::Style::Once;
  animation.deactivateGameObject = false;
  // The fallback is stored in the component, so later calls find keys there and keep them.
  if ((animation.*own).keys.isEmpty()) animation.*own = otherwise;
  return animation;
}
constexpr float moveTime = 0.3f;

// Takes both positions in world coordinates and calls onMoved once on arrival. The size changes
// during the move, by the curve that isStart selects.
void StoreResultItemAnimation::MoveCard(const Vector3& startPos, const Vector3& endPos, Callback<> onMoved,
                                        bool isStart) {
  auto placeOf = [&](const Vector3& pos) {
    auto place = node().parent() ? node().parent()->toLocal(pos) : pos;
    return Vector3{place.x, place.y, 0};
  };
  auto& move = prepare(node(), &PositionAnimation::positionCurve, Curve::line(0, 0, moveTime, 1));
  move.startPosition = placeOf(startPos);
  move.endPosition = placeOf(endPos);
  onMoved_ = std::move(onMoved);
  // The component is reused for each move, so handlers would pile up here.
  move.onComplete.clear();
  move.onComplete.add(*this, [](StoreResultItemAnimation& self) {
    // Emptied before the call, since the handler may start another move, which sets onMoved_
    // again.
    if (auto moved = std::exchange(self.onMoved_, {})) moved();
  });
  if (animator) animator->setEnabled(false);
  ScaleCard(isStart);
  node().setActive(true);
  move.setEnabled(true);
}

void StoreResultItemAnimation::ScaleCard(bool isStart) {
  // This fallback is 1 from start to end, so it leaves the size as it is.
  auto& size = prepare(node(), &ScaleAnimation::animCurve, Curve::line(0, 1, moveTime, 1));
  size.initScale = Vector3::one;
  if (auto& own = isStart ? scaleCurveStart : scaleCurveEnd; !own.keys.isEmpty()) size.animCurve = own;
  size.setEnabled(true);
}

// --- StoreResultMoveAnimation

void StoreResultMoveAnimation::setOrthographic(bool on) {
  if (auto ui = MainUI::instance; ui && ui->uiCamera) ui->uiCamera->orthographic = on;
}

// Has to run before the first MoveAndOpen, whose target is the position recorded here.
void StoreResultMoveAnimation::Init() {
  if (resultItem && resultItem->anim) resultItem->anim->SetInitPos();
}

void StoreResultMoveAnimation::Clear() {
  canReturn_ = false;
  if (!resultItem || !resultItem->anim) return;
  resultItem->anim->ResetAnimation();
  resultItem->anim->ResetCard();
}

// The card moves from startPos to its resting place, is turned by FlipCard, calls onFlipComplete
// and goes back to startPos. Without a card, nothing happens and neither callback is called.
void StoreResultMoveAnimation::MoveAndOpen(const StoreResultElem& elem, const Vector3& startPos, bool autoMoveBack,
                                           GradeType highGradeEffect, Callback<> onFlipComplete,
                                           Callback<> onMoveBackComplete) {
  if (!resultItem || !resultItem->anim) return;
  auto& card = *resultItem;
  startPos_ = startPos;
  onMoveBackComplete_ = std::move(onMoveBackComplete);
  // Clicks have no effect until the flip has ended, which sets this to true unless the card
  // returns by itself.
  canReturn_ = false;
  card.Set(elem, highGradeEffect, {});
  // The same card shows one result after another, so it has to be turned face down again before it
  // moves in.
  card.IsOpen = false;
  card.SetGradeEffect();
  card.SetFront(false);
  card.anim->onNextEvent = {};
  card.anim->onComplete = [self = Live(*this), onFlipComplete, autoMoveBack] {
    // The handler may destroy this object, so the live reference is tested after the call, not
    // before.
    if (onFlipComplete) onFlipComplete();
    if (!self) return;
    if (autoMoveBack)
      self->MoveBack();
    else
      self->canReturn_ = true;
  };
  auto turn = [item = resultItem] {
    if (item) item->FlipCard();
  };
  card.anim->MoveCard(startPos, card.anim->initPos(), turn, true);
}

void StoreResultMoveAnimation::MoveBack() {
  auto& anim = *resultItem->anim;
  resultItem->SetFront(true);
  auto arrive = [self = Live(*this)] {
    if (!self) return;
    // The card is hidden and back in place before the handler runs, so the handler can start the
    // next result with the same card.
    self->resultItem->anim->ResetCard();
    if (auto done = std::exchange(self->onMoveBackComplete_, {})) done();
  };
  // The way in with its ends exchanged; false selects scaleCurveEnd for the size.
  anim.MoveCard(anim.initPos(), startPos_, arrive, false);
}

void StoreResultMoveAnimation::OnClick() {
  // The exchange clears the flag at once, so a double click starts only one return.
  if (std::exchange(canReturn_, false)) MoveBack();
}
void StoreResultMoveAnimation::OnClickExit(Callback<> action) {
  // The action is ignored while the card moves or turns.
  if (canReturn_ && action) action();
}

// --- plain templates

namespace {

constexpr Vector2 cardSize{150, 200};
constexpr float seen = 1, hidden = 0;

// Creates a clip that changes the width of the card. It raises the event "next" at that time, and "end" at its end.
Ref<AnimationClip> clip(const char* name, float length, float next, std::initializer_list<Curve::Key> width) {
  auto made = make<AnimationClip>();
  made->name = name;
  made->length = length;
  made->wrap = Wrap::Clamp;
  // A clip with next at 0, such as the one for the reset, raises no events and so never calls
  // onComplete.
  if (next > 0) made->events = {{next, "next"}, {length, "end"}};
  auto always = [](float value) { return Curve{.keys = {{0, value}}}; };
  // Only the width changes, which looks like a card turning around its vertical axis.
  made->tracks.add(AnimationClip::Track{
      .node = "turn", .value = AnimatedValue::Scale, .x = {.keys = width}, .y = always(1), .z = always(1)});
  return made;
}

Ref<AnimationClip> flip(const char* name, float length) {
  // With a length of 0.5, half is 0.25 and the slope 4: the width falls from 1 to 0 at 0.25 s,
  // where "next" is raised, and is back at 1 at 0.5 s. The slopes at the keys make both parts
  // straight lines.
  float half = length / 2, slope = 1 / half;
  auto made = clip(name, length, half, {{0, 1, 0, -slope}, {half, 0, -slope, slope}, {length, 1, slope, 0}});
  // The sides change places in the last 0.001 s before the middle, when the card has almost no
  // width, so the swap isn't noticed.
  for (auto& [side, first, last] : {std::tuple("back", seen, hidden), {"front", hidden, seen}})
    made->tracks.add(AnimationClip::Track{
        .node = side, .value = AnimatedValue::Active, .x = Curve::line(half - 0.001f, first, half, last)});
  return made;
}

Ref<AnimationClip> teaser(const char* name) {
  // The width swings without a change of sides, so the card stays face down. "next" comes 0.15 s
  // before "end", so another card can start while this one still moves.
  return clip(name, 0.5f, 0.35f, {{0, 1}, {0.12f, 0.8f}, {0.24f, 1.1f}, {0.36f, 0.9f}, {0.5f, 1}});
}

Node& addGlow(Node& card, const char* name, const Colour& colour) {
  auto& glow = PlainParts::addPicture(card, name, {}, cardSize + Vector2::one * look.gap, colour, look.round).node();
  glow.setActive(false);
  return glow;
}

}  // namespace

void StoreResultItem::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  auto& place = node.add<Image>();
  place.bare = {0, 0, 0, 0};
  place.hitTarget = false;
  place.rect().setSize(cardSize);
  // Moves and scaling apply to this child, while the outer node keeps its place in the list.
  auto& moving = addPart(node, "anim", {}, cardSize);
  auto& glowS = addGlow(moving, "fx_s", {1, 0.8f, 0.25f, 0.9f});
  auto& glowRS = addGlow(moving, "fx_rs", {1, 0.35f, 0.45f, 0.95f});
  // The clips find "turn", "back" and "front" by these names, so a renamed node would no longer be
  // animated.
  auto& turn = addPart(moving, "turn", {}, cardSize);

  auto& back = addPlate(turn, "back", look.button, look.round).node();
  back.get<Image>()->hitTarget = true;
  back.add<Button>();
  addText(back, "mark", {}, cardSize, 2 * look.large).setText("?");
  this->back = back;
  auto& front = addPlate(turn, "front", look.row, look.round).node();
  front.setActive(false);
  this->front = front;
  constexpr float picture = 96, top = 42;
  img = addPicture(front, "img", {0, top}, Vector2::one * picture, {0, 0, 0, 0});
  tmp_txt = addText(front, "name", {0, -54}, {cardSize.x - look.gap, 60}, look.small);
  tmp_txt->setWraps(true);
  tmp_num = addText(front, "num", {0, -18}, {cardSize.x - 2 * look.gap, 20}, look.small);
  tmp_num->colour = look.title;
  localize(*tmp_num, "StoreResultWindow_Small", "front.num");
  tmp_tier = addText(front, "tier", {46, 84}, {48, 24}, look.small);
  auto& badge = addPicture(front, "grade", {-54, 80}, Vector2::one * 32, {0, 0, 0, 0});
  grade = badge.node().add<ItemGradeWidget>();
  grade->img = badge;
  grade->setNativeSize = false;
  auto& locked = addPicture(front, "locked", {0, top}, Vector2::one * picture, {0.6f, 0.1f, 0.1f, 0.45f});
  this->locked = locked.node();
  auto& clock = addPicture(front, "expired", {0, 8}, {cardSize.x - 2 * look.gap, 22}, look.dim).node();
  expiredAlert = clock.add<ExpiredAlertWidget>();
  expiredAlert->tmp_remain = addText(clock, "remain", {}, {cardSize.x - 2 * look.gap, 22}, look.small);
  auto& slots = addPart(front, "slots", {0, -90}, {60, 8});
  optionSlots = slots.add<ItemIconOptionSlotsWidget>();
  for (int i = 0; i < ItemSchema::MaxTotalSlotCount; ++i) {
    // The slots are 16 apart: the first four stand at -24, -8, 8 and 24, centred around 0.
    auto& slot = addPicture(slots, "slot", {-24 + 16 * float(i), 0}, {12, 8}, look.disabled).node();
    auto& mark = slot.add<ItemIconOptionSlot>();
    mark.fill = addPicture(slot, "fill", {}, {10, 6}, look.title);
    optionSlots->slots.add(mark);
  }

  auto& player = moving.add<AnimationPlayer>();
  // Two teasers are enough for three rows, since the first two rows of turns share one.
  player.clips = {clip(resetState, 0.01f, 0, {{0, 1}}),
                  flip(turns[0].flip, 0.3f),
                  flip(turns[1].flip, 0.5f),
                  flip(turns[2].flip, 0.7f),
                  teaser(turns[1].teaser),
                  teaser(turns[2].teaser)};
  player.clip = resetState;
  auto& anim = moving.add<StoreResultItemAnimation>();
  anim.animator = player;
  anim.obj_fx_ui_card_result_s = glowS;
  anim.obj_fx_ui_card_result_rs = glowRS;
  this->anim = anim;
}

void StoreResultMoveAnimation::plain(Node& node) {
  PlainParts::coverScreen(node);
  auto& large = addPlain<StoreResultItem>(node, "card");
  constexpr float size = 1.8f, small = 0.5f;
  large.node().setScale(Vector3::one * size);
  // The factor applies on top of the node's scale: the card starts at 0.5 * 1.8 = 0.9 of the
  // normal size, 135 by 180, and grows to 270 by 360. The way back reverses this.
  large.anim->scaleCurveStart = Curve::line(0, small, moveTime, 1);
  large.anim->scaleCurveEnd = Curve::line(0, 1, moveTime, small);
  // Belongs to the moving part, so it appears and disappears with the card. Even at the smallest
  // scale of 0.9 it still measures 2700 each way.
  auto& dim = PlainParts::addPicture(large.anim->node(), "dim", {}, Vector2::one * 3'000, look.dim);
  dim.node().setIndex(0);  // behind the card
  large.anim->node().setActive(false);
  node.get<StoreResultMoveAnimation>()->resultItem = large;
}

}  // namespace Kelvo
