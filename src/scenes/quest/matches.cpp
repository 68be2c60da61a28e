// Matches against other players, from their list to the tower and back.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/enums/mode.h"
#include "data/defs/names/bgm_name.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "engine/draw/marks.h"
#include "net/records/big_boss.h"
#include "scenes/quest/quest.h"
#include "screens/quest/match.h"
#include "ui/common/ask.h"
#include "ui/common/deal.h"

namespace zel {

Routine SceneQuest::matches() {
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(BGM_NAME::BGM_012, true);
    showHeader(false);
    // The list is asked for anew on each round, so that it is up to date after a match. The loop
    // ends when the list fails to come, when there is a reason against matches, or when no
    // opponent is chosen.
    while (true) {
        const auto all = co_await Hear(*this, JsonReqBaseGetMatchData(), &JsonResChunkGetMatchData::matchData);
        if (!all) co_return;
        if (const std::string why = WhyNoMatches(*all); !why.empty()) {
            co_await Tell(why);
            co_return;
        }
        const auto opponent = co_await Open<MatchWindow>(all);
        if (!opponent) co_return;
        // Must stay set while the party is prepared, because beginMatch reads it; afterwards it is
        // cleared.
        m_Opponent = *opponent;
        // Whoever the opponent is, the match takes place on the first stage of the tower's area 1.
        const StageChoice choice{QuestDef::GetAreaData(QUEST_KIND::TOWER, 1)->GetStageIds().front()};
        co_await prepare(choice);
        m_Opponent = nullptr;
    }
}

// Needs m_Opponent to be set, as it is dereferenced here. True means that the server has agreed to
// the start.
Reply<bool> SceneQuest::beginMatch() {
    const bool is_settled = co_await SettleDeals(*this);  // the last one's result counts before the next begins
    if (!is_settled) co_return false;
    const JsonReqBaseMatchBattleStart start(*m_Opponent);
    // An answer alone isn't enough: without battleStart, or with a result other than OK, the match
    // doesn't begin.
    const std::function<bool(const JsonResChunkMatchBattleStart&)> begins = [](const auto& answer) {
        return answer.battleStart && answer.battleStart->result == "OK";
    };
    const auto answer = co_await Hear<JsonResChunkMatchBattleStart>(*this, start, false, begins);
    co_return answer.has_value();
}

Routine SceneQuest::tellMatch(MatchRun run) {
    const std::optional<JsonResMatchBattleEnd> end = co_await SettleDeal<JsonResMatchBattleEnd>(*this, run.deal);
    // The server's points decide if its answer has come, otherwise the two scores do. A tie is a
    // defeat: 1200 against 1200 isn't more, and neither is a diff_point of 0.
    const bool is_won = end ? end->diff_point > 0 : run.score > run.opponent->score;
    std::string text =
        fmt::format("{}さん {}\nあなた {}", WithoutMarks(run.opponent->nickname),
                    UniUtil::Get3ketaFormatStr(run.opponent->score), UniUtil::Get3ketaFormatStr(run.score));
    if (end && end->result == "OK") text += fmt::format("\npoint:{} diff:{}", end->point, end->diff_point);
    co_await Tell(is_won ? "勝利！" : "敗北…", text);
}

}  // namespace zel
