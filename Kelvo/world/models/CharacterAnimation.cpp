/*
 * Plays the body clips and face pictures of a character. PlayAnimation makes a clip current and
 * stores its completion callback, and the player's near-end signal comes back through onNearEnd,
 * which hands that callback out once. Speed rates depend on the animation type, so setAniSpeed
 * applies them again to clips that are already enabled. The face runs on its own: changeFacialAni
 * picks a group, PlayFacialAnimation picks an entry of it, and updateFacialAni steps through its
 * pictures and puts each on the face material.
 */
#include "engine/play/ShowRandom.h"
#include "engine/view/Renderer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/world/models/Character.h"
#include "Kelvo/world/models/Equipment.h"
#include "Kelvo/world/models/Factory.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/FacialAniTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

// Animations of a character's body and face.
namespace Kelvo {

void Character::PlayAnimation(const Text& aniname, const Playing& how, Callback<> onComplete) {
  if (!model || !animComp_) return;
  try {
    // A one-shot clip that is asked for again while it is current is stopped first, so that the
    // fade below does not go from the clip into itself.
    if (curani_ && curani_->name == aniname && how.wrapMode == Wrap::Once) animComp_->stop(aniname);
    LoadDefferedAnimation(aniname);
    animComp_->crossFade(aniname, how.crossfade && animComp_->isPlaying() ? 0.2f : 0);
    curAniType_ = how.aniType;
    curani_ = animComp_->state(aniname);
    curani_->wrap = how.wrapMode;
    curani_->speed = getAniSpeedRate(how.aniType) * how.speed;
    // A callback still stored for the earlier animation is overwritten here, not called.
    onComplete_ = std::move(onComplete);
  } catch (...) {
    MYLOG::ErrorOnce("PlayAnimation = " + model->name + " // " + aniname.str(), messageOf(std::current_exception()));
  }
}

void Character::onNearEnd(const Text& aniname) {
  // A signal from a clip that is no longer the current one must not complete the current one.
  if (!curani_ || curani_->name != aniname) return;
  Ref self(this);  // the callback may release the last other reference
  // The callback is moved out before the call, because it may start another animation that stores
  // a new one; clearing the field afterwards would lose that.
  if (auto done = std::exchange(onComplete_, {})) done();
}

void Character::setAnimationPlayer(Live<AnimationPlayer> player) {
  animComp_ = player;
  nearEndSubscription_ = animComp_->onNearEnd.listen([this](const Text& name) { onNearEnd(name); });
  eventSubscription_ = animComp_->onEvent.listen([this](const AnimationEvent& event) { NewEvent(event); });
}

void Character::StopAnimation() {
  if (animComp_) animComp_->stopAll();
}

float Character::getAniSpeedRate(AniType aniType) const {
  // Only None obeys the pause flag. Actions and moves stop when their own rate is 0.
  if (aniType == AniType::None) return pauseAni_ ? 0 : 1;
  return aniType == AniType::Action ? actionAniSpeed_ : moveAniSpeed_;
}

void Character::setAniSpeed(float actionAniSpeed, float moveAniSpeed, bool pauseAni) {
  actionAniSpeed_ = actionAniSpeed;
  moveAniSpeed_ = moveAniSpeed;
  pauseAni_ = pauseAni;
  if (!playingAni()) return;
  for (auto& state : animComp_->states())
    if (state->enabled()) state->speed = getAniSpeedRate(curAniType_);
}

float Character::GetTimeRate() const {
  float rate = getAniSpeedRate(curAniType_);
  // A rate of 0.5 is returned as it is, but 0.1, or 0 during a pause, gives 1.
  return rate < 0.2f ? 1 : rate;
}

Ref<AnimationState> Character::playingAni() const {
  return animComp_ && curani_ && curani_->enabled() ? curani_ : nullptr;
}

// Some models load an animation only when it is first needed.
void Character::LoadDefferedAnimation(const Text& ani) const {
  if (row().deferredanimationfolder.isEmpty() || isStandIn_ || !AssetLoader::Instance) return;
  // A state without a clip does not count as loaded. A failed load adds nothing, so the next
  // request tries again.
  if (auto known = animComp_->state(ani); known && known->clip) return;
  auto clip =
      AssetLoader::Instance->LoadAnimation(row().deferredanimationbundle, row().deferredanimationfolder, ani, true);
  if (clip) animComp_->add(clip, ani);
}

Ref<AnimationState> Character::GetAnimClip(const Text& aniname) const {
  if (!model || !animComp_) return nullptr;
  LoadDefferedAnimation(aniname);
  return animComp_->state(aniname);
}

float Character::getAniLength(const Text& ani) const {
  auto state = GetAnimClip(ani);
  return state && state->clip ? state->length() : isStandIn_ ? 1 : 0;
}

List<Text> Character::GetAllAnimClips() const {
  if (!model || !animComp_) return empty;
  return animComp_->states().convertAll(&AnimationState::name);
}

void Character::makeAniRandomize() {
  if (auto playing = playingAni()) playing->setNormalizedTime(showRandom().NextFloat());
}

void Character::NewEvent(const AnimationEvent& event) {
  if (event.name != "effect" || !model) return;
  if (auto original = Factory::Instance()->LoadResrc(parseResource(event.text), true)) {
    auto& made = copy(*original, model.get());
    made.setPos({});
    made.setRot({});
    made.setScale(Vector3::one);
  }
}

// --- face

void Character::changeFacialAni(const Text& group) {
  // An empty group falls back on the one in the model's row. If that is empty too, the list chosen
  // before stays in use.
  auto& name = group.isEmpty() ? row().facialAni : group;
  if (auto table = Data::table<FacialAniTable>(); table && !name.isEmpty()) facialAniList_ = table->FindGroup(name);
  // The face part may have changed, so the next GetFaceMaterial has to look the material up again.
  faceMaterial_ = nullptr;
  PlayFacialAnimation("idle");
}

void Character::PlayFacialAnimation(const Text& aniname) {
  if (!facialAniList_) return;
  playingFacialAni_ = facialAniList_->get(aniname.isEmpty() ? Text("idle") : aniname);
  if (!playingFacialAni_) return;
  // showFace and updateFacialAni index into the list, so an animation without pictures must not
  // stay current. The last picture remains on the face.
  if (playingFacialAni_->texlist.isEmpty()) {
    playingFacialAni_ = nullptr;
    return;
  }
  playingFacialAniElapsed_ = 0;
  showFace(0);
}

void Character::showFace(int index) {
  playingFacialAniIdx_ = index;
  auto& path = playingFacialAni_->texlist[index]->tex;
  // The texture is stored in the table's own entry, so later rounds find it there.
  if (!path.sprite.get() && AssetLoader::Instance) path.sprite.set(AssetLoader::Instance->LoadTexture(path, true));
  if (auto material = GetFaceMaterial()) material->setTexture(Material::mainPicture, path.sprite.get().as<Texture>());
}

void Character::updateFacialAni() {
  if (!playingFacialAni_) return;
  auto& pictures = playingFacialAni_->texlist;
  playingFacialAniElapsed_ += frameTime.delta;
  float duration = pictures[playingFacialAniIdx_]->duration;
  if (playingFacialAniElapsed_ < duration) return;
  // The overshoot is carried on: 0.55 on a picture of 0.5 leaves 0.05 for the next one. A call
  // advances by one picture at most.
  playingFacialAniElapsed_ -= duration;
  showFace((playingFacialAniIdx_ + 1) % pictures.size());
}

Ref<Material> Character::GetFaceMaterial() {
  // The part is looked up only until a material is found. While the face has no model the result
  // is null, and the next call tries again.
  auto face = faceMaterial_ ? nullptr : GetEquipment(PartType::Face);
  if (auto shown = face && face->meshSet ? face->meshSet->model() : nullptr)
    if (auto renderers = shown->getBelow<Renderer>(true); !renderers.empty())
      faceMaterial_ = renderers.front()->ownMaterial();
  return faceMaterial_;
}

}  // namespace Kelvo
