#include "Kelvo/ui/Toast.h"

#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(Toast, SplashMessage)

void Toast::ShowMsg(const ToastKey&) {}
void Toast::ShowMsg(std::string_view) {}
void SplashMessage::ShowMsg(const ToastKey&) {}
void SplashMessage::ShowMsg(std::string_view) {}

}  // namespace Kelvo
