#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {
class AvatarWidget;
class RankingWidget;
class SmartGrid;
}  // namespace Kelvo

// Rows for plain templates.
namespace Kelvo::PlainRows {

// A box with one value per line, and its caption on the left. `name` is the caption's key in the text category "arena".
void beginFacts(Node& box, int lines);
Label& addFact(Node& box, int line, const char* name);
Label& addValue(Node& box, int line);  // without a caption

// A list row for a player with rank and avatar. `atRight` is the width that stays free on the right.
inline constexpr float playerHeight = 72;
struct Player {
  Live<RankingWidget> rank;
  Live<AvatarWidget> avatar;
};
Player addPlayer(Node& row, float atRight);
void addAvatar(Node& row, Live<AvatarWidget>& avatar, float atLeft, float atRight);
void beginRow(Node& row, float height);
// Adds a text to that free space, `fromEdge` units from the right edge.
Label& addAtRight(Node& row, std::string name, float fromEdge, float width);

// A panel with a heading, a button for closing it, and a list of players.
struct Board {
  Label& heading;
  Button& close;
  SmartGrid& list;
};
Board beginBoard(Node& panel, std::string listName);

}  // namespace Kelvo::PlainRows
