#pragma once
#include "TovakCoreLib/math/Vector3.h"

namespace TovakCoreLib {

// A ray with an origin and a direction. The direction is always normalized, or zero if it was too short.
class Ray {
 public:
  Ray(const Vector3& origin, const Vector3& direction) : m_Origin(origin), m_Direction(direction.GetNormalized()) {}

  const Vector3& origin() const { return m_Origin; }
  void origin(const Vector3& value) { m_Origin = value; }
  const Vector3& direction() const { return m_Direction; }
  void direction(const Vector3& value) { m_Direction = value.GetNormalized(); }

  Vector3 GetPoint(float distance) const { return m_Origin + m_Direction * distance; }

 private:
  Vector3 m_Origin;
  Vector3 m_Direction;
};

std::string toText(const Ray& ray);  // Origin: (0.0, 0.0, 0.0), Dir: (0.0, 0.0, 1.0)
std::string toText(const Ray& ray, std::string_view numberFormat);

}  // namespace TovakCoreLib
