/*
 * Runs a mount whose model may arrive after the component. PlayAnimation remembers the last
 * motion, and setModel plays it once the model is there. setMoving switches between running and
 * standing, and starts or stops the sounds along with the animation.
 */
#include "Kelvo/world/models/Vehicle.h"

#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/world/models/Factory.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Live<Vehicle> Vehicle::create(const Text& id, Node& parent, const Quaternion& rot, bool inUI,
                              Callback<> onLoadComplete) {
  auto row = Data::GetVehicleData(id);
  if (!row) return nullptr;
  auto vehicle = Factory::Instance()->CreateVehicle(row, true, parent, std::move(onLoadComplete));
  vehicle->node().setRot(rot);
  vehicle->inUI_ = inUI;
  return vehicle;
}

void Vehicle::setModel(Node& made, float scale, const Vector3& movePivot) {
  made.setPos(movePivot);
  made.setRot({});
  made.setScale(Vector3::one * (scale * (inUI_ ? data->windowScale : data->modelScale)));
  model = made;
  renderers_ = empty;
  for (auto& renderer : made.getBelow<Renderer>(true)) renderers_.add(renderer);
  animComp_ = made.get<AnimationPlayer>();
  linkBone = made.findBelow(data->linkbone, true);
  // Comes after animComp_ is set, or the motion would just be stored again. The copy keeps the
  // argument apart from motion_, which PlayAnimation overwrites.
  PlayAnimation(Motion(motion_));
}

void Vehicle::destroy() {
  // The handles of the sounds go away with this component, so the running loop has to be stopped
  // before.
  stopRunSound();
  engine::destroy(node());
}

const Text& Vehicle::id() const { return data->id; }
const Vector3& Vehicle::linkPos() const { return data->linkPos; }

Quaternion Vehicle::getLinkRotation() const {
  // Without a link bone, the vehicle's own rotation takes its place. linkRot is applied within
  // that rotation.
  return (linkBone ? linkBone->worldRot() : getRotation()) * Quaternion::Euler(data->linkRot);
}

void Vehicle::setLightProbe(bool on) {
  for (auto& renderer : renderers_)
    if (renderer) renderer->lightProbes = on;
}

void Vehicle::showModel(bool show) {
  if (model) model->setActive(show);
}

void Vehicle::PlayAnimation(const Motion& motion) {
  // Stored before the check, so that a call without a model isn't lost.
  motion_ = motion;
  if (!animComp_) return;
  auto& [name, speed, wrapMode, crossfade, next] = motion_;
  // Errors are logged and go no further, so setModel and setMoving carry on if an animation can't
  // be played.
  try {
    // Stops a one-shot animation that is requested again, so that it starts over.
    if (curani_ && curani_->name == name && wrapMode == Wrap::Once) animComp_->stop(name);
    // Blends just if something is playing; otherwise there is nothing to blend from.
    animComp_->crossFade(name, crossfade && animComp_->isPlaying() ? 0.2f : 0);
    curani_ = animComp_->state(name);
    curani_->wrap = wrapMode;
    curani_->speed = timeRate * speed;
    if (!next.isEmpty()) animComp_->queue(next);
  } catch (...) {
    Logger::exception("PlayAnimation = " + node().name + " // " + name.str());
  }
}

void Vehicle::setMoving(bool moving) {
  // Repeated calls with the same value end here, or they would restart the animation and add a
  // second loop sound.
  if (std::exchange(moving_, moving) == moving) return;
  if (moving) {
    PlayAnimation({.aniname = "Run", .crossfade = true});
    playRunSound();
  } else {
    StopAnimation();
    stopRunSound();
  }
}

void Vehicle::playRunSound() {
  auto player = SoundPlayer::Instance;
  if (!player) return;
  auto play = [&](const SoundPath& path, float delay, bool loop) {
    if (path.isAbsent()) return;
    if (auto sound = player->PlaySfx(path, delay, loop, data->volume, data->pitch)) runningFx_.add(sound);
  };
  // The start sound plays at once and the loop follows with a delay of 0.2. Absent paths are
  // skipped.
  play(data->runStartFx, 0, false);
  play(data->runLoopFx, 0.2f, true);
}

void Vehicle::stopRunSound() {
  for (auto& sound : std::exchange(runningFx_, empty))
    if (sound) sound->Stop(false);
}

}  // namespace Kelvo
