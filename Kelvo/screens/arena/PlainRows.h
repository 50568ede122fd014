#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {
class AvatarWidget;
class RankingWidget;
}  // namespace Kelvo

// Rows for screens that nobody has drawn.
namespace Kelvo::PlainRows {

// A box that tells something in each line, with its name at the left: a key of "arena".
void beginFacts(Node& box, int lines);
Label& addFact(Node& box, int line, const char* name);
Label& addValue(Node& box, int line);  // alone

// A player in a list: his place, his face, and so much room at the right.
inline constexpr float playerHeight = 72;
struct Player {
  Live<RankingWidget> place;
  Live<AvatarWidget> avatar;
};
Player addPlayer(Node& row, float atRight);
void addAvatar(Node& row, Live<AvatarWidget>& avatar, float atLeft, float atRight);
void beginRow(Node& row, float height);
// Something in that room, so far from its edge.
Label& addAtRight(Node& row, std::string name, float fromEdge, float width);

}  // namespace Kelvo::PlainRows
