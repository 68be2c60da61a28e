/*
 * Checks the drawn pictures of agents and of their belongings against the agent table. For each
 * agent the Faces atlas must have its pictures, the round one must stay inside its ring, and
 * agents of the same _sameness must share a face. The Items atlas must show the colour of the
 * owner's type on personal items. Some checks search the text of the drawing, others decode it and
 * look at the pixels, so changes to the markup can break them although the picture looks the same.
 */
#include "data/player/portraits.h"

#include <gtest/gtest.h>

#include "data/defs/tables/agents.h"
#include "engine/draw/atlas.h"

namespace zel {

TEST(Portraits, EverybodyHasAFaceAndKeepsIt) {
    const Ptr<Atlas> faces = Atlas::Find("Faces");
    ASSERT_TRUE(faces);
    const auto agents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl");
    ASSERT_TRUE(agents);
    std::map<int, std::string> heads;
    for (const agent_master_tblRow& agent : agents->param) {
        // The agent's number is filled in plainly or with at least two digits, so agent 1 needs
        // "agent_1", "agent_charactor_01" and "agent_img_01".
        for (const char* name : {"agent_{}", "agent_charactor_{:02}", "agent_img_{:02}"}) {
            const SpriteData* face = faces->GetSprite(fmt::format(fmt::runtime(name), agent._id));
            ASSERT_TRUE(face) << agent._id;
            EXPECT_EQ(DecodePicture(DrawingOf(*face)).width, 160) << face->name;
        }
        const Pixels round =
            DecodePicture(DrawingOf(*faces->GetSprite(fmt::format("agent_charactor_{:02}", agent._id))));
        // Counts pixels that aren't fully transparent, with alpha in the top byte, and lie more
        // than 82 from the centre of the 160 pixel picture. The middle of an edge is 79.5 away and
        // may be painted, a corner is about 112 away and may not.
        int outside = 0;
        for (int y = 0; y < round.height; ++y)
            for (int x = 0; x < round.width; ++x)
                outside += std::hypot(x - 79.5, y - 79.5) > 82 && round.Row(y)[x] >> 24;
        EXPECT_EQ(outside, 0) << agent._id << "'s hat or cat reaches out of the ring";
        // Other clothes bring other trimmings, but the same face.
        const std::string drawing = DrawAgent(agent);
        // DrawAgent has to keep this marker, since the comparison of faces starts from it.
        const std::size_t head = drawing.find("<!-- head -->");
        ASSERT_NE(head, drawing.npos) << agent._id;
        // Compares just the first 900 characters from there, so what comes later in the drawing
        // may differ.
        const std::string face = drawing.substr(head, 900);
        if (agent._sameness > 12) {  // whom nobody has drawn by hand
            // The first agent of a _sameness sets the face; emplace doesn't replace it, so those
            // after it are measured against the first.
            EXPECT_EQ(heads.emplace(agent._sameness, face).first->second, face) << agent._id;
        }
    }
    // Drawn by hand, in feast clothes and put together: all look otherwise when they are sad.
    for (const char* name : {"agent_stand_01", "agent_stand_02", "agent_stand_99", "agent_stand_21"}) {
        const SpriteData* sad = faces->GetSprite(std::string(name) + "_sad");
        ASSERT_TRUE(sad) << name;
        EXPECT_NE(DrawingOf(*sad), DrawingOf(*faces->GetSprite(name))) << name;
    }
    // An unknown mood or picture name gives null, but the round picture of an unknown agent falls
    // back to "charactor_None".
    EXPECT_FALSE(faces->GetSprite("agent_stand_01_bored"));
    EXPECT_FALSE(faces->GetSprite("agent_9999"));
    ASSERT_TRUE(faces->GetSprite("charactor_None"));
    EXPECT_EQ(DrawingOf(*faces->GetSprite("agent_charactor_9999")), DrawingOf(*faces->GetSprite("charactor_None")));
}

TEST(Portraits, WhatBelongsToSomebodyHasTheColourOfTheirType) {
    // The index is the agent's _type, so the order matters.
    static constexpr const char* kColours[] = {"#ff6b5a", "#ffd04e", "#6fb8ff", "#b98cff"};
    const Ptr<Atlas> items = Atlas::Find("Items");
    const auto agents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl");
    ASSERT_TRUE(items && agents);
    // Two items belong to each agent by their numbers: for agent 1 these are 2001 and 20011.
    for (const agent_master_tblRow& agent : agents->param)
        for (const int item : {2000 + agent._id, 20001 + 10 * agent._id}) {
            const SpriteData* sprite = items->GetSprite(std::to_string(item));
            ASSERT_TRUE(sprite) << item;
            const std::string drawing = DrawingOf(*sprite);
            // Checks both ways: the colour of the own type must occur and the other three must
            // not, not even as a small detail.
            for (int type = 0; type < 4; ++type)
                EXPECT_EQ(drawing.find(kColours[type]) != drawing.npos, type == agent._type) << item;
        }
}

}  // namespace zel
