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
  addComponentClasses({
      window<ExchangeWindow>(),
      window<ExchangeSearchWindow>(),
      window<ExchangeMyStatusWindow>(),
      &componentClass<ExchangeMyStatusWindow::Halves>(),
      window<ExchangeSchemaWidgetList_Search>(),
      window<ExchangeSchemaWidgetList_MyStatus>(),
      &componentClass<ExchangeRegisterWidget>(),
      &componentClass<ExchangeSchemaMyDetailWidget>(),
      &componentClass<ExchangeSchemaSellingDetailWidget>(),
      &componentClass<ExchangeSchemaWidget>(),
      &componentClass<ExchangeSearchItemBtn>(),
      &componentClass<ExchangeSearchItemBtnsWidget>(),
      &componentClass<ExchangeSearchOptionWidget>(),
      &componentClass<ItemFilterClass>(),
      &componentClass<ItemFilterGrade>(),
  });
}

}  // namespace Kelvo
