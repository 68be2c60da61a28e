/*
 * Turns a wheel of agents, drawn on nine boards that are used over and over. Show sets the list;
 * Turn, taps and drags move m_Goal or m_At, and OnFrame lets m_At glide to m_Goal, has Place
 * arrange the boards and reports a new agent in front through OnChange. On a round wheel places
 * may run below zero or past the list's end, and At folds them back.
 */
#include "screens/agents/drum.h"

#include <cmath>
#include <numbers>

#include "data/actions/action.h"
#include "data/defs/enums/agent.h"
#include "data/defs/names/sprites.h"
#include "data/player/agent_info.h"
#include "data/player/user_game_data.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "screens/arms/tile.h"

namespace zel {

FIELDS(AgentDrum, Board, radius, OnClickBoard)

static constexpr float kStep = std::numbers::pi_v<float> / 8;

void AgentDrum::Show(const List<AGENT_ID>& agents, AGENT_ID front) {
    m_Agents = agents;
    const auto place = std::ranges::find(m_Agents, front);
    // An agent who isn't in the list counts as place 0. m_Front is set along with m_Goal, so
    // OnChange stays silent about the one shown first.
    m_Goal = m_Front = place == m_Agents.end() ? 0 : static_cast<int>(place - m_Agents.begin());
    m_At = static_cast<float>(m_Goal);
    while (m_Boards.size() < kPlaces) m_Boards.emplace_back(Instantiate(Board, &Host()), -1);
    // 0 is a valid entry, so -1 marks a board as not yet drawn: Place fills it anew even if the
    // agent is the same.
    for (auto& [board, shown] : m_Boards) shown = -1;
    Place();
}

float AgentDrum::Bounded(float at) const {
    return IsRound() ? at : std::clamp(at, 0.f, static_cast<float>(std::max(m_Agents.Count() - 1, 0)));
}
AGENT_ID AgentDrum::At(int place) const {
    const int count = m_Agents.Count();
    // The second modulo brings negative places into range: with 10 agents, place -3 becomes -3 +
    // 10 = 7. The list must not be empty here, or this divides by zero.
    return m_Agents[(place % count + count) % count];
}

void AgentDrum::Turn(int places) { m_Goal = static_cast<int>(Bounded(static_cast<float>(m_Goal + places))); }
void AgentDrum::OnClickBoard(Ref<SceneObject> board) {
    for (int place = m_Front - kPlaces / 2; place <= m_Front + kPlaces / 2; ++place)
        if (m_Boards[static_cast<std::size_t>((place % kPlaces + kPlaces) % kPlaces)].first == board)
            return Turn(place - m_Goal);
}
void AgentDrum::OnDrag(Vec2 way) {
    // One place is radius * kStep long, about 102 units at radius 260, so the board in front keeps
    // up with the drag.
    m_At = Bounded(m_At + way.y / (radius * kStep));
    m_Goal = static_cast<int>(std::lround(m_At));
}
void AgentDrum::OnDragEnd() { m_IsHeld = false; }

void AgentDrum::OnFrame() {
    constexpr float kSpeed = 12;
    if (m_Agents.empty()) return;
    const auto goal = static_cast<float>(m_Goal);
    if (!m_IsHeld && m_At != goal) {
        // At 60 frames a second this covers a fifth of the remaining way per frame; the cap at 1
        // keeps a long frame from overshooting.
        m_At += (goal - m_At) * std::min(Clock::Delta() * kSpeed, 1.f);
        if (std::abs(goal - m_At) < 0.002f) m_At = goal;
    }
    Place();
    const int front = static_cast<int>(std::lround(m_At));
    if (std::exchange(m_Front, front) != front && OnChange) OnChange(At(front));
}

void AgentDrum::Place() {
    const int middle = static_cast<int>(std::lround(m_At));
    for (int place = middle - kPlaces / 2; place <= middle + kPlaces / 2; ++place) {
        auto& [board, shown] = m_Boards[static_cast<std::size_t>((place % kPlaces + kPlaces) % kPlaces)];
        const float angle = (static_cast<float>(place) - m_At) * kStep;
        // At rest the fourth place to either side is 90 degrees away, where the cosine is 0, and
        // stays hidden; it appears only while the wheel leans towards it.
        const bool there = (IsRound() || (place >= 0 && place < m_Agents.Count())) && std::cos(angle) > 0.1f;
        board->SetActive(there);
        if (!there) continue;
        if (const int agent = static_cast<int>(At(place)); std::exchange(shown, agent) != agent)
            Fill(*board, AGENT_ID{agent});
        board->SetPosition({0, -radius * std::sin(angle), 0});
        board->SetScale(std::cos(angle));
    }
}

void AgentDrum::Fill(SceneObject& board, AGENT_ID shown) const {
    const bool is_default = shown == AGENT_ID{};
    const AGENT_ID agent = is_default ? AGENT_ID{1} : shown;
    const float light = CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock() ? 0.35f : 1;
    const Ref<Sprite> face = board.FindBelow("Face")->Get<Sprite>();
    face->Set(FaceSprite(agent));
    face->color = {light, light, light, 1};
    board.FindBelow("Kind")->Get<Sprite>()->Set(TypeSprite(AgentDef::GetType(agent)));
    board.FindBelow("Name")->Get<Label>()->text = is_default ? "デフォルト" : AgentDef::GetName(agent);
}

}  // namespace zel
