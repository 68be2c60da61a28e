/*
 * Keeps a growing list of chat lines and draws just the stretch of it that is in sight. OnFrame
 * counts m_Wait down and poll asks with m_Last, the newest id known; take measures new lines,
 * gives them a place in the list and adds to m_Height. While the drawer is open, each late frame
 * has place return rows that left the window to m_Free and fill dress free or new ones for lines
 * that entered. Sending adds no line itself: it has the next frame ask again, so own words arrive
 * like other people's.
 */
#include "screens/team/chat.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/words.h"
#include "data/actions/action.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "engine/widget/values.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "screens/agents/choose.h"
#include "screens/team/ask.h"
#include "screens/team/look.h"
#include "screens/windows/other_player.h"

namespace zel {

FIELDS(TeamChat, Drawer, Button_Open, Badge_Chat, Root_Empty, View, Row_Other, Row_Mine, Row_System, Input_Line,
       Label_Team, Label_Badge, OnClickOpen, OnClickClose, OnClickSend, OnClickAgent, OnClickNewest, OnClickSpeaker)

namespace {
constexpr float kPause = 15;  // seconds between two questions
constexpr float kSlide = 0.25f, kAway = 700, kGap = 14;
// The values index the row templates in take and fill as well as m_Free, so all of these must keep
// one order.
enum Kind { Other, Mine, System };

void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

std::string TimeOf(DateTime said) {
    return said.Text(said.Date() == Sys::App()->GetExternalDateTime().Date() ? "HH:mm" : "M/d HH:mm");
}
// What is around the words, and the words themselves, as far as their row lets them run.
float HeightOf(SceneObject& row, const std::string& words) {
    const Label& label = *row.FindBelow("Words")->Get<Label>();
    TextLayout layout;
    TextStyle style{.size = label.fontSize, .bold = label.bold, .markup = false, .align = label.align};
    style.overflow = TextOverflow::Growing;
    style.width = label.width;
    style.spacingY = label.spacingY;
    LayOutText(layout, words, style);
    const Ref<SceneObject> name = row.FindBelow("Speaker");
    // Words 40 high make a row of 102 where the template has a "Speaker", and of 64 where it has
    // none.
    return layout.height + (name ? 62.f : 24.f);
}
}  // namespace

// ---- The drawer -----------------------------------------------------------------------------------------------------

void TeamChat::Show(bool at_once) {
    m_IsOpen = true;
    // Zero lets the next OnFrame ask at once instead of waiting out the pause.
    m_Wait = 0;
    Drawer->SetActive(true);
    Button_Open->SetActive(false);
    Label_Team->text = Sys::DataStore()->m_MyTeam->team_name;
    if (at_once)
        Drawer->SetPosition({0, 0, 0});
    else
        Tween::Position(Drawer, {0, 0, 0}, kSlide).SetEase(Ease::OutQuad);
    scrollToNewest();
    // Whoever looks at the lines has read them.
    EntityTeam& team = *Sys::DataStore()->m_MyTeam;
    if (team.chat_updated > 0) {
        team.chat_updated = 0;
        CurrentPlayer().m_HistoryData.m_LastCheckTeamChat = Sys::App()->GetExternalDateTime();
        SaveCurrentPlayer();
    }
    ShowBadge();
}

void TeamChat::Hide() {
    m_IsOpen = false;
    stop();
    Button_Open->SetActive(true);
    Tween::Position(Drawer, {kAway, 0, 0}, kSlide).SetEase(Ease::InQuad).OnComplete([drawer = Drawer] {
        drawer->SetActive(false);
    });
}

void TeamChat::ShowBadge() {
    const int unread = Sys::DataStore()->m_MyTeam->chat_updated;
    Badge_Chat->SetActive(unread > 0);
    Label_Badge->text = std::to_string(unread);
}

void TeamChat::OnClickOpen() {
    Click();
    Show(false);
    CurrentSettings()._TeamChatOpened = true;
    SaveCurrentSettings();
}
void TeamChat::OnClickClose() {
    Click();
    Hide();
    CurrentSettings()._TeamChatOpened = false;
    SaveCurrentSettings();
}

// ---- New lines ------------------------------------------------------------------------------------------------------

void TeamChat::OnFrame() {
    // The countdown rests while a question is out, so the seconds set by poll run from its end,
    // not from its start.
    if (!m_IsOpen || m_Client || m_IsSending) return;
    if ((m_Wait -= Clock::Nominal()) <= 0) poll();
}

void TeamChat::poll() {
    m_Wait = kPause;
    m_Client = Sys::Net()->AsyncCreateGameRequest(JsonReqGetTeamChat(m_Last));
    m_Client->OnDone = Bound(this, [this](WWWClient& client) {
        m_Client.reset();
        const auto answer = SysNet::ParseJSON<JsonResGetTeamChat>(client);
        if (answer && m_IsOpen) take(answer->getTeamChat);
    });
    // The next question comes soon enough, whatever became of this one.
    m_Client->OnFail = m_Client->OnDisposed = Bound(this, [this](WWWClient&) { m_Client.reset(); });
    m_Client->Request();
}
void TeamChat::stop() {
    // m_Client is emptied before Dispose, so a handler called from in there finds nothing left to
    // reset.
    if (const std::shared_ptr<WWWClient> client = std::exchange(m_Client, nullptr)) client->Dispose();
}

// Rows go back to m_Free before the lines are dropped, or they would stay on screen with nobody to
// put them away. The empty m_Last makes the next answer count as a first one, which neither slides
// nor glides.
void TeamChat::reload() {
    stop();
    for (Line& line : m_Lines) putAway(line);
    m_Lines.clear();
    m_Last.clear();
    m_Height = m_Wait = 0;
}

void TeamChat::take(const List<Ptr<EntityTeamChatLog>>& logs) {
    // These are read before the loop, which changes m_Last and m_Height and with them what counts
    // as first, newest or short.
    const bool follows = isAtNewest(), is_first = m_Last.empty();
    const bool is_short = View->measure && View->ContentBounds().height <= View->panel->ClipRect().height;
    bool has_new = false;
    for (const Ptr<EntityTeamChatLog>& log : logs) {
        // Ids are compared as text and m_Last rises with each line taken, so an answer has to come
        // oldest first: a smaller id after a bigger one is skipped.
        if (log->log_id <= m_Last) continue;  // it is there already
        m_Last = log->log_id;
        const Ptr<EntityCustomer>& me = Sys::DataStore()->m_Customer;
        const int kind = log->log_type == 1 ? System : me && log->user_id == me->user_id ? Mine : Other;
        const Ref<SceneObject> rows[] = {Row_Other, Row_Mine, Row_System};
        const float height = HeightOf(*rows[kind], log->message);
        m_Lines.push_back({log, kind, m_Height, height, {}, is_short && !is_first});
        m_Height += height + kGap;
        has_new = true;
    }
    Root_Empty->SetActive(m_Lines.empty());
    if (!has_new) return;
    if (const Ptr<EntityTeam>& team = Sys::DataStore()->m_MyTeam) team->chat_updated = 0;
    if (!is_first) {
        CurrentPlayer().m_HistoryData.m_LastCheckTeamChat = Sys::App()->GetExternalDateTime();
        SaveCurrentPlayer();
    }
    View->InvalidateBounds();
    View->UpdateScrollbars();
    if (follows) scrollToNewest(!is_first);  // whoever reads older ones isn't torn away
}

Routine TeamChat::OnClickSend() {
    if (m_IsSending || ShowsNothing(Input_Line->value)) co_return;
    Click();
    // No question runs beside the sending: this ends the current one, and m_IsSending keeps
    // OnFrame from starting another. Setting m_Wait to 0 afterwards fetches the new line without
    // delay.
    stop();
    m_IsSending = true;
    const std::string words = Input_Line->value;
    const bool sent = co_await Act(*this, JsonReqAddTeamChat(words), &JsonResAddTeamChat::addTeamChat);
    m_IsSending = false;
    m_Wait = 0;
    if (!sent) {  // the words stay
        if (onRefused) onRefused();
        co_return;
    }
    Input_Line->SetValue("");
    scrollToNewest();
}

// ---- Who speaks -----------------------------------------------------------------------------------------------------

Routine TeamChat::OnClickAgent() {
    Click();
    EntityCustomer& me = *Sys::DataStore()->m_Customer;
    const AgentQuestion question{.title = "チャットのエージェント", .now = AGENT_ID{std::max(me.chat_agent, 1)}};
    const std::optional<AGENT_ID> agent = co_await Open<AgentChoice>(question);
    if (!agent || *agent == question.now) co_return;
    const int chosen = static_cast<int>(*agent);
    const bool done = co_await Act(*this, JsonReqChangeChatAgent(chosen), &JsonResChangeChatAgent::changeChatAgent);
    if (!done) co_return;
    Sys::DataStore()->m_Customer->chat_agent = chosen;
    reload();  // all own lines have another face now
}

Routine TeamChat::OnClickSpeaker(Ref<SceneObject> face) {
    // Rows are reused, so the speaker is found through the line that holds this row at the moment
    // of the click. The id is copied and the loop is left for good, as m_Lines may change during
    // the wait.
    for (const Line& line : m_Lines)
        if (line.row && line.row == face->Parent()) {
            const int user = line.log->user_id;
            Click();
            co_return co_await ShowPlayer(*this, user);
        }
}

// ---- The list -------------------------------------------------------------------------------------------------------

void TeamChat::scrollToNewest(bool glides) {
    if (!View->panel) View->panel = View->Get<Panel>();
    if (!View->measure) {
        // y grows upwards. The list's upper edge stays where the window's top is now, while
        // m_Height is read at every call, so new lines extend the list downwards: with top 300 and
        // m_Height 986 it reaches from 300 to -700.
        const Rect window = View->panel->ClipRect();
        const float left = window.x, width = window.width, top = window.y + window.height;
        View->measure = [this, left, width, top] { return Rect{left, top - m_Height - kGap, width, m_Height + kGap}; };
        View->ResetPosition();
    }
    const Rect window = View->panel->ClipRect(), content = View->ContentBounds();
    // How far the list must rise for its lower edge to meet the window's: from -700 to -300 it is
    // 400. A list that fits isn't moved.
    const float way = content.height > window.height ? window.y - content.y : 0;
    if (glides) return View->SpringTo(View->panel->Host().Position() + Vec3{0, way, 0});
    View->MoveRelative({0, way});
    View->DisableSpring();
    View->RestrictWithinBounds(true);
    View->UpdateScrollbars();
}
bool TeamChat::isAtNewest() const {
    constexpr float kNear = 60;
    // Up to 60 hidden below still counts as being at the newest line, and so does a list that ends
    // above the window's lower edge or was never measured.
    return !View->measure || View->panel->ClipRect().y - View->ContentBounds().y < kNear;
}
void TeamChat::OnClickNewest() {
    Click();
    scrollToNewest();
}

void TeamChat::OnLateFrame() {
    if (m_IsOpen && View->measure) place();
}

void TeamChat::place() {
    const Rect window = View->panel->ClipRect(), content = View->ContentBounds();
    // Both count from the list's upper edge, as Line::top does. With the list's top at 700, the
    // window's at 300 and a height of 600, 400 to 1000 is in sight, and lines that touch 300 to
    // 1100 have rows.
    const float top = content.y + content.height - (window.y + window.height), bottom = top + window.height;
    // A row is shown a little before it comes into sight.
    constexpr float kAhead = 100;
    const auto is_seen = [&](const Line& line) {
        return line.top + line.height > top - kAhead && line.top < bottom + kAhead;
    };
    // Putting away comes first, so that the rows it frees can be used again in the same frame.
    for (Line& line : m_Lines)
        if (!is_seen(line)) putAway(line);
    for (Line& line : m_Lines)
        if (!line.row && is_seen(line)) fill(line);
}

void TeamChat::putAway(Line& line) {
    if (!line.row) return;
    line.row->SetActive(false);
    m_Free[line.kind].push_back(std::exchange(line.row, {}));
}

void TeamChat::fill(Line& line) {
    std::vector<Ref<SceneObject>>& free = m_Free[line.kind];
    const Ref<SceneObject> rows[] = {Row_Other, Row_Mine, Row_System};
    if (free.empty()) free.push_back(Instantiate(rows[line.kind], &View->Host()));
    line.row = free.back();
    free.pop_back();
    const Rect content = View->ContentBounds();
    // Turns a distance from the upper edge into a position: with the list's top at 300, a line
    // whose top is 116 goes to 300 - 14 - 116 = 170.
    const Vec3 place{0, content.y + content.height - kGap - line.top, 0};
    // The mark is used up here, or the line would slide in again whenever it came back into sight.
    const bool slides = std::exchange(line.slides, false);
    line.row->SetPosition(slides ? place - Vec3{0, line.height, 0} : place);
    if (slides) Tween::Position(line.row, place, kSlide).SetEase(Ease::OutQuad);
    line.row->SetActive(true);
    const EntityTeamChatLog& log = *line.log;
    Write(*line.row, "Words", log.message);
    if (line.kind == System) return;
    Write(*line.row, "Speaker", log.nickname);
    Write(*line.row, "Time", TimeOf(log.created));
    ShowFace(*line.row, "Face", static_cast<int>(log.agent_id));
    const Ref<Sprite> bubble = line.row->FindBelow("Bubble")->Get<Sprite>();
    // Goes with the 62 that HeightOf adds: words 40 high give a line of 102 and a bubble of 68,
    // which leaves 28 around them.
    bubble->height = static_cast<int>(line.height) - 34;
}

}  // namespace zel
