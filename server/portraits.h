// Pictures of the agents, put together from the parts in assets/server/people.txt.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/defs/enums.h"

namespace zel {

class Portraits {
  public:
    Portraits();

    // As SVG. A person keeps their face whatever they wear; `feast` puts on the clothes of the lantern feast.
    std::string Draw(int agent, int person, AGENT_TYPE type, bool feast) const;

  private:
    using Colours = std::vector<std::string>;
    struct Group {
        std::string name;
        std::vector<std::string> parts;  // the last body is the one for the feast
    };
    std::vector<Group> m_Groups;
    std::map<std::string, Colours> m_Colours;  // by what they colour, and coats by type
};

}  // namespace zel
