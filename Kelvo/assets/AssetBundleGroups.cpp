/*
 * Replaces many single downloads by one packed file for each group whose listed archives are all
 * missing. RearrangeAssetUrlsByGroups() selects the groups; for each, downloadGroup() fetches the
 * file and decompactGroup() unpacks it to the cache paths of its archives. Unpacked archives are
 * registered through onDownloaded(), so LoadAssetBundlesFromServer() skips them afterwards and
 * fetches what is still missing one by one.
 */
#include "engine/platform/Files.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/assets/AssetBundleUtil.h"
#include "Kelvo/assets/CompressHelper.h"
#include "Kelvo/assets/FileDownloader.h"
#include "TovakCoreLib/base/Number.h"

// The part of AssetBundleModule that downloads whole groups of archives.
namespace Kelvo {
namespace {

constexpr int64_t partSize = 10'000'000;
constexpr int bufferSize = 1 << 20;

// Both the download and the unpacking build the path here, so they agree on it: the group "ui" is
// stored as "ui.group" in its download folder.
Text packedPath(const AssetUrl& groupUrl) {
  return files::inside(AssetBundleUtil::GetLocalDownloadBaseFolder(groupUrl.name), groupUrl.name + ".group");
}

}  // namespace

Routine AssetBundleModule::RearrangeAssetUrlsByGroups(Ref<DataStatus> status, List<Ref<AssetUrl>> assets) {
  auto& groups = status->groups;
  Dict<Text, Urls> missing = empty;  // by group and file name
  for (auto& url : assets) {
    auto group = url ? AssetBundleUtil::GetGroup(url->name) : Text();
    // Also skips the remaining archives of a group that was removed below, so a single present
    // archive rules out its group.
    if (!groups.has(group)) continue;
    Hash128 hash;
    if (url->ShouldBeDownloaded(hash, false)) {
      missing.getOrAdd(group).set(AssetBundleUtil::FileName(url->name), url);
    } else {  // some are present, so the others are downloaded one by one
      groups.remove(group);
      missing.remove(group);
    }
  }
  for (auto [group, url] : Urls(groups)) {
    auto* files = missing.find(group);
    if (!files) continue;
    auto downloader = make<FileDownloader>();
    co_await downloadGroup(url, downloader);
    // The result is empty if Download() has thrown, which counts as a failure here.
    if (downloader->result().value_or(false)) co_await decompactGroup(url, *files);
    AssetBundleUtil::ClearDownloadGroup(url->name);
  }
}

Routine AssetBundleModule::downloadGroup(Ref<AssetUrl> groupUrl, Ref<FileDownloader> downloader) {
  LoadStep(groupUrl->name, 0, 0, 0);
  auto path = packedPath(*groupUrl);
  auto progress = downloader->DownloadProgressChanged.listen(
      [this, start = frameTime.sinceStart](const DownloadProgressEventArgs& args) {
        double seconds = frameTime.sinceStart - start;
        // The average since the start of the download; 0 while no time has passed, which avoids a
        // division by zero.
        auto speed = seconds > 0 ? toLong(double(args.BytesReceived) / seconds) : 0;
        LoadStep(nullptr, 0, args.ProgressPercentage() / 100, float(speed));
      });
  co_await downloader->Download(AssetBundleDownloader::UrlOf(*groupUrl), path, groupUrl->size, partSize);
  if (!downloader->result()) co_return;  // Download() has thrown, which is logged
  if (*downloader->result())
    LoadStep(groupUrl->name, 1, 1, 0);
  else
    Fail("Assetbundle Download failed " + groupUrl->name.str(), ErrorNextAction::QuitApp);
}

Routine AssetBundleModule::decompactGroup(Ref<AssetUrl> groupUrl, Urls assetsInGroup) {
  // `total` starts at 1 so that the division below is valid before the real count arrives. With
  // four files, the reported fractions are 0, 0.25, 0.5 and 0.75.
  int total = 1, done = 0;
  auto step = groupUrl->name + " extracting";
  LoadStep(step, 0, 1, 0);
  auto place = [&](const Text& file) -> Text {
    LoadStep(groupUrl->name, 0, float(done++) / float(total), 0);
    // Files with a dot in their name, or without an entry in this group, get no target path.
    auto url = file.view().find('.') == std::string_view::npos ? assetsInGroup.get(file) : nullptr;
    if (!url) return nullptr;
    return AssetBundleUtil::GetCachedPath(url->name, url->version());
  };
  // The callbacks refer to local variables, which stay alive because this routine waits here until
  // the unpacking ends.
  co_await CompressHelper::DecompactFolder(
      packedPath(*groupUrl), [&](int count) { total = count; }, place,
      [&](const Text& file) { onDownloaded(*assetsInGroup[file], assetsInGroup[file]->version()); },
      [&](const Text& error) { Fail(error, ErrorNextAction::QuitApp); }, bufferSize);
  // Counts the bytes of the whole group at once, since the later loop skips its unpacked archives
  // and doesn't report their sizes.
  LoadStep(step, float(groupUrl->size), 0, 0);
}

}  // namespace Kelvo
