#pragma once
#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {

// An operation that finishes in a later frame. Only used on the main thread.
struct AsyncOp : Object {
  virtual bool done() const = 0;
  virtual float progress() const { return done() ? 1.f : 0.f; }
};

}  // namespace TovakCoreLib
