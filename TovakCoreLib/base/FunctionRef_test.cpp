#include "TovakCoreLib/base/FunctionRef.h"

#include <gtest/gtest.h>

namespace TovakCoreLib {
namespace {

TEST(FunctionRef, CallsTheReferencedFunction) {
  int calls = 0;
  auto above = [&calls](const int& x) { return ++calls, x > 3; };
  FunctionRef<bool(const int&)> test = above;
  EXPECT_TRUE(test(4));
  EXPECT_FALSE(test(3));
  EXPECT_EQ(calls, 2);
  EXPECT_FALSE(FunctionRef<bool(const int&)>());
}

}  // namespace
}  // namespace TovakCoreLib
