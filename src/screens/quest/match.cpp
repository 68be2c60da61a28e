/*
 * Shows the opponents of a match entry and lets the player challenge one or ask for others. OnOpen
 * fills all the labels and rows from m_Matches, and OnClickMatchUpdate calls it again with fresh
 * data instead of opening another window. One test, canFight, decides both how a row's button
 * looks and whether a click on it does anything. The two free functions judge an entry without the
 * window.
 */
#include "screens/quest/match.h"

#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/defs/names/se_name.h"
#include "engine/draw/marks.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(MatchWindow, List_Opponents, Label_Point, Label_BattleCount, Label_MatchChange, Label_NextMatch, Label_LockTime,
       Button_MatchUpdate, OnClickOpponent, OnClickMatchUpdate)

static Ptr<JsonResMatchEntry> Sample() {
    const auto matches = Make<JsonResMatchEntry>();
    matches->open_status = 1;
    matches->point = 20, matches->last_battle_count = 4, matches->last_match_change = 3;
    matches->next_match_time = DateTime::LocalNow();
    for (const int score : {3200, 9400, 21000}) {
        matches->phase_match_user.push_back(Make<EntityMatchUser>());
        matches->phase_match_user.back()->nickname = "ハル";
        matches->phase_match_user.back()->score = score;
        matches->phase_match_user.back()->status = score == 3200;
    }
    return matches;
}
PREVIEW(MatchWindow, Sample())

std::string WhyNoMatches(const JsonResMatchEntry& matches) {
    // The states count from 1, so a status of 0 falls to the default and reads as not being held.
    enum { ON = 1, COUNTED, MAINTAINED };
    switch (matches.open_status) {
        case ON:
            return "";
        case COUNTED:
            return "現在集計中です";
        case MAINTAINED:
            return "現在マッチングバトルは\nメンテナンスを行なっております";
        default:
            return "現在開催されていません";
    }
}

// Battles that remain count for nothing while the matches are closed for whatever reason.
int MatchesLeft(const JsonResMatchEntry& matches) {
    return WhyNoMatches(matches).empty() ? matches.last_battle_count : 0;
}

// An opponent with a status set has been beaten already. A lock that still runs or a spent count
// bars all the others too.
bool MatchWindow::canFight(const EntityMatchUser& opponent) const {
    return !opponent.status && m_Matches->battle_lock_time < 1 && m_Matches->last_battle_count > 0;
}

void MatchWindow::OnOpen(Ptr<JsonResMatchEntry> matches) {
    m_Matches = matches;
    const int locked = matches->battle_lock_time, changes = matches->last_match_change;
    Label_Point->text = UniUtil::Get3ketaFormatStr(matches->point);
    Label_BattleCount->text = fmt::format("挑戦あと{}回", matches->last_battle_count);
    Label_MatchChange->text = changes > 0 ? fmt::format("あと{}回", changes) : "";
    Button_MatchUpdate->SetDisable(changes < 1);
    // A default DateTime stands for no next update, and its label stays empty.
    const DateTime next = matches->next_match_time;
    Label_NextMatch->text = next == DateTime() ? "" : "次回更新" + next.Text("HH:mm");
    // Whole minutes are rounded down: 125 seconds show as 2 minutes, 61 as 1, while 60 still shows
    // as seconds.
    Label_LockTime->text = locked < 1    ? ""
                           : locked > 60 ? fmt::format("戦闘可能まで{}分", locked / 60)
                                         : fmt::format("戦闘可能まで{}秒", locked);
    // The rows read m_Matches and not the argument, as they may be filled after OnOpen has
    // returned.
    List_Opponents->Show(matches->phase_match_user.Count(), Bound(this, [this](SceneObject& row, int i) {
                             const EntityMatchUser& opponent = *m_Matches->phase_match_user[i];
                             row.FindBelow("Name")->Get<Label>()->text = WithoutMarks(opponent.nickname);
                             row.FindBelow("Score")->Get<Label>()->text = UniUtil::Get3ketaFormatStr(opponent.score);
                             row.FindBelow("Fight")->Get<Sprite>()->Set(canFight(opponent) ? "button" : "button_gray");
                             row.FindBelow("Fight")->GetBelow<Label>()->text = opponent.status ? "勝利" : "挑戦";
                         }));
}

Routine MatchWindow::OnClickOpponent(int row) {
    // Held by its own Ptr, since the question below suspends the routine and m_Matches may be
    // another list afterwards.
    const Ptr<EntityMatchUser> opponent = m_Matches->phase_match_user[row];
    // The grey button still takes clicks, so the rule is checked here again.
    if (!canFight(*opponent)) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const std::string question =
        fmt::format("{}さんに挑戦しますか？\n果てなき塔でスコア{}を超えると勝ちです", WithoutMarks(opponent->nickname),
                    UniUtil::Get3ketaFormatStr(opponent->score));
    const bool sure = co_await Confirm("マッチングバトル", question, "挑戦する", "やめる");
    if (sure) Answer(opponent);
}

Routine MatchWindow::OnClickMatchUpdate() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // An answer without the part about the update, or with another result than OK, doesn't count
    // as a change.
    const std::function<bool(const JsonResChunkMatchUpdate&)> is_done = [](const auto& answer) {
        return answer.matchingUpdate && answer.matchingUpdate->result == "OK";
    };
    const auto changed = co_await Hear<JsonResChunkMatchUpdate>(*this, JsonReqBaseMatchUpdate(), false, is_done);
    // Whoever gave up waiting may have others, too.
    const auto matches = co_await Hear(*this, JsonReqBaseGetMatchData(), &JsonResChunkGetMatchData::matchData);
    // Without fresh data the rows can't be trusted to match the server, so the window closes.
    if (!matches) co_return Back();
    const std::string closed = WhyNoMatches(*matches);
    if (!closed.empty()) {
        co_await Tell(closed);
        co_return Back();
    }
    // The new list is put in place before the message, which then appears over the new opponents.
    OnOpen(matches);
    if (changed) co_await Tell("対戦相手を更新しました");
}

}  // namespace zel
