/*
 * Gives this window its own type; all behaviour comes from WidgetWindow.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class MailWindow : public WidgetWindow {};

}  // namespace Kelvo
