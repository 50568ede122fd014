#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/screens/social/chat/WhisperManager.h"

namespace Kelvo {

// A text that resizes its node to its height, within two limits.
class SimpleTextWidget : public Component {
 public:
  Live<Label> text;
  float maxHeight = 0, minHeight = 0;  // 0 for no limit
  FIELDS(text, maxHeight, minHeight)

  void Set(const Text& msg);
  void Set(const List<Ref<ChatLog>>& logs);  // one line for each message; those of the client are yellow
  void Set(const Ref<WhisperManager::WhisperContainer>& whispers);
};

// Reports the height of a text to the layout, for its current width.
class TextSizeElement : public Component, public LayoutElement {
 public:
  Live<Label> tmp;
  float baseHeight = 23;  // minimum height
  FIELDS(tmp, baseHeight)

  float minSize(Axis axis) override { return axis == Axis::Horizontal ? 0 : baseHeight; }
  float preferredSize(Axis axis) override;
  float flexibleSize(Axis axis) override { return preferredSize(axis); }
  int layoutPriority() override { return 1; }
};

}  // namespace Kelvo
