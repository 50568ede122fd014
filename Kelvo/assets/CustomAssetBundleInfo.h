/*
 * Ties each archive of plain files to the folder it is packed from. Each derived type fixes one
 * name in its constructor, and the base keeps it unchanged from then on.
 */
#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Archives that contain plain files, and the folders that they are packed from.
struct ICustomAssetBundleInfo : Object {
  // One text serves as both, so renaming an archive also moves its source folder.
  explicit ICustomAssetBundleInfo(const Text& name) : assetBundleName(name), sourceDirectory(name) {}
  const Text assetBundleName, sourceDirectory;
};
struct TableAssetBundleInfo : ICustomAssetBundleInfo {
  TableAssetBundleInfo() : ICustomAssetBundleInfo("customassetbundles/table") {}
};
struct LocalStringAssetBundleInfo : ICustomAssetBundleInfo {
  LocalStringAssetBundleInfo() : ICustomAssetBundleInfo("customassetbundles/localstring") {}
};
struct CollisionDataAssetBundleInfo : ICustomAssetBundleInfo {
  CollisionDataAssetBundleInfo() : ICustomAssetBundleInfo("customassetbundles/collisiondata") {}
};
struct BinTableAssetBundleInfo : ICustomAssetBundleInfo {
  BinTableAssetBundleInfo() : ICustomAssetBundleInfo("customassetbundles/bintable") {}
};

}  // namespace Kelvo
