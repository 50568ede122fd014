#include "engine/platform/Services.h"

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Threads.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/ProcessHelper.h"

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

// Opens a file dialog, and returns false if there is none. The reply is the path, or absent if the player cancels.
static bool openDialog(const Text& title, const Callback<Text>& reply) {
  if (!getenv("DISPLAY") && !getenv("WAYLAND_DISPLAY")) return false;
  const std::pair<Text, List<Text>> dialogs[] = {
      {"zenity", {"--file-selection", "--title=" + title.str(), "--file-filter=*.png *.jpg *.jpeg"}},
      {"kdialog", {"--title", title, "--getopenfilename", ".", "*.png *.jpg *.jpeg"}}};
  for (auto& [program, options] : dialogs) {
    auto path = std::make_shared<Text>();
    try {
      auto keep = [path](const Text& line) {
        if (!line.isEmpty()) *path = line;
      };
      // Moves the reply, since the thread must not be the last owner of its objects.
      auto send = [path, reply]() mutable { postToMain([path, reply = std::move(reply)] { reply(*path); }); };
      ProcessHelper::runAsync(program, options, keep, send).detach();
      return true;
    } catch (const Error&) {
      continue;  // the program isn't installed
    }
  }
  return false;
}

Permission PicturePicker::pick(PictureSource source, const Text& title, Callback<Text> reply) {
  if (source == PictureSource::Camera) return Permission::Denied;
  if (openDialog(title, reply)) return Permission::Granted;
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
