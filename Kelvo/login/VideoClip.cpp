/*
 * Prepares a video and shows it as soon as the player can play it. The load methods end in load(),
 * which hands the file over and notes its path in loading_. From then on onFrame() checks at
 * intervals whether the player is ready, and clears loading_ when playback starts, which ends the
 * checks.
 */
#include "Kelvo/login/VideoClip.h"

#include "engine/platform/Files.h"
#include "engine/play/VideoPlayer.h"
#include "engine/ui/Image.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(VideoClip)

void VideoClip::onWake() {
  if (!videoPlayer) videoPlayer = node().get<VideoPlayer>();
  StandBy(true);
}

void VideoClip::StandBy(bool on) {
  SceneHelper::setActive(standBy, on);
  SceneHelper::setActive(movieClip, !on);
}

void VideoClip::Play(RaceType raceType) {
  if (!movieClip || !videoPlayer) return;
  // Hides the video of the race chosen before while the new one loads.
  StandBy(true);
  LoadFromLocalFile(format(filePathFormat, raceType));
}

void VideoClip::LoadFromLocalFile(const Text& filePath) {
  auto path = files::inside(files::dataFolder(), "customassetbundles/" + filePath);
  Logger::log(">> LOAD VIDEO CLIP : custom filePath=" + path);
  load(path);
}

void VideoClip::LoadFromAssetBundle(const Text& filePath) {
  Logger::log(format(">> LOAD VIDEO CLIP : assetBundle={0}, filePath={1}", assetBundle, filePath));
  auto archives = ResourceLoadHelper::bundleMgr();
  if (!archives) return Logger::error("AssetBundle Manger is NULL!");
  if (auto video = archives->LoadAsset<TextAsset>(assetBundle, filePath)) load(filePath, video->bytes);
}

void VideoClip::load(const Text& path, Bytes file) {
  videoPlayer->prepare(path, std::move(file));
  // A later call overwrites the path and restarts the wait, so the last request wins.
  loading_ = path;
  untilCheck_ = checkTime;
}

void VideoClip::onFrame() {
  if (!movieClip || !videoPlayer) return;
  movieClip->texture = videoPlayer->picture();
  // The time runs only while a path is set. With frames of 0.05 seconds, about ten pass between
  // two checks.
  if (loading_.isAbsent() || (untilCheck_ -= frameTime.delta) > 0) return;
  untilCheck_ = checkTime;
  if (!videoPlayer->isPrepared()) return;
  videoPlayer->play();
  StandBy(false);
  Logger::log(format(">> PLAY VIDEO CLIP : assetBundle={0}, filePath={1}", assetBundle, loading_));
  loading_ = nullptr;
}

}  // namespace Kelvo
