#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows progress as a gauge, a text, or both.
class Progress : public Component {
 public:
  Live<Label> tmp_label;
  Live<Slider> gauge;
  FIELDS(tmp_label, gauge)

  void Set(int cur, int max);  // shown as "3 / 10"
  void SetPercent(int cur, int max);
};

// Stubs: the game shows no progress window, so these return null.
namespace ProgressWindow {
inline Live<Node> ShowStandalone(const Text& /*msg*/) { return nullptr; }
inline Live<Node> CreateWindow(const Text& /*msg*/) { return nullptr; }
inline Live<Node> ShowExclusive(const Text& /*msg*/) { return nullptr; }
}  // namespace ProgressWindow

}  // namespace Kelvo
