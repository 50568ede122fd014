#pragma once
#include <algorithm>
#include <atomic>

#include "engine/assets/Texture.h"
#include "engine/net/TestServer.h"
#include "engine/platform/Files.h"
#include "engine/platform/TestDevice.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/login/VersionCheckModule.h"

namespace Kelvo {

// A picture in the device's gallery, and a photo server that stores uploads where the game downloads photos from.
struct TestPhotos {
  explicit TestPhotos(const std::string& device) : folder(device + "/photos"), photo(device + "/me.png") {
    services().pictures = pictures;
    KelvoBuildSetting::getSetting(BuildStage::INTERNAL)->photoRegion->cloudFrontBaseUrl = folder;
    Bytes pixels;
    pixels.resize(200 * 100 * 4);
    std::ranges::fill(pixels, uint8_t(200));
    files::write(photo, textOf(Texture(200, 100, pixels).toPng()));
  }
  ~TestPhotos() { services().pictures = make<PicturePicker>(); }
  void connect() const {  // call it once the game has loaded its server list
    VersionCheckModule::Instance->serverstatus->ServerInfo->PhotoUploadUrl = server.url("upload");
  }

  const std::string folder, photo;
  const Ref<TestPictures> pictures = make<TestPictures>();
  std::atomic<bool> accepts = true;

 private:
  std::string keep(const std::string& request) {
    if (!accepts) return "full";
    auto name = request.find("filename=\"") + 10, body = request.find("\r\n\r\n", name) + 4;
    auto id = request.substr(name, request.find('"', name) - name);
    files::write(folder + "/" + id, request.substr(body, request.rfind("\r\n--") - body));
    return "OK";
  }
  TestServer server{[this](auto& request) { return TestServer::Response{TestServer::ok(keep(request))}; }};
};

}  // namespace Kelvo
