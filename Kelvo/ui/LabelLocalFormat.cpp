/*
 * The setters and refreshUI() have empty bodies, so Invalidate() has no effect either, and
 * isActive() returns false.
 */
#include "Kelvo/ui/LabelLocalFormat.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LabelLocalFormat)

void LabelLocalFormat::setParams(FormatArgs) {}
void LabelLocalFormat::setString(const Text&) {}
void LabelLocalFormat::refreshUI() {}
bool LabelLocalFormat::isActive() const { return {}; }

}  // namespace Kelvo
