// For looking at the game: goes home and touches what WALK names, one after the other. It needs no build for another
// way.
//
//   WALK="ガチャ|灯祭りガチャ|+2|Back|home|again" WALK_PICTURES=/tmp/look test_game --gtest_also_run_disabled_tests
//       --gtest_filter=Along.*
#include <sstream>

#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/widget/sprite.h"
#include "explorer.h"

namespace zel {
namespace {

class Along : public Explorer {};

TEST_F(Along, DISABLED_TheWayThatIsNamed) {
    GoHome();
    UserGameData& player = *Sys::DataStore()->m_UserGameData;
    player.AddGem(20'000, true);
    player.AddGold(1'000'000, false);
    std::istringstream way(std::getenv("WALK") ? std::getenv("WALK") : "");
    for (std::string step; std::getline(way, step, '|');) {
        if (step[0] == '+') {
            Pass(std::strtof(step.c_str(), nullptr));
            Picture();
        } else if (step[0] == '^') {  // a finger pushes the page up
            const float way = std::strtof(step.c_str() + 1, nullptr);
            const auto at = [](float y) {
                return View::ToPixel({-300 * View::kWorldPerUnit, y * View::kWorldPerUnit, 0});
            };
            Input::Press(1, at(-300));
            for (int i = 1; i <= 20; ++i) {
                Input::Move(1, at(-300 + way * static_cast<float>(i) / 20));
                Frame();
            }
            Input::Release(1);
            Pass(1);
        } else if (step == "full") {  // no arms fit any more
            player.m_Inventory._arms->_max_count = player.m_Inventory._arms->Count();
        } else if (step.starts_with("cut ")) {  // the server fails once at this
            server.Break({step.substr(4), [](WebResponse& answer) { answer.status = 500; }});
        } else if (step == "rich") {  // as somebody who has come to the end of it all
            MakeRich();
        } else if (step == "all") {  // every page of home, and its tabs
            VisitAll([this](const std::string&) { Picture(); });
        } else if (step == "home") {
            WaitForHome();
        } else if (step == "again") {
            if (!Wait([] { return Sys::DataStore()->IsSaveCompleted(); })) Stop("nothing is saved");
            Restart();
            Touch("TOUCH TO START");
            WaitForHome();
        } else {
            Touch(step);
        }
    }
    Picture();
}

}  // namespace
}  // namespace zel
