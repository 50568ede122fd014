#include "Kelvo/assets/AssetBundleUtil.h"

namespace Kelvo::AssetBundleUtil {

Text GetCachedPath(const Text&, const Text&) { return {}; }
bool IsVersionCached(const Text&, const Text&, int64_t) { return {}; }
void ClearOtherCachedVersions(const Text&, const Text&) {}
void ResetCachedVersionInfo() {}

}  // namespace Kelvo::AssetBundleUtil
