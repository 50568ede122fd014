#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Names the text of a toast; without a category it is one of "toasts". One without a key shows nothing.
struct ToastKey {
  Text category, key;
  FormatArgs param;
  explicit operator bool() const { return !key.isEmpty(); }
};

// Base of one-line messages over everything, which fade by themselves. `root` carries the label and the fading.
class ToastBase : public Component {
 public:
  Live<Rect> root;
  int widthAdd = 30;  // room beside the text
  Live<Label> tmp_msg;
  FIELDS(root, widthAdd, tmp_msg)

  static void plain(Node& node);

 protected:
  // In the one that there is of its kind, which is loaded when it is missing.
  static void show(Live<ToastBase>& instance, const char* path, const Text& text);

 private:
  void begin(const Text& text);
};

// There is one; a new text takes the place of the old, and the fading begins anew.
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

// Message of the shops in one line, with a look of its own.
class SplashMessage : public ToastBase {
 public:
  static void ShowMsg(const ToastKey& key);
  static void ShowMsg(std::string_view text);
};

}  // namespace Kelvo
