/*
 * Counts frames between the wake-ups of a routine and shows them as a rate with a colour, next to
 * the round-trip time. onEnable() starts the routine, onFrame() feeds its counter, and plain()
 * builds the two labels that it fills.
 */
#include "Kelvo/devtools/HUDFPS.h"

#include "Kelvo/net/GameClient.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(HUDFPS)

Colour HUDFPS::colourOf(int framesPerSecond) {
  constexpr Colour good{0, 1, 0, 1}, slow{1, 0, 0, 1}, slowest{1, 0.92f, 0.016f, 1};
  return framesPerSecond > 29 ? good : framesPerSecond > 10 ? slow : slowest;
}

Text HUDFPS::pingText(float seconds) { return seconds == 0 ? "" : format("P {0}", toInt(seconds * 1000)); }

void HUDFPS::onEnable() { start(show()); }

Routine HUDFPS::show() {
  for (double last = frameTime.sinceStart;;) {
    double elapsed = frameTime.sinceStart - std::exchange(last, frameTime.sinceStart);
    // On the first pass elapsed is 0, so the rate shows as 0 and the counter isn't emptied. Later,
    // 15 frames in 0.5 seconds give 30, which is green.
    int rate = elapsed > 0 ? toInt(std::exchange(frames_, 0) / elapsed) : 0;
    GUIHelper::setInt(tmp_fps, rate, false);
    tmp_fps->colour = colourOf(rate);
    auto client = GameClient::Instance();
    // Without a client the time counts as 0 and the label stays empty; 0.25 seconds show as "P
    // 250".
    tmp_ping->setText(pingText(client ? client->roundTrip() : 0));
    co_await seconds(frequency);
  }
}

// Placed at the upper edge, where it hides the least; receives no touches.
void HUDFPS::plain(Node& node) {
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = 990;
  node.add<FitContent>();
  auto& strip = PlainParts::addPicture(node, "strip", {}, {110, 20}, {0, 0, 0, 0.4f});
  PlainParts::pin(strip.node(), {0.5f, 1}, {});
  tmp_fps = PlainParts::addText(strip.node(), "fps", {-30, 0}, {50, 20}, look.small);
  tmp_ping = PlainParts::addText(strip.node(), "ping", {25, 0}, {60, 20}, look.small);
}

}  // namespace Kelvo
