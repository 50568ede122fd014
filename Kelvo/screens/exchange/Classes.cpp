/*
 * Registers the classes of the exchange's screens, all in one function. The first call takes the
 * windows, including the two lists of listings; the second takes the smaller parts, such as detail
 * views, search buttons and filters. A class that is added to the exchange belongs in one of the
 * two calls.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/exchange/ExchangeMyStatusWindow.h"
#include "Kelvo/screens/exchange/ExchangeRegisterWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaMyDetailWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaSellingDetailWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"
#include "Kelvo/screens/exchange/ExchangeSearchItemBtnsWidget.h"
#include "Kelvo/screens/exchange/ExchangeSearchWindow.h"
#include "Kelvo/screens/exchange/ExchangeWindow.h"

namespace Kelvo {

void addExchangeClasses() {
  addWindows<ExchangeWindow, ExchangeSearchWindow, ExchangeMyStatusWindow, ExchangeSchemaWidgetList_Search,
             ExchangeSchemaWidgetList_MyStatus>();
  addComponents<ExchangeMyStatusWindow::Halves, ExchangeRegisterWidget, ExchangeSchemaMyDetailWidget,
                ExchangeSchemaSellingDetailWidget, ExchangeSchemaWidget, ExchangeSearchItemBtn,
                ExchangeSearchItemBtnsWidget, ExchangeSearchOptionWidget, ItemFilterClass, ItemFilterGrade>();
}

}  // namespace Kelvo
