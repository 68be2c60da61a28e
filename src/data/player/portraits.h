// Pictures of the agents, as SVG. Some are drawn by hand, art/Agents/agent_01.svg; all others are put together from the
// parts in art/Agents/people.txt.
//
// The atlas "Faces" has them all: "agent_7" on the colour of their type, "agent_charactor_07" in a circle,
// "charactor_07" the head alone there, for what bears it, "agent_img_07" without a ground, and "agent_stand_07" from
// head to foot; "agent_stand_07_sad" is sad, and so on.
#pragma once

#include <string>
#include <string_view>

namespace zel {

struct agent_master_tblRow;

std::string DrawAgent(const agent_master_tblRow& agent);  // standing, 600 by 900
// The head in a circle 340 wide around 300, 222; without an agent, a grey one. With shoulders, all is cut off at
// the ring, which only a picture of its own can do, not a part of another.
std::string DrawFace(const agent_master_tblRow* agent, bool with_shoulders = false);

// A part of a drawing: "x y width height" in the drawing's own units.
std::string CutDrawing(std::string_view drawing, std::string_view part, int width, int height);

}  // namespace zel
