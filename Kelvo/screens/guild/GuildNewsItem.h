#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

// An entry of the guild news, with clickable links.
class GuildNewsItem : public Component {
 public:
  Live<Label> tmp_msg, tmp_date;
  FIELDS(tmp_msg, tmp_date)
  void plain(Node& node);

  void Set(const Ref<GuildNewsSchema>& news);
  void onWake() override;
};

}  // namespace Kelvo
