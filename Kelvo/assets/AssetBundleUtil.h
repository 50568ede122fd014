#pragma once
#include "Kelvo/Base.h"

// Where archives lie on the device.
namespace Kelvo::AssetBundleUtil {

Text GetCachedPath(const Text& bundle, const Text& hash);
bool IsVersionCached(const Text& bundle, const Text& hash, int64_t size);
void ClearOtherCachedVersions(const Text& bundle, const Text& exceptHash);
void ResetCachedVersionInfo();  // looks at the folders again

}  // namespace Kelvo::AssetBundleUtil
