/*
 * Has empty bodies for showing and closing: onClose isn't run from here, and isModalActive() is
 * false.
 */
#include "Kelvo/ui/Modal.h"

#include "engine/ui/Image.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(Modal)

void Modal::Show(Node&, Live<Node>, Callback<>, bool) {}
void Modal::Close() {}
void Modal::AllClose() {}
bool Modal::isModalActive() const { return {}; }

}  // namespace Kelvo
