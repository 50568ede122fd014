#pragma once
#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {

// Operation that finishes on a later frame; asked on the main thread.
struct AsyncOp : Object {
  virtual bool done() const = 0;
  virtual float progress() const { return done() ? 1.f : 0.f; }
};

}  // namespace TovakCoreLib
