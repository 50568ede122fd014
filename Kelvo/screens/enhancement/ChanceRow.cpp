#include "Kelvo/screens/enhancement/ChanceRow.h"

#include "engine/ui/Plain.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChanceRow)

void ChanceRow::plain(Node& node) {
  auto& row = *node.get<ChanceRow>();
  row.tmp_name = addPlain<Label>(node, "name");
  row.tmp_chance = addPlain<Label>(node, "chance");
  row.tmp_chance->side = TextSide::Right;
}

}  // namespace Kelvo
