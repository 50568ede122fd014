#pragma once
#include <optional>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct SystemMsgBase;
}

namespace Kelvo {

// Words for one kind of event in the log, and what a tap on it does. They are texts of "systemmsg".
struct SystemMsgBuilder {
  std::string_view type;
  Text (*text)(const SystemMsgBase& msg);                        // none when there isn't one
  std::optional<TexturePath> (*icon)(const SystemMsgBase& msg);  // also one that is missing
  void (*touch)(const SystemMsgBase& msg);                       // a finger on its line
  void (*notice)(const SystemMsgBase& msg);                      // once, when it happens

  static Ptr<const SystemMsgBuilder> find(std::string_view type);
};

}  // namespace Kelvo
