/*
 * Fills the profile page from the local data store and lets the player choose the agent that
 * others see. Show rewrites the whole page from the store, so after a change it is enough to store
 * the new agent and call it again. OnClickChange goes from the choice to the request and touches
 * the store last. Level and worn things are drawn by the helpers of the other player's window.
 */
#include "screens/windows/profile.h"

#include "app/util/numbers.h"
#include "data/defs/names/sprites.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/account.h"
#include "net/records/account.h"
#include "net/records/sent.h"
#include "screens/agents/choose.h"
#include "screens/windows/other_player.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(ProfilePage, Label_Level, Stars, List_Worn, Label_Name, Label_Code, Label_Left, Label_LeftValues, Label_Right,
       Label_RightValues, Label_Agent, Sprite_Type, Figure, OnClickChange, OnClickCopy)
FIELDS(ProfileWindow, Page)
PREVIEW(ProfileWindow)

static std::string CampaignCode() {
    // The code is the end of the device's id, without dashes and in capitals: "12ab-34cd" would
    // become "12AB34CD".
    constexpr std::size_t kLast = 16;
    std::string code;
    for (const char c : Sys::Net()->GetDeviceUDID())
        if (c != '-') code += static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
    // Without the test on the size, the unsigned subtraction would wrap around for a short id and
    // substr would throw.
    return code.size() >= kLast ? code.substr(code.size() - kLast) : code;
}

// The stage that comes next, "3-4", also where its area waits to be opened.
static std::string Progress(UserQuestUnlockData& quests) {
    const int area = quests.GetCurrentArea(), won = quests.GetUnlockParam(area)._stage_progress,
              count = QuestDef::GetAreaStageCount(area);
    // In area 3 with 10 stages, 3 won gives "3-4". All 10 won gives "4-1" if the story has an area
    // 4, else it stays at "3-10".
    if (won < count) return fmt::format("{}-{}", area, won + 1);
    return QuestDef::GetAreaData(QUEST_KIND::STORY, area + 1) ? fmt::format("{}-1", area + 1)
                                                              : fmt::format("{}-{}", area, count);
}

void ProfilePage::Show() {
    const SysDataStore& store = *Sys::DataStore();
    UserGameData& player = *store.m_UserGameData;
    const UserAcvRecord& record = player.m_AcvRecord;
    const auto number = [](std::int64_t value) { return UniUtil::Get3ketaFormatStr(value); };
    const auto& customer = store.m_Customer;
    Label_Name->text = customer ? customer->nickname : "";
    Label_Code->text = CampaignCode();
    std::string since = "-";
    // Counted from midnight of the first day: whoever began at 23:00 and looks at 01:00 the next
    // night has 25 hours behind them, which is 1 day. Without a customer or a readable date the
    // "-" stays.
    if (const auto begin = customer ? DateTime::Parse(customer->created) : std::nullopt)
        since = number(static_cast<std::int64_t>(DateTime::LocalNow().SecondsSince(begin->Date()) / 86400)) + "日前";
    // The total of kills includes the bosses, so their five counters are summed here and taken off
    // below: 120 kills with 20 bosses show as 100 and 20.
    int bosses = 0;
    for (const ACV_KIND kind : {ACV_KIND::TOTAL_KILL_SP_BRAVO_ATTACK, ACV_KIND::TOTAL_KILL_SP_BRAVO_DEFENCE,
                                ACV_KIND::TOTAL_KILL_SP_BRAVO_TECHNICAL, ACV_KIND::TOTAL_KILL_SP_BRAVO_SPECIAL,
                                ACV_KIND::TOTAL_KILL_SP_BRAVO_COLORLESS})
        bosses += record.GetValue(kind);
    // Names and values are two labels side by side. Both get one line break per row, which keeps a
    // value level with its name, so no text may bring a break of its own.
    const auto fill = [](Label& names, Label& values, std::initializer_list<std::pair<const char*, std::string>> rows) {
        names.text = values.text = "";
        for (const auto& [name, value] : rows) {
            names.text += std::string(name) + "\n";
            values.text += value + "\n";
        }
    };
    fill(*Label_Left, *Label_LeftValues,
         {{"はじめた日", since},
          {"ログイン", number(player.m_Status.m_LoginPeriod) + "日"},
          {"ストーリー", Progress(player.m_QuestUnlockData)},
          {"クリア回数", number(record._total_quest_clear)},
          {"ミッション達成", number(record.GetValue(ACV_KIND::TOTAL_MISSION_CLEAR))},
          {"依頼達成", number(record.GetIngameUnlockedNum())}});
    fill(*Label_Right, *Label_RightValues,
         {{"週間最高スコア", number(record._best_weekly_score)},
          {"倒した影", number(record.GetValue(ACV_KIND::TOTAL_KILL_BRAVO) - bosses)},
          {"倒したボス", number(bosses)},
          {"エージェント", number(record._get_agent_num)},
          {"武具図鑑", number(player.m_Inventory._arms->_books.Count())}});
    // No customer, no agent and id 0 all lead to agent 1, the default.
    const int agent = customer && customer->agent ? static_cast<int>(customer->agent->id) : 1;
    Label_Agent->text = AgentDef::GetName(AGENT_ID{std::max(agent, 1)});
    const AgentUnlockParam& shown = *player.m_AgentUnlockData.GetParam(AGENT_ID{std::max(agent, 1)});
    Figure->Show(shown);
    Sprite_Type->Set(TypeSprite(AgentDef::GetType(shown._agent_id)));
    Stars->Show(shown._grow, AgentDef::GetMaxGrow(shown._agent_id));
    Label_Level->text = LevelText(shown._lv, shown._grow);
    ShowWorn(*List_Worn, shown);
}

Routine ProfilePage::OnClickChange() {
    SysDataStore& store = *Sys::DataStore();
    // The choice is stored in the customer's record, which the lines below use without another
    // test.
    if (!store.m_Customer) co_return;
    AgentQuestion question;
    question.title = "プロフィールのエージェント";
    question.now = store.m_Customer->agent ? store.m_Customer->agent->id : AGENT_ID{};
    question.may_be_none = true;
    question.none = "デフォルト";
    const std::optional<AGENT_ID> chosen = co_await Open<AgentChoice>(question);
    // An empty result leaves everything as it was. The "none" entry is a result too: it comes as
    // id 0 and becomes agent 1 in the next line.
    if (!chosen) co_return;
    const AGENT_ID shown{std::max(static_cast<int>(*chosen), 1)};
    const auto status = Make<EntityAgent>();
    status->SetData(*store.m_UserGameData->m_AgentUnlockData.GetParam(shown));
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    // An answer that parses but doesn't say "success" isn't sound either.
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResChunkUpdateAgentStatus>();
        return answer && answer->updateAgentStatus == "success";
    };
    // Shares the record with the line that stores it below, so the store gets just what was sent.
    const auto request = [status] { return Sys::Net()->CreateGameRequest(JsonReqUpdateAgentStatus(*status)); };
    co_await Ask(*this, request, asked);
    if (!asked->answered) co_return;
    // Stored after the server has answered, so that a cancelled request leaves both the store and
    // the page unchanged.
    store.m_Customer->agent = status;
    Show();
}
void ProfilePage::OnClickCopy() {
    Device::Copy(Label_Code->text);
    Sys::CmnUI()->CmnDialog()->OpenMessage("クリップボードにコピーしました", true, true);
}

}  // namespace zel
