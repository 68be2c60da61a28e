/*
 * Builds one map of the story from the points its areas carry, fills it with what the player has
 * reached, and plays the scenes in which stages and areas open. The pieces are made once, on the
 * first Show; a later Show only fills and measures them again. Selecting a stage moves the camera
 * and then calls onSelect, which is how the owner learns of it. Find, Select and the opening
 * scenes look through the areas that were built, so Show must have run before them.
 */
#include "screens/quest/story_map.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/quest.h"
#include "data/player/agent_def.h"
#include "data/player/quest_data.h"
#include "data/player/user_game_data.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/layout.h"
#include "engine/widget/view.h"
#include "screens/agents/detail.h"
#include "screens/quest/news.h"
#include "ui/common/about.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(StagePoint, Body, Face, Gift, Lock, Next, Selected, Boss, Complete, Stars, Balloon, Present, Label_Number,
       Label_When, StarMarks, OnClickAgent, OnClickPresent)
FIELDS(QuestArea, points, Land, Label_Area, Plate)
FIELDS(StoryMap, Point, Stone, Ground, Beyond, OnClickPoint)

namespace {

constexpr Color kDim{0.6f, 0.6f, 0.6f, 1}, kLit{1, 0.93f, 0.7f, 1}, kWhite{1, 1, 1, 1}, kNight{0.62f, 0.5f, 0.85f, 1};
constexpr float kRoad = 0.6f;  // seconds until one is lit, however long

// True if a lock entry of the kind ADD_AP names this stage as its condition, that is, if clearing
// it raises the AP.
bool RaisesAp(int stage_id) {
    return std::ranges::any_of(Params::Quest()->SystemLockTbl, [&](const QuestSystemLockParam& lock) {
        return lock._kind == SYSTEM_LOCK_KIND::ADD_AP && lock._terms_stage_id == stage_id;
    });
}

bool IsMissing(AGENT_ID id) { return CurrentPlayer().m_AgentUnlockData.GetParam(id)->IsLock(); }

}  // namespace

// Turns the agents' terms around, from agent to stage into stage to agent. An agent with two
// stages is entered under both. If two agents name the same stage, the one with the higher id
// stays, as it is written later.
Dictionary<int, AGENT_ID> Newcomers(bool with_known) {
    Dictionary<int, AGENT_ID> found;
    for (int i = 1; i <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++i) {
        const AGENT_ID id{i};
        if (!AgentDef::FindAgent(id) || (!with_known && !IsMissing(id))) continue;
        const SO_AgentInitialParam terms = AgentDef::GetUnlockCondition(id);
        if (terms._terms_ptn != AGENT_UNLOCK_TERMS_PTN::QUEST_STAGE) continue;
        // A stage id of 0 or less is no condition and must not become a key.
        for (const int stage : {terms._terms_stage_id, terms._terms_stage_id_2})
            if (stage > 0) found[stage] = id;
    }
    return found;
}

// ---- A stage --------------------------------------------------------------------------------------------------------

void StagePoint::Show(const QuestStageData& stage, const StageMarks& marks, AGENT_ID brings) {
    const bool cleared = marks.is_cleared, next = marks.is_next;
    stage_id = stage.m_StageId;
    is_open = marks.is_open;
    agent = brings;
    Label_Number->text = fmt::format("{}-{}", stage.AreaData().m_AreaNo, stage.m_StageNo);
    Body->Set(next ? "point_next" : is_open ? "point_open" : "point_closed");
    // Stages 5, 10 and so on are drawn larger, 108 instead of 88, and carry the boss mark.
    const bool is_boss = stage.m_StageNo % 5 == 0;
    Body->width = Body->height = is_boss ? 108 : 88;
    Boss->SetActive(is_boss);
    Lock->SetActive(!is_open);
    Next->SetActive(next);

    // A cleared stage shows either the stars or Complete, never both: the stars while a mission is
    // still open, Complete once all are done or where there are none.
    Stars->SetActive(marks.has_missions && !marks.IsComplete());
    static constexpr Color kStars[] = {kWhite, {1, 0.5f, 0.45f, 1}, {0.8f, 0.55f, 1, 1}};  // redder where it is hard
    const Color& star = kStars[static_cast<int>(marks.way)];
    for (std::size_t i = 0; i < StarMarks.size(); ++i)
        StarMarks[i]->color = marks.missions.at(i) ? star : Color{0, 0, 0, 0.55f};
    Complete->Get<Sprite>()->color = star;
    Complete->SetActive(cleared && (!marks.has_missions || marks.IsComplete()));

    // Set before the present is placed: is_met below reads the balloon's state back.
    Balloon->SetActive(brings != AGENT_ID{} && !cleared);
    if (brings != AGENT_ID{}) Face->Set(FaceSprite(brings));
    Label_When->text = Label_Number->text + "クリアで開放";
    const QuestIncentiveData gift =
        QuestDef::GetFirstClearReward(stage, false, false, *CurrentPlayer().m_Inventory._arms);
    const bool more_ap = RaisesAp(stage_id);
    // Gems are usual; those of an area's last stage are many.
    using enum INCENTIVE_KIND;
    // A raise of AP or one of these kinds is shown wherever the stage isn't cleared. The gift of a
    // tenth stage is shown only if nobody joins there, as the balloon has the place then.
    const bool special = gift.m_Kind == ITEM || gift.m_Kind == ACC_UP || gift.m_Kind == GOLD;
    const bool is_met = Balloon->ActiveSelf();
    Present->SetActive(!cleared && (more_ap || special || (stage.m_StageNo == 10 && !is_met)));
    Present->SetPosition(is_met ? Vec3{-34, 80, 0} : Vec3{next ? 92.f : 56.f, 66, 0});  // beside who joins there
    Next->Parent()->SetPosition({0, is_met ? 76.f : 0.f, 0});                           // and nothing covers its word
    if (more_ap)
        Gift->Set(Atlas::Find("Common"), "ap");
    else
        ShowRewardPicture(*Gift, gift);
    // Dimmed if the agent is there already, which happens only when the caller passes known ones
    // too. The test for an empty id comes first, so that IsMissing is never asked about nobody.
    Gift->color = brings == AGENT_ID{} || IsMissing(brings) ? kWhite : kDim;
    // A raise of AP has no reward to tell about. The empty gift, of kind NONE, keeps
    // OnClickPresent from opening anything.
    m_Gift = more_ap ? QuestIncentiveData() : gift;
}

// What one meets there is seen from afar, but nothing can be chosen yet.
void StagePoint::KeepAway(bool away) {
    // Sets the colours both ways, so a call with false undoes an earlier one with true. The touch
    // area is what keeps the player from choosing the stage; the colours only show it.
    for (const Ref<Sprite>& part : {Body, Lock->Get<Sprite>(), Boss->Get<Sprite>()}) part->color = away ? kDim : kWhite;
    Label_Number->color = away ? kDim : kWhite;
    Get<TouchArea>()->SetEnabled(!away);
}

// Starts at 0.3 of the size and swings a little past the full size before it settles at 1.
void StagePoint::Pop() {
    Host().SetScale(0.3f);
    Tween::Scale(&Host(), {1, 1, 1}, 0.45f).SetEase(Ease::OutBack);
}

Routine StagePoint::OnClickAgent() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const std::string name = AgentDef::GetName(agent), when = Label_When->text;
    if (co_await Confirm(name, when, "くわしく", "閉じる")) co_await Open<AgentDetail>(agent, AgentDetail::Story);
}

Routine StagePoint::OnClickPresent() {
    // A copy, because the routine waits while the window is open, and a Show of this point in the
    // meantime replaces m_Gift.
    const QuestIncentiveData gift = m_Gift;
    if (gift.m_Kind != INCENTIVE_KIND::NONE) co_await ShowAbout(*this, gift);
}

// ---- An area --------------------------------------------------------------------------------------------------------

void QuestArea::Show(const QuestAreaData& area, bool is_open, const Color& light) {
    area_id = area.m_AreaId;
    Label_Area->text = area.m_AreaName;
    Host().FindBelow("Label_Words")->Get<Label>()->text = area.m_Desc1;
    // Kept for a closed area too: LightUp later fades the land from its dusk to this colour, so
    // Show has to come first.
    m_Light = light;
    Land->color = is_open ? light : Color{0.4f, 0.42f, 0.6f, 1};
    Plate->SetActive(is_open);
}
void QuestArea::LightUp(float seconds) {
    Plate->SetActive(true);
    // The lambdas run on while the colour changes. They hold the land itself and not this area.
    const Ref<Sprite> land = Land;
    Tween::To(
        land, [land] { return land->color; }, [land](Color color) { land->color = color; }, m_Light, seconds);
}

// ---- The map --------------------------------------------------------------------------------------------------------

void StoryMap::Build() {
    // Both are only patterns. They stay switched off, and each copy is switched on by itself.
    Point->SetActive(false);
    Stone->SetActive(false);
    // Carried over from one area to the next, so the first road of an area starts at the last
    // stage of the area before. Only the very first stage has no road.
    std::optional<Vec2> last;
    // The order in which the areas are found counts: Show gives the one at index i the number
    // first_area + i.
    for (const Ref<QuestArea>& area : Host().GetAllBelow<QuestArea>(true)) {
        m_Areas.push_back(area);
        m_Pieces.push_back({&area->Host(), {}});
        const Vec3 middle = area->Host().Position();
        for (const Vec2 place : area->points) {
            const Vec2 there{middle.x + place.x, middle.y + place.y};
            // Added even if it stays empty, so that roads[n] is always the way to stages[n]. Show
            // and OpenStage rely on this.
            List<Ref<Sprite>>& road = area->roads.emplace_back();
            const Ref<SceneObject> piece = SceneObject::New("Stage", &Host());
            m_Pieces.push_back({piece, {}});
            if (last) {
                const Vec2 way = there - *last;
                const float length = std::hypot(way.x, way.y);
                // Stones lie 26 apart, the first 48 from the last stage. A way of 260 gets 260 /
                // 26 - 3 = 7 stones, from 48 to 204, which leaves 56 free before the next stage.
                // Ways shorter than 104 get none, and a length of 0 is never divided by.
                const int stones = static_cast<int>(length / 26) - 3;
                for (int i = 0; i < stones; ++i) {
                    const float share = (48 + 26 * static_cast<float>(i)) / length;
                    const Ref<SceneObject> stone = Instantiate(Stone, piece);
                    stone->SetPosition({last->x + way.x * share, last->y + way.y * share, 0});
                    stone->SetActive(true);
                    road.push_back(stone->Get<Sprite>());
                }
            }
            last = there;
            // The stage and the stones that lead to it share one piece, so they appear and vanish
            // together.
            const Ref<SceneObject> point = Instantiate(Point, piece);
            point->SetPosition({there.x, there.y, 0});
            point->SetActive(true);
            area->stages.push_back(point->Get<StagePoint>());
        }
    }
}

void StoryMap::Show(int first_area, bool is_hard) {
    if (m_Areas.empty()) Build();
    // OnLateFrame has switched off what is out of sight. All pieces are on while they are filled
    // and measured, and the next OnLateFrame hides the far ones again.
    for (const Piece& piece : m_Pieces) piece.object->SetActive(true);
    const Dictionary<int, AGENT_ID> newcomers = is_hard ? Dictionary<int, AGENT_ID>() : Newcomers();
    const Color& light = is_hard ? kNight : kWhite;
    Ground->color = Beyond->color = light;
    for (int i = 0; i < m_Areas.Count(); ++i) {
        QuestArea& view = *m_Areas[i];
        const Ptr<QuestAreaData> area =
            QuestDef::GetAreaData(is_hard ? QUEST_KIND::HARD_STORY : QUEST_KIND::STORY, first_area + i);
        // An area that isn't defined counts as closed. Its view isn't filled and its stages are
        // switched off below.
        const bool is_open = area && !CurrentPlayer().m_QuestUnlockData.GetUnlockParam(area->m_AreaId).IsLock();
        if (area) view.Show(*area, is_open, light);
        for (int n = 0; n < view.stages.Count(); ++n) {
            StagePoint& point = *view.stages[n];
            const Ptr<QuestStageData> stage = area ? area->GetStageData(n + 1) : nullptr;
            point.Host().SetActive(stage != nullptr);
            if (stage) point.Show(*stage, MarksOf(*stage, {}), newcomers.Get(stage->m_StageId));
            point.KeepAway(!is_open);
            // Without a stage, the point's is_open may be left from an earlier Show, so the stage
            // is asked first.
            Light(view.roads[n], stage && is_open && point.is_open);
        }
    }
    constexpr float kMoves = 80;  // signs swing, stages pop up
    for (Piece& piece : m_Pieces) {
        // Measured in the map's own units, so it stays right while the map is moved or zoomed. A
        // piece 100 wide gets a room of 260.
        const Rect room = BoundsBelow(*piece.object, Host());
        piece.room = {room.x - kMoves, room.y - kMoves, room.width + 2 * kMoves, room.height + 2 * kMoves};
    }
    // Forgets the last view, so that the next OnLateFrame sorts the pieces anew even if the camera
    // hasn't moved.
    m_Sight = {};
    // The stage stays chosen through a refresh, and onSelect is called again, so the owner's words
    // about it are renewed too.
    if (m_Selected) Select(m_Selected->stage_id);
}

void StoryMap::OnLateFrame() {
    const Vec2 half = View::Size() * (View::kWorldPerUnit / 2);
    // Two corners of the screen, brought into the map's units, where the pieces' rooms can be
    // compared with them.
    const Vec3 low = Host().ToLocal({-half.x, -half.y, 0}), high = Host().ToLocal({half.x, half.y, 0});
    const Rect sight{low.x, low.y, high.x - low.x, high.y - low.y};
    // Stores the new view and compares it with the old one. While the map rests, no piece is
    // touched.
    if (std::exchange(m_Sight, sight) == sight) return;
    // A piece is on if its room overlaps the view in both directions. One that only touches the
    // edge is off.
    for (const auto& [object, room] : m_Pieces)
        object->SetActive(room.x < high.x && room.x + room.width > low.x && room.y < high.y &&
                          room.y + room.height > low.y);
}

void StoryMap::Light(const List<Ref<Sprite>>& road, bool lit) {
    for (const Ref<Sprite>& stone : road) stone->color = lit ? kLit : kDim;
}

Ref<StagePoint> StoryMap::Find(int stage_id) const {
    for (const Ref<QuestArea>& area : m_Areas)
        for (const Ref<StagePoint>& point : area->stages)
            if (point->stage_id == stage_id) return point;
    return {};
}

void StoryMap::Select(int stage_id, float seconds) {
    // The old mark goes even if the new stage isn't on this map. Nothing is selected then, and
    // onSelect isn't called.
    if (m_Selected) m_Selected->Select(false);
    m_Selected = Find(stage_id);
    if (!m_Selected) return;
    m_Selected->Select(true);
    Map().CenterOn(m_Selected->Host(), seconds);
    if (onSelect) onSelect();
}
void StoryMap::OnClickPoint(Ref<SceneObject> point) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Select(point->GetAbove<StagePoint>()->stage_id, 0.35f);
}

// ---- What opens -----------------------------------------------------------------------------------------------------

void StoryMap::Close(int stage_id) {
    // Changes only the look. is_open and the player's data stay as they are, so the next Show
    // brings the true state back.
    const Ref<StagePoint> point = Find(stage_id);
    if (!point) return;
    point->Next->SetActive(false);
    point->Lock->SetActive(true);
    point->Body->Set("point_closed");
}

// Plays on a map that Show has already filled: the stage and its road are first put back to their
// closed look and then opened step by step. The earlier selection loses only its mark; m_Selected
// itself is kept.
Routine StoryMap::OpenStage(int stage_id) {
    if (m_Selected) m_Selected->Select(false);
    const Ref<StagePoint> point = Find(stage_id);
    if (!point) co_return;
    Close(stage_id);
    Map().CenterOn(point->Host(), 0.2f);
    List<Ref<Sprite>> road;
    for (const Ref<QuestArea>& area : m_Areas)
        for (std::size_t i = 0; i < area->stages.size(); ++i)
            if (area->stages[i] == point) road = area->roads[i];
    Light(road, false);
    Sys::Sound()->PlaySE(SE_NAME::QUEST_OPEN_STAGE_1);
    // The time still to wait. What a long frame takes too much is carried over, so the whole road
    // needs about kRoad at any frame rate. With 12 stones each adds 0.05 s; after a frame of 0.12
    // s the balance is -0.07, so the second stone follows at once, at -0.02, and the third waits
    // again.
    float ahead = 0;
    for (const Ref<Sprite>& stone : road) {
        stone->color = kLit;
        stone->Host().SetScale(1.7f);
        Tween::Scale(&stone->Host(), {1, 1, 1}, 0.3f);
        for (ahead += kRoad / static_cast<float>(road.size()); ahead > 0; ahead -= Clock::Delta()) co_await NextFrame();
    }
    Sys::Sound()->PlaySE(SE_NAME::QUEST_OPEN_STAGE_2);
    point->Lock->SetActive(false);
    point->Body->Set("point_next");
    point->Next->SetActive(true);
    point->Pop();
}

Routine StoryMap::OpenArea(int area_id, bool travels) {
    const auto found = std::ranges::find_if(m_Areas, [&](const auto& area) { return area->area_id == area_id; });
    if (found == m_Areas.end()) co_return;
    const Ref<QuestArea> area = *found;
    if (m_Selected) m_Selected->Select(false);
    // The camera needs 0.9 s to the first stage and is given 1 s. The glide to the last one then
    // goes on while the stages below appear. Travelling needs an area with at least one stage.
    if (travels) {
        Map().CenterOn(area->stages[0]->Host(), 0.9f);
        co_await Seconds(1);
        Map().CenterOn(area->stages.back()->Host(), 2.5f);
    }
    area->LightUp(travels ? 1.4f : 0.5f);
    // Kept in hand because the sound has to be stopped once the last stage is there. There may be
    // none.
    const Ref<SoundBase> steps = Sys::Sound()->PlayClipSE(SE_NAME::QUEST_STEP, false, true);
    for (std::size_t i = 0; i < area->stages.size(); ++i) {
        area->stages[i]->KeepAway(false);
        area->stages[i]->Pop();
        co_await Seconds(travels ? 0.2f : 0.05f);
    }
    if (steps) steps->Stop();
    if (!travels) co_return;
    // Lets the glide to the last stage end first: ten stages at 0.2 s and this pause make 2.8 s,
    // and the glide takes 2.5 s. The last wait, 0.9 s, likewise outlasts the way back of 0.8 s.
    co_await Seconds(0.8f);
    Map().CenterOn(area->stages[0]->Host(), 0.8f);
    co_await Seconds(0.9f);
}

}  // namespace zel
