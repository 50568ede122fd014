#pragma once
#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {

// A category of log lines, with its own flags and those of its tags. All categories ever created stay registered. Only
// for the main thread.
struct LogInfo : Object {
  LogInfo(Text name, List<Text> tags, int32_t flag = 0)
      : name(std::move(name)), tags(std::move(tags)), logFlagBySelf(flag) {
    all().add(this);
  }

  int32_t getFlag() const { return logFlagBySelf | logFlagByTag; }
  static const List<Ref<LogInfo>>& getLogInfos() { return all(); }

  const Text name;
  const List<Text> tags;
  const int32_t logFlagBySelf;
  int32_t logFlagByTag = 0;

 private:
  static List<Ref<LogInfo>>& all() {
    static List<Ref<LogInfo>> infos = empty;
    return infos;
  }
};

}  // namespace TovakCoreLib
