#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// The text of a toast. An empty category means "toasts"; an empty key shows nothing.
struct ToastKey {
  Text category, key;
  FormatArgs param;
  explicit operator bool() const { return !key.isEmpty(); }
};

// Base class of one-line messages that are shown in front of everything else and fade out by themselves. `root` has the
// label and the fade animation.
class ToastBase : public Component {
 public:
  Live<Rect> root;
  int widthAdd = 30;  // extra width beside the text
  Live<Label> tmp_msg;
  FIELDS(root, widthAdd, tmp_msg)

  void plain(Node& node);

 protected:
  // Shows the text in the only instance of its kind, which is loaded if missing.
  static void show(Live<ToastBase>& instance, const char* path, const Text& text);

 private:
  void begin(const Text& text);
};

// There is only one toast: a new text replaces the old one and restarts the fade.
class Toast : public ToastBase {
 public:
  static ToastKey Key(Text key) { return {{}, std::move(key), {}}; }
  static ToastKey Key(Text category, Text key) { return {std::move(category), std::move(key), {}}; }
  static ToastKey KeyWithParam(Text key, FormatArgs param) { return {{}, std::move(key), std::move(param)}; }
  static ToastKey KeyWithParam2(Text category, Text key, FormatArgs param) {
    return {std::move(category), std::move(key), std::move(param)};
  }
  static void ShowMsg(const ToastKey& key);
  static void ShowMsg(std::string_view text);
};

// One-line message for shops, with its own design.
class SplashMessage : public ToastBase {
 public:
  static void ShowMsg(const ToastKey& key);
  static void ShowMsg(std::string_view text);
};

}  // namespace Kelvo
