#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class MailStock : public Living {
 public:
  static constexpr float RefreshMailStocksPeriod = 300;  // seconds
  static inline Live<MailStock> instance;
  virtual void clearRequestFlag() = 0;  // as if no request were under way
  virtual void refreshMails(bool fromStart) = 0;
  virtual void refreshMailStatus() = 0;
};

}  // namespace Kelvo
