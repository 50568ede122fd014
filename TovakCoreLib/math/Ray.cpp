/*
 * Writes a ray as text, with its direction as stored, so normalized or zero; a number format
 * applies to both vectors.
 */
#include "TovakCoreLib/math/Ray.h"

#include "TovakCoreLib/base/Format.h"

namespace TovakCoreLib {

std::string toText(const Ray& ray) { return format("Origin: {0}, Dir: {1}", ray.origin(), ray.direction()); }

std::string toText(const Ray& ray, std::string_view numberFormat) {
  return format("Origin: {0}, Dir: {1}", toText(ray.origin(), numberFormat), toText(ray.direction(), numberFormat));
}

}  // namespace TovakCoreLib
