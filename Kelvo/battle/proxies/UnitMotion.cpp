/*
 * Calculates the next position or rotation of a displayed unit from plain values, without keeping
 * any state. Where a Step is returned, `pos` is the full step and `shown` a point only part of the
 * way there, which smooths the movement.
 */
#include "Kelvo/battle/proxies/UnitMotion.h"

#include "TovakCoreLib/math/EaseValue.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo::UnitMotion {

bool isFarFromSimulation(const Vector3& pos, const Vector3& simulated) { return (pos - simulated).sqrMagnitude() > 1; }

Step byStick(const Vector3& pos, Vector3 next, const Vector3& simulated, float speed, float seconds) {
  // Corrects gradually: at speed 5 and 0.02 s per frame, a fifth of the gap is closed.
  if (isFarFromSimulation(next, simulated)) next = Vector3::Lerp(next, simulated, speed * seconds * 2);
  return {.pos = next, .shown = Vector3::LerpUnclamped(pos, next, 0.6f)};
}

bool isWalking(const Vector3& from, const Vector3& to, float seconds) {
  constexpr float slowest = 0.2f;  // units per second
  return (to - from).magnitude() > slowest * seconds;
}

Step alongPath(const Vector3& pos, Vector3 next, const Vector3& simulated, float seconds) {
  // A unit that has stopped takes over the simulated position; a walking one isn't interrupted.
  if (!isWalking(pos, next, seconds) && MathHelper::IsFarFrom(simulated, pos, 1)) next = simulated;
  return {.pos = next, .shown = Vector3::LerpUnclamped(pos, next, 0.3f)};
}

Vector3 settled(const Vector3& pos, const Vector3& end, float seconds) {
  auto next = Vector3::Lerp(pos, end, seconds * 10);
  // Lerp alone would only get closer and closer, so the last 0.03 units or so are skipped.
  return (next - end).sqrMagnitude() < 0.001f ? end : next;
}

Quaternion turned(const Quaternion& from, const Vector3& towards) {
  return Quaternion::Slerp(from, Quaternion::LookRotation(towards), 0.2f);
}

// A parabola that is 0 at both ends and reaches `height` at share 0.5: 2 * height - height.
float getHeight(float height, float share) { return 4 * height * share - 4 * height * share * share; }

Vector3 pushed(const Vector3& from, const Vector3& to, float height, float ground, float share) {
  auto pos = Vector3::Lerp(from, to, share);
  pos.y = getHeight(height, share) + ground;
  return pos;
}

Vector3 pulled(const Vector3& from, const Vector3& to, float height, float ground, float share) {
  float eased = EaseValue::GetEaseVal(MathHelper::Clamp01(share), EaseValue::Method::EaseInOut, false);
  auto pos = Vector3::Lerp(from, to, eased);
  pos.y = MathHelper::Lerp(height, ground, MathHelper::Abs(eased - 0.5f));
  return pos;
}

Vector3 followed(const Vector3& pet, const Vector3& owner, float step, float farthest) {
  auto way = Vector3{owner.x - pet.x, 0, owner.z - pet.z}.GetNormalized();
  auto next = pet + way * step;
  // Compared with squared distances, so the limit is about 1.73 times `farthest`. With 2 it is 12,
  // or 3.46 units: a pet still beyond that after its step is put 2 units from the owner.
  float limit = 3 * farthest * farthest;
  bool left = MathHelper::CalcDist2DSq(owner, pet) > limit && MathHelper::CalcDist2DSq(owner, next) > limit;
  return left ? owner - way * farthest : next;
}

}  // namespace Kelvo::UnitMotion
