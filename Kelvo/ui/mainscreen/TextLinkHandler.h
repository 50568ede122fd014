#pragma once
#include "engine/ui/Pointer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Opens what the links of the label beside it lead to: characters, guilds and their contents.
class TextLinkHandler : public Component,
                        public DownHandler,
                        public UpHandler,
                        public EnterHandler,
                        public ExitHandler {
 public:
  void onPointerDown(PointerEvent&) override {}  // who takes the press gets the release
  void onPointerUp(PointerEvent& event) override;
  void onPointerEnter(PointerEvent&) override { hovers_ = true; }
  void onPointerExit(PointerEvent&) override { hovers_ = false; }

 private:
  bool hovers_ = false;
};

namespace TextLinkHandlerHelper {

void addTextLinkHandler(Label& label);  // once
void setLinkText(Label& label, const Text& linkId, const Text& linkText);
// Turns "<guild>Owls</guild>" into a coloured link. What is a category, "@" and a key then reads as that text of the
// game, with the parameter in its place.
Text convertLink(const Text& fmt, const Text& param);
// Typed text of a player without any tag but those of links: nobody's letters cover the screens of others.
Text onlyLinks(const Text& typed);

}  // namespace TextLinkHandlerHelper

}  // namespace Kelvo
