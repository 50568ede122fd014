/*
 * Leaves both ways of playing empty, so the node keeps its scale and its active state.
 */
#include "Kelvo/ui/ScaleTween.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ScaleTween)

void ScaleTween::Play() {}
void ScaleTween::Play(Node&, float, float, float, bool, EaseValue::Method, EaseValue::Style) {}

}  // namespace Kelvo
