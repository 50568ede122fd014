/*
 * Supplies SmartGrid with bodies that drop the data providers and setters uncalled; HasData() is
 * false and there are no cells to return. calcCountPerLine() gives 0, so a caller has to check it
 * before dividing by it.
 */
#include "Kelvo/ui/SmartGrid.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SmartGrid)

void SmartGrid::Init() {}
void SmartGrid::SetData(Ref<IDataProvider>, bool) {}
void SmartGrid::SetData3(std::function<int()>, std::function<void(int, Node&)>, bool) {}
void SmartGrid::Clear() {}
void SmartGrid::Refresh(bool) {}
void SmartGrid::setPos(int) {}
void SmartGrid::SetEmptyChecker(Ref<IEmptyChecker>) {}
bool SmartGrid::HasData() const { return {}; }
int SmartGrid::FindIndex(const Node&) const { return {}; }
Live<Node> SmartGrid::getFirst() const { return {}; }
std::vector<Live<Node>> SmartGrid::Objs() const { return {}; }
int SmartGrid::calcCountPerLine() const { return {}; }

}  // namespace Kelvo
