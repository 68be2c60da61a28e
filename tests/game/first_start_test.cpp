#include "data/player/data_store.h"
#include "walk.h"

namespace zel {
namespace {

class FirstStart : public Walk {
  protected:
    void NewPlayer(const std::string& name) {
        Start("SceneTitle");
        Touch("TOUCH TO START");
        Touch("同意する");
        Touch("10文字まで");
        Type(name);
        Touch("決定");
    }
};

TEST_F(FirstStart, ANewPlayerReachesHome) {
    NewPlayer("ソラ");
    Touch("あとで");
    Touch("ダウンロード");
    Touch("SKIP");
    WaitFor("戦いの扉");
    Touch("基地へ");
    WaitFor("ようこそ");
    WaitFor("ソラ");
}

}  // namespace
}  // namespace zel
