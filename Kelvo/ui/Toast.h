#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/LocalStringMgr.h"

namespace engine {
class Label;
class Rect;
}  // namespace engine

namespace Kelvo {

// Names the text of a toast; without a category it is one of "toasts". One without a key shows nothing.
struct ToastKey {
  Text category, key;
  FormatArgs param;
  explicit operator bool() const { return !key.isEmpty(); }
};

// One line on the screen, which goes by itself. A new one takes the place of the old.
class Toast : public Component {
 public:
  Live<Rect> root;
  int widthAdd = 30;
  Live<Label> tmp_msg;
  FIELDS(root, widthAdd, tmp_msg)

  static ToastKey Key(Text key) { return {{}, std::move(key), {}}; }
  static ToastKey Key(Text category, Text key) { return {std::move(category), std::move(key), {}}; }
  static ToastKey KeyWithParam(Text key, FormatArgs param) { return {{}, std::move(key), std::move(param)}; }
  static ToastKey KeyWithParam2(Text category, Text key, FormatArgs param) {
    return {std::move(category), std::move(key), std::move(param)};
  }
  static void ShowMsg(const ToastKey& key);
  static void ShowMsg(std::string_view text);
};

// The same, larger.
class SplashMessage : public Component {
 public:
  Live<Rect> root;
  int widthAdd = 30;
  Live<Label> tmp_msg;
  FIELDS(root, widthAdd, tmp_msg)

  static void ShowMsg(const ToastKey& key);
  static void ShowMsg(std::string_view text);
};

}  // namespace Kelvo
