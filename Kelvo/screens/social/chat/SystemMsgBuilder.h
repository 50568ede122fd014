#pragma once
#include <optional>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct SystemMsgBase;
}

namespace Kelvo {

// Text, icon and actions for one type of event in the log. The texts are in the category "systemmsg".
struct SystemMsgBuilder {
  std::string_view type;
  Text (*text)(const SystemMsgBase& msg);  // absent if there is no text
  // No value if the event has no icon; the path may be empty.
  std::optional<TexturePath> (*icon)(const SystemMsgBase& msg);
  void (*onTap)(const SystemMsgBase& msg);       // called when its row is tapped
  void (*showNotice)(const SystemMsgBase& msg);  // called once, when the event happens

  static Ptr<const SystemMsgBuilder> find(std::string_view type);
};

}  // namespace Kelvo
