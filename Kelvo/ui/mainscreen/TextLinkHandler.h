#pragma once
#include "engine/ui/Pointer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Opens the targets of links in the label on the same node: characters, guilds and guild features.
class TextLinkHandler : public Component,
                        public DownHandler,
                        public UpHandler,
                        public EnterHandler,
                        public ExitHandler {
 public:
  void onPointerDown(PointerEvent&) override {}  // needed to receive onPointerUp()
  void onPointerUp(PointerEvent& event) override;
  void onPointerEnter(PointerEvent&) override { hovers_ = true; }
  void onPointerExit(PointerEvent&) override { hovers_ = false; }

 private:
  bool hovers_ = false;
};

namespace TextLinkHandlerHelper {

void addTextLinkHandler(Label& label);  // call it only once per label
void setLinkText(Label& label, const Text& linkId, const Text& linkText);
// Turns "<guild>Owls</guild>" into a coloured link. If the result consists of a category, "@" and a key, returns that
// localized text with the parameter filled in.
Text convertLink(const Text& fmt, const Text& param);
// Removes all tags but links from a text typed by a player, so that its formatting can't disturb other players.
Text onlyLinks(const Text& typed);

}  // namespace TextLinkHandlerHelper

}  // namespace Kelvo
