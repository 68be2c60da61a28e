// Life at the home base: what awaits the player there, and where the menu leads.
#include "data/player/data_store.h"
#include "walk.h"

namespace zel {
namespace {

class Home : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
    }
    static UserGameData& User() { return *Sys::DataStore()->m_UserGameData; }
};

TEST_F(Home, EveryWindowOpensAndLeadsBack) {
    const std::pair<const char*, const char*> ways[] = {{"受信箱", "まとめて受け取る"}, {"アルバム", "ストーリー"},
                                                        {"依頼", "デイリー"},           {"設定", "アイテムボックス"},
                                                        {"エージェント", "装備"},       {"武具", "武具"}};
    for (const auto& [button, sign] : ways) {
        Touch(button);
        WaitFor(sign);
        Touch(Find("Close", true) ? "Close" : "Back");
        WaitForHome();
    }
}

}  // namespace
}  // namespace zel
