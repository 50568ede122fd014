#include "engine/platform/Services.h"

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Threads.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

Services& services() {
  static Services services;
  return services;
}

Ref<ServiceTask> ServiceTask::ended(bool success) {
  auto task = make<ServiceTask>();
  task->end(success);
  return task;
}

Permission PicturePicker::pick(PictureSource source, const Text& /*title*/, Callback<Text> reply) {
  if (source == PictureSource::Camera) return Permission::Denied;
  std::string folder = files::inside(files::dataFolder(), "gallery");
  auto pictures = files::list(folder);
  if (pictures.isEmpty()) Logger::warning(format("No picture to pick in {0}", folder));
  Text picked = pictures.isEmpty() ? Text() : Text(folder + "/" + pictures.first().str());
  postToMain([reply, picked] { reply(picked); });
  return Permission::Granted;
}

void WebPage::open(const Text& address) {
  device().openAddress(address);
  postToMain([self = Ref(this), address] { self->onFinished.raise(200, address); });
}

}  // namespace engine
