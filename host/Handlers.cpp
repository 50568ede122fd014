#include "host/Handlers.h"

#include <unordered_map>

namespace host {

const Handler* findHandler(int code) {
  static const auto all = [] {
    std::unordered_map<int, const Handler*> found;
    for (auto topic :
         {signInHandlers(), characterHandlers(), worldHandlers(), battleHandlers(), settingHandlers(), newsHandlers()})
      for (auto& handler : topic)
        if (!found.emplace(handler.code, &handler).second)
          throw Error("two handlers for the request " + std::to_string(handler.code));
    return found;
  }();
  auto found = all.find(code);
  return found == all.end() ? nullptr : found->second;
}

}  // namespace host
