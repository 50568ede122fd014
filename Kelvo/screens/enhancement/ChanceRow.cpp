/*
 * Builds a row of two labels that both span its full width less a gap, the name aligned left and
 * the chance aligned right.
 */
#include "Kelvo/screens/enhancement/ChanceRow.h"

#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChanceRow)

void ChanceRow::plain(Node& node) {
  node.add<FitContent>();
  PlainParts::addBackground(node);
  for (auto& [label, side] : {std::pair(&tmp_name, TextSide::Left), {&tmp_chance, TextSide::Right}}) {
    auto& text = PlainParts::addText(node, "text", {}, {}, look.small);
    text.rect().fill({look.gap, 0});
    text.side = side;
    *label = text;
  }
}

}  // namespace Kelvo
